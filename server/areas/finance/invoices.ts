import dayjs from 'dayjs'
import { now } from '../../clock'
import { labelOf } from '../../dictionaries'
import { documentsOf, addApproved } from '../../documents'
import { page, refuse, route } from '../../http'
import { uninvoicedBills, invoiceFor, uninvoicedTons } from '../../ledger/invoices'
import { invoiceLines, salesInvoices } from '../../ledger/kinds'
import { round, standing, type Bill } from '../../ledger/standing'
import { customers, isParty, customerName, productOf } from '../../ledger/tables'

// Deliveries are invoiced once their customer has signed for them.

const moneyOf = (tons: number, { delivery }: Bill) => round(tons * delivery.price)
const parties = () => customers.filter(isParty)
const total = (bills: Bill[]) => round(bills.reduce((sum, bill) => sum + uninvoicedTons(bill), 0))

/** Unless days are told, what was signed for up to the end of last month. */
function uninvoiced(customerId: number, { confirmStartTime = '', confirmEndTime = '' }) {
  const lastMonth = dayjs().startOf('month').subtract(1, 'day').format('YYYY-MM-DD')
  const until = confirmEndTime || (confirmStartTime ? '9999' : lastMonth)
  return uninvoicedBills(customerId).filter(({ delivery: { confirmTime = '' } }) => {
    const day = confirmTime.slice(0, 10)
    return day >= confirmStartTime && day <= until
  })
}

route('GET', 'datamanager/salesorder/getNotInvoicedAppList', ({ query }) => {
  const asked = query.vroUserId ? [customers.get(query.vroUserId) ?? refuse('客户不存在')] : parties()
  const found = asked.flatMap(({ id, companyname, salesArea }) => {
    const bills = uninvoiced(id, query)
    const kindOf = ({ delivery }: Bill) => productOf(delivery)?.productName ?? ''
    const area = labelOf('sales_area', salesArea)
    const agentList = [...new Set(bills.map(kindOf))].map(agentType => ({
      agentType,
      notInvoiced: total(bills.filter(bill => kindOf(bill) === agentType)),
    }))
    return agentList.length
      ? [{ userId: id, companyName: companyname, salesAreaStr: area && `${area}地区`, agentList }]
      : []
  })
  return page(found, query)
})

route('GET', 'datamanager/salesorder/getNotInvoicedDetail', ({ query }) => {
  const { id } = customers.get(query.vroUserId) ?? refuse('客户不存在')
  const rows = uninvoiced(id, query).map(bill => ({
    orderSn: bill.delivery.orderSn,
    confirmInvoiceQuantity: uninvoicedTons(bill),
    confirmTime: bill.delivery.confirmTime,
    driverChargeUrl: bill.delivery.confirmSlips ?? '',
    address: bill.delivery.address,
  }))
  return { rows, total: rows.length }
})

// --- One delivery after the other: what waits for its invoice, and what has one

const issued = () => documentsOf(salesInvoices).filter(({ state }) => state === 'approved')
const signedBills = () =>
  parties().flatMap(({ id }) => standing(id).bills.filter(({ delivery }) => delivery.confirmTime))
const billOf = (id: unknown) =>
  signedBills().find(({ delivery }) => String(delivery.id) === String(id)) ?? refuse('订单不存在或尚未签收')

route('GET', 'datamanager/invoice/pendingList', ({ query }) => {
  const invoices = issued()
  const isIssued = query.status === '1'
  const last = new Map(invoices.map(({ fields, settleTime }) => [String(fields.customerId), settleTime]))
  const timeOf = new Map(
    invoices.flatMap(invoice =>
      invoiceLines(invoice).map(({ deliveryId }) => [deliveryId, invoice.settleTime] as const),
    ),
  )
  const rows = signedBills()
    .filter(bill => (isIssued ? bill.invoiced > 0 : uninvoicedTons(bill) > 0))
    .map(bill => {
      const { id, customerId } = bill.delivery
      const quantity = isIssued ? round(bill.invoiced) : uninvoicedTons(bill)
      return {
        id,
        companyName: customerName(customerId),
        quantity,
        amount: moneyOf(quantity, bill),
        invoiceTime: (isIssued ? timeOf.get(id) : last.get(String(customerId))) ?? '',
        signed: bill.delivery.confirmTime ?? '',
      }
    })
    // The longest wait first; of what is done, the latest.
    .sort((a, b) =>
      isIssued ? b.invoiceTime.localeCompare(a.invoiceTime) : a.signed.localeCompare(b.signed),
    )
  const shown = page(rows, query)
  return { ...shown, rows: shown.rows.map(({ signed, ...row }) => row) }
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
  const asked = documentsOf(salesInvoices).filter(({ state }) => state === 'review')
  if (asked.flatMap(invoiceLines).some(({ deliveryId }) => deliveryId === bill.delivery.id)) {
    refuse('该订单的开票申请正在审核')
  }
  addApproved(salesInvoices, user, now().slice(0, 10), invoiceFor([bill]))
})
