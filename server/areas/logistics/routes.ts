/*
 * Registers the requests that create orders, move them through their statuses, record the carrier
 * and the weighed tons, and list them. Statuses change through `changeStatus`, which looks up the
 * delivery, checks the user's factory and then hands over to `moveDelivery`. The usual path is
 * 105, 106 with a factory, 201, 301 when shipped and 401 when signed for, with 202 for a
 * cancellation. Edits that keep the status write to `deliveries` directly after checks of their
 * own. The code after each `refuse` counts on that call not returning.
 */
import { now } from '../../clock'
import { page, refuse, route, type Call, type Fields } from '../../http'
import { moveDelivery, quantityIn } from '../../ledger/moves'
import { placeOrder, placeTransfer, tonsPerBag, truckKinds, type Stop } from '../../ledger/orders'
import { round, standing } from '../../ledger/standing'
import { deliveries, products, type Delivery, type OrderStatus } from '../../ledger/tables'
import type { User } from '../../people'
import { recordIn, textIn } from '../../input'
import { latestFirst } from '../../store'
import { transportNodes } from './carriers'
import {
  detailOf,
  invoicedTons,
  invoiceOf,
  matches,
  matchingOrders,
  ordersOf,
  rowOf,
  statusOf,
} from './orders'

/** Finds an order. The staff of a factory can't change the orders of other factories. */
function changeableOrder({ vroFactoryId }: User, id: unknown): Delivery {
  const delivery = deliveries.get(id) ?? refuse('订单不存在')
  // The check applies when both the user and the delivery have a factory. Staff of factory 3 are
  // refused a delivery of factory 4, while a delivery that has no factory yet passes.
  if (vroFactoryId && delivery.factoryId && delivery.factoryId !== vroFactoryId) refuse('您无权处理该订单')
  return delivery
}
/**
 * `void` drops the result of `moveDelivery`, so the routes that return this call send no delivery
 * back.
 */
const changeStatus = ({ user }: Call, id: unknown, status: OrderStatus, fields: Partial<Delivery> = {}) =>
  void moveDelivery(changeableOrder(user, id).id, status, fields)

// --- New orders

const isGranules = (productId: unknown) => products.get(productId)?.productType === 2

route('POST', 'datamanager/salesorder/createOrder', ({ body }) => {
  const carModel = Number(body.carStandard)
  // A missing or non-numeric model becomes NaN, finds no truck and is refused here, before its
  // capacity is needed.
  const truck = truckKinds[carModel] ?? refuse('请选择车型')
  if (isGranules(body.productId) && carModel === 2) refuse('粒剂只能选择吨包大车或吨包小车!')
  const hasTwoStops = Number(body.sendCategory) === 1
  // An order with two stops is one truck that unloads twice, so a sent `carNumber` is ignored in
  // that case.
  const trucks = hasTwoStops ? 1 : Number(body.carNumber)
  // This refuses fractions, zero, negative numbers and the NaN of a missing count.
  if (!Number.isInteger(trucks) || trucks < 1) refuse('请输入正确的发货车数')

  // The prefix picks the set of body fields: "one" reads `oneUserId`, `oneAddressId` and so on.
  // The remark is passed in separately because its names, `remark` and `twoRemark`, don't follow
  // that pattern.
  const stopIn = (prefix: 'one' | 'two', message: unknown): Stop => ({
    userId: body[`${prefix}UserId`],
    addressId: body[`${prefix}AddressId`],
    tons: quantityIn(body[`${prefix}UserCapacity`]),
    contractNo: body[`${prefix}ContractNo`],
    message,
  })
  const stops = [stopIn('one', body.remark), ...(hasTwoStops ? [stopIn('two', body.twoRemark)] : [])]
  if (stops.some(({ contractNo }) => !contractNo)) refuse('请选择合同编号')
  if (hasTwoStops && stops[0]!.userId === stops[1]!.userId) refuse('收货单位不能相同')
  const maxTons = truck.tons * trucks
  // The limit holds for the load of all stops together. With a truck of 30 tons and three trucks,
  // 90 tons pass and 91 are refused.
  if (stops.reduce((sum, { tons }) => sum + tons, 0) > maxTons) refuse(`发货吨数不大于${maxTons}吨`)
  const load = {
    orderType: Number(body.orderType),
    productId: Number(body.productId),
    carModel,
    carType: Number(body.carType),
    freightType: Number(body.freightType),
  }
  // The reply is the number of the whole order, not the id of one truck.
  return { data: placeOrder(load, stops, trucks)[0]!.mainId }
})

