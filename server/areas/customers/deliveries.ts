/*
 * Answers two questions about a customer's deliveries: which were shipped, and which received ones
 * still lack an invoice. Both routes take the invoiced tons from the bills that `standing` works
 * out, and both build their rows with viewDelivery, so a delivery looks the same in either list.
 */
import { page, route } from '../../http'
import { standing, type Bill } from '../../ledger/standing'
import {
  customerName,
  deliveriesOf,
  deliveriesTo,
  productOf,
  type Delivery,
  type ProductType,
} from '../../ledger/tables'
import { customerOf } from './records'

/**
 * Keyed by delivery id, so that standing is worked out once per request and not once per row.
 */
const billsOf = (customerId: number) =>
  new Map(standing(customerId).bills.map(bill => [bill.delivery.id, bill]))
/**
 * A delivery without a bill counts as not invoiced.
 */
const invoicedOf = (bill?: Bill) => bill?.invoiced ?? 0

/** Makes the reply for a delivery. `bill` tells what is invoiced. */
const viewDelivery = (delivery: Delivery, bill?: Bill) => ({
  sendNo: delivery.sendNo,
  orderSn: delivery.orderSn,
  goodsName: productOf(delivery)?.productName,
  subCompanyName: customerName(delivery.unitId),
  price: delivery.price,
  shipTime: delivery.shipTime,
  confirmTime: delivery.confirmTime,
  sendQuantity: delivery.sendQuantity,
  confirmQuantity: delivery.confirmQuantity,
  openInvoiceQuantity: invoicedOf(bill),
  sendFileList: delivery.sendSlips ?? '',
  confirmFileList: delivery.confirmSlips ?? '',
})

route('GET', 'datamanager/salesorder/salesorderbyuser', ({ query }) => {
  const { contractUserId, userId, invoiceFlag, sendNo = '' } = query
  const customer = customerOf(contractUserId || userId)
  const bills = billsOf(customer.id)
  // contractUserId wins over userId, and it also decides which of the two lists is read.
  const rows = (contractUserId ? deliveriesOf : deliveriesTo)(String(customer.id))
    .filter(delivery => delivery.shipTime && (delivery.sendNo ?? '').includes(sendNo.trim()))
    .filter(({ id }) => !invoiceFlag || (invoicedOf(bills.get(id)) > 0 ? '1' : '0') === invoiceFlag)
    .sort((a, b) => (b.shipTime ?? '').localeCompare(a.shipTime ?? ''))
  return page(rows, query, delivery => viewDelivery(delivery, bills.get(delivery.id)))
})

/** The received deliveries that still lack an invoice, grouped by the month of their receipt. */
route('GET', 'datamanager/userSendMonthReport/getAppNoOpenInvoiceList', ({ query }) => {
  const { userId, subUserId, productType } = query
  // A blank or missing id becomes 0 or NaN and then undefined, which means no restriction.
  const { bills } = standing(customerOf(userId).id, {
    unitId: Number(subUserId) || undefined,
    product: (Number(productType) || undefined) as ProductType | undefined,
  })
  const months: Record<string, object[]> = {}
  // `filter` makes a new array, so `reverse` leaves the order of the bills in `standing` alone.
  for (const bill of bills
    .filter(({ delivery, tons, invoiced }) => delivery.confirmTime && tons > invoiced)
    .reverse()) {
    const { delivery, tons, invoiced } = bill
    // Rounding removes the noise of binary fractions, such as 0.3 - 0.1 giving
    // 0.19999999999999998.
    const uninvoicedTons = Number((tons - invoiced).toFixed(2))
    ;(months[delivery.confirmTime!.slice(0, 7)] ??= []).push({
      ...viewDelivery(delivery, bill),
      confirmInvoiceQuantity: uninvoicedTons,
      receivableMoney: Number((uninvoicedTons * delivery.price).toFixed(2)),
    })
  }
  return { data: months }
})
