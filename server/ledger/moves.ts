import { now } from '../clock'
import { refuse } from '../http'
import { deliveries, type Delivery, type OrderStatus } from './tables'

/** For each status of a delivery the ones that may follow. The server refuses all other changes. */
const nextStatuses: Record<OrderStatus, OrderStatus[]> = {
  105: [106, 202],
  106: [105, 201, 202],
  201: [105, 106, 202, 301],
  202: [],
  301: [401],
  401: [501],
  501: [],
}

const statusNames: Record<OrderStatus, string> = {
  105: '待分配',
  106: '待处理物流',
  201: '待发货',
  202: '已取消',
  301: '待签收',
  401: '已到货',
  501: '已完成',
}

/** Checks that a delivery has what its next status needs. The text is the reason for a refusal. */
const checks: Partial<Record<OrderStatus, (delivery: Delivery) => string | false>> = {
  106: ({ factoryId }) => !factoryId && '请选择工厂',
  201: ({ carrier, freightType }) => !carrier && freightType !== 1 && '请先设置物流信息',
  301: ({ sendQuantity = 0 }) => !(sendQuantity > 0) && '请输入发货吨数',
  401: ({ confirmQuantity = -1 }) => !(confirmQuantity >= 0) && '请输入签收吨数',
}

/** Reads a sent quantity. Without a number the result is NaN, and every check refuses it. */
export const quantityIn = (value: unknown) => {
  const quantity = String(value ?? '').trim() ? Number(value) : NaN
  return Number.isFinite(quantity) ? quantity : NaN
}

/** Gives a delivery its next status, together with the fields that belong to it. */
export function moveDelivery(id: unknown, status: OrderStatus, fields: Partial<Delivery> = {}): Delivery {
  const delivery = deliveries.get(id) ?? refuse('订单不存在')
  if (!nextStatuses[delivery.status].includes(status)) {
    refuse(`订单已是“${statusNames[delivery.status]}”，请刷新后查看`)
  }
  const problem = checks[status]?.({ ...delivery, ...fields })
  if (problem) refuse(problem)
  // An order that goes back before 201 loses its carrier. If it goes back to 105, it loses its factory too.
  const carrierFields = ['carrier', 'takenBy', 'loadTime', 'sendNo', 'freightPrice'] as const
  const clearedFields = {
    ...(status < 201 && Object.fromEntries(carrierFields.map(key => [key, undefined]))),
    ...(status === 105 && { factoryId: undefined }),
  }
  return deliveries.change(id, { ...fields, ...clearedFields, status, updateTime: now() })!
}

/** The status on a day: seven days after the customer signed for a delivery, it counts as settled. */
export const statusOn = ({ status, confirmTime = '' }: Delivery, day: string): OrderStatus =>
  status === 401 && Date.parse(day) - Date.parse(confirmTime) > 7 * 86_400_000 ? 501 : status
