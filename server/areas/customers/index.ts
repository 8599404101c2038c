import type { Area } from '../area'
import './credit'
import './deliveries'
import { flowTypes } from './approvers'
import { collectionPlans, disputes } from './plans'
import './records'
import { addSampleCredit } from './sample'

export const customers: Area = {
  flowTypes,
  kinds: [collectionPlans, disputes],
  samples: { credit: addSampleCredit },
}
