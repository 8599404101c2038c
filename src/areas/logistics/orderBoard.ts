/*
 * Shows orders to the dispatcher under tabs by status and offers the actions that move them on.
 * The tab's value goes into `request` as `oStatus`, which picks one of two sources: whole orders
 * for 105, single trucks for the rest. Both replies are brought to the same card shape, so rows,
 * tag and actions can go by `orderStatus` alone, plus `isDone` for the last tab. Some actions send
 * a new status directly, while others open a sheet for further input.
 */
import { getList, getRows, send } from '@/api/requests'
import { copy } from '@/common/copy'
import { isSame } from '@/common/options'
import { report } from '@/common/request'
import { openSheet } from '@/documents/sheet'
import type { Action, Id, List, Option } from '@/documents/shapes'
import { open } from '@/host'
import { carrierSheet } from './carrierSheet'
import {
  customerRow,
  goodsRow,
  isAt,
  orderedRow,
  showOnMap,
  staffOrderStatus,
  orderName,
  tagIn,
  type MainOrder,
  type SalesOrder,
} from './orders'
import { assignment, dispatch, receipt } from './orderSheets'

interface BoardOrder extends SalesOrder {
  /** The card stands under the tab 已完成. */
  isDone?: boolean
}
/**
 * At 105 no factory is assigned yet, so the factory-dependent rows are hidden and the card opens
 * no detail.
 */
const hasFactory = ({ orderStatus }: SalesOrder) => !isSame(orderStatus, 105)
const showDetail = ({ id }: SalesOrder) => open('/pages/logistics/detail', { id })

/**
 * The tabs with the number of their cards. The first tab shows whole orders, but the server may count their trucks, so
 * its number is the total of its list.
 */
async function counted(): Promise<Option[]> {
  // Each request hands its own failure to `report`, so one can fail without rejecting the other.
  // An undefined result becomes an empty list or a missing total, and the tab shows 0. One row per
  // page is enough, as only `total` is read.
  const [counts = [], waiting] = await Promise.all([
    getList<{ orderStatus: Id; num: number }>('datamanager/app/order/getOrderCount').catch(report),
    request({ oStatus: 105, pageNum: 1, pageSize: 1 }).catch(report),
  ])
  const countOf = (status: number) => counts.find(({ orderStatus }) => isSame(orderStatus, status))?.num
  return tabs({ 105: waiting?.total, 106: countOf(106), 201: countOf(201), 301: countOf(301) })
}
/**
 * Called without figures it gives the tabs for the start, with 0 on the first four. The last tab
 * has no number, and its empty value is what `request` takes for finished orders.
 */
const tabs = (figures: Record<number, Id | undefined> = {}): Option[] => [
  ...[105, 106, 201, 301].map(status => ({
    value: status,
    label: staffOrderStatus[status]!,
    detail: String(figures[status] ?? 0),
  })),
  { value: '', label: '已完成' },
]

/** Loads whole orders that wait for a factory, or the single trucks with another status. */
async function request({ oStatus, ...query }: Record<string, unknown>) {
  if (!isSame(oStatus, 105)) {
    // The empty value of 已完成 is left out of the query instead of being sent. With '' the rows get
    // `isDone: true`; with 106 the status is sent and they get `isDone: false`.
    const asked = { ...query, ...(oStatus ? { oStatus } : {}) }
    const { rows, total } = await getRows<BoardOrder>('datamanager/app/order/getOrderList', asked)
    return { rows: rows.map(row => ({ ...row, isDone: !oStatus })), total }
  }
  // The customer filter is repeated under the name `contractCompanyName` for this list.
  const asked = { ...query, oStatus, orderStatus: 105, contractCompanyName: query.cName }
  const { rows, total } = await getRows<MainOrder>('datamanager/salesordermain/list', asked)
  // The status is written into each row because tag and conditions read it there. `orderRemark`
  // becomes `message`, the field that the row 下单备注 shows.
  return { rows: rows.map(row => ({ ...row, orderStatus: 105, message: row.orderRemark })), total }
}

