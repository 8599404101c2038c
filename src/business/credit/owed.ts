import type { Figure } from './FigureGrid.vue'

/** What a customer owes, in ten thousands of yuan and in tons; who has paid ahead is owed goods. */
export function owed(money: number, tons: number): Figure[] {
  const owes = money >= 0
  return [
    { label: owes ? '总欠款金额' : '预存货款', value: Math.abs(money), unit: '万' },
    { label: owes ? '总未回吨数' : '待发货', value: Math.abs(tons), unit: '吨' },
  ]
}
