/*
 * Shows a driver's waybills as a list and in detail, and lets him cancel one or upload its
 * weighing slips. Which actions are offered depends on `orderStatusDesc`, the state in words,
 * while the tabs filter by numeric codes. `load` fetches one waybill and serves the detail, the
 * cancelling and the slips alike. It turns the slips into text joined by commas, which `addresses`
 * splits again. The forms for cancelling and for slips can each tell from a reloaded record
 * whether their request got through.
 */
import { getList, getRecord, getRows, send } from '@/api/requests'
import { filesIn } from '@/common/files'
import { currency, sum } from '@/common/money'
import { isUnavailable } from '@/common/request'
import { dial } from '@/device/call'
import { textOf } from '@/documents/rows'
import type { Id, List, Page, Shown, Tag } from '@/documents/shapes'
import { goBack, open } from '@/host'

/** One truckload as its driver sees it. */
export interface Waybill {
  invoiceId: Id
  sendNo: string
  /**
   * The state in words. Colours, actions and the rules for cancelling compare these exact texts,
   * so a changed wording on the server would affect all of them.
   */
  orderStatusDesc: string
  factoryUserName?: string
  factoryUserMobile?: string
  goodsName?: string
  buyCapacity?: Id
  fromAddress?: string
  consignee?: string
  mobile?: string
  toAddress?: string
  shipTime?: string
  deliveryTonsNumber?: Id
  confirmTime?: string
  confirmQuantity?: Id
  freightPrice?: Id
  freightDiscountPrice?: Id
  /** The JSON text of a list of addresses. */
  deliveryUrl?: string
  driverChargeUrl?: string
}

/** White can't be read on the paler colours. */
const colours: Record<string, Pick<Tag, 'colour' | 'ink'>> = {
  待运输: { colour: '#dcbe26', ink: 'var(--text)' },
  运输中: { colour: 'var(--brand)', ink: '#fff' },
  待结算: { colour: '#ac1d44', ink: '#fff' },
  已完成: { colour: '#13c463', ink: 'var(--text)' },
}
/** A state that isn't known here is a plain word. */
const plain = { colour: 'transparent', ink: 'var(--text)' }
/**
 * A missing state becomes an empty label. One without an entry in `colours` keeps its text and
 * gets the plain look.
 */
const tag = ({ orderStatusDesc: label = '' }: Waybill): Tag => ({ label, ...(colours[label] ?? plain) })
/**
 * Makes a test for several states at once. It asks only for `orderStatusDesc`, so it serves the
 * cancelling form too, which isn't a whole waybill.
 */
const isAt =
  (...states: string[]) =>
  ({ orderStatusDesc }: Pick<Waybill, 'orderStatusDesc'>) =>
    states.includes(orderStatusDesc)
const canCancel = isAt('待运输', '运输中')

const toTrack = ({ sendNo }: Waybill) => open('/pages/order/location', { sendNo })
const toCancel = ({ invoiceId }: Waybill) => open('/pages/order/cancel-order', { id: invoiceId })
const toDetail = ({ invoiceId }: Waybill) => open('/pages/order/detail', { id: invoiceId })
const toSlips = ({ invoiceId }: Waybill) => open('/pages/order/upload-pound', { id: invoiceId })
const tons = (amount?: Id) => `${currency(amount)}吨`
/** What has happened with the load: when, and how many tons there were. */
const event = ({ goodsName }: Waybill, what: string, time?: string, amount?: Id) =>
  [goodsName, `${time} ${what} | ${tons(amount)}`].filter(Boolean).join(' | ')

type TextKey = 'factoryUserName' | 'factoryUserMobile' | 'consignee' | 'mobile'
/** Who is to be asked at one end of the way. */
const contact = (name: TextKey, phone: TextKey, label = '联系人'): Shown<Waybill>[] => [
  {
    label,
    // The name is what is shown; without one the number stands in, so the row is never blank.
    value: waybill => waybill[name] || waybill[phone],
    kind: 'phone',
    // This row and the next exclude each other: with a number it can be dialled, without one the
    // name is plain text. The `!` in `open` rests on this condition.
    when: waybill => waybill[phone],
    open: waybill => dial(waybill[phone]!),
  },
  { label, value: name, when: waybill => !waybill[phone] },
]

const tabs = [
  { value: '', label: '全部订单' },
  { value: '201', label: '待运输' },
  { value: '301', label: '运输中' },
  { value: '401', label: '待结算' },
]

