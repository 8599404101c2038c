/*
 * Bundles the personnel area for the server: its approval routes, its document kinds and its two
 * sample loaders.
 */
import type { Area } from '../area'
import { flowTypes } from './approvers'
import { kinds } from './kinds'
import { addSamplePapers } from './papers'
import { addSamplePersonnelDocuments } from './sample'

export const personnel: Area = {
  flowTypes,
  kinds,
  samples: { personnel: addSamplePersonnelDocuments, papersAtEachNode: addSamplePapers },
}
