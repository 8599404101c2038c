/*
 * Joins the flow types, document kinds and sample functions of purchasing into the one Area object
 * that it exports; the logic itself stays in the imported modules.
 */
import { contractChange } from '../../purchases'
import type { Area } from '../area'
import { addSampleProducts } from './catalogue'
import { deliveredContract, indirectContract } from './contracts'
import { flowTypes } from './approvers'
import { requisition } from './requisitions'
import { addSampleEvaluation, addSamplePurchases } from './sample'
import { execution, inviteResult } from './tender'

export const purchasing: Area = {
  flowTypes,
  kinds: [requisition, execution, inviteResult, deliveredContract, indirectContract, contractChange],
  samples: { evaluation: addSampleEvaluation, products: addSampleProducts, purchases: addSamplePurchases },
}
