import { thousand } from '@/common/format'
import { round } from '@/common/money'
import type { Shown } from '@/documents/shapes'

/** The tons that a customer has ordered for one of its units, that were sent, and that were signed for. */
export interface CustomerSales {
  contractCompanyName?: string
  companyName?: string
  buyQuantity?: number
  sendQuantity?: number
  confirmQuantity?: number
}

const tons = (value?: number) => thousand(round(value))
const figures: Shown<CustomerSales>[] = [
  { label: '下单(吨)', value: ({ buyQuantity }) => tons(buyQuantity) },
  { label: '发货(吨)', value: ({ sendQuantity }) => tons(sendQuantity) },
  { label: '签收(吨)', value: ({ confirmQuantity }) => tons(confirmQuantity) },
]
export const salesColumns: Shown<CustomerSales>[] = [
  { label: '客户名称', value: 'contractCompanyName' },
  { label: '收货单位', value: 'companyName' },
  ...figures,
]
/** On the workbench, where all columns fit beside each other, both names share one. */
export const narrowSalesColumns: Shown<CustomerSales>[] = [
  {
    label: '客户名称 收货单位',
    // If the customer itself gets the goods, its name shows only once.
    value: ({ contractCompanyName, companyName }) =>
      [...new Set([contractCompanyName, companyName])].filter(Boolean).join(' · '),
    none: '-',
  },
  ...figures,
]
