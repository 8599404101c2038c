import { multiply, round, sum } from '@/common/money'
import { isSame } from '@/common/options'
import type { Check, Id } from '@/documents/shapes'

// The rules of a new order: how trucks, their number and the tons follow from each other, and what is refused.

export interface Contract {
  contractNo: string
  otherContractNo?: string
  price?: Id
}
/** The tons that a receiver can still order of a product. */
export interface Credit {
  userId: Id
  productId: Id
  tons: number
}
interface Receiver {
  UserId: Id
  UserName: string
  UserCapacity: Id
  AddressId: Id
  ContractNo: string
  /** By their numbers; the chosen one is among them. */
  Contracts?: Record<string, Contract>
  Remark: string
  Credit?: Credit
}
/** A truck unloads at one receiver or at two. The fields of each begin with its name: oneUserId, twoUserId … */
export type Stop = 'one' | 'two'
type AtStops<Of> = { [Key in keyof Of & string as `${Stop}${Key}`]: Of[Key] }

export interface NewOrder extends AtStops<Receiver> {
  /** 1: one truck for two receivers. */
  sendCategory: Id
  productId: Id
  productName: string
  /** 1: granules. */
  categoryId: Id
  orderType: Id
  programId: Id
  carStandard: Id
  carNumber: Id
  carType: Id
  freightType: Id
  /** The customer from whose card the screen was opened. */
  customerId?: string
}

/** The kinds of trucks, with the tons that each carries. */
export const truckKinds = [
  { value: 2, label: '散装罐车', tons: 30 },
  { value: 0, label: '吨包小车', tons: 8 },
  { value: 1, label: '吨包大车', tons: 32 },
]
const [tanker, smallTruck, largeTruck] = [2, 0, 1]
/** A receiver with fewer tons left is offered more credit, whatever is ordered. */
const littleCredit = 30

export const hasTwoStops = ({ sendCategory }: Pick<NewOrder, 'sendCategory'>) => isSame(sendCategory, 1)
export const hasStop = (stop: Stop) => (order: NewOrder) => stop === 'one' || hasTwoStops(order)

const isGranules = ({ categoryId }: Pick<NewOrder, 'categoryId'>) => isSame(categoryId, 1)
const truckOf = ({ carStandard }: Pick<NewOrder, 'carStandard'>) =>
  truckKinds.find(({ value }) => isSame(value, carStandard))

/** The tons that all trucks carry together: 0 before a kind of truck is chosen. */
export const capacity = (order: NewOrder) =>
  multiply(truckOf(order)?.tons, hasTwoStops(order) ? 1 : order.carNumber)
export const orderedTons = (order: NewOrder) =>
  sum([order.oneUserCapacity, hasTwoStops(order) ? order.twoUserCapacity : 0])

/** The receiver's credit, unless it was loaded for another receiver or product. */
function usableTons(order: NewOrder, stop: Stop): number | undefined {
  const { userId, productId, tons } = order[`${stop}Credit`] ?? {}
  return userId === order[`${stop}UserId`] && productId === order.productId ? tons : undefined
}
export function isShort(order: NewOrder, stop: Stop): boolean {
  const usable = usableTons(order, stop)
  return (
    hasStop(stop)(order) &&
    usable !== undefined &&
    (Number(order[`${stop}UserCapacity`]) > usable || usable < littleCredit)
  )
}

/** Writes how much is left, such as 剩余3.3车/100吨. A "-" stands for a credit that isn't known yet. */
export function leftText(order: NewOrder): string {
  const truck = truckOf(order)
  if (!truck) return '剩余0车/0吨'
  const tons = usableTons(order, 'one')
  return tons === undefined ? '剩余-车/-吨' : `剩余${round(tons / truck.tons, 1)}车/${tons}吨`
}

// --- What follows from a choice

/** A single truck carries no more than the receiver's credit. Further trucks are full. */
export function withTruck(order: NewOrder, carStandard: Id): Partial<NewOrder> {
  const next = { ...order, carStandard, carNumber: 1 }
  const tons = Math.min(capacity(next), usableTons(order, 'one') ?? Infinity)
  return { carStandard, carNumber: 1, ...(!hasTwoStops(order) && { oneUserCapacity: tons }) }
}

/** Changes the truck if it doesn't suit the product: powder needs a tanker or small truck, granules a large one. */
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

/** Lowers the tons to what the trucks carry. */
export const withTons = (order: NewOrder): Partial<NewOrder> =>
  truckOf(order) && Number(order.oneUserCapacity) > capacity(order)
    ? { oneUserCapacity: capacity(order) }
    : {}

/** Empties the receivers, with all that belongs to them. */
export const withoutReceivers: Partial<NewOrder> = {
  ...{ oneUserId: '', oneUserName: '', oneUserCapacity: '', oneCredit: undefined },
  ...{ twoUserId: '', twoUserName: '', twoUserCapacity: '', twoCredit: undefined },
  carNumber: 1,
}

// --- What is refused

export function whyNoTruck(order: NewOrder, truck?: Id): string | undefined {
  if (!order.productId) return '请选择剂种型号'
  return isGranules(order) && Number(truck) === tanker ? '粒剂只能选择吨包大车或吨包小车!' : undefined
}
/** A new product changes the truck late, so the truck is checked once more. */
export function truckChecks(order: NewOrder): Check[] {
  const reason = whyNoTruck(order, order.carStandard)
  return [[!reason, reason ?? '']]
}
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
