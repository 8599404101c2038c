/*
 * Builds the order detail for dispatchers and for sales staff, along with the small pages that
 * cancel an order, change its remark or correct its receipt. `load` flattens the nested reply into
 * one `Detail`, from which the rows read by field name. `pageFor` turns a `View` into the page, so
 * the two audiences share the sections and differ in status names, number format, price field and
 * permitted actions. Sections appear by comparing the numeric status with thresholds, which is why
 * `load` converts it. The remark and receipt pages start from the order already at hand and use
 * the same `load` to fetch it afresh.
 */
import { get, path, send } from '@/api/requests'
import { label, type Codes } from '@/common/codes'
import { copy } from '@/common/copy'
import { currency, round, type Amount } from '@/common/money'
import { isNone } from '@/components/fields/fields'
import { noDocument } from '@/common/request'
import { cancel, openSheet } from '@/documents/sheet'
import { late } from '@/host'
import type { Action, Field, Id, Page, Tone } from '@/documents/shapes'
import { customerOrderStatus, isAt, staffOrderStatus, tagIn, tonsField, isUnshipped } from './orders'

/**
 * The dynamic import keeps the component out of this module's static imports.
 */
const OrderChanges = late(() => import('./OrderChanges.vue'))

interface Order {
  id: Id
  orderSn: string
  /**
   * Compared with `>=` and `===` further down, so `load` passes it through `Number` in case it
   * arrives as text.
   */
  orderStatus: number
  addTime: string
  contractNo?: string
  carType?: Id
  contractCompanyName: string
  consignee?: string
  mobile?: string
  address: string
  message?: string
  factoryName?: string
  shipTime?: string
  outTrackingNo?: string
  freightPrice?: Amount
  freightDiscountPrice?: Amount
  freightDiscountRemark?: string
  confirmTime?: string
  confirmInvoiceQuantity?: Amount
  backCapacity?: Amount
  goodsPrice?: Amount
  openInvoiceQuantity?: Id
  updateTime?: string
  cancelRemark?: string
}
interface Goods {
  goodsName?: string
  specifications?: string
  buyCapacity?: Amount
  price?: Amount
  deliveryTonsNumber?: Amount
}
interface DeliveryInvoice {
  sendNo?: string
  transportCompany?: string
  licensePlate?: string
  driverName?: string
  driverMobile?: string
  deliverRemark?: string
}
interface Invoice {
  invoiceDate?: string
  invoiceQuantity?: Amount
  invoicePrice?: Amount
  invoiceMoney?: Amount
  receiveMoney?: Amount
  unReceiveMoney?: Amount
}
/** The reply for an order. */
interface SalesOrderDetail {
  order?: Order
  deliveryInvoice?: DeliveryInvoice
  /**
   * Only the first entry is shown; `load` takes its name, tons and price for the whole order.
   */
  orderGoods?: Goods[]
  sendGoodsUrl?: string[]
  signGoodsUrl?: string[]
  invoiceList?: Invoice[]
  returnOrderDate?: string
  returnOrderImage?: string
  orderType?: Id
  useCompanyName?: string
}
/**
 * The parts left out come back in another form: the order's fields stand at the top level, and the
 * two lists of slips become texts joined by commas.
 */
export type Detail = Omit<SalesOrderDetail, 'order' | 'sendGoodsUrl' | 'signGoodsUrl'> &
  Order &
  DeliveryInvoice &
  Goods & { sendSlips: string; signSlips: string }

export const orderTypes: Codes = {
  0: '销售订单',
  1: '试用订单',
  2: '研发订单',
  3: '调拨订单',
  4: '赠送订单',
  5: '调试用剂',
  6: '初装用剂',
}

/** Writes what a truck carries, such as 吨包 (40包/32吨). A tanker has no bags to count. */
function specificationText(text = ''): string {
  let read: { value?: string; unit?: string; capacity?: Id }
  try {
    // An empty or missing specification isn't valid JSON either, so it takes the same way out as a
    // broken one and gives an empty text.
    read = JSON.parse(text) as typeof read
  } catch {
    return ''
  }
  const { value = '', unit = '', capacity = '' } = read ?? {}
  // With value 吨包, unit 40包 and capacity 32 this gives 吨包 (40包/32吨). With unit 30吨 and capacity 30
  // the unit is dropped, so the brackets hold just 30吨.
  return `${value} (${unit === '30吨' ? '' : `${unit}/`}${capacity}吨)`
}

