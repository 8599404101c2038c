/*
 * Turns stored deliveries into the replies that order lists and detail pages show. One delivery is
 * one truck, and trucks that share a `mainId` make up an order. `rowOf` gives the common shape,
 * which `ordersOf` takes from the first truck and overrides with values of the whole group, and
 * which `detailOf` extends. The shown status is worked out for the current moment through
 * `statusOf`, so it can differ from the stored `status`. Invoiced tons and payments are not kept
 * on the delivery: they are derived from the customer's standing and the approved sales invoices.
 */
import { now } from '../../clock'
import { companies, factoryName } from '../../company'
import { documentsOf } from '../../documents'
import type { Fields } from '../../http'
import { invoiceLines, salesInvoices } from '../../ledger/kinds'
import { statusOn } from '../../ledger/moves'
import { truckKinds } from '../../ledger/orders'
import { groupBy } from '../../ledger/sales'
import { round, standing } from '../../ledger/standing'
import { latestFirst } from '../../store'
import { customerName, productOf, type Delivery, type OrderStatus } from '../../ledger/tables'

// Makes the replies for orders: single deliveries, and whole orders with all their trucks.

export const statusOf = (delivery: Delivery) => statusOn(delivery, now())
/** The customer's name. Deliveries to the company's own store have no customer. */
const receiverName = (id: number) => customerName(id) ?? companies[0]!.name
/**
 * Dropping empty pieces makes "a,,b" give two addresses, and a delivery without slips gives an
 * empty list instead of a list with one blank entry.
 */
const addressesIn = (text = '') => text.split(',').filter(Boolean)

export const rowOf = (delivery: Delivery) => ({
  id: delivery.id,
  orderSn: delivery.orderSn,
  orderStatus: statusOf(delivery),
  contractCompanyName: receiverName(delivery.customerId),
  companyName: receiverName(delivery.unitId),
  address: delivery.address,
  goodsName: productOf(delivery)?.productName,
  carModel: delivery.carModel,
  carTypeDesc: truckKinds[delivery.carModel]?.name,
  licensePlate: delivery.carrier?.plate,
  buyCapacity: delivery.buyCapacity,
  addTime: delivery.addTime,
  factoryName: factoryName(delivery.factoryId),
  sendNo: delivery.sendNo,
  message: delivery.message,
  shipTime: delivery.shipTime,
  confirmTime: delivery.confirmTime,
  updateTime: delivery.updateTime,
  cancelRemark: delivery.cancelRemark,
})

/**
 * Cancelled (202) and 501 both count as finished, judged by the status at this moment.
 */
const isFinished = (delivery: Delivery) => [202, 501].includes(statusOf(delivery))
/** The trucks that count for the order's status and tons: cancelled ones only if all are cancelled. */
function activeTrucks(trucks: Delivery[]): Delivery[] {
  // With stored statuses 106, 202 and 202 just the first truck counts, so the order shows its
  // progress and tons without the cancelled trucks.
  const active = trucks.filter(({ status }) => status !== 202)
  // The fallback keeps the list filled when every truck is cancelled. `Math.min` of an empty list
  // would give Infinity as the order's status.
  return active.length ? active : trucks
}
/** An order has the status of its slowest truck. */
const orderStatusOf = (trucks: Delivery[]) => Math.min(...activeTrucks(trucks).map(statusOf)) as OrderStatus

/** Puts the deliveries of each order together. The newest order is first. */
export function ordersOf(list: Delivery[]) {
  // `sort` works in place, so the caller's list is copied first. The order by id makes `trucks[0]`
  // the truck with the lowest id, whose fields stand for the whole order below.
  const sorted = [...list].sort((a, b) => a.id - b.id)
  // The fields after the spread of `rowOf` replace those of the first truck, so they must stay
  // below it. The `id` becomes the `mainId`, and the truck's number is cut from the end of
  // `orderSn`: "A12-3" becomes "A12". Equal addresses are shown once.
  return groupBy(sorted, ({ mainId }) => mainId)
    .map(trucks => ({
      ...rowOf(trucks[0]),
      id: trucks[0].mainId,
      orderSn: trucks[0].orderSn.replace(/-\d+$/, ''),
      orderStatus: orderStatusOf(trucks),
      address: [...new Set(trucks.map(({ address }) => address))].join('；'),
      buyCapacity: round(activeTrucks(trucks).reduce((tons, { buyCapacity }) => tons + buyCapacity, 0)),
      orderRemark: trucks[0].message,
      isOver: trucks.every(isFinished),
      orderDvoList: trucks.map(rowOf),
    }))
    .sort(latestFirst('addTime'))
}

/**
 * An absent or blank search passes everything, because every string includes the empty one. That
 * is how `matches` ignores filters that the query leaves out. A missing value is searched as empty
 * text, so it fails any real search.
 */
