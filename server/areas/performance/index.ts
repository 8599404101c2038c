import type { Area } from '../area'
import { flowTypes } from './flowTypes'
import { addSamplePerformance } from './sample'

export const performance: Area = { flowTypes, samples: { 'performance targets': addSamplePerformance } }
