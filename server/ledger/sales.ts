import dayjs from 'dayjs'
import { isSold, round, total } from './standing'
import { customers, deliveries, nameOf, productOf, type Customer, type Delivery } from './tables'

// What was ordered, shipped and signed for between two days. Charts and the rows behind their bars are both sums
// over this one list, so that they agree.

export interface Range {
  start: string
  end: string
}
export const within = ({ start, end }: Range, time?: string) =>
  !!time && time.slice(0, 10) >= start && time.slice(0, 10) <= end

export const yearToDate = (): Range => ({
  start: dayjs().format('YYYY-01-01'),
  end: dayjs().format('YYYY-MM-DD'),
})
export const monthOf = (day: string): Range => ({
  start: dayjs(day).format('YYYY-MM-01'),
  end: dayjs(day).endOf('month').format('YYYY-MM-DD'),
})

/** The customer who signed the contract tells area and industry. */
export type Suits = (delivery: Delivery, customer?: Customer) => boolean

export const sold = (suits: Suits = () => true) =>
  deliveries.filter(delivery => isSold(delivery) && suits(delivery, customers.get(delivery.customerId)))

export const shipped = (range: Range, suits?: Suits) =>
  sold(suits).filter(({ shipTime }) => within(range, shipTime))

export const tonsOf = (given: Delivery[]) => round(total(given.map(({ sendQuantity = 0 }) => sendQuantity)))
export const ofType = (type: 1 | 2) => (delivery: Delivery) => productOf(delivery)?.productType === type

/** Rows that have a key in common, in the order in which they first come. */
export function grouped<T>(rows: T[], keyOf: (row: T) => unknown): [T, ...T[]][] {
  const groups = new Map<unknown, [T, ...T[]]>()
  for (const row of rows) {
    const group = groups.get(keyOf(row))
    if (group) group.push(row)
    else groups.set(keyOf(row), [row])
  }
  return [...groups.values()]
}

interface CustomerSales {
  contractCompanyName?: string
  companyName?: string
  buyQuantity: number
  sendQuantity: number
  confirmQuantity: number
}

/** For each contract party and unit what it ordered, was sent and signed for in that time; the largest first. */
export function byCustomer(range: Range, suits?: Suits): CustomerSales[] {
  const sum = (tons: (number | false | undefined)[]) => round(total(tons.map(each => each || 0)))
  return grouped(sold(suits), ({ customerId, unitId }) => `${customerId}:${unitId}`)
    .map(group => ({
      contractCompanyName: nameOf(group[0].customerId),
      companyName: nameOf(group[0].unitId),
      buyQuantity: sum(group.map(each => within(range, each.addTime) && each.buyCapacity)),
      sendQuantity: sum(group.map(each => within(range, each.shipTime) && each.sendQuantity)),
      confirmQuantity: sum(group.map(each => within(range, each.confirmTime) && each.confirmQuantity)),
    }))
    .filter(each => each.buyQuantity || each.sendQuantity || each.confirmQuantity)
    .sort((one, other) => other.sendQuantity - one.sendQuantity || other.buyQuantity - one.buyQuantity)
}
