import type { Area } from '../area'
import './credit'
import './deliveries'
import { flowTypes } from './flowTypes'
import { collectionPlans, disputes } from './plans'
import './records'
import { layCredit } from './sample'

export const customers: Area = {
  flowTypes,
  kinds: [collectionPlans, disputes],
  samples: { credit: layCredit },
}
