import { multiply, round, sum } from '@/common/money'
import { isSame } from '@/common/options'
import type { Check, Id } from '@/documents/shapes'

// What may be ordered: how trucks, their number and tons follow from each other, and what is wrong with an order.

export interface Contract {
  contractNo: string
  otherContractNo?: string
  price?: Id
}
/** What a receiver may still have of one product. */
export interface Credit {
  userId: Id
  productId: Id
  tons: number
}
interface Unit {
  UserId: Id
  UserName: string
  UserCapacity: Id
  AddressId: Id
  ContractNo: string
  Contract?: Contract
  Remark: string
  Credit?: Credit
}
/** A truck is unloaded at one receiver's or at two: oneUserId, twoUserId … */
export type Stop = 'one' | 'two'
type AtStops<Of> = { [Key in keyof Of & string as `${Stop}${Key}`]: Of[Key] }

export interface NewOrder extends AtStops<Unit> {
  /** 1 = one truck for two receivers. */
  sendCategory: Id
  productId: Id
  productName: string
  /** 1 = granules. */
  categoryId: Id
  orderType: Id
  programId: Id
  carStandard: Id
  carNumber: Id
  carType: Id
  freightType: Id
  /** Whom the screen was opened for. */
  customerId?: string
}

/** In the order in which they are offered. */
export const truckKinds = [
  { value: 2, label: '散装罐车', tons: 30 },
  { value: 0, label: '吨包小车', tons: 8 },
  { value: 1, label: '吨包大车', tons: 32 },
]
const [tanker, smallTruck, largeTruck] = [2, 0, 1]
/** With less than this left, more credit is offered whatever is ordered. */
const littleCredit = 30

export const hasTwoStops = ({ sendCategory }: Pick<NewOrder, 'sendCategory'>) => isSame(sendCategory, 1)
export const isAt = (stop: Stop) => (order: NewOrder) => stop === 'one' || hasTwoStops(order)

const isGranules = ({ categoryId }: Pick<NewOrder, 'categoryId'>) => isSame(categoryId, 1)
const truckOf = ({ carStandard }: Pick<NewOrder, 'carStandard'>) =>
  truckKinds.find(({ value }) => isSame(value, carStandard))

/** What the trucks carry; nothing is known without a kind of truck. */
export const capacity = (order: NewOrder) =>
  multiply(truckOf(order)?.tons, hasTwoStops(order) ? 1 : order.carNumber)
export const orderedTons = (order: NewOrder) =>
  sum([order.oneUserCapacity, hasTwoStops(order) ? order.twoUserCapacity : 0])

/** The credit that was asked for another receiver or product doesn't count. */
function usableTons(order: NewOrder, stop: Stop): number | undefined {
  const { userId, productId, tons } = order[`${stop}Credit`] ?? {}
  return userId === order[`${stop}UserId`] && productId === order.productId ? tons : undefined
}
export function isShort(order: NewOrder, stop: Stop): boolean {
  const usable = usableTons(order, stop)
  return (
    isAt(stop)(order) &&
    usable !== undefined &&
    (Number(order[`${stop}UserCapacity`]) > usable || usable < littleCredit)
  )
}

/** 剩余3.3车/100吨; "-" while the credit isn't known. */
export function leftText(order: NewOrder): string {
  const truck = truckOf(order)
  if (!truck) return '剩余0车/0吨'
  const tons = usableTons(order, 'one')
  return tons === undefined ? '剩余-车/-吨' : `剩余${round(tons / truck.tons, 1)}车/${tons}吨`
}

// --- What follows from a choice

/** The first truck takes what the receiver may still have, several are full. */
export function withTruck(order: NewOrder, carStandard: Id): Partial<NewOrder> {
  const next = { ...order, carStandard, carNumber: 1 }
  const tons = Math.min(capacity(next), usableTons(order, 'one') ?? Infinity)
  return { carStandard, carNumber: 1, ...(!hasTwoStops(order) && { oneUserCapacity: tons }) }
}

/** Powder keeps a tanker or a small truck, granules come in large ones. */
export function withProduct(order: NewOrder): Partial<NewOrder> {
  const held = truckOf(order)?.value
  const suits = isGranules(order) ? held === largeTruck : held === tanker || held === smallTruck
  return suits ? {} : withTruck(order, isGranules(order) ? largeTruck : tanker)
}

export function withCount(order: NewOrder): Partial<NewOrder> {
  const carNumber = Math.max(1, Number(order.carNumber) || 1)
  if (!truckOf(order) || hasTwoStops(order)) return { carNumber }
  return { carNumber, oneUserCapacity: capacity({ ...order, carNumber }) }
}

/** No more than the trucks carry. */
export const withTons = (order: NewOrder): Partial<NewOrder> =>
  truckOf(order) && Number(order.oneUserCapacity) > capacity(order)
    ? { oneUserCapacity: capacity(order) }
    : {}

/** Receivers, and all that belonged to them. */
export const withoutUnits: Partial<NewOrder> = {
  ...{ oneUserId: '', oneUserName: '', oneUserCapacity: '', oneCredit: undefined },
  ...{ twoUserId: '', twoUserName: '', twoUserCapacity: '', twoCredit: undefined },
  carNumber: 1,
}

// --- What is wrong

export const truckChecks = (order: NewOrder): Check[] => [
  [!isGranules(order) || Number(order.carStandard) !== tanker, '粒剂只能选择吨包大车或吨包小车!'],
]
export const tonsChecks = (order: NewOrder, stop: Stop): Check[] => [
  [
    Number(order[`${stop}UserCapacity`]) > 0,
    hasTwoStops(order) ? '请输入正确的发货吨数' : '请输入正确的对应吨数',
  ],
  [
    !truckOf(order) || orderedTons(order) <= capacity(order),
    `${hasTwoStops(order) ? '发货' : '对应'}吨数不大于${capacity(order)}吨`,
  ],
]
