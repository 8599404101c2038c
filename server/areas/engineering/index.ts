import type { Area } from '../area'
import { flowTypes } from './flowTypes'
import { layReports } from './reportSamples'

export const engineering: Area = {
  flowTypes,
  samples: {
    'engineering reports': layReports,
  },
}
