/*
 * Puts the sales area together for the server. The bare imports matter: loading those modules is
 * what registers their routes, so removing one removes its routes.
 */
import type { Area } from '../area'
import { flowTypes } from './approvers'
import './analysis'
import './contracts'
import './prices'
import {
  addSampleContracts,
  addSamplePlans,
  addSamplePrices,
  addSampleTargets,
  addSampleVisits,
} from './sample'
import './targets'
import './visits'

export const sales: Area = {
  flowTypes,
  samples: {
    'sales visits': addSampleVisits,
    'sales contracts': addSampleContracts,
    'sales plans': addSamplePlans,
    'sales targets': addSampleTargets,
    'sales prices': addSamplePrices,
  },
}
