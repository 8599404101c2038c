/*
 * Answers the customer screens that only read: the details, the shipped deliveries, the received
 * ones without an invoice, and the credit of an order's receiver. Each route first resolves its
 * customer through customerOf, so an unknown id ends the request before any figures are worked
 * out. Debt figures come from `standing`, and both delivery lists build their rows with `shown`.
 * Nothing here changes a record.
 */
import { dictionary } from '../../dictionaries'
import { nodesOf } from '../../flowTypes'
import { refuse, route, page } from '../../http'
import { creditOf } from '../../ledger/credit'
import { standing, type Bill } from '../../ledger/standing'
import { users, withPost } from '../../people'
import { regions } from '../../regions'
import {
  addresses,
  customers,
  deliveriesOf,
  deliveriesTo,
  productOf,
  type Delivery,
  type ProductType,
} from '../../ledger/tables'

/**
 * Never gives undefined, so callers can use the result without a check.
 */
const customerOf = (id: unknown) => customers.get(id) ?? refuse('客户不存在')

/**
 * Dictionary values are text, so a number is converted before the comparison. An unknown value
 * gives undefined.
 */
const nameIn = (type: string, value: unknown) =>
  dictionary(type).find(({ dictValue }) => dictValue === String(value))?.dictLabel
/**
 * Region ids are converted to numbers to match those in an address. An unknown region gives '', so
 * the joined address has a gap instead of the word "undefined".
 */
const regionName = (id: number) => regions.find(region => Number(region.id) === id)?.name ?? ''

route('GET', 'datamanager/customer/:id{[0-9]+}', ({ params }) => {
  // Takes `form` and `expandDto` out of the record, because the reply places them differently: the
  // form is flattened into `user` and the lines stand on their own.
  const { form, expandDto, ...customer } = customerOf(params.id)
  const party = customers.get(customer.partnerUserId)
  const sales = users.get(customer.salesId)
  const { level, usable } = standing(customer.id)
  // Own columns are spread after `form`, so they win over equal keys in it. A contract party has
  // no partner, and partnerCompany is then undefined.
  return {
    data: {
      user: { ...form, ...customer, userId: customer.id, customerLevel: level },
      userAccount: { lineCreditCapacitySurplus: usable },
      addressList: addresses
        .filter(({ userId }) => userId === customer.id)
        .map(({ linkMan, ...address }) => ({
          ...address,
          name: linkMan,
          detailAddress:
            [address.provinceId, address.cityId, address.areaId].map(regionName).join('') + address.address,
        })),
      partnerCompany: party && { companyName: party.companyname },
      industryName: nameIn('industry_type', customer.industryType),
      salesArea: nameIn('sales_area', customer.salesArea),
      salesManagerName: withPost('销售总监')[0]?.nickName,
      salesName: sales?.nickName,
      expandDto,
    },
  }
})

/**
 * One lookup table per request: `standing` runs once, however many rows the list has.
 */
const billsOf = (customerId: number) =>
  new Map(standing(customerId).bills.map(bill => [bill.delivery.id, bill]))
/**
 * Deliveries without a bill count as 0 tons invoiced.
 */
const invoicedOf = (bill?: Bill) => bill?.invoiced ?? 0

/** A delivery in its customer's lists. */
const shown = (delivery: Delivery, bill?: Bill) => ({
  id: delivery.id,
  sendNo: delivery.sendNo,
  orderSn: delivery.orderSn,
  goodsName: productOf(delivery)?.productName,
  subCompanyName: customers.get(delivery.unitId)?.companyname,
  price: delivery.price,
  shipTime: delivery.shipTime,
  confirmTime: delivery.confirmTime,
  sendQuantity: delivery.sendQuantity,
  confirmQuantity: delivery.confirmQuantity,
  openInvoiceQuantity: invoicedOf(bill),
  sendFileList: delivery.sendSlips ?? '',
  confirmFileList: delivery.confirmSlips ?? '',
})

// Lists shipped deliveries, latest shipment first. The times are text that starts with the year,
// so comparing them as text sorts them by date.
route('GET', 'datamanager/salesorder/salesorderbyuser', ({ query }) => {
  const { contractUserId, userId, invoiceFlag, sendNo = '' } = query
  const customer = customerOf(contractUserId || userId)
  const bills = billsOf(customer.id)
  // The same parameter that names the customer picks the list: deliveriesOf for contractUserId,
  // else deliveriesTo.
  const rows = (contractUserId ? deliveriesOf : deliveriesTo)(String(customer.id))
    .filter(delivery => delivery.shipTime && (delivery.sendNo ?? '').includes(sendNo.trim()))
    .filter(({ id }) => !invoiceFlag || (invoicedOf(bills.get(id)) > 0 ? '1' : '0') === invoiceFlag)
    .sort((one, other) => (other.shipTime ?? '').localeCompare(one.shipTime ?? ''))
  // Pages before the rows are built, so products and names are looked up for this page only.
  const { rows: onPage, total } = page(rows, query)
  return { rows: onPage.map(delivery => shown(delivery, bills.get(delivery.id))), total }
})

/** Signed deliveries that lack an invoice, by the month in which they were signed for. */
route('GET', 'datamanager/userSendMonthReport/getAppNoOpenInvoiceList', ({ query }) => {
  const { userId, subUserId, productType } = query
  // `|| undefined` turns a blank filter, which converts to 0, into no filter at all.
  const { bills } = standing(customerOf(userId).id, {
    unitId: Number(subUserId) || undefined,
    product: (Number(productType) || undefined) as ProductType | undefined,
  })
  const months: Record<string, object[]> = {}
  // Keeps partly invoiced deliveries too. Reversing works on the copy that `filter` made, not on
  // the bills themselves.
  for (const bill of bills
    .filter(({ delivery, tons, invoiced }) => delivery.confirmTime && tons > invoiced)
    .reverse()) {
    const { delivery, tons, invoiced } = bill
    // What is left of the delivery: with 12.5 of 30 tons invoiced the rest is 17.5, and at a price
    // of 1000 the receivable money is 17500.
    const rest = Number((tons - invoiced).toFixed(2))
    ;(months[delivery.confirmTime!.slice(0, 7)] ??= []).push({
      ...shown(delivery, bill),
      confirmInvoiceQuantity: rest,
      receivableMoney: Number((rest * delivery.price).toFixed(2)),
    })
  }
  // Months keep the order in which they were first met, as keys like "2024-05" aren't sorted as
  // numbers. Without open deliveries the object is empty.
  return { data: months }
})

/** How the receiver of an order stands; its seller may ask for more. */
route('GET', 'datamanager/salesorder/getUserCreditInfo', ({ user, query }) => {
  const { userId, productType } = query
  // Asks each approval step of a credit request who would decide for this user. A step whose
  // approver is chosen by hand has no names yet and counts as empty.
  const approvers = nodesOf('userAccountExpand').map(({ approvers }) =>
    approvers === 'chosen' ? [] : approvers(user, query),
  )
  // nextApprover comes from the first step that has names: [[], ['A', 'B'], ['C']] gives 'A、B'. If
  // no step has any, it is undefined.
  return {
    data: {
      ...creditOf(customerOf(userId).id, Number(productType) as ProductType),
      nextApprover: approvers.find(names => names.length)?.join('、'),
    },
  }
})
