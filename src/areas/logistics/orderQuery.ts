/*
 * Describes the searchable list of sales orders as data: tabs, heading, rows and the actions on
 * each truck line. Rows come from one paged request that gets the search text and the tab. From a
 * line, staff can see its slips, the map or the detail page, or open the shipping and receipt
 * sheets. What is offered depends on the line's status and, for the two sheets, also on whether
 * the session's user belongs to a factory.
 */
import { get, getRows, path } from '@/api/requests'
import { openSheet } from '@/documents/sheet'
import type { Id, List, Option } from '@/documents/shapes'
import { open, unlessLeft } from '@/host'
import { useSession } from '@/store/session'
import {
  customerOrderStatus,
  customerRow,
  goodsRow,
  isAt,
  orderedRow,
  showOnMap,
  tagIn,
  type SalesOrder,
} from './orders'
import { dispatch, receipt } from './orderSheets'

/**
 * A function, so the session is read when an action's condition is evaluated, not when this module
 * loads.
 */
const isOfFactory = () => !!useSession().userInfo.vroFactoryId

async function viewSlips({ id }: SalesOrder): Promise<void> {
  // The row gives only the id; the slips come from the order's own record, which may be undefined
  // here.
  const order = await unlessLeft(get<{ sendGoodsUrl?: string[] }>(path`datamanager/salesorder/${id}`))
  // Without slips nothing opens. The page takes them as one string, so ['a', 'b'] is handed over
  // as 'a,b'.
  if (order?.sendGoodsUrl?.length) void open('/pages/send/previewImage', { urls: order.sendGoodsUrl.join() })
}

/** The tabs, with the number of unfinished orders. */
const tabs = (unfinished?: Id): Option[] => [
  { value: '', label: '全部' },
  { value: '0', label: '未完成', detail: String(Number(unfinished) || 0) },
  { value: '1', label: '已完成' },
]
/**
 * The same tabs as the fixed options, which read 0, but with the fetched total. A reply that isn't
 * a number also reads 0.
 */
const counted = async () => tabs(await get<number>('datamanager/salesorder/appOrderFinishTotal'))

/** Orders that are under way stand out from those that are finished or cancelled. */
const tag = tagIn(customerOrderStatus, status => (isAt(501, 202)({ orderStatus: status }) ? 'plain' : 'info'))

/** The orders for the sales staff. The staff of a factory also confirm what is shipped and received. */
export const orderQuery = (customerId = ''): List<SalesOrder> => ({
  title: '查询订单',
  search: { key: 'companyName', placeholder: '请输入客户名称' },
  tabs: { key: 'finishFlag', kind: 'radio', options: tabs(), counted },
  heading: ({ orderSn }) => `订单编号：${orderSn}`,
  tag,
  // The customer in the screen's address is only for the detail.
  request: ({ customerId: _, ...query }) => getRows('datamanager/salesorder/appOrderList', query),
  pageSize: 5,
  loadingText: '订单数据加载中...',
  empty: '暂无订单',
  rows: [
    customerRow,
    {
      label: '使用单位',
      value: 'companyName',
      // The customer row already shows the contract company, so an equal name isn't repeated.
      when: ({ companyName, contractCompanyName }) => companyName !== contractCompanyName,
    },
    goodsRow,
    { label: '发货吨数', value: 'buyCapacity', unit: '吨' },
    orderedRow,
    {
      key: 'orderDvoList',
      kind: 'lines',
      heading: ({ orderSn }) => `子订单号：${orderSn}`,
      tag,
      rows: [
        { label: '发货时间', value: 'shipTime', kind: 'time' },
        { label: '完成时间', value: 'confirmTime', kind: 'time', when: isAt(501) },
        { label: '取消时间', value: 'updateTime', kind: 'time', when: isAt(202) },
        { label: '取消原因：', value: 'cancelRemark', when: isAt(202) },
      ],
      actions: [
        { label: '查看发货单', when: isAt(301, 401, 501, 103), run: viewSlips, quiet: true },
        { ...showOnMap('/h5/index.html#/pages/order/map'), when: isAt(301, 401) },
        {
          label: '确认签收',
          when: order => isOfFactory() && isAt(301)(order),
          run: order => openSheet(receipt(order)),
        },
        {
          label: '确认发货',
          // A line passes from 201 to 301 by shipping and from 301 to 401 by its receipt. These
          // are the statuses that isSent of each sheet waits for, so change them together.
          when: order => isOfFactory() && isAt(201)(order),
          run: order => openSheet(dispatch(order)),
        },
        {
          label: '查看详情',
          // The id is the line's own, while customerId comes from the argument of orderQuery.
          run: ({ id }) => open('/pages/send/orderDetail', { id, customerId }),
          quiet: true,
        },
      ],
    },
  ],
})
