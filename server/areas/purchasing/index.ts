import type { Area } from '../area'
import { flowTypes } from './flowTypes'
import { layEvaluation } from './sample'

export const purchasing: Area = { flowTypes, samples: { evaluation: layEvaluation } }
