import type { Area } from '../area'
import { layExpenses } from './expenseSample'
import { flowTypes } from './flowTypes'
import { kinds } from './kinds'
import './routes'
import { layClaims } from './sample'

export const claims: Area = { flowTypes, kinds, samples: { travelClaims: layClaims, expenses: layExpenses } }
