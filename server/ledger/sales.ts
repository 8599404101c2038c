import dayjs from 'dayjs'
import { isSold, round, total } from './standing'
import { customerName, customers, deliveries, productOf, type Customer, type Delivery } from './tables'

// Tons that were ordered, shipped and received between two days. Charts, and the lists that open from their
// bars, both use these functions, so their figures are always the same.

export interface Range {
  start: string
  end: string
}
const isWithin = ({ start, end }: Range, time?: string) =>
  !!time && time.slice(0, 10) >= start && time.slice(0, 10) <= end

export const yearToDate = (): Range => ({
  start: dayjs().format('YYYY-01-01'),
  end: dayjs().format('YYYY-MM-DD'),
})
export const monthOf = (day: string): Range => ({
  start: dayjs(day).format('YYYY-MM-01'),
  end: dayjs(day).endOf('month').format('YYYY-MM-DD'),
})

/** Chooses deliveries. `customer` is the party to the contract: it decides the area and the industry. */
export type DeliveryTest = (delivery: Delivery, customer?: Customer) => boolean

export const soldDeliveries = (test: DeliveryTest = () => true) =>
  deliveries.filter(delivery => isSold(delivery) && test(delivery, customers.get(delivery.customerId)))

export const shippedDeliveries = (range: Range, test?: DeliveryTest) =>
  soldDeliveries(test).filter(({ shipTime }) => isWithin(range, shipTime))

export const tonsOf = (list: Delivery[]) => round(total(list.map(({ sendQuantity = 0 }) => sendQuantity)))
export const ofType = (type: 1 | 2) => (delivery: Delivery) => productOf(delivery)?.productType === type

/** Puts rows with the same key together. The groups come in the order of their first rows. */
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

/**
 * What each customer and unit ordered, was sent and received in a time. Those that were sent most come first.
 */
export function byCustomer(range: Range, test?: DeliveryTest): CustomerSales[] {
  const sum = (list: (number | false | undefined)[]) => round(total(list.map(tons => tons || 0)))
  return groupBy(soldDeliveries(test), ({ customerId, unitId }) => `${customerId}:${unitId}`)
    .map(group => ({
      contractCompanyName: customerName(group[0].customerId),
      companyName: customerName(group[0].unitId),
      buyQuantity: sum(group.map(delivery => isWithin(range, delivery.addTime) && delivery.buyCapacity)),
      sendQuantity: sum(group.map(delivery => isWithin(range, delivery.shipTime) && delivery.sendQuantity)),
      confirmQuantity: sum(
        group.map(delivery => isWithin(range, delivery.confirmTime) && delivery.confirmQuantity),
      ),
    }))
    .filter(row => row.buyQuantity || row.sendQuantity || row.confirmQuantity)
    .sort((a, b) => b.sendQuantity - a.sendQuantity || b.buyQuantity - a.buyQuantity)
}
