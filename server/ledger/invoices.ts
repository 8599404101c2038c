import { round, standing, total, type Bill } from './standing'

type Load = Omit<Bill, 'paid'>
export const uninvoicedTons = ({ tons, invoiced }: Load) => round(tons - invoiced)

/** What a customer has signed for, and no invoice names yet. */
export const uninvoicedBills = (customerId: number) =>
  standing(customerId).bills.filter(bill => bill.delivery.confirmTime && uninvoicedTons(bill) > 0)

/** What is left of these loads, which were sold under one contract. */
export function invoiceFor(loads: Load[]) {
  const { customerId, contractNo, price } = loads[0]!.delivery
  const quantity = round(total(loads.map(uninvoicedTons)))
  const lines = loads.map(load => ({ deliveryId: load.delivery.id, tons: uninvoicedTons(load) }))
  return { customerId, contractNo, price, quantity, invoiceMoney: round(quantity * price), lines }
}
