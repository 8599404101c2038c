/*
 * Shows which received deliveries still lack an invoice and issues invoices for single ones. The
 * ledger decides how many tons are open, so the routes keep no count of their own. The first two
 * routes work by customer, with a period that `billsWithoutInvoice` applies. The `pending` routes
 * work by delivery: the list gives the ids, and `billOf` finds the delivery again for the detail
 * and for issuing.
 */
import dayjs from 'dayjs'
import { now } from '../../clock'
import { labelOf } from '../../dictionaries'
import { addApproved, documentsOf } from '../../documents'
import { page, refuse, route } from '../../http'
import { invoiceFor, uninvoicedBills, uninvoicedTons } from '../../ledger/invoices'
import { invoiceLines, salesInvoices } from '../../ledger/kinds'
import { round, standing, type Bill } from '../../ledger/standing'
import { customerName, customers, isParty, productOf } from '../../ledger/tables'

// Invoices for deliveries. A delivery can be invoiced as soon as its customer has received it.

const moneyOf = (tons: number, { delivery }: Bill) => round(tons * delivery.price)
const allParties = () => customers.filter(isParty)
const totalTons = (bills: Bill[]) => round(bills.reduce((sum, bill) => sum + uninvoicedTons(bill), 0))

/** A customer's bills without an invoice. By default those of goods received before this month. */
function billsWithoutInvoice(customerId: number, { confirmStartTime = '', confirmEndTime = '' }) {
  const endOfLastMonth = dayjs().startOf('month').subtract(1, 'day').format('YYYY-MM-DD')
  // A given end wins. A start alone removes the limit, since '9999' sorts after every date. With
  // neither, a request on 2024-05-10 covers goods received up to 2024-04-30.
  const lastDay = confirmEndTime || (confirmStartTime ? '9999' : endOfLastMonth)
  return uninvoicedBills(customerId).filter(({ delivery: { confirmTime = '' } }) => {
    // Cutting off the time keeps the whole last day in: '2024-04-30 16:00:00' as text would sort
    // after '2024-04-30'.
    const day = confirmTime.slice(0, 10)
    return day >= confirmStartTime && day <= lastDay
  })
}

route('GET', 'datamanager/salesorder/getNotInvoicedAppList', ({ query }) => {
  const parties = query.vroUserId ? [customers.get(query.vroUserId) ?? refuse('客户不存在')] : allParties()
  const rows = parties.flatMap(({ id, companyname, salesArea }) => {
    const bills = billsWithoutInvoice(id, query)
    const productName = ({ delivery }: Bill) => productOf(delivery)?.productName ?? ''
    const area = labelOf('sales_area', salesArea)
    // Gives one entry for each product name, with the open tons of its bills added up. Deliveries
    // whose product isn't found share the name ''.
    const agentList = [...new Set(bills.map(productName))].map(agentType => ({
      agentType,
      notInvoiced: totalTons(bills.filter(bill => productName(bill) === agentType)),
    }))
    // A customer without open bills has no entries and drops out of the list.
    return agentList.length
      ? [{ userId: id, companyName: companyname, salesAreaStr: area && `${area}地区`, agentList }]
      : []
  })
  return page(rows, query)
})

route('GET', 'datamanager/salesorder/getNotInvoicedDetail', ({ query }) => {
  const { id } = customers.get(query.vroUserId) ?? refuse('客户不存在')
  const rows = billsWithoutInvoice(id, query).map(bill => ({
    orderSn: bill.delivery.orderSn,
    confirmInvoiceQuantity: uninvoicedTons(bill),
    confirmTime: bill.delivery.confirmTime,
    driverChargeUrl: bill.delivery.confirmSlips ?? '',
    address: bill.delivery.address,
  }))
  return { rows, total: rows.length }
})

// --- Single deliveries, with and without an invoice

const issuedInvoices = () => documentsOf(salesInvoices).filter(({ state }) => state === 'approved')
const receivedBills = () =>
  allParties().flatMap(({ id }) => standing(id).bills.filter(({ delivery }) => delivery.confirmTime))
/**
 * Searches received deliveries only, so one that is still on its way is refused just like an
 * unknown id. Callers can rely on getting a bill.
 */
const billOf = (id: unknown) =>
  receivedBills().find(({ delivery }) => String(delivery.id) === String(id)) ?? refuse('订单不存在或尚未签收')

route('GET', 'datamanager/invoice/pendingList', ({ query }) => {
  const invoices = issuedInvoices()
  const showsInvoiced = query.status === '1'
  // A later pair replaces an earlier one with the same key, so a customer keeps the time of the
  // last invoice in document order.
  const lastInvoiceTimes = new Map(
    invoices.map(({ fields, settleTime }) => [String(fields.customerId), settleTime]),
  )
  // One invoice can cover several deliveries, so each of its lines gives a pair with the invoice's
  // time.
  const invoiceTimes = new Map(
    invoices.flatMap(invoice =>
      invoiceLines(invoice).map(({ deliveryId }) => [deliveryId, invoice.settleTime] as const),
    ),
  )
  const rows = receivedBills()
    .filter(bill => (showsInvoiced ? bill.invoiced > 0 : uninvoicedTons(bill) > 0))
    .map(bill => {
      const { id, customerId } = bill.delivery
      // A partly invoiced delivery can appear in both views, once with its invoiced tons and once
      // with the open ones. `invoiceTime` differs too: it is the delivery's own invoice in one
      // view and the customer's last invoice in the other.
      const quantity = showsInvoiced ? round(bill.invoiced) : uninvoicedTons(bill)
      return {
        id,
        companyName: customerName(customerId),
        quantity,
        amount: moneyOf(quantity, bill),
        invoiceTime: (showsInvoiced ? invoiceTimes.get(id) : lastInvoiceTimes.get(String(customerId))) ?? '',
        receiptTime: bill.delivery.confirmTime ?? '',
      }
    })
    // Without an invoice the oldest receipt is first, with an invoice the latest invoice.
    .sort((a, b) =>
      showsInvoiced ? b.invoiceTime.localeCompare(a.invoiceTime) : a.receiptTime.localeCompare(b.receiptTime),
    )
  // `receiptTime` is there for sorting and is taken out of the reply.
  return page(rows, query, ({ receiptTime, ...row }) => row)
})

route('GET', 'datamanager/invoice/pending/:id{[0-9]+}', ({ params }) => {
  const bill = billOf(params.id)
  const { orderSn, confirmTime, address, confirmSlips } = bill.delivery
  return {
    data: {
      orderNo: orderSn,
      signDate: confirmTime,
      address,
      signImages: (confirmSlips ?? '').split(',').filter(Boolean),
      quantity: uninvoicedTons(bill),
    },
  }
})

route('PUT', 'datamanager/invoice/pending/:id{[0-9]+}/status', ({ user, params, body }) => {
  const bill = billOf(params.id)
  if (Number(body.status) !== 1) refuse('发票状态有误')
  if (uninvoicedTons(bill) <= 0) refuse('该订单已开具发票')
  // Tons in a requested invoice still count as open until it is approved, so the check above
  // doesn't notice them. Without this one, the same delivery could get a second invoice.
  const requestedInvoices = documentsOf(salesInvoices).filter(({ state }) => state === 'review')
  if (requestedInvoices.flatMap(invoiceLines).some(({ deliveryId }) => deliveryId === bill.delivery.id)) {
    refuse('该订单的开票申请正在审核')
  }
  // The list holds this bill alone, so the invoice covers no other delivery of the customer.
  addApproved(salesInvoices, user, now().slice(0, 10), invoiceFor([bill]))
})
