import type { Area } from '../area'
import { flowTypes } from './flowTypes'
import { kinds } from './kinds'
import { layPapers } from './papers'
import { layPersonnel } from './sample'

export const personnel: Area = {
  flowTypes,
  kinds,
  samples: { personnel: layPersonnel, papersAtEachNode: layPapers },
}
