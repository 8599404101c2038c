import type { Area } from '../area'
import { layProducts } from './catalogue'
import { contractChange, indirectContract, purchaseContract } from './contracts'
import { flowTypes } from './flowTypes'
import { requisition } from './requisitions'
import { layEvaluation, layPurchases } from './sample'
import { execution, inviteResult } from './tender'

export const purchasing: Area = {
  flowTypes,
  kinds: [requisition, execution, inviteResult, purchaseContract, indirectContract, contractChange],
  samples: { evaluation: layEvaluation, products: layProducts, purchases: layPurchases },
}
