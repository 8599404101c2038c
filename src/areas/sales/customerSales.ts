import { thousand } from '@/common/format'
import type { Shown } from '@/documents/shapes'

/** The tons that a customer has ordered for one of its units, that were sent, and that were signed for. */
export interface CustomerSales {
  contractCompanyName?: string
  companyName?: string
  buyQuantity?: number
  sendQuantity?: number
  confirmQuantity?: number
}

export const salesColumns: Shown<CustomerSales>[] = [
  {
    label: '客户名称 收货单位',
    // If the customer itself gets the goods, its name shows only once.
    value: ({ contractCompanyName, companyName }) =>
      [...new Set([contractCompanyName, companyName])].filter(Boolean).join(' · '),
    none: '-',
  },
  // Whole tons are ordered, but what was sent and received is weighed.
  { label: '下单(吨)', value: ({ buyQuantity }) => thousand(buyQuantity ?? 0) },
  { label: '发货(吨)', value: 'sendQuantity', kind: 'money', none: '0.00' },
  { label: '签收(吨)', value: 'confirmQuantity', kind: 'money', none: '0.00' },
]
