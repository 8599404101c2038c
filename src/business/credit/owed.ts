import { currency } from '@/common/money'
import type { Figure } from './FigureGrid.vue'

/** A customer's debt, in ten thousands of yuan and in tons. Below 0 the customer has paid ahead and waits for goods. */
export function owed(money: number, tons: number): Figure[] {
  const hasDebt = money >= 0
  return [
    { label: hasDebt ? '总欠款金额' : `预存货款${currency(Math.abs(money))}万元`, value: money, unit: '万' },
    { label: hasDebt ? '总未回吨数' : `待发货${currency(Math.abs(tons))}吨`, value: tons, unit: '吨' },
  ]
}
