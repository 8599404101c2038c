import { now } from '../clock'
import { refuse } from '../http'
import { deliveries, type Delivery, type OrderStatus } from './tables'

/** Where a delivery may go from where. Staff and drivers move it by this one table; all else is refused. */
const moves: Record<OrderStatus, OrderStatus[]> = {
  105: [106, 202],
  106: [105, 201, 202],
  201: [105, 106, 202, 301],
  202: [],
  301: [401],
  401: [501],
  501: [],
}

const names: Record<OrderStatus, string> = {
  105: '待分配',
  106: '待处理物流',
  201: '待发货',
  202: '已取消',
  301: '待签收',
  401: '已到货',
  501: '已完成',
}

/** What a delivery must have by then. */
const needs: Partial<Record<OrderStatus, (delivery: Delivery) => string | false>> = {
  106: ({ factoryId }) => !factoryId && '请选择工厂',
  201: ({ carrier, freightType }) => !carrier && freightType !== 1 && '请先设置物流信息',
  301: ({ sendQuantity = 0 }) => !(sendQuantity > 0) && '请输入发货吨数',
  401: ({ confirmQuantity = -1 }) => !(confirmQuantity >= 0) && '请输入签收吨数',
}

/** A quantity as it was sent. What is no number is none, and no move accepts it. */
export const quantityIn = (sent: unknown) => {
  const value = String(sent ?? '').trim() ? Number(sent) : NaN
  return Number.isFinite(value) ? value : NaN
}

export function moveDelivery(id: unknown, to: OrderStatus, fields: Partial<Delivery> = {}): Delivery {
  const delivery = deliveries.get(id) ?? refuse('订单不存在')
  if (!moves[delivery.status].includes(to)) {
    refuse(`订单已是“${names[delivery.status]}”，请刷新后查看`)
  }
  const next = { ...delivery, ...fields }
  const lack = needs[to]?.(next)
  if (lack) refuse(lack)
  // Sent back, it looks for a carrier again, or for a factory too.
  const carriage = ['carrier', 'takenBy', 'loadTime', 'sendNo', 'freightPrice'] as const
  const cleared = {
    ...(to < 201 && Object.fromEntries(carriage.map(key => [key, undefined]))),
    ...(to === 105 && { factoryId: undefined }),
  }
  return deliveries.change(id, { ...fields, ...cleared, status: to, updateTime: now() })!
}

/** A delivery that was signed for is settled after seven days. */
export const statusOn = ({ status, confirmTime = '' }: Delivery, day: string): OrderStatus =>
  status === 401 && Date.parse(day) - Date.parse(confirmTime) > 7 * 86_400_000 ? 501 : status
