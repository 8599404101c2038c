/*
 * Joins engineering's flow types and sample makers, and loads './reports' for its side effects.
 */
import type { Area } from '../area'
import { flowTypes } from './approvers'
import { addSampleReports } from './reportSamples'
import './reports'
import { addSampleTrials } from './trials'

export const engineering: Area = {
  flowTypes,
  samples: {
    'engineering reports': addSampleReports,
    trials: addSampleTrials,
  },
}
