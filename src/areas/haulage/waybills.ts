import { get, getRows, send } from '@/api/requests'
import { filesIn } from '@/common/files'
import { copy } from '@/common/copy'
import { currency, sum } from '@/common/money'
import { dial } from '@/device/call'
import { textOf } from '@/documents/rows'
import type { Id, List, Page, Tone } from '@/documents/shapes'
import { open } from '@/host'

/** One truckload as its driver sees it. */
interface Waybill {
  invoiceId: Id
  sendNo: string
  orderStatusDesc: string
  factoryUserName: string
  factoryUserMobile: string
  goodsName: string
  buyCapacity: number
  fromAddress: string
  consignee: string
  mobile: string
  toAddress: string
  shipTime?: string
  deliveryTonsNumber?: number
  confirmTime?: string
  confirmQuantity?: number
  freightPrice?: number
  freightDiscountPrice?: number
  /** The JSON text of a list of addresses. */
  deliveryUrl?: string
  driverChargeUrl?: string
}

const tones: Record<string, Tone> = { 待运输: 'wait', 运输中: 'info', 待结算: 'bad', 已完成: 'good' }
const tag = ({ orderStatusDesc }: Waybill) => ({ label: orderStatusDesc, tone: tones[orderStatusDesc] })
const isAt =
  (...states: string[]) =>
  ({ orderStatusDesc }: Waybill) =>
    states.includes(orderStatusDesc)
const toTrack = ({ sendNo }: Waybill) => open('/pages/order/location', { sendNo })
const toCancel = ({ invoiceId }: Waybill) => open('/pages/order/cancel-order', { id: invoiceId })
const toDetail = ({ invoiceId }: Waybill) => open('/pages/order/detail', { id: invoiceId })
const tons = (amount?: number) => `${currency(amount)}吨`

export const waybills: List<Waybill> = {
  title: '订单列表',
  rowKey: ({ invoiceId }) => invoiceId,
  empty: '暂无订单',
  tabs: {
    key: 'orderStatus',
    kind: 'radio',
    options: [
      { value: '', label: '全部订单' },
      { value: '201', label: '待运输' },
      { value: '301', label: '运输中' },
      { value: '401', label: '待结算' },
    ],
  },
  request: query => getRows('trans/order/deliveryList', query),
  heading: ({ sendNo = '' }) => `运单号：${sendNo}`,
  tag,
  rows: [
    {
      label: '货物',
      value: ({ goodsName, buyCapacity }) =>
        [goodsName, textOf({ unit: '吨' }, buyCapacity)].filter(Boolean).join(' '),
    },
    { label: '装货', value: 'fromAddress' },
    { label: '联系人', value: 'factoryUserName', open: ({ factoryUserMobile }) => dial(factoryUserMobile) },
    { label: '卸货', value: 'toAddress' },
    { label: '联系人', value: 'consignee', open: ({ mobile }) => dial(mobile) },
    {
      label: '发货',
      value: ({ shipTime, deliveryTonsNumber }) => `${shipTime} | ${tons(deliveryTonsNumber)}`,
      when: ({ shipTime }) => shipTime,
    },
    {
      label: '签收',
      value: ({ confirmTime, confirmQuantity }) => `${confirmTime} | ${tons(confirmQuantity)}`,
      when: ({ confirmTime }) => confirmTime,
    },
    {
      label: '运费',
      value: 'freightPrice',
      kind: 'money',
      unit: '元',
      when: ({ freightPrice }) => freightPrice,
    },
  ],
  actions: [
    { label: '复制单号', run: ({ sendNo }) => copy(sendNo), quiet: true },
    { label: '取消运单', when: isAt('待运输', '运输中'), run: toCancel, quiet: true },
    { label: '运输轨迹', when: waybill => !isAt('待运输')(waybill), run: toTrack, quiet: true },
    { label: '运单详情', run: toDetail, quiet: true },
  ],
  open: toDetail,
}

async function load(id: string): Promise<Waybill> {
  const waybill = await get<Waybill>('trans/order/deliveryInfo', { invoiceId: id })
  const slips = filesIn(waybill.deliveryUrl).map(({ fileKey, url }) => url || fileKey)
  return { ...waybill, deliveryUrl: slips.join(',') }
}

