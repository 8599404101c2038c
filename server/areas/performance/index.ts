import type { Area } from '../area'
import { flowTypes } from './flowTypes'
import { layPerformance } from './sample'

export const performance: Area = { flowTypes, samples: { 'performance targets': layPerformance } }