export const waybills: List<Waybill> = {
  title: '订单列表',
  // Identifies a waybill across pages; the list's rows carry `invoiceId` and no `id`.
  rowKey: ({ invoiceId }) => invoiceId,
  pageSize: 10,
  // Names the chosen tab: '201' gives 暂无待运输订单. The tab for all has an empty value and is skipped
  // by `value &&`, which leaves 暂无订单.
  empty: ({ orderStatus }) =>
    `暂无${tabs.find(({ value }) => value && value === orderStatus)?.label ?? ''}订单`,
  tabs: { key: 'orderStatus', kind: 'radio', options: tabs },
  // All of them are asked for by an empty status.
  request: query => getRows('trans/order/deliveryList', { orderStatus: '', ...query }),
  // Without a number the label stands alone instead of reading "undefined".
  heading: ({ sendNo }) => `运单号：${sendNo ?? ''}`,
  tag,
  copied: ({ sendNo }) => sendNo,
  rows: [
    ...contact('factoryUserName', 'factoryUserMobile', '装货'),
    {
      label: '货物',
      // Goods and tons are joined by a space; whichever is empty is dropped together with its
      // space.
      value: ({ goodsName, buyCapacity }) =>
        [goodsName, textOf({ unit: '吨' }, buyCapacity)].filter(Boolean).join(' '),
    },
    { label: '地址', value: 'fromAddress' },
    ...contact('consignee', 'mobile', '卸货'),
    { label: '地址', value: 'toAddress' },
    {
      value: waybill => event(waybill, '发货', waybill.shipTime, waybill.deliveryTonsNumber),
      // `event` writes the time into its text unchecked, so the row may only show once there is
      // one. The same holds for the receipt below.
      when: ({ shipTime }) => shipTime,
    },
    {
      value: waybill => event(waybill, '签收', waybill.confirmTime, waybill.confirmQuantity),
      when: ({ confirmTime }) => confirmTime,
    },
    {
      label: '运费',
      value: 'freightPrice',
      kind: 'money',
      unit: '元',
      // The amount may come as text, and '0' would count as true. As a number, zero and a missing
      // price both hide the row.
      when: ({ freightPrice }) => Number(freightPrice),
    },
  ],
  actions: [
    { label: '运单详情', run: toDetail, quiet: true },
    { label: '运输轨迹', when: waybill => !isAt('待运输')(waybill), run: toTrack, quiet: true },
    { label: '取消运单', when: canCancel, run: toCancel, quiet: true },
    { label: '上传磅单', when: isAt('运输中'), run: toSlips },
  ],
  open: toDetail,
}

async function load(id: string): Promise<Waybill> {
  // An id the server doesn't know has to fail here, as `stateOf` draws its conclusion from that
  // failure.
  const waybill = await getRecord<Waybill>('trans/order/deliveryInfo', { invoiceId: id })
  // Each slip is represented by its address, or by its key where it has none.
  const slips = filesIn(waybill.deliveryUrl).map(({ fileKey, url }) => url || fileKey)
  // `invoiceId` is set to the id that was asked for, so the actions work whatever the reply holds.
  // Joining by commas gives 'a,b' for two slips and '' for none, which is the form `addresses`
  // reads.
  return { ...waybill, invoiceId: id, deliveryUrl: slips.join(',') }
}

export const waybillDetail: Page<Waybill> = {
  title: '订单详情',
  readonly: true,
  load,
  heading: 'sendNo',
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
        ...contact('factoryUserName', 'factoryUserMobile'),
        {
          label: '发货吨数',
          value: ({ deliveryTonsNumber }) => tons(deliveryTonsNumber),
          tone: () => 'info',
          // Before loading the tons would stand there without meaning, so they wait for the time,
          // as the slip below does.
          when: ({ shipTime }) => shipTime,
        },
        { label: '发货时间', value: 'shipTime', kind: 'time' },
        {
          label: '发货磅单',
          value: 'deliveryUrl',
          kind: 'pictures',
          size: 'large',
          when: ({ shipTime }) => shipTime,
        },
      ],
    },
    {
      title: '签收信息',
      rows: [
        { label: '签收地', value: 'toAddress' },
        ...contact('consignee', 'mobile'),
        {
          label: '签收吨数',
          value: ({ confirmQuantity }) => tons(confirmQuantity),
          tone: () => 'info',
          when: ({ confirmTime }) => confirmTime,
        },
        { label: '签收时间', value: 'confirmTime', kind: 'time' },
        {
          label: '签收磅单',
          value: 'driverChargeUrl',
          kind: 'pictures',
          size: 'large',
          when: ({ confirmTime }) => confirmTime,
        },
      ],
    },
    {
      title: '运费信息',
      rows: [
        {
          label: '其他费用',
          // Zero, nothing and text that is no number all give 无; any other amount is shown, and
          // marked by the same test in `tone`.
          value: ({ freightDiscountPrice }) =>
            Number(freightDiscountPrice) ? currency(freightDiscountPrice) : '无',
          tone: ({ freightDiscountPrice }) => (Number(freightDiscountPrice) ? 'bad' : undefined),
        },
        {
          label: '运费合计',
          // The other costs are added to the freight, so a deduction has to come as a negative
          // amount to lower the total.
          value: ({ freightPrice, freightDiscountPrice }) => sum([freightPrice, freightDiscountPrice]),
          kind: 'money',
          unit: '元',
          tone: () => 'bad',
        },
      ],
    },
  ],
  actions: [
    { label: '取消运单', when: canCancel, quiet: true, run: toCancel },
    { label: '运输轨迹', when: waybill => !isAt('待运输')(waybill), quiet: true, run: toTrack },
    { label: '上传磅单', when: isAt('运输中'), run: toSlips },
  ],
}