/**
 * Granules go on model 1 and other products on model 2, in line with the check in `createOrder`
 * that refuses granules on model 2.
 */
const transferOf = ({ productId }: Fields) => ({
  orderType: 3,
  productId: Number(productId),
  carModel: isGranules(productId) ? 1 : 2,
  carType: 1,
  freightType: 0,
})
route('POST', 'datamanager/allot/createAllotInOrder', ({ body }) => {
  // This request counts in bags, while the ledger counts in tons.
  const tons = round(quantityIn(body.packageNum) * tonsPerBag)
  placeTransfer(transferOf(body), tons, String(body.remark ?? ''))
})
route('POST', 'datamanager/allot/createAllotOutOrder', ({ body }) => {
  const tons = round(quantityIn(body.oneUserCapacity))
  const product = products.get(body.productId)?.productType
  // The customer's standing is taken for the type of the sent product. An order that uses up
  // exactly the usable tons still passes. A negative balance, such as -5, is reported as 0 tons
  // left.
  const { usable } = standing(Number(body.oneUserId), { product })
  if (tons > usable) refuse(`信用量不足，该客户剩余${Math.max(0, usable)}吨`)
  placeOrder(transferOf(body), [
    { userId: body.oneUserId, addressId: body.oneAddressId, tons, message: body.remark },
  ])
})

// --- The dispatchers' board

const ordersWith = (...statuses: OrderStatus[]) =>
  deliveries.filter(delivery => statuses.includes(statusOf(delivery))).sort(latestFirst('addTime'))

/** The orders that the board shows as finished. */
const finishedStatuses: OrderStatus[] = [301, 401, 501, 202]

route('GET', 'datamanager/app/order/getOrderCount', () => ({
  data: ([105, 106, 201, 301] as const).map(orderStatus => {
    const orders = ordersWith(orderStatus)
    // Waiting trucks are listed as whole orders and the other statuses truck by truck, so the
    // counts follow the lists. An order of three trucks counts once at 105 and three times at 106.
    return { orderStatus, num: orderStatus === 105 ? ordersOf(orders).length : orders.length }
  }),
}))
/** Orders that wait for a factory. Trucks that have one already are left out. */
route('GET', 'datamanager/salesordermain/list', ({ query }) => {
  // Those who ship may ask for a state of approval. All orders here are approved.
  const orders = query.status && query.status !== '2' ? [] : ordersWith(105)
  return page(matchingOrders(orders, query), query)
})
route('GET', 'datamanager/app/order/getOrderList', ({ query }) => {
  // A missing `oStatus` gives NaN, which is falsy, and so selects the finished statuses.
  const status = Number(query.oStatus) as OrderStatus
  const statuses = status ? [status] : finishedStatuses
  return page(ordersWith(...statuses).filter(matches(query)), query, rowOf)
})

route('POST', 'datamanager/salesorder/distribution', call => {
  const { id, factoryId } = call.body
  // Only a driver's cancellation may take an order from 201 back to 106. A late dispatcher is refused.
  if (changeableOrder(call.user, id).status !== 105) refuse('订单已分配或已取消，请刷新后查看')
  // An empty or non-numeric factory is passed on as undefined, not as 0 or NaN.
  changeStatus(call, id, 106, { factoryId: Number(factoryId) || undefined })
})
route('POST', 'datamanager/salesorder/returnWaitingDistribution', call =>
  changeStatus(call, call.body.id, 105),
)
route('POST', 'datamanager/salesorder/cancelOrder', call =>
  changeStatus(call, call.body.id, 202, { cancelRemark: String(call.body.cancelRemark ?? '') }),
)
// This general request accepts 201 and nothing else. The other statuses have requests of their
// own.
route('PUT', 'datamanager/salesorder', call =>
  Number(call.body.orderStatus) === 201 ? changeStatus(call, call.body.id, 201) : refuse('订单状态有误'),
)

// --- Carriers

