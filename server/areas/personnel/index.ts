import type { Area } from '../area'
import { flowTypes } from './flowTypes'
import { kinds } from './kinds'
import { layPapers } from './papers'
import { layPersonnel, layPostChanges } from './sample'

export const personnel: Area = {
  flowTypes,
  kinds,
  samples: { personnel: layPersonnel, postChanges: layPostChanges, personnelPapers: layPapers },
}
