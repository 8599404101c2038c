import type { Area } from '../area'
import { flowTypes } from './flowTypes'
import { kinds } from './kinds'
import './routes'
import { layOffice } from './sample'
import { layScenes } from './sceneSample'
import { laySupplies } from './supplies'

export const office: Area = {
  flowTypes,
  kinds,
  samples: { scenes: layScenes, office: layOffice, supplies: laySupplies },
}