route('GET', 'datamanager/app/order/getTransportList', () => ({ data: transportNodes }))
route('GET', 'datamanager/deliveryinvoice/:id{[0-9]+}', ({ params }) => ({
  data: invoiceOf(deliveries.get(params.id) ?? refuse('订单不存在')),
}))
route('PUT', 'datamanager/deliveryinvoice', ({ user, body }) => {
  // `orderId` finds the delivery, and the rest of the sent record holds the carrier's fields.
  const { orderId, ...sent } = recordIn(body.deliveryInvoice)
  const { id, status } = changeableOrder(user, orderId)
  // The carrier can be changed until the truck has shipped. Saving it leaves the status alone:
  // moving to 201 is a separate request.
  if (status !== 106 && status !== 201) refuse('订单状态已变化，不能修改物流信息，请刷新后查看')
  const carrier = {
    company: textIn(sent.transportCompany),
    plate: textIn(sent.licensePlate),
    driver: textIn(sent.driverName),
    mobile: textIn(sent.driverMobile),
    card: textIn(sent.driverCard),
  }
  const sendNo = textIn(sent.sendNo)
  // The company and the driver's card may stay empty, the other carrier fields and the dispatch
  // number may not.
  if (!sendNo || !carrier.plate || !carrier.driver || !carrier.mobile) refuse('请填写完整的物流信息')
  deliveries.change(id, { sendNo, deliverRemark: textIn(sent.deliverRemark), carrier, updateTime: now() })
})

// --- Shipped and signed for

const slipsIn = (sent: unknown) => textIn(sent) || refuse('请上传磅单')

route('POST', 'datamanager/salesorder/confirmSend', call => {
  const { orderId, shipTime, deliveryTonsNumber, deliveryPackageNumber, deliveryUrl } = call.body
  // The fields are built before `changeStatus` runs, so a missing slip or shipping time is refused
  // while the order is still untouched. A package count of 0 is stored as undefined.
  changeStatus(call, orderId, 301, {
    sendQuantity: quantityIn(deliveryTonsNumber),
    packages: quantityIn(deliveryPackageNumber) || undefined,
    sendSlips: slipsIn(deliveryUrl),
    shipTime: String(shipTime || refuse('请输入发货时间!')),
  })
})
route('POST', 'datamanager/app/order/updateReceiveData', call => {
  const { orderId, confirmQuantity, driverChargeUrl } = call.body
  // The time of signing is the server's clock here, whereas a later correction through
  // `updateSignData` takes the time that the user sent.
  changeStatus(call, orderId, 401, {
    confirmQuantity: quantityIn(confirmQuantity),
    confirmSlips: slipsIn(driverChargeUrl),
    confirmTime: now(),
  })
})
route('POST', 'datamanager/salesorder/updateSignData', ({ user, body }) => {
  const delivery = changeableOrder(user, body.orderId)
  // The numeric order of the codes matters: 202 lies below 401, so cancelled trucks are refused
  // along with those not yet signed for.
  if (statusOf(delivery) < 401) refuse('订单尚未签收，不能修改收货单')
  // Any invoiced tons lock the received quantity.
  if (invoicedTons(delivery)) refuse('订单已开票，不能修改收货单')
  const confirmQuantity = quantityIn(body.confirmQuantity)
  // The negated comparison also catches NaN, which `confirmQuantity < 0` would let through. Zero
  // tons are accepted.
  if (!(confirmQuantity >= 0)) refuse('请输入实收吨数!')
  deliveries.change(delivery.id, {
    confirmQuantity,
    confirmSlips: slipsIn(body.driverChargeUrl),
    confirmTime: String(body.confirmTime || refuse('请选择签收时间')),
    updateTime: now(),
  })
})

// --- Requests of the sales staff

/** The orders that a person can see. The staff of a factory sees those of the factory. */
const readableOrders = ({ vroFactoryId }: User) =>
  deliveries.filter(({ factoryId }) => !vroFactoryId || factoryId === vroFactoryId)

route('GET', 'datamanager/salesorder/appOrderList', ({ user, query }) => {
  const orders = matchingOrders(readableOrders(user), query)
  // Without `finishFlag` both kinds are listed, "1" gives the finished orders and any other value
  // the open ones. `isOver` is judged on the trucks that this user can read.
  return page(
    orders.filter(({ isOver }) => !query.finishFlag || isOver === (query.finishFlag === '1')),
    query,
  )
})
route('GET', 'datamanager/salesorder/appOrderFinishTotal', ({ user }) => ({
  data: ordersOf(readableOrders(user)).filter(({ isOver }) => !isOver).length,
}))
route('POST', 'datamanager/salesorder/updateMessage', ({ user, body }) => {
  const { id, status } = changeableOrder(user, body.id)
  // 105, 106 and 201 pass. The cancelled 202 and the shipped statuses are all greater than 201.
  if (status > 201) refuse('订单已发货或已取消，不能修改备注')
  deliveries.change(id, { message: String(body.message ?? '') })
})
// Just digits match the id, so a request such as `appOrderList` is not taken for an order's
// number.
route('GET', 'datamanager/salesorder/:id{[0-9]+}', ({ params }) => ({
  data: detailOf(deliveries.get(params.id) ?? refuse('订单不存在')),
}))