async function load(id: string): Promise<Detail> {
  const reply = await get<SalesOrderDetail>(path`datamanager/salesorder/${id}`)
  const {
    order,
    deliveryInvoice = {},
    orderGoods = [],
    sendGoodsUrl = [],
    signGoodsUrl = [],
    ...rest
  } = reply
  // A reply without an order or without its id ends here, before any field is read from it.
  if (!order?.id) throw noDocument()
  // An empty goods list gives an empty object, so these fields are undefined instead of the access
  // failing.
  const { goodsName, specifications, buyCapacity, price, deliveryTonsNumber } = orderGoods[0] ?? {}
  const { sendNo, transportCompany, licensePlate, driverName, driverMobile, deliverRemark } = deliveryInvoice
  // Later spreads win. The picked goods and carrier fields therefore replace those of `order` even
  // where they are undefined, and the converted status has to come after `order`.
  return {
    ...rest,
    ...order,
    // `order` has some of these fields too, but they are empty there.
    ...{ goodsName, specifications, buyCapacity, price, deliveryTonsNumber },
    ...{ sendNo, transportCompany, licensePlate, driverName, driverMobile, deliverRemark },
    orderStatus: Number(order.orderStatus),
    sendSlips: sendGoodsUrl.join(),
    signSlips: signGoodsUrl.join(),
  }
}

export const cancelling = (id: Id): Page<{ cancelRemark: string }> => ({
  title: '提示',
  sections: [
    {
      rows: [{ key: 'cancelRemark', kind: 'area', max: 201, placeholder: '确认取消此订单,操作不能恢复!' }],
    },
  ],
  actions: [
    cancel,
    {
      label: '确定',
      danger: true,
      // The id comes last, so it is the one given to `cancelling`. The remark has no `required`,
      // so an order can be cancelled without a reason.
      run: doc => send('POST datamanager/salesorder/cancelOrder', { ...doc, id }),
      done: '取消成功',
    },
  ],
})

interface Remark {
  id: Id
  message?: string
}
export const remark: Field<Remark> = {
  key: 'message',
  label: '客户备注',
  kind: 'area',
  max: 201,
  placeholder: '请填写客户备注(选填)',
}
export const saveRemark: Action<Remark> = {
  label: '修改备注',
  run: doc => send('POST datamanager/salesorder/updateMessage', doc),
  done: '修改成功',
}
/** The customer's remark, which is written within the detail. */
export const remarkPage = (order: Detail): Page<Remark> => ({
  // Starts from the loaded order without a request; a missing remark becomes an empty text for the
  // field.
  initial: () => ({ id: order.id, message: order.message ?? '' }),
  // Loads the whole order again but keeps only the two fields that this page edits.
  load: async id => ({ id, message: (await load(id)).message }),
  sections: [{ rows: [remark] }],
  actions: [saveRemark],
})

interface Correction {
  id: Id
  confirmQuantity: Id
  confirmTime: string
  driverChargeUrl: string
}
/** Adds a time to a day that has none. */
const withTime = (moment = '') => (!moment || moment.includes(':') ? moment : `${moment} 08:00:00`)

/**
 * Used for the first state and for a fresh load, so both have the same shape. A `confirmTime` that
 * is only a day gets 08:00:00, one with a colon stays, and an empty one stays empty, so the user
 * still has to choose it.
 */
const receiptOf = (order: Detail): Correction => ({
  id: order.id,
  confirmQuantity: order.confirmInvoiceQuantity ?? '',
  confirmTime: withTime(order.confirmTime),
  driverChargeUrl: order.signSlips,
})

/**
 * Covers tons, time and slips. The order passed in also supplies the address and freight figures
 * that are sent along unchanged.
 */
const correction = (order: Detail): Page<Correction> => ({
  title: '修改收货单',
  initial: () => receiptOf(order),
  load: async id => receiptOf(await load(id)),
  sections: [
    {
      rows: [
        {
          key: 'confirmQuantity',
          label: '实收吨数',
          ...tonsField,
          required: '请输入实收吨数!',
        },
        { key: 'confirmTime', label: '签收时间', kind: 'moment', required: '请选择签收时间' },
        {
          key: 'driverChargeUrl',
          label: '签收磅单',
          kind: 'pictures',
          count: 5,
          required: '请上传签收磅单!',
        },
      ],
    },
  ],
  actions: [
    {
      label: '确认修改',
      question: '是否确认修改收货单?',
      // The id is taken out of the document because the server expects it as `orderId`. The edited
      // fields are spread last.
      run: ({ id, ...doc }) =>
        send('POST datamanager/salesorder/updateSignData', {
          orderId: id,
          address: order.address,
          freightPrice: order.freightPrice,
          freightDiscountPrice: order.freightDiscountPrice,
          freightDiscountRemark: order.freightDiscountRemark,
          ...doc,
        }),
      done: '修改成功!',
    },
  ],
})

