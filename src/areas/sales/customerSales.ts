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

const tons = (
  label: string,
  key: 'buyQuantity' | 'sendQuantity' | 'confirmQuantity',
): Shown<CustomerSales> => ({
  label,
  value: row => thousand(row[key] ?? 0),
})
export const salesColumns: Shown<CustomerSales>[] = [
  {
    label: '客户名称 收货单位',
    // If the customer itself gets the goods, its name shows only once.
    value: ({ contractCompanyName, companyName }) =>
      [...new Set([contractCompanyName, companyName])].filter(Boolean).join(' · '),
    none: '-',
  },
  tons('下单(吨)', 'buyQuantity'),
  tons('发货(吨)', 'sendQuantity'),
  tons('签收(吨)', 'confirmQuantity'),
]
