/*
 * Fills the ledger with example orders by calling the functions that the routes use too, each
 * inside `atTime` with a moment in the past. The steps of one delivery run from the oldest to the
 * newest, because each move builds on the status before it. Customers, addresses and products must
 * already be in their tables.
 */
import { atTime, timeAgo } from '../../clock'
import { moveDelivery } from '../../ledger/moves'
import { contractsFor, placeOrder, placeTransfer, type Load } from '../../ledger/orders'
import { addresses, customers, deliveries, products, type Delivery } from '../../ledger/tables'

/**
 * Takes the first product of the type, and throws if there is none.
 */
const loadOf = (productType: 1 | 2, carModel: number, orderType = 0): Load => ({
  orderType,
  productId: products.find(product => product.productType === productType)!.id,
  carModel,
  carType: 1,
  freightType: 0,
})
/**
 * The name is the beginning of a customer's name, and the first match is used. A missing customer
 * throws, while a missing address or contract leaves its field undefined.
 */
function stopAt(name: string, tons: number, message: string) {
  const unit = customers.find(({ companyname }) => companyname.startsWith(name))!
  const address = addresses.find(({ userId }) => userId === unit.id)
  return {
    userId: unit.id,
    addressId: address?.id,
    tons,
    message,
    contractNo: contractsFor(unit)[0]?.contractNo,
  }
}

const carrier = {
  company: 'Veltora智运物流',
  plate: '苏B48121',
  driver: '郑海',
  mobile: '13800003002',
  card: '',
}

/** Adds orders of the last days: with several trucks, with two stops, and a cancelled one. */
export function addSampleOrders(): void {
  atTime(timeAgo(0, '08:40'), () =>
    placeOrder(loadOf(1, 2), [stopAt('无锡锡东', 90, '三车分三天到厂，每天上午')], 3),
  )
  atTime(timeAgo(1, '15:25'), () =>
    placeOrder(loadOf(2, 1), [stopAt('宁波北仑', 20, '先卸北仑'), stopAt('杭州临江', 12, '需要自带叉车')]),
  )
  atTime(timeAgo(1, '11:10'), () => placeTransfer({ ...loadOf(2, 1, 3) }, 32, '补充中转仓库存'))

  // The cast to three deliveries holds because three trucks are asked for. Each takes a different
  // course below.
  const [first, second, third] = atTime(timeAgo(4, '09:30'), () =>
    placeOrder(loadOf(1, 2), [stopAt('嘉兴新嘉', 90, '进厂需登记车牌')], 3),
  ) as [Delivery, Delivery, Delivery]
  atTime(timeAgo(4, '13:05'), () => {
    // Here 201 is the id of a factory, not a status.
    for (const { id } of [first, second]) moveDelivery(id, 106, { factoryId: 201 })
    moveDelivery(third.id, 202, { cancelRemark: '客户检修，减少一车' })
  })
  atTime(timeAgo(3, '08:15'), () =>
    moveDelivery(first.id, 201, { carrier, sendNo: `FH${first.id}`, freightPrice: 2850 }),
  )
  atTime(timeAgo(2, '16:40'), () =>
    moveDelivery(first.id, 301, {
      sendQuantity: 29.86,
      sendSlips: '/slip.svg',
      shipTime: timeAgo(2, '16:30'),
    }),
  )

  // The customer has sent a part of this delivery back.
  const settledDelivery = deliveries.find(({ status, factoryId }) => status === 501 && factoryId === 201)
  // The steps above go no further than 301, so this must be a delivery that was in the table
  // before. Without one nothing is returned.
  if (settledDelivery?.confirmTime) {
    const returned = { day: settledDelivery.confirmTime.slice(0, 10), tons: 1.2, slip: '/slip.svg' }
    deliveries.change(settledDelivery.id, { returned })
  }
}
