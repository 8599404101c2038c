import { getRows } from '@/api/requests'
import { label, type Codes } from '@/common/codes'
import { round } from '@/common/money'
import { webTo } from '@/common/navigate'
import { settings } from '@/common/settings'
import type { Action, Id, Page, Shown, Tag, Tone } from '@/documents/shapes'
import { showToast } from '@/host'

/** An order with its trucks, or one truck by itself. */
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

/** An order as a whole keeps its remark elsewhere than its trucks. */
export interface MainOrder extends SalesOrder {
  orderRemark?: string
}

/** What staff call the stages of an order. */
export const staffOrderStatus: Codes = {
  105: '待分配',
  106: '待处理物流',
  201: '待发货',
  301: '待签收',
  401: '已到货',
  501: '已完成',
  202: '已取消',
}
/** What customers, and those who sell to them, are told. */
export const customerOrderStatus: Codes = {
  105: '待发货',
  106: '待发货',
  201: '待发货',
  301: '已发货',
  401: '已发货',
  501: '已完成',
  202: '已取消',
}
type Staged = Pick<SalesOrder, 'orderStatus'>

const toneOf = (status: number): Tone =>
  status >= 401 ? 'good' : status >= 301 ? 'info' : status > 105 ? 'wait' : 'plain'
export const tagIn =
  (names: Codes) =>
  ({ orderStatus }: Staged): Tag | undefined =>
    names[orderStatus] ? { label: label(names, orderStatus), tone: toneOf(Number(orderStatus)) } : undefined

export const isAt =
  (...states: number[]) =>
  ({ orderStatus }: Staged) =>
    states.includes(Number(orderStatus))
/** It can still be cancelled, and its remark changed. */
export const waits = isAt(105, 106, 201)

/** What a sheet about it is about: the cards of one order differ in a single digit. */
export const orderName = ({ orderSn = '' }: Pick<SalesOrder, 'orderSn'>) => `订单 ${orderSn}`

/** Tons go out as fine as they were weighed. */
export const tonsField = { kind: 'number', unit: '吨', decimals: Infinity } as const

const truckOf = (carModel: number) => ['小车', '大车'][carModel] ?? '罐车'

// Rows of its card, for whoever looks at it.

export const customerRow: Shown<SalesOrder> = { label: '客户名称', value: 'contractCompanyName' }
export const goodsRow: Shown<SalesOrder> = {
  label: '商品规格',
  value: ({ goodsName, carModel }) => [goodsName, truckOf(carModel)].filter(Boolean).join('/'),
}
export const orderedRow: Shown<SalesOrder> = { label: '下单时间', value: 'addTime', kind: 'time' }

interface Placed {
  productName: string
  tons?: number
  receiver?: string
  remark?: string
}
/** A new order whose reply was lost is known by who gets how much of what. */
export const foundAmongOrders = <Doc>(
  said: (doc: Doc) => Placed,
): Pick<Page<Doc>, 'newestRecords' | 'hidesRecords' | 'isSent'> => ({
  async newestRecords() {
    const newest = { pageNum: 1, pageSize: 5 }
    return (await getRows<Partial<Doc>>('datamanager/salesorder/appOrderList', newest)).rows
  },
  // A factory is shown its own deliveries alone, and no order that still waits for a factory.
  hidesRecords: true,
  isSent(found, sent) {
    const { goodsName, buyCapacity, companyName, contractCompanyName, ...order } = found as Partial<MainOrder>
    const { productName, tons, receiver, remark } = said(sent)
    return (
      goodsName === productName &&
      (tons === undefined || round(buyCapacity) === round(tons)) &&
      (remark === undefined || [order.message, order.orderRemark].includes(remark)) &&
      (receiver === undefined || [companyName, contractCompanyName].includes(receiver))
    )
  },
})

/** The truck's way, on a site of its own. */
export const showOnMap = (page: string): Action<SalesOrder> => ({
  label: '查看地图',
  quiet: true,
  run: ({ id }) =>
    settings.mapUrl
      ? webTo(`${settings.mapUrl}${page}?devId=${encodeURIComponent(id)}`)
      : showToast('尚未设置车辆地图的地址'),
})
