/*
 * Joins the customer area's flow types, document kinds and samples; importing './deliveries' and
 * './records' also registers their routes.
 */
import type { Area } from '../area'
import './credit'
import './deliveries'
import { flowTypes } from './approvers'
import { letters, disputes } from './letters'
import './records'
import { addSampleCredit } from './sample'

export const customers: Area = {
  flowTypes,
  kinds: [letters, disputes],
  samples: { credit: addSampleCredit },
}