export const waybillDetail: Page<Waybill> = {
  title: '订单详情',
  load,
  heading: ({ sendNo }) => sendNo,
  tag,
  sections: [
    {
      title: '货物信息',
      rows: [
        { label: '货品名称', value: 'goodsName' },
        { label: '运单吨数', value: ({ buyCapacity }) => tons(buyCapacity), tone: () => 'info' },
      ],
    },
    {
      title: '发货信息',
      rows: [
        { label: '发货地', value: 'fromAddress' },
        {
          label: '联系人',
          value: 'factoryUserName',
          open: ({ factoryUserMobile }) => dial(factoryUserMobile),
        },
        {
          label: '发货吨数',
          value: ({ deliveryTonsNumber }) => tons(deliveryTonsNumber),
          tone: () => 'info',
          when: ({ shipTime }) => shipTime,
        },
        { label: '发货时间', value: 'shipTime' },
        { label: '发货磅单', value: 'deliveryUrl', kind: 'pictures', when: ({ shipTime }) => shipTime },
      ],
    },
    {
      title: '签收信息',
      rows: [
        { label: '签收地', value: 'toAddress' },
        { label: '联系人', value: 'consignee', open: ({ mobile }) => dial(mobile) },
        {
          label: '签收吨数',
          value: ({ confirmQuantity }) => tons(confirmQuantity),
          tone: () => 'info',
          when: ({ confirmTime }) => confirmTime,
        },
        { label: '签收时间', value: 'confirmTime' },
        {
          label: '签收磅单',
          value: 'driverChargeUrl',
          kind: 'pictures',
          when: ({ confirmTime }) => confirmTime,
        },
      ],
    },
    {
      title: '运费信息',
      rows: [
        {
          label: '其他费用',
          value: ({ freightDiscountPrice }) => (freightDiscountPrice ? currency(freightDiscountPrice) : '无'),
        },
        {
          label: '运费合计',
          value: ({ freightPrice, freightDiscountPrice }) => sum([freightPrice, freightDiscountPrice]),
          kind: 'money',
          unit: '元',
          tone: () => 'bad',
        },
      ],
    },
  ],
  actions: [
    { label: '取消运单', when: isAt('待运输'), quiet: true, run: toCancel },
    { label: '运输轨迹', when: waybill => !isAt('待运输')(waybill), quiet: true, run: toTrack },
    {
      label: '上传磅单',
      when: isAt('运输中'),
      run: ({ invoiceId }) => open('/pages/order/upload-pound', { id: invoiceId }),
    },
  ],
}

export const cancelling: Page<{ id: Id; cancelRemark: string }> = {
  title: '取消运单',
  load: async id => ({ id, cancelRemark: '' }),
  sections: [
    {
      rows: [
        { key: 'cancelRemark', label: '取消原因', kind: 'area', max: 200, required: '请输入取消原因' },
        { value: () => '若系统判定异常取消,会影响您后续接单', tone: () => 'bad' },
      ],
    },
  ],
  actions: [
    {
      label: '确定取消',
      danger: true,
      run: ({ id, cancelRemark }) => send('PUT trans/order/cancelOrder', { id, cancelRemark }),
      done: '取消成功',
    },
  ],
  leave: '/pages/driver/index',
}

export const slips: Page<{ id: Id; deliveryUrl: string }> = {
  title: '上传磅单',
  load: async id => ({ id, deliveryUrl: '' }),
  sections: [
    {
      title: '发货磅单',
      notes: ['请上传发货磅单'],
      rows: [{ key: 'deliveryUrl', kind: 'pictures', count: 5, required: '请上传磅单' }],
    },
  ],
  actions: [
    {
      label: '立即上传',
      run: ({ id, deliveryUrl }) =>
        send('PUT trans/order/uploadPound', { id, deliveryUrl: JSON.stringify(deliveryUrl.split(',')) }),
      done: '上传成功',
    },
  ],
  leave: ({ id }) => `/pages/order/detail?id=${id}`,
}
