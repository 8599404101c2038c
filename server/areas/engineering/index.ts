import type { Area } from '../area'
import { flowTypes } from './flowTypes'
import { layTrials } from './trials'

export const engineering: Area = {
  flowTypes,
  samples: {
    trials: layTrials,
  },
}
