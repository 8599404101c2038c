import { optionsFrom } from '@/api/lookups'
import { get, path, send } from '@/api/requests'
import type { Id, Page } from '@/documents/shapes'
import { orderName, tonsField, type SalesOrder } from './orders'

// What is asked in a sheet when an order moves on.

/** Every factory, also for those who belong to one. */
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
      run: ({ factoryId }) => send('POST datamanager/salesorder/distribution', { factoryId, id: order.id }),
      done: '分配成功!',
    },
  ],
})

/** An order as its own request answers it. */
interface OrderInfo {
  order?: { orderStatus?: number; shipTime?: string; confirmInvoiceQuantity?: Id }
  orderGoods?: Partial<Dispatch>[]
}
const infoOf = (id: Id) => get<OrderInfo>(path`datamanager/salesorder/${id}`)
interface Moving {
  id: Id
  orderStatus?: number
}
/** A save without a reply has arrived if the order stands there by now, with the same tons. */
const isMoved = (now: Moving, to: number, tons: Id, sent: Id) =>
  Number(now.orderStatus) >= to && Number(tons) === Number(sent)

interface Dispatch extends Moving {
  goodsId: Id
  deliveryTonsNumber: Id
  deliveryPackageNumber: Id
  deliveryUrl: string
  shipTime: string
}
async function toDispatch(id: Id): Promise<Dispatch> {
  const { order, orderGoods = [] } = await infoOf(id)
  const [goods] = orderGoods
  if (!goods) throw new Error(`Order ${id} has no goods`)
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
  initial: () => toDispatch(order.id),
  load: toDispatch,
  isSent: (now, sent) => isMoved(now, 301, now.deliveryTonsNumber, sent.deliveryTonsNumber),
  sections: [
    {
      rows: [
        {
          key: 'deliveryTonsNumber',
          label: '发货吨数',
          ...tonsField,
          required: '请输入发货吨数!',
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
      run: ({ id, orderStatus, ...sent }) =>
        send('POST datamanager/salesorder/confirmSend', { ...sent, orderId: id }),
      done: '发货成功!',
    },
  ],
})

interface Receipt extends Moving {
  confirmQuantity: Id
  driverChargeUrl: string
}
export const receipt = (order: SalesOrder): Page<Receipt> => ({
  title: '签收',
  about: orderName(order),
  initial: () => ({ id: order.id }),
  async load(id) {
    const { orderStatus, confirmInvoiceQuantity = '' } = (await infoOf(id)).order ?? {}
    return { id, orderStatus, confirmQuantity: confirmInvoiceQuantity, driverChargeUrl: '' }
  },
  isSent: (now, sent) => isMoved(now, 401, now.confirmQuantity, sent.confirmQuantity),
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
      run: ({ id, orderStatus, ...sent }) =>
        send('POST datamanager/app/order/updateReceiveData', { ...sent, orderId: id }),
      done: '签收成功!',
    },
  ],
})
