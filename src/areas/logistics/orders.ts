import { getRows } from '@/api/requests'
import { label, type Codes } from '@/common/codes'
import { round } from '@/common/money'
import { webTo } from '@/common/navigate'
import { settings } from '@/common/settings'
import type { Action, Id, Page, Shown, Tag, Tone } from '@/documents/shapes'
import { showToast } from '@/host'

/** An order with all its trucks, or a single truck of it: both have the same fields. */
export interface SalesOrder {
  id: Id
  orderSn: string
  orderStatus: number
  contractCompanyName: string
  companyName?: string
  address: string
  goodsName?: string
  carModel: number
  buyCapacity: number
  addTime: string
  factoryName?: string
  sendNo?: string
  message?: string
  shipTime?: string
  confirmTime?: string
  updateTime?: string
  cancelRemark?: string
  orderDvoList?: SalesOrder[]
}

/** An order with all its trucks. Its remark has another name than that of a truck. */
export interface MainOrder extends SalesOrder {
  orderRemark?: string
}

/** The names of an order's states for dispatchers. */
export const staffOrderStatus: Codes = {
  105: '待分配',
  106: '待处理物流',
  201: '待发货',
  301: '待签收',
  401: '已到货',
  501: '已完成',
  202: '已取消',
}
/** The names of the same states for customers and the sales staff. */
export const customerOrderStatus: Codes = {
  105: '待发货',
  106: '待发货',
  201: '待发货',
  301: '已发货',
  401: '已发货',
  501: '已完成',
  202: '已取消',
}
type WithStatus = Pick<SalesOrder, 'orderStatus'>

/** The mark with an order's state, by default a grey one. */
export const tagIn =
  (names: Codes, toneOf: (status: number) => Tone = () => 'plain') =>
  ({ orderStatus }: WithStatus): Tag | undefined =>
    names[orderStatus] ? { label: label(names, orderStatus), tone: toneOf(Number(orderStatus)) } : undefined

export const isAt =
  (...states: number[]) =>
  ({ orderStatus }: WithStatus) =>
    states.includes(Number(orderStatus))
/** The order can still be cancelled, and its remark changed. */
export const isUnshipped = isAt(105, 106, 201)

/** Names an order in sheets and questions. The numbers of an order's trucks differ only in the last digit. */
export const orderName = ({ orderSn = '' }: Pick<SalesOrder, 'orderSn'>) => `订单 ${orderSn}`

export const tonsField = { kind: 'number', unit: '吨' } as const

const truckOf = (carModel: number) => ['小车', '大车'][carModel] ?? '罐车'

// Rows that are the same for dispatchers and for the sales staff.

export const customerRow: Shown<SalesOrder> = { label: '客户名称', value: 'contractCompanyName' }
export const goodsRow: Shown<SalesOrder> = {
  label: '商品规格',
  value: ({ goodsName, carModel }) => [goodsName, truckOf(carModel)].filter(Boolean).join('/'),
}
export const orderedRow: Shown<SalesOrder> = { label: '下单时间', value: 'addTime', kind: 'time' }

interface OrderFacts {
  productName: string
  tons?: number
  receiver?: string
  remark?: string
}
/** After a lost reply the app looks for the sent order among the newest ones. It knows the order by these facts. */
export const foundAmongOrders = <Doc>(
  factsOf: (doc: Doc) => OrderFacts,
): Pick<Page<Doc>, 'newestRecords' | 'hidesRecords' | 'isSent'> => ({
  async newestRecords() {
    const newest = { pageNum: 1, pageSize: 5 }
    return (await getRows<Partial<Doc>>('datamanager/salesorder/appOrderList', newest)).rows
  },
  // The staff of a factory see only its own orders, so none that still waits for a factory.
  hidesRecords: true,
  isSent(found, sent) {
    const { goodsName, buyCapacity, companyName, contractCompanyName, ...order } = found as Partial<MainOrder>
    const { productName, tons, receiver, remark } = factsOf(sent)
    return (
      goodsName === productName &&
      (tons === undefined || round(buyCapacity) === round(tons)) &&
      (remark === undefined || [order.message, order.orderRemark].includes(remark)) &&
      (receiver === undefined || [companyName, contractCompanyName].includes(receiver))
    )
  },
})

/** Opens the map with the truck's route, a page of the company's site. */
export const showOnMap = (page: string): Action<SalesOrder> => ({
  label: '查看地图',
  quiet: true,
  run: ({ id }) =>
    settings.mapUrl
      ? webTo(`${settings.mapUrl}${page}?devId=${encodeURIComponent(id)}`)
      : showToast('尚未设置车辆地图的地址'),
})
