import { round, standing, total, type Bill } from './standing'

type InvoicedBill = Omit<Bill, 'paid'>
export const uninvoicedTons = ({ tons, invoiced }: InvoicedBill) => round(tons - invoiced)

/** The customer's bills for received goods that still lack an invoice, or a part of it. */
export const uninvoicedBills = (customerId: number) =>
  standing(customerId).bills.filter(bill => bill.delivery.confirmTime && uninvoicedTons(bill) > 0)

/** Makes an invoice for all that these bills still lack. The bills must belong to one contract. */
export function invoiceFor(bills: InvoicedBill[]) {
  const { customerId, contractNo, price } = bills[0]!.delivery
  const quantity = round(total(bills.map(uninvoicedTons)))
  const lines = bills.map(bill => ({ deliveryId: bill.delivery.id, tons: uninvoicedTons(bill) }))
  return { customerId, contractNo, price, quantity, invoiceMoney: round(quantity * price), lines }
}
