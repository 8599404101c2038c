/*
 * Defines three form pages for one order: choosing its factory, shipping it and confirming its
 * receipt. Shipping and receipt share a pattern: the order is read from the server into a small
 * document with its status, and the form's fields are posted under the order's id. The status is
 * never posted; it serves to tell, through isSent, whether a save has already arrived.
 */
import { optionsFrom } from '@/api/lookups'
import { get, path, send } from '@/api/requests'
import type { Id, Page } from '@/documents/shapes'
import { orderName, tonsField, type SalesOrder } from './orders'

// The sheets in which staff give an order to a factory, ship it and confirm its receipt.

/** All factories: the staff of one can give an order to another. */
const factories = () => optionsFrom('datamanager/factory/list', 'id', 'name', { pageNum: 1, pageSize: 10000 })

export const assignment = (order: SalesOrder): Page<{ factoryId: Id }> => ({
  title: '分配工厂',
  about: orderName(order),
  sections: [
    {
      rows: [
        {
          key: 'factoryId',
          label: '工厂',
          kind: 'radio',
          required: true,
          options: factories,
        },
      ],
    },
  ],
  actions: [
    {
      label: '分配',
      // The form holds only the factory; the order's id comes from the argument of assignment.
      run: ({ factoryId }) => send('POST datamanager/salesorder/distribution', { factoryId, id: order.id }),
      done: '分配成功!',
    },
  ],
})

/** The reply for one order, with the fields that these sheets use. */
interface OrderInfo {
  /**
   * All parts are optional, so both loaders below supply their own fallbacks.
   */
  order?: { orderStatus?: number; shipTime?: string; confirmInvoiceQuantity?: Id }
  orderGoods?: Partial<Dispatch>[]
}
const infoOf = (id: Id) => get<OrderInfo>(path`datamanager/salesorder/${id}`)
interface WithStatus {
  id: Id
  orderStatus?: number
}
/** Whether a save has arrived whose reply was lost: the order has the next status and the sent tons. */
const hasArrived = ({ orderStatus }: WithStatus, nextStatus: number, tons: Id, sentTons: Id) =>
  Number(orderStatus) >= nextStatus && Number(tons) === Number(sentTons)

/**
 * The document of the shipping form. Its partial form also types the goods in the reply, from
 * which only goodsId and the two delivery numbers are read.
 */
interface Dispatch extends WithStatus {
  /**
   * Has no field in the form; it is loaded and goes along with the post.
   */
  goodsId: Id
  deliveryTonsNumber: Id
  deliveryPackageNumber: Id
  deliveryUrl: string
  shipTime: string
}
async function loadDispatch(id: Id): Promise<Dispatch> {
  const { order, orderGoods = [] } = await infoOf(id)
  // Only the first goods of an order are shipped with this form.
  const [goods] = orderGoods
  // An absent or empty list ends here, since the user has no field in which to supply the missing
  // goodsId.
  if (!goods) throw new Error(`Order ${id} has no goods`)
  // For the two numbers, || also turns a 0 into a blank, so the form doesn't start with tons that
  // its own check refuses. The picture always starts blank.
  return {
    id,
    orderStatus: order?.orderStatus,
    goodsId: goods.goodsId ?? '',
    deliveryTonsNumber: goods.deliveryTonsNumber || '',
    deliveryPackageNumber: goods.deliveryPackageNumber || '',
    deliveryUrl: '',
    shipTime: order?.shipTime ?? '',
  }
}

export const dispatch = (order: SalesOrder): Page<Dispatch> => ({
  title: '发货',
  about: orderName(order),
  // Reads the order afresh instead of using the list's row, which lacks the goods' id and delivery
  // numbers.
  initial: () => loadDispatch(order.id),
  load: loadDispatch,
  // With 12.5 tons sent, a record at 301 or 401 with 12.5 counts as saved. One still at 201
  // doesn't, even if its tons are equal.
  isSent: (found, sent) => hasArrived(found, 301, found.deliveryTonsNumber, sent.deliveryTonsNumber),
  sections: [
    {
      rows: [
        {
          key: 'deliveryTonsNumber',
          label: '发货吨数',
          ...tonsField,
          required: '请输入发货吨数!',
          // Refuses 0, negative numbers and text that isn't a number, since NaN > 0 is false.
          checks: ({ deliveryTonsNumber }) => [[Number(deliveryTonsNumber) > 0, '请输入发货吨数!']],
        },
        { key: 'deliveryPackageNumber', label: '发货包数', kind: 'number', decimals: 0, unit: '包' },
        { key: 'deliveryUrl', label: '发货磅单', kind: 'pictures', count: 1, required: '请上传发货磅单!' },
        {
          key: 'shipTime',
          label: '发货时间',
          kind: 'moment',
          required: '请输入发货时间!',
          placeholder: '请选择发货时间',
        },
      ],
    },
  ],
  actions: [
    {
      label: '确认发货',
      question: '是否确定发货?',
      // Takes orderStatus out of the rest so that it isn't posted, and sends the id as orderId.
      run: ({ id, orderStatus, ...sent }) =>
        send('POST datamanager/salesorder/confirmSend', { ...sent, orderId: id }),
      done: '发货成功!',
    },
  ],
})

interface Receipt extends WithStatus {
  confirmQuantity: Id
  driverChargeUrl: string
}
export const receipt = (order: SalesOrder): Page<Receipt> => ({
  title: '签收',
  about: orderName(order),
  // Starts without a request and with the id alone. The status and the confirmed tons enter only
  // through load.
  initial: () => ({ id: order.id }),
  async load(id) {
    // A reply without an order leaves the status undefined. Number makes it NaN, which is never >=
    // 401, so isSent says no.
    const { orderStatus, confirmInvoiceQuantity = '' } = (await infoOf(id)).order ?? {}
    return { id, orderStatus, confirmQuantity: confirmInvoiceQuantity, driverChargeUrl: '' }
  },
  isSent: (found, sent) => hasArrived(found, 401, found.confirmQuantity, sent.confirmQuantity),
  sections: [
    {
      rows: [
        { key: 'confirmQuantity', label: '签收吨数', ...tonsField, required: '请输入签收吨数!' },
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
      label: '确认签收',
      question: '是否确认签收?',
      // As for shipping, the status stays behind and the id becomes orderId.
      run: ({ id, orderStatus, ...sent }) =>
        send('POST datamanager/app/order/updateReceiveData', { ...sent, orderId: id }),
      done: '签收成功!',
    },
  ],
})
