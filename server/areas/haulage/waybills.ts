/*
 * Answers the requests of drivers and vehicle owners: they look through loads, take one for a free
 * driver and vehicle, follow their waybills and draw routes. Loads and waybills are rows of the
 * same `deliveries` table, told apart by status and carrier; taking a load moves it from 106 to
 * 201, and cancelling moves it back. What a user may see or change is found through `waybillsOf`,
 * and who may drive through accepted papers and invitations. `refuse` must end the request,
 * because the lines after a check use its values as valid.
 */
import { now } from '../../clock'
import { fileOf } from '../../files'
import { page, refuse, route, type Fields } from '../../http'
import { moveDelivery, statusOn } from '../../ledger/moves'
import { truckKinds } from '../../ledger/orders'
import { round } from '../../ledger/standing'
import { customers, deliveries, productOf, type Delivery } from '../../ledger/tables'
import { users, withPost, type User } from '../../people'
import { listIn } from '../../input'
import { latestFirst } from '../../store'
import { destinationOf, factoryOf, pointIn, pointsBetween, roadBetween, speed, type Point } from './places'
import { invitations, isDriver, nameOf, papersOf, tellUser, vehicles } from './tables'

// An order without a carrier is a load. When a driver takes it, the same order becomes a waybill.

const statusOf = (delivery: Delivery) => statusOn(delivery, now())

/**
 * Besides having the right status and no carrier, a load needs a factory, as the route and the
 * price start there. Orders with `freightType` 1 are left out.
 */
const isLoad = (delivery: Delivery) =>
  delivery.status === 106 && !delivery.carrier && delivery.freightType !== 1 && !!delivery.factoryId

/** The orders that a person drives. Vehicle owners also have those that they took for their drivers. */
export const waybillsOf = (user: User) =>
  deliveries.filter(
    ({ status, carrier, takenBy }) =>
      status !== 202 && !!carrier && (takenBy === user.id || carrier.mobile === user.phonenumber),
  )

/**
 * Undefined when the town of either end isn't in the tables of places.ts. Callers choose their own
 * substitute: the price assumes 100 kilometres, the list shows an empty text.
 */
const distanceOf = (delivery: Delivery) => {
  const [start, end] = [factoryOf(delivery).point, destinationOf(delivery).point]
  return start && end ? roadBetween(start, end) : undefined
}
/** The price of a ton in yuan: a fixed part for the loading, and a part for the distance. */
const rateOf = (delivery: Delivery) => round(18 + (distanceOf(delivery) ?? 100) * 0.32)
/**
 * The rate is rounded before it is multiplied, so the total agrees with the price per ton that the
 * driver sees. Without a known distance a ton costs 18 + 100 × 0.32 = 50 yuan, and 30 tons cost
 * 1500.
 */
export const freightOf = (delivery: Delivery) => round(rateOf(delivery) * delivery.buyCapacity)

// --- Loads

function viewLoad(delivery: Delivery, position?: Point): Fields {
  const factory = factoryOf(delivery)
  const destination = destinationOf(delivery)
  return {
    id: delivery.id,
    factoryShortName: factory.name,
    vroUserShortName: customers.get(delivery.unitId)?.companyReferred ?? delivery.address,
    freightPrice: freightOf(delivery),
    price: rateOf(delivery),
    goodsName: productOf(delivery)?.productName,
    buyCapacity: delivery.buyCapacity,
    loadTime: delivery.loadTime ?? `${delivery.addTime.slice(5, 10)} 起可装货`,
    distanceMe: position && factory.point ? roadBetween(position, factory.point) : '',
    distance: distanceOf(delivery) ?? '',
    carModel: truckKinds[delivery.carModel]?.name,
    // The drivers' screens use the opposite codes: 0 is class VI.
    carType: delivery.carType === 0 ? 1 : 0,
    fromAddress: factory.address,
    fromLongitude: factory.point?.longitude,
    fromLatitude: factory.point?.latitude,
    toAddress: destination.address,
    toLongitude: destination.point?.longitude,
    toLatitude: destination.point?.latitude,
  }
}

