/*
 * Bundles the flow types, document kinds and sample loaders of claims, and registers their routes
 * on import.
 */
import type { Area } from '../area'
import { addSampleExpenses } from './expenseSample'
import { flowTypes } from './approvers'
import { kinds } from './kinds'
import './routes'
import { addSampleTravelClaims } from './sample'

export const claims: Area = {
  flowTypes,
  kinds,
  samples: { travelClaims: addSampleTravelClaims, expenses: addSampleExpenses },
}
