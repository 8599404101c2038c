/*
 * Gathers the office area's request types, kinds and sample functions in one object. Importing
 * `./routes` is enough to register its requests.
 */
import type { Area } from '../area'
import { flowTypes } from './approvers'
import { kinds } from './kinds'
import './routes'
import { addSampleOfficeDocuments } from './sample'
import { addSampleScenes } from './sceneSample'
import { addSampleSupplies } from './supplySample'

export const office: Area = {
  flowTypes,
  kinds,
  samples: { scenes: addSampleScenes, office: addSampleOfficeDocuments, supplies: addSampleSupplies },
}
