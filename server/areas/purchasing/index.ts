import { contractChange } from '../../purchases'
import type { Area } from '../area'
import { layProducts } from './catalogue'
import { deliveredContract, indirectContract } from './contracts'
import { flowTypes } from './flowTypes'
import { requisition } from './requisitions'
import { layEvaluation, layPurchases } from './sample'
import { execution, inviteResult } from './tender'

export const purchasing: Area = {
  flowTypes,
  kinds: [requisition, execution, inviteResult, deliveredContract, indirectContract, contractChange],
  samples: { evaluation: layEvaluation, products: layProducts, purchases: layPurchases },
}
