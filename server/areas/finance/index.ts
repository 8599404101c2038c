import type { Area } from '../area'
import './balance'
import { layFunds } from './balance'
import './fees'
import { flowTypes } from './flowTypes'
import './invoices'
import { kinds } from './kinds'
import './receipts'
import { layFinance, layFinanceWork, layPurchaseContracts } from './sample'
import './settlements'

export const finance: Area = {
  flowTypes,
  kinds,
  samples: {
    finance: layFinance,
    purchaseContracts: layPurchaseContracts,
    funds: layFunds,
    financeWork: layFinanceWork,
  },
}
