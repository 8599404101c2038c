import type { Area } from '../area'
import { flowTypes } from './flowTypes'
import { kinds } from './kinds'
import { layPerformance } from './sample'

export const performance: Area = { flowTypes, kinds, samples: { performance: layPerformance } }
