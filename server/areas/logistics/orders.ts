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

// Orders as the screens read them: each delivery by itself, or the trucks of one order together.

export const statusOf = (delivery: Delivery) => statusOn(delivery, now())
/** What is moved to the company's own store has no customer. */
const receiver = (id: number) => customerName(id) ?? companies[0]!.name
const addresses = (text = '') => text.split(',').filter(Boolean)

export const rowOf = (delivery: Delivery) => ({
  id: delivery.id,
  orderSn: delivery.orderSn,
  orderStatus: statusOf(delivery),
  contractCompanyName: receiver(delivery.customerId),
  companyName: receiver(delivery.unitId),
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

const isOver = (delivery: Delivery) => [202, 501].includes(statusOf(delivery))
/** What was cancelled neither counts nor holds the rest of its order back. */
function leftOf(trucks: Delivery[]): Delivery[] {
  const left = trucks.filter(({ status }) => status !== 202)
  return left.length ? left : trucks
}
/** An order stands where its slowest truck does. */
const stageOf = (trucks: Delivery[]) => Math.min(...leftOf(trucks).map(statusOf)) as OrderStatus

/** The orders that some deliveries belong to, the newest first, each with those of its trucks. */
export function ordersOf(found: Delivery[]) {
  const trucks = [...found].sort((one, other) => one.id - other.id)
  return groupBy(trucks, ({ mainId }) => mainId)
    .map(trucks => ({
      ...rowOf(trucks[0]),
      id: trucks[0].mainId,
      orderSn: trucks[0].orderSn.replace(/-\d+$/, ''),
      orderStatus: stageOf(trucks),
      address: [...new Set(trucks.map(({ address }) => address))].join('；'),
      buyCapacity: round(leftOf(trucks).reduce((tons, { buyCapacity }) => tons + buyCapacity, 0)),
      orderRemark: trucks[0].message,
      isOver: trucks.every(isOver),
      orderDvoList: trucks.map(rowOf),
    }))
    .sort(latestFirst('addTime'))
}

const holds = (text: unknown, wanted = '') => String(text ?? '').includes(wanted.trim())
/** What the board and the query may be asked for, beside the status. */
export const suits =
  ({ cName, companyName = cName, sendNo, isKvt }: Record<string, string | undefined>) =>
  (delivery: Delivery) =>
    [delivery.customerId, delivery.unitId].some(id => holds(receiver(id), companyName)) &&
    holds(delivery.sendNo, sendNo) &&
    (!isKvt || (productOf(delivery)?.productType === 1) === (isKvt === '1'))

/** The carrier of a delivery; its fields are empty while there is none. */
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

const billOf = ({ id, customerId }: Delivery) =>
  customerId ? standing(customerId).bills.find(({ delivery }) => delivery.id === id) : undefined
export const invoicedTons = (delivery: Delivery) => round(billOf(delivery)?.invoiced ?? 0)

/** The invoices for a delivery, and what of each is paid: the oldest first. */
function invoicesOf(delivery: Delivery): Fields[] {
  let paid = (billOf(delivery)?.paid ?? 0) * delivery.price
  return documentsOf(salesInvoices)
    .filter(({ state }) => state === 'approved')
    .flatMap(invoice => {
      const line = invoiceLines(invoice).find(({ deliveryId }) => deliveryId === delivery.id)
      if (!line) return []
      const money = line.tons * delivery.price
      const received = Math.min(paid, money)
      paid -= received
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
    sendGoodsUrl: addresses(delivery.sendSlips),
    signGoodsUrl: addresses(delivery.confirmSlips),
    invoiceList: invoicesOf(delivery),
    returnOrderDate: returned?.day,
    returnOrderImage: returned?.slip,
    orderType: delivery.orderType,
    useCompanyName: receiver(delivery.unitId),
  }
}