// The position is optional. Without valid coordinates `pointIn` gives undefined, and `distanceMe`
// stays empty instead of the request failing.
route('GET', 'trans/order/list', ({ query }) => {
  const loads = deliveries.filter(isLoad).sort(latestFirst('addTime'))
  const position = pointIn(query.posiLongitude, query.posiLatitude)
  return page(loads, query, load => viewLoad(load, position))
})
/**
 * The status is checked again on each request, because someone else may have taken the load since
 * the list was sent.
 */
const openLoad = (id: unknown) => {
  const delivery = deliveries.get(id)
  return delivery && isLoad(delivery) ? delivery : refuse('该货源已被抢走或已撤回')
}
route('GET', 'trans/order/getOrderInfo', ({ query }) => ({
  data: viewLoad(openLoad(query.id), pointIn(query.posiLongitude, query.posiLatitude)),
}))

// --- Free drivers and vehicles

const isUnderWay = ({ status }: Delivery) => status === 201 || status === 301
/**
 * Looks through all deliveries, not just the user's, so a driver or vehicle that is busy for
 * someone else counts as busy too.
 */
const hasOrder = (test: (carrier: NonNullable<Delivery['carrier']>) => boolean) =>
  deliveries.find(delivery => isUnderWay(delivery) && !!delivery.carrier && test(delivery.carrier))

/**
 * The key says on which side of the invitation the user stands: `ownerId` finds the user's
 * drivers, `driverId` the owners for whom the user drives.
 */
const acceptedInvitations = (key: 'ownerId' | 'driverId', userId: number) =>
  invitations.filter(invitation => invitation[key] === userId && invitation.driverAgree === 1)

/** The user, if accepted as a driver, and the drivers who accepted the user's invitation. */
const driversOf = (user: User) =>
  [user.id, ...acceptedInvitations('ownerId', user.id).map(({ driverId }) => driverId)]
    .filter(isDriver)
    .flatMap(id => users.get(id) ?? [])
/** The vehicles that a user can choose: the user's own ones, and those of owners for whom the user drives. */
const vehiclesOf = (user: User) => {
  const owners = [user.id, ...acceptedInvitations('driverId', user.id).map(({ ownerId }) => ownerId)]
  return vehicles.filter(({ userId }) => owners.includes(userId))
}
/**
 * A carrier holds no user id, so the phone number links a driver to an order. Vehicles are matched
 * by plate in the same way.
 */
const idleDrivers = (user: User) =>
  driversOf(user).filter(({ phonenumber }) => !hasOrder(({ mobile }) => mobile === phonenumber))
const idleVehicles = (user: User) =>
  vehiclesOf(user).filter(({ licensePlateNum }) => !hasOrder(({ plate }) => plate === licensePlateNum))

// The order of the checks matters. A user without any vehicle has no idle one either, and would
// otherwise read that all vehicles are on the road. The codes 501 and 502 set a missing vehicle or
// driver apart from busy ones.
route('GET', 'trans/attestationInfo/checkVehicleDriver', ({ user }) => {
  if (!vehiclesOf(user).length) refuse('请先添加车辆', 501)
  if (!driversOf(user).length) refuse('请先添加司机', 502)
  if (!idleVehicles(user).length) refuse('您的车辆都在运输中')
  if (!idleDrivers(user).length) refuse('您的司机都在运输中')
})
route('GET', 'trans/order/getIdleDriver', ({ user }) => ({
  data: idleDrivers(user).map(({ id }) => ({ userId: id, name: nameOf(id) })),
}))
route('GET', 'trans/order/getIdleCar', ({ user }) => ({
  data: idleVehicles(user).map(({ licensePlateNum }) => ({ licensePlateNum })),
}))