// --- What a driver does with one

interface Cancelling {
  id: Id
  cancelRemark: string
  orderStatusDesc: string
}

/** Whoever has cancelled a waybill may not find it any more. */
async function stateOf(id: string): Promise<string> {
  try {
    return (await load(id)).orderStatusDesc
  } catch (failure) {
    // Only an unavailable record hints at a cancellation. Any other failure, such as a lost
    // connection, says nothing about the state and is passed on.
    if (!isUnavailable(failure)) throw failure
    // An empty status asks for waybills in every state; the search covers the first hundred.
    const all = { orderStatus: '', pageNum: 1, pageSize: 100 }
    const rows = await getList<Waybill>('trans/order/deliveryList', all)
    // A waybill that is still listed wasn't cancelled, so the first failure was a real one and is
    // thrown after all. The ids are compared as text because the one from the address is a string.
    if (rows.some(({ invoiceId }) => String(invoiceId) === id)) throw failure
    // The wording matters: `isCancelled` looks for 取消 in it, which closes the form and confirms a
    // cancellation that got no reply.
    return '已取消'
  }
}
/**
 * Looks for the word anywhere in the text, so other wordings of a cancelled state count as well.
 */
const isCancelled = ({ orderStatusDesc }: Cancelling) => /取消/.test(orderStatusDesc)

/** Why nothing is left to be cancelled. */
const closing = (doc: Cancelling) =>
  isCancelled(doc) ? '该运单已取消' : isAt('待结算', '已完成')(doc) && `运单${doc.orderStatusDesc}，不能取消`

export const cancelling: Page<Cancelling> = {
  title: '取消运单',
  // The remark always starts empty, while the state is fetched anew, as the waybill may have moved
  // on since the list was shown.
  load: async id => ({ id, cancelRemark: '', orderStatusDesc: await stateOf(id) }),
  closed: closing,
  isSent: isCancelled,
  sections: [
    {
      rows: [
        { key: 'cancelRemark', kind: 'area', max: 200, required: '请输入取消原因' },
        {
          value: () => '若系统判定异常取消,会影响您后续接单',
          tone: () => 'bad',
          // The warning about consequences makes sense only while cancelling is still possible.
          when: doc => !closing(doc),
        },
      ],
    },
  ],
  actions: [
    { label: '关闭', quiet: true, run: () => goBack() },
    {
      label: '确定取消',
      danger: true,
      run: ({ id, cancelRemark }) => send('PUT trans/order/cancelOrder', { id, cancelRemark }),
      waiting: '取消中...',
      done: '取消成功',
    },
  ],
  leave: '/pages/driver/index',
}

interface Slips {
  id: Id
  /** The addresses of new ones. */
  deliveryUrl: string
  /** Those that the waybill has already. */
  known: string[]
}
/**
 * Splitting '' gives one empty text, which the filter removes, so no slips means an empty list.
 * 'a,b' gives 'a' and 'b'.
 */
const addresses = (text = '') => text.split(',').filter(Boolean)

export const slips: Page<Slips> = {
  title: '上传磅单',
  // Slips already on the waybill are kept apart in `known`, and the field for new ones starts
  // empty.
  load: async id => ({ id, deliveryUrl: '', known: addresses((await load(id)).deliveryUrl) }),
  // The first argument is the record as found, the second what was written. With 'a', 'b' and 'c'
  // known, sending 'c' counts as done, while 'c,d' doesn't because 'd' is missing. Order plays no
  // part.
  isSent: ({ known }, { deliveryUrl }) => addresses(deliveryUrl).every(address => known.includes(address)),
  sections: [
    {
      rows: [
        { value: () => '请上传发货磅单', tone: () => 'bad' },
        {
          key: 'deliveryUrl',
          kind: 'pictures',
          path: 'common/upload',
          size: 'large',
          count: 5,
          required: '请上传磅单',
        },
      ],
    },
  ],
  actions: [
    {
      label: '立即上传',
      // The field holds addresses joined by commas, but the request carries a list as JSON text:
      // 'a,b' is sent as '["a","b"]'. Only the new slips are sent, without those in `known`.
      run: ({ id, deliveryUrl }) =>
        send('PUT trans/order/uploadPound', { id, deliveryUrl: JSON.stringify(addresses(deliveryUrl)) }),
      waiting: '上传中',
      done: '上传成功',
    },
  ],
  leave: ({ id }) => `/pages/order/detail?id=${id}`,
}
