/*
 * Bundles the finance area for the server: the plain imports load modules for their routes, and
 * the exported object hands over flows, document kinds and sample data.
 */
import type { Area } from '../area'
import './balance'
import { addSampleFunds } from './balance'
import './fees'
import { flowTypes } from './approvers'
import './invoices'
import { kinds } from './kinds'
import './receipts'
import { addSampleFinanceDocuments, addSampleLoans, addSamplePurchaseContracts } from './sample'
import './settlements'

export const finance: Area = {
  flowTypes,
  kinds,
  samples: {
    finance: addSampleLoans,
    purchaseContracts: addSamplePurchaseContracts,
    funds: addSampleFunds,
    financeWork: addSampleFinanceDocuments,
  },
}
