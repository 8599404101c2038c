import type { Area } from '../area'
import { flowTypes } from './flowTypes'
import './analysis'
import './contracts'
import './prices'
import { layContracts, layPlans, layPrices, layTargets, layVisits } from './sample'
import './targets'
import './visits'

export const sales: Area = {
  flowTypes,
  samples: {
    'sales visits': layVisits,
    'sales contracts': layContracts,
    'sales plans': layPlans,
    'sales targets': layTargets,
    'sales prices': layPrices,
  },
}
