import type { Area } from '../area'
import { flowTypes } from './flowTypes'
import { kinds } from './kinds'
import { layFinance } from './sample'

export const finance: Area = { flowTypes, kinds, samples: { finance: layFinance } }
