import dayjs from 'dayjs'
import { isSold, round, total } from './standing'
import { customers, deliveries, customerName, productOf, type Customer, type Delivery } from './tables'

// What was ordered, shipped and signed for between two days. Charts and the rows behind their bars are both sums
// over this one list, so that they agree.

export interface Range {
  start: string
  end: string
}
export const isWithin = ({ start, end }: Range, time?: string) =>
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
export type DeliveryTest = (delivery: Delivery, customer?: Customer) => boolean

export const soldDeliveries = (suits: DeliveryTest = () => true) =>
  deliveries.filter(delivery => isSold(delivery) && suits(delivery, customers.get(delivery.customerId)))

export const shippedDeliveries = (range: Range, suits?: DeliveryTest) =>
  soldDeliveries(suits).filter(({ shipTime }) => isWithin(range, shipTime))

export const tonsOf = (given: Delivery[]) => round(total(given.map(({ sendQuantity = 0 }) => sendQuantity)))
export const ofType = (type: 1 | 2) => (delivery: Delivery) => productOf(delivery)?.productType === type

/** Rows that have a key in common, in the order in which they first come. */
export function groupBy<T>(rows: T[], keyOf: (row: T) => unknown): [T, ...T[]][] {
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
export function byCustomer(range: Range, suits?: DeliveryTest): CustomerSales[] {
  const sum = (tons: (number | false | undefined)[]) => round(total(tons.map(each => each || 0)))
  return groupBy(soldDeliveries(suits), ({ customerId, unitId }) => `${customerId}:${unitId}`)
    .map(group => ({
      contractCompanyName: customerName(group[0].customerId),
      companyName: customerName(group[0].unitId),
      buyQuantity: sum(group.map(each => isWithin(range, each.addTime) && each.buyCapacity)),
      sendQuantity: sum(group.map(each => isWithin(range, each.shipTime) && each.sendQuantity)),
      confirmQuantity: sum(group.map(each => isWithin(range, each.confirmTime) && each.confirmQuantity)),
    }))
    .filter(each => each.buyQuantity || each.sendQuantity || each.confirmQuantity)
    .sort((a, b) => b.sendQuantity - a.sendQuantity || b.buyQuantity - a.buyQuantity)
}