const contains = (text: unknown, search = '') => String(text ?? '').includes(search.trim())
/** Makes a test from the filters of a query, except for the status. */
export const matches =
  ({ cName, companyName = cName, sendNo, isKvt, reason }: Record<string, string | undefined>) =>
  (delivery: Delivery) =>
    [delivery.customerId, delivery.unitId].some(id => contains(receiverName(id), companyName)) &&
    contains(delivery.sendNo, sendNo) &&
    contains(delivery.message, reason) &&
    (!isKvt || (productOf(delivery)?.productType === 1) === (isKvt === '1'))
/** The whole orders in which a truck passes the filters. */
export function matchingOrders(trucks: Delivery[], query: Record<string, string | undefined>) {
  // Two passes are needed. If just the matching trucks were grouped, an order of three trucks with
  // one match would show a third of its trucks and too few tons. The second pass can still find no
  // more than the trucks that the caller handed in.
  const found = new Set(trucks.filter(matches(query)).map(({ mainId }) => mainId))
  return ordersOf(trucks.filter(({ mainId }) => found.has(mainId)))
}

/** The reply for a delivery's carrier. Without a carrier its fields are empty. */
export const invoiceOf = ({ id, carrier, sendNo = '', deliverRemark = '' }: Delivery) => ({
  id: carrier ? id : '',
  orderId: id,
  sendNo,
  transportCompany: carrier?.company ?? '',
  licensePlate: carrier?.plate ?? '',
  driverName: carrier?.driver ?? '',
  driverMobile: carrier?.mobile ?? '',
  driverCard: carrier?.card ?? '',
  deliverRemark,
})

/**
 * A delivery without a customer has no bill, and one may also be absent from the customer's bills.
 * Callers must handle undefined and take it as zero.
 */
const billOf = ({ id, customerId }: Delivery) =>
  customerId ? standing(customerId).bills.find(({ delivery }) => delivery.id === id) : undefined
export const invoicedTons = (delivery: Delivery) => round(billOf(delivery)?.invoiced ?? 0)

/** The invoices for a delivery, the oldest first. The delivery's payments cover them in this order. */
function invoicesOf(delivery: Delivery): Fields[] {
  // `paid` is a quantity in tons, so it is multiplied by the price to get money. The callback
  // below lowers this remainder as it goes, which means the order of the documents decides which
  // invoice counts as paid.
  let unassignedMoney = (billOf(delivery)?.paid ?? 0) * delivery.price
  return documentsOf(salesInvoices)
    .filter(({ state }) => state === 'approved')
    .flatMap(invoice => {
      // An invoice can cover several deliveries. Those without a line for this one give an empty
      // list, which `flatMap` removes.
      const line = invoiceLines(invoice).find(({ deliveryId }) => deliveryId === delivery.id)
      if (!line) return []
      const money = line.tons * delivery.price
      // An invoice can't receive more than its own amount. At a price of 500 with 40 tons paid
      // there are 20000 to share: invoices of 30 and 20 tons cost 15000 and 10000, so the first
      // receives 15000, the second 5000, and 5000 stay open. Rounding happens in the reply alone,
      // so the remainder carries no rounding errors.
      const received = Math.min(unassignedMoney, money)
      unassignedMoney -= received
      return {
        invoiceDate: invoice.settleTime?.slice(0, 10),
        invoiceQuantity: line.tons,
        invoicePrice: delivery.price,
        invoiceMoney: round(money),
        receiveMoney: round(received),
        unReceiveMoney: round(money - received),
      }
    })
}

export function detailOf(delivery: Delivery): Fields {
  const { productId, carModel, price, returned } = delivery
  const product = productOf(delivery)
  // The truck model must be a key of `truckKinds` here, since taking fields from undefined throws.
  // `rowOf` accepts an unknown model and just leaves its name out.
  const { tons: capacity, packing: unit } = truckKinds[carModel]!
  return {
    order: {
      ...rowOf(delivery),
      contractNo: delivery.contractNo,
      carType: delivery.carType,
      consignee: delivery.contact,
      mobile: delivery.mobile,
      outTrackingNo: delivery.outTrackingNo,
      freightPrice: delivery.freightPrice,
      freightDiscountPrice: delivery.extraCharge,
      freightDiscountRemark: delivery.extraReason,
      confirmInvoiceQuantity: delivery.confirmQuantity,
      backCapacity: returned?.tons,
      goodsPrice: price,
      openInvoiceQuantity: invoicedTons(delivery),
    },
    deliveryInvoice: invoiceOf(delivery),
    orderGoods: [
      {
        goodsId: productId,
        goodsName: product?.productName,
        specifications: JSON.stringify({ value: product?.specification, unit, capacity }),
        buyCapacity: delivery.buyCapacity,
        price,
        deliveryTonsNumber: delivery.sendQuantity,
        deliveryPackageNumber: delivery.packages,
      },
    ],
    sendGoodsUrl: addressesIn(delivery.sendSlips),
    signGoodsUrl: addressesIn(delivery.confirmSlips),
    invoiceList: invoicesOf(delivery),
    returnOrderDate: returned?.day,
    returnOrderImage: returned?.slip,
    orderType: delivery.orderType,
    useCompanyName: receiverName(delivery.unitId),
  }
}