// Load, driver and vehicle are all checked against the present state, whatever the app showed
// before. Nothing here awaits, so no other request can come between the checks and the move.
route('POST', 'trans/order/grabOrders', ({ user, body }) => {
  const load = openLoad(body.orderId)
  const driver =
    idleDrivers(user).find(({ id }) => id === Number(body.driverUserId)) ??
    refuse('该司机不能接单，请重新选择')
  const vehicle = idleVehicles(user).find(({ licensePlateNum }) => licensePlateNum === body.licensePlate)
  if (!vehicle) refuse('该车辆不能接单，请重新选择')
  // The slice drops the century and the time of day, and the hyphens go, which leaves six digits
  // for the date. The order id after them keeps numbers of the same day apart.
  const sendNo = `YD${now().slice(2, 10).replaceAll('-', '')}${load.id}`
  // The driver's name, phone number and card are copied into the order. `takenBy` is the user who
  // took the load and `mobile` the driver's number, so both people find the waybill through
  // `waybillsOf`.
  moveDelivery(load.id, 201, {
    carrier: {
      company: 'Veltora智运物流',
      plate: vehicle.licensePlateNum,
      driver: nameOf(driver.id),
      mobile: driver.phonenumber,
      card: String(papersOf(driver.id, 2)?.form.idCardNum ?? ''),
    },
    takenBy: user.id,
    sendNo,
    freightPrice: freightOf(load),
  })
  const text = `运单${sendNo}由${nameOf(driver.id)}驾驶${vehicle.licensePlateNum}承运，请准时到厂装货`
  // The set avoids a second message when users take a load for themselves.
  for (const id of new Set([user.id, driver.id])) tellUser(id, '抢单成功', text)
})

// --- Waybills

const statusNames: Partial<Record<Delivery['status'], string>> = {
  201: '待运输',
  301: '运输中',
  401: '待结算',
  501: '已完成',
}
function viewWaybill(delivery: Delivery): Fields {
  const factory = factoryOf(delivery)
  // The check for a factory id keeps users without one from matching a delivery without one. If
  // nobody belongs to the factory, the first dispatcher's phone number is shown.
  const contact = users.find(({ vroFactoryId }) => !!vroFactoryId && vroFactoryId === delivery.factoryId)
  return {
    invoiceId: delivery.id,
    sendNo: delivery.sendNo,
    orderStatusDesc: statusNames[statusOf(delivery)],
    goodsName: productOf(delivery)?.productName,
    buyCapacity: delivery.buyCapacity,
    fromAddress: factory.address,
    factoryUserName: contact?.nickName ?? factory.name,
    factoryUserMobile: (contact ?? withPost('调度员')[0])?.phonenumber,
    toAddress: destinationOf(delivery).address,
    consignee: delivery.contact,
    mobile: delivery.mobile,
    shipTime: delivery.shipTime,
    deliveryTonsNumber: delivery.sendQuantity,
    confirmTime: delivery.confirmTime,
    confirmQuantity: delivery.confirmQuantity,
    freightPrice: delivery.freightPrice,
    freightDiscountPrice: delivery.extraCharge,
    deliveryUrl: JSON.stringify(slipsIn(delivery.sendSlips)),
    driverChargeUrl: delivery.confirmSlips,
  }
}
/**
 * Splitting an empty text gives one empty entry, which the filter removes, so no slips means an
 * empty list.
 */
const slipsIn = (text = '') => text.split(',').filter(Boolean)

/**
 * Searches only the user's own waybills, so another person's id gets the same answer as an unknown
 * one. Both ids become text, since a request may send a number or a string.
 */
const ownWaybill = (user: User, id: unknown) =>
  waybillsOf(user).find(delivery => String(delivery.id) === String(id)) ?? refuse('运单不存在')

route('GET', 'trans/order/deliveryList', ({ user, query }) => {
  // Filters by the status as of now, which is also the one that `viewWaybill` names, so each tab
  // agrees with its rows.
  const rows = waybillsOf(user).filter(
    delivery => !query.orderStatus || String(statusOf(delivery)) === query.orderStatus,
  )
  return page(rows.sort(latestFirst('updateTime')), query, viewWaybill)
})
route('GET', 'trans/order/deliveryInfo', ({ user, query }) => ({
  data: viewWaybill(ownWaybill(user, query.invoiceId)),
}))

route('PUT', 'trans/order/cancelOrder', ({ user, body }) => {
  const { id, status } = ownWaybill(user, body.id)
  // This looks at the stored status: once the goods have left, it is no longer 201.
  if (status !== 201) refuse('货物已发出，不能取消运单，请联系客服')
  const cancelRemark = String(body.cancelRemark ?? '') || refuse('请输入取消原因')
  // With status 106 the order is a load again.
  moveDelivery(id, 106, { cancelRemark })
})