/** The differences between the detail for dispatchers and the one for the sales staff. */
interface View {
  names: Codes
  amount: (value: Amount) => string
  /**
   * The two views take the unit price from different fields: `price` for dispatchers, `goodsPrice`
   * for sales staff.
   */
  price: (order: Detail) => Amount
  /** A cancelled order still shows its factory and its carrier. */
  keepsCancelled: boolean
  /** The user can cancel the order and change its remark. */
  acts: boolean
  /** The user came from a message that asks for a correction of the receipt. */
  corrects?: boolean
}

/**
 * The highest threshold is tested first: 501 is good, 301 is info, 106, 201 and 202 wait, and 105
 * is plain.
 */
const toneOf = (status: number): Tone =>
  status >= 401 ? 'good' : status >= 301 ? 'info' : status > 105 ? 'wait' : 'plain'

/**
 * The helpers below close over the view, so a row needs only the order to decide whether it shows
 * and how.
 */
function pageFor({ names, amount, price, keepsCancelled, acts, corrects }: View): Page<Detail> {
  const since = (status: number) => (order: Detail) => order.orderStatus >= status
  // The cancelled status 202 is greater than 105, so the comparison alone would let it through. It
  // is excluded separately unless the view keeps cancelled orders.
  const isAssigned = (order: Detail) =>
    order.orderStatus > 105 && (keepsCancelled || order.orderStatus !== 202)
  // Also decides how the remark appears: `OrderChanges` if this holds, the plain row 客户备注 if not,
  // so the two never stand together.
  const canChange = (order: Detail) => acts && isUnshipped(order)
  // Limited to views that can act, so dispatchers don't get the time and reason of a cancellation.
  const isCancelled = (order: Detail) => acts && isAt(202)(order)
  const tons = (value: Amount) => `${amount(value)}吨`
  const yuan = (value: Amount) => `${amount(value)}元`

  return {
    title: '订单详情',
    readonly: true,
    load,
    sections: [
      {
        title: '基本信息',
        rows: [
          { label: '订单编号', value: 'orderSn' },
          { label: '下单时间', value: 'addTime', kind: 'time' },
          { label: '订单状态', value: tagIn(names, toneOf), kind: 'tag' },
          { label: '合同编号', value: 'contractNo' },
          {
            label: '订单类型',
            value: ({ orderType }) => label(orderTypes, orderType) || '未知类型',
            // Type 0 is a real type, 销售订单, so the test is for undefined and null and not for a
            // falsy value.
            when: ({ orderType }) => orderType !== undefined && orderType !== null,
          },
          { label: '车辆要求', value: ({ carType }) => (Number(carType) === 0 ? '国五' : '国六') },
          { label: '客户名称', value: 'contractCompanyName' },
          {
            label: '收货单位',
            value: 'useCompanyName',
            // The receiver is shown only if it differs from the customer named in the row above.
            when: ({ useCompanyName, contractCompanyName }) => useCompanyName !== contractCompanyName,
          },
          { label: '收货人', value: 'consignee' },
          { label: '收货人手机号', value: 'mobile' },
          { label: '收货地址', value: 'address' },
          { component: OrderChanges, when: canChange },
          { label: '客户备注', value: 'message', when: order => !canChange(order) },
          { label: '取消时间', value: 'updateTime', kind: 'time', none: '', when: isCancelled },
          { label: '取消原因', value: 'cancelRemark', none: '', when: isCancelled },
        ],
      },
      {
        title: '剂种信息',
        rows: [
          { label: '剂种名称', value: 'goodsName', none: '' },
          { label: '规格', value: ({ specifications }) => specificationText(specifications), none: '' },
          { label: '购买吨数', value: ({ buyCapacity }) => tons(buyCapacity) },
          { label: '单价', value: order => yuan(price(order)), when: order => order.price },
        ],
      },
      { title: '发货工厂', when: isAssigned, rows: [{ label: '工厂名称', value: 'factoryName', none: '' }] },
      {
        title: '物流信息',
        showsEmpty: true,
        when: isAssigned,
        rows: [
          { label: '发货单号', value: 'sendNo', kind: 'copy', open: ({ sendNo = '' }) => copy(sendNo) },
          { label: '运输公司', value: 'transportCompany' },
          { label: '车牌号', value: 'licensePlate' },
          { label: '司机姓名', value: 'driverName' },
          { label: '司机电话', value: 'driverMobile', when: () => !acts },
          { label: '发货备注', value: 'deliverRemark' },
          { label: '外部运单号', value: 'outTrackingNo' },
          {
            label: '运费',
            value: ({ freightPrice }) => yuan(freightPrice),
            // The amount itself is the condition: a missing one or the number 0 hides the row.
            when: ({ freightPrice }) => freightPrice,
          },
          {
            label: '附加费用',
            value: ({ freightDiscountPrice }) => yuan(freightDiscountPrice),
            when: ({ freightDiscountPrice }) => freightDiscountPrice,
          },
          { label: '附加费用原因', value: 'freightDiscountRemark' },
        ],
      },
      {
        title: '发货信息',
        when: since(301),
        rows: [
          { label: '发货时间', value: 'shipTime', kind: 'time' },
          {
            label: '发货吨数',
            value: ({ deliveryTonsNumber }) => tons(deliveryTonsNumber),
            when: ({ deliveryTonsNumber }) => deliveryTonsNumber,
          },
          { label: '发货磅单', value: 'sendSlips', kind: 'pictures' },
        ],
      },
      {
        title: '签收信息',
        when: since(401),
        rows: [
          { label: '签收时间', value: 'confirmTime', kind: 'time' },
          {
            label: '签收吨数',
            value: ({ confirmInvoiceQuantity }) => tons(confirmInvoiceQuantity),
            when: ({ confirmInvoiceQuantity }) => confirmInvoiceQuantity,
          },
          { label: '签收磅单', value: 'signSlips', kind: 'pictures' },
          {
            label: '修改收货单',
            // A receipt can be corrected only at 401 or 501 and only while nothing has been
            // invoiced. A missing `openInvoiceQuantity` becomes NaN, which counts as nothing
            // invoiced, just like 0.
            when: order => corrects && isAt(401, 501)(order) && !Number(order.openInvoiceQuantity),
            run: order => openSheet(correction(order)),
          },
        ],
      },
      {
        title: '回货信息',
        when: since(501),
        rows: [
          { label: '回货时间', value: 'returnOrderDate' },
          { label: '回货吨数', value: ({ backCapacity }) => tons(backCapacity) },
          { label: '回货磅单', value: 'returnOrderImage', kind: 'pictures' },
        ],
      },
      {
        title: '开票信息',
        rows: [
          {
            key: 'invoiceList',
            kind: 'lines',
            rows: [
              { label: '开票时间', value: 'invoiceDate' },
              { label: '开票吨数', value: ({ invoiceQuantity }) => tons(invoiceQuantity) },
              { label: '开票单价', value: ({ invoicePrice }) => yuan(invoicePrice) },
              { label: '开票金额', value: ({ invoiceMoney }) => yuan(invoiceMoney) },
              { label: '收款金额', value: ({ receiveMoney }) => yuan(receiveMoney) },
              {
                label: '未收款金额',
                value: ({ unReceiveMoney }) => yuan(unReceiveMoney),
                // A missing amount becomes NaN, which is not greater than 0, so the row appears
                // only for an invoice with money still open.
                when: ({ unReceiveMoney }) => Number(unReceiveMoney) > 0,
                tone: () => 'bad',
              },
            ],
          },
        ],
      },
    ],
  }
}

export const staffDetail = pageFor({
  names: staffOrderStatus,
  amount: currency,
  price: ({ price }) => price,
  keepsCancelled: true,
  acts: false,
})

/** 1234.50. A missing amount gives an empty text, and a text that is no number stays as it is. */
function withoutSeparators(value: Amount): string {
  if (isNone(value)) return ''
  // The test uses the converted number, so the text "1234.5" is formatted too. Anything that
  // converts to NaN or infinity is returned as text.
  return Number.isFinite(Number(value)) ? round(value).toFixed(2) : String(value)
}

/**
 * A function, unlike `staffDetail`, because whether a correction is offered depends on how the
 * user got here. Each call builds a new page.
 */
export const salesDetail = (corrects: boolean) =>
  pageFor({
    names: customerOrderStatus,
    amount: withoutSeparators,
    price: ({ goodsPrice }) => goodsPrice,
    keepsCancelled: false,
    acts: true,
    corrects,
  })
