import type { Area } from '../area'
import { flowTypes } from './flowTypes'
import { kinds } from './kinds'
import { layClaims } from './sample'

export const claims: Area = { flowTypes, kinds, samples: { travelClaims: layClaims } }