/** Adds the driver's slips to those of the factory. */
route('PUT', 'trans/order/uploadPound', ({ user, body }) => {
  const { id, status, sendSlips } = ownWaybill(user, body.id)
  if (status !== 301) refuse('只有运输中的运单可以上传磅单')
  const addresses = listIn(body.deliveryUrl).map(String)
  // Slips are stored as one text joined by commas, so an address with a comma would later fall
  // into two. The address must also be a full URL whose `fileKey` leads to a stored file.
  const isStored = (address: string) =>
    !address.includes(',') && URL.canParse(address) && fileOf(new URL(address).searchParams.get('fileKey'))
  if (!addresses.length || !addresses.every(isStored)) refuse('请上传磅单')
  // The set drops a slip that was already sent, and the earlier slips keep their place at the
  // front.
  deliveries.change(id, {
    sendSlips: [...new Set([...slipsIn(sendSlips), ...addresses])].join(','),
    updateTime: now(),
  })
})

// Counts waybills from status 401 on, those already delivered. A missing price or extra charge
// adds 0, and the sum is rounded once at the end.
route('GET', 'trans/order/myNumCarAndShippingFee', ({ user }) => {
  const deliveredWaybills = waybillsOf(user).filter(({ status }) => status >= 401)
  return {
    data: {
      carNum: deliveredWaybills.length,
      freightPrice: round(
        deliveredWaybills.reduce(
          (sum, { freightPrice = 0, extraCharge = 0 }) => sum + freightPrice + extraCharge,
          0,
        ),
      ),
      customerPhone: withPost('调度员')[0]?.phonenumber ?? '',
      userName: nameOf(user.id),
    },
  }
})

// --- Routes on the map

route('GET', 'trans/order/gaodePathPlan', ({ query }) => {
  // Each place arrives as "longitude,latitude". A missing text or half becomes NaN, which
  // `pointIn` turns into undefined, and the request is refused.
  const [start, end] = [query.origin, query.destination].map(text => {
    const [longitude, latitude] = (text ?? '').split(',')
    return pointIn(longitude || NaN, latitude || NaN) ?? refuse('位置有误')
  }) as [Point, Point]
  const kilometres = roadBetween(start, end)
  const points = pointsBetween(start, end).map(({ longitude, latitude }) => `${longitude},${latitude}`)
  // Of the 25 points, the one with index 12 is in both steps, so the drawn line has no gap between
  // them.
  const steps = [points.slice(0, 13), points.slice(12)].map(part => ({ polyline: part.join(';') }))
  // In seconds, while the distance goes out in metres: 130 kilometres take 2 hours, thus 7200 and
  // 130000.
  const duration = Math.round((kilometres / speed) * 3600)
  return { data: { paths: [{ distance: Math.round(kilometres * 1000), duration, steps }] } }
})

route('GET', 'trans/trajectory/getTrajectoryBySendNo', ({ user, query }) => {
  const delivery = waybillsOf(user).find(({ sendNo }) => !!sendNo && sendNo === query.sendNo)
  if (!delivery) refuse('运单不存在')
  const { shipTime, confirmTime } = delivery
  const [start, end] = [factoryOf(delivery).point, destinationOf(delivery).point]
  // Before shipping, or when a town is unknown, there is no track to show, and the list is empty
  // rather than an error.
  if (!shipTime || !start || !end) return { data: { trajectoryList: [] } }
  const hours = (Date.parse(now()) - Date.parse(shipTime)) / 3_600_000
  // The position is estimated from the time since shipping. After 2 hours the truck has done 130
  // kilometres, half of a road of 260, so the share is 0.5. The limits keep it from starting
  // before the factory or passing the customer, and a confirmed delivery has arrived whatever the
  // time.
  const share = confirmTime ? 1 : Math.min(1, Math.max(0, (hours * speed) / roadBetween(start, end)))
  // The reply counts in units of 1/600,000 degree.
  const inUnits = (degrees: number) => Math.round(degrees * 600_000)
  return {
    data: {
      trajectoryList: pointsBetween(start, end, share).map(({ longitude, latitude }) => ({
        longitude: inUnits(longitude),
        latitude: inUnits(latitude),
      })),
    },
  }
})