const productTypes = [
  { value: 1, label: '粉剂' },
  { value: 0, label: '粒剂' },
]

/** The main button of a truck that has a carrier. Before that 设置物流 is the main one. */
const confirmation: Action<BoardOrder> = {
  label: '确认',
  question: '确认信息无误?',
  run: ({ id }) => send('PUT datamanager/salesorder', { id, orderStatus: 201 }),
  done: '确认订单成功!',
}

/**
 * At 106 the two copies of `confirmation` exclude each other: with a `sendNo` the plain one
 * appears, without it the quiet one. The condition is added after the spread, so `confirmation`
 * itself needs none.
 */
export const orderBoard: List<BoardOrder> = {
  loadingText: '数据加载中...',
  title: '订单管理',
  heading: ({ orderSn }) => `订单编号：${orderSn}`,
  tag: tagIn(staffOrderStatus),
  tabs: { key: 'oStatus', kind: 'radio', options: tabs(), counted },
  pageSize: 10,
  request,
  filters: [
    { key: 'cName', label: '客户名称', kind: 'text', after: 'oStatus' },
    { key: 'sendNo', label: '发货单号', kind: 'text', after: 'oStatus' },
    { key: 'isKvt', label: '剂种种类', kind: 'radio', options: productTypes, after: 'oStatus' },
  ],
  // For an order without a factory this gives false and opens nothing.
  open: order => hasFactory(order) && showDetail(order),
  rows: [
    customerRow,
    { label: '收货地址', value: 'address' },
    { label: '剂种类型', value: ({ goodsName = '' }) => (goodsName.includes('KVT') ? '粉剂' : '粒剂') },
    { ...goodsRow, when: hasFactory },
    { label: '购买吨数', value: 'buyCapacity', unit: '吨', when: hasFactory },
    orderedRow,
    { label: '分配工厂', value: 'factoryName' },
    { label: '发货单号', value: 'sendNo', kind: 'copy', open: ({ sendNo = '' }) => copy(sendNo) },
    { label: '下单备注', value: 'message', none: '无' },
    {
      key: 'orderDvoList',
      kind: 'lines',
      when: isAt(105),
      heading: 'orderSn',
      rows: [],
      actions: [
        { label: '分配', run: order => openSheet(assignment(order)) },
        {
          label: '取消订单',
          // After a lost reply another truck may have moved to this place, so the question names the truck.
          question: order => `${orderName(order)}\n取消订单后，数据不可恢复，确定取消订单?`,
          run: ({ id }) => send('POST datamanager/salesorder/cancelOrder', { id }),
          done: '取消订单成功!',
          danger: true,
        },
      ],
    },
  ],
  actions: [
    { label: '设置物流', when: isAt(106), run: order => openSheet(carrierSheet(order, '设置')) },
    { ...confirmation, when: order => isAt(106)(order) && order.sendNo },
    { ...confirmation, when: order => isAt(106)(order) && !order.sendNo, quiet: true },
    { label: '更新物流', when: isAt(201), run: order => openSheet(carrierSheet(order, '更新')) },
    { label: '发货', when: isAt(201), run: order => openSheet(dispatch(order)) },
    {
      label: '退回到待分配',
      when: isAt(106, 201),
      question: '确认订单重新分配?',
      // Works from 106 and from 201, and asks for status 105, which puts the order back under the
      // first tab.
      run: ({ id }) =>
        send('POST datamanager/salesorder/returnWaitingDistribution', { id, orderStatus: 105 }),
      done: '已退回到待分配',
      quiet: true,
    },
    { label: '签收', when: isAt(301), run: order => openSheet(receipt(order)) },
    { label: '详情', when: ({ isDone }) => isDone, run: showDetail, quiet: true },
    {
      ...showOnMap('/h5/#/pages/order/houtaimap'),
      // Must follow the spread, so that it replaces a `when` that `showOnMap` may bring. The map
      // is offered only under 已完成, and there only at status 301.
      when: order => order.isDone && isAt(301)(order),
    },
  ],
}
