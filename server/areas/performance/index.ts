/*
 * Gathers the flow types and the sample function into one area.
 */
import type { Area } from '../area'
import { flowTypes } from './approvers'
import { addSamplePerformance } from './sample'

export const performance: Area = { flowTypes, samples: { 'performance targets': addSamplePerformance } }
