import type { Area } from '../area'
import { flowTypes } from './flowTypes'
import { layReports } from './reportSamples'
import './reports'
import { layTrials } from './trials'

export const engineering: Area = {
  flowTypes,
  samples: {
    'engineering reports': layReports,
    trials: layTrials,
  },
}
