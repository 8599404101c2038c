import { factories, optionsFrom } from '@/api/lookups'
import { get, path, send } from '@/api/requests'
import { checkPhone } from '@/common/checks'
import { entered } from '@/common/json'
import type { Id, Option, Page } from '@/documents/shapes'

// What is asked in a sheet when an order moves on.

export const assignment = (id: Id): Page<{ factoryId: Id }> => ({
  title: '分配工厂',
  sections: [
    {
      rows: [
        {
          key: 'factoryId',
          label: '工厂',
          kind: 'radio',
          required: true,
          options: async () => (await factories()).map(option => ({ ...option, preset: false })),
        },
      ],
    },
  ],
  actions: [
    {
      label: '分配',
      run: ({ factoryId }) => send('POST datamanager/salesorder/distribution', { factoryId, id }),
      done: '分配成功!',
    },
  ],
})

interface DeliveryInvoice {
  /** Of the delivery note, which stands beside the order. */
  id?: Id
  sendNo: string
  transportId: Id
  transportCompany: string
  carId: Id
  licensePlate: string
  driverId: Id
  driverName: string
  driverMobile: string
  driverCard: string
  deliverRemark: string
}
interface TransportNode {
  level: number
  pid: Id
  isDel: Id
  phone?: string
  idCard?: string
}
/** Companies (1), their vehicles (2) and the drivers of these (3). Without the list each can still be typed. */
async function carriers(level: number, above: Id = 0): Promise<Option[]> {
  if (level > 1 && !above) return []
  const all = await optionsFrom('datamanager/app/order/getTransportList', 'id', 'name').catch(() => [])
  return all.filter(({ record }) => {
    const { level: own, pid, isDel } = record as TransportNode
    return Number(own) === level && Number(isDel) === 0 && (level === 1 || String(pid) === String(above))
  })
}

export const logistics = (orderId: Id, word: '设置' | '更新'): Page<DeliveryInvoice> => ({
  title: `${word}物流`,
  // What is stored counts as typed: only the names are kept.
  initial: async () => ({
    ...(await get<Partial<DeliveryInvoice>>(path`datamanager/deliveryinvoice/${orderId}`)),
    ...{ transportId: 0, carId: 0, driverId: 0 },
  }),
  sections: [
    {
      rows: [
        { key: 'sendNo', label: '发货单号', kind: 'text', required: '请输入发货单号!' },
        {
          key: 'transportId',
          label: '运输公司',
          kind: 'choice',
          options: () => carriers(1),
          nameKey: 'transportCompany',
          allowAdd: true,
          placeholder: '请选择或输入运输公司',
        },
        {
          key: 'carId',
          label: '车牌号',
          kind: 'choice',
          required: '请选择或输入车牌号!',
          after: 'transportId',
          options: ({ transportId }) => carriers(2, transportId),
          nameKey: 'licensePlate',
          allowAdd: true,
        },
        {
          key: 'driverId',
          label: '司机姓名',
          kind: 'choice',
          required: '请选择或输入司机姓名!',
          after: 'carId',
          options: ({ carId }) => carriers(3, carId),
          nameKey: 'driverName',
          allowAdd: true,
          fills: (driver: TransportNode | string) =>
            typeof driver === 'string' ? {} : { driverMobile: driver.phone, driverCard: driver.idCard },
        },
        {
          key: 'driverMobile',
          label: '司机电话',
          kind: 'phone',
          required: '请输入司机电话!',
          after: 'driverId',
          checks: ({ driverMobile }) => [[checkPhone(driverMobile), '请输入正确的司机电话!']],
        },
        { key: 'driverCard', label: '司机身份证号', kind: 'text', after: 'driverId' },
        { key: 'deliverRemark', label: '发货备注', kind: 'area' },
      ],
    },
  ],
  actions: [
    {
      label: '保存',
      question: `是否确定${word}物流信息?`,
      run: ({ transportId, carId, driverId, ...note }) =>
        send('PUT datamanager/deliveryinvoice', { deliveryInvoice: { ...note, orderId } }),
      done: `${word}物流成功!`,
    },
  ],
})

interface Dispatch {
  goodsId: Id
  deliveryTonsNumber: Id
  deliveryPackageNumber: Id
  deliveryUrl: string
  shipTime: string
}
interface OrderInfo {
  order?: { shipTime?: string }
  orderGoods?: Partial<Dispatch>[]
}

export const dispatch = (orderId: Id): Page<Dispatch> => ({
  title: '发货',
  async initial() {
    const { order, orderGoods = [] } = await get<OrderInfo>(path`datamanager/salesorder/${orderId}`)
    const [goods] = orderGoods
    if (!goods) throw new Error(`Order ${orderId} has no goods`)
    return {
      goodsId: goods.goodsId,
      deliveryTonsNumber: entered(goods.deliveryTonsNumber),
      deliveryPackageNumber: entered(goods.deliveryPackageNumber),
      shipTime: order?.shipTime ?? '',
    }
  },
  sections: [
    {
      rows: [
        {
          key: 'deliveryTonsNumber',
          label: '发货吨数',
          kind: 'number',
          unit: '吨',
          required: '请输入发货吨数!',
          checks: ({ deliveryTonsNumber }) => [[Number(deliveryTonsNumber) > 0, '请输入发货吨数!']],
        },
        { key: 'deliveryPackageNumber', label: '发货包数', kind: 'number', decimals: 0, unit: '包' },
        { key: 'deliveryUrl', label: '发货磅单', kind: 'pictures', count: 1, required: '请上传发货磅单!' },
        { key: 'shipTime', label: '发货时间', kind: 'moment', required: '请输入发货时间!' },
      ],
    },
  ],
  actions: [
    {
      label: '确认发货',
      question: '是否确定发货?',
      run: doc => send('POST datamanager/salesorder/confirmSend', { ...doc, orderId }),
      done: '发货成功!',
    },
  ],
})

interface Receipt {
  confirmQuantity: Id
  driverChargeUrl: string
}
export const receipt = (orderId: Id): Page<Receipt> => ({
  title: '签收',
  sections: [
    {
      rows: [
        {
          key: 'confirmQuantity',
          label: '签收吨数',
          kind: 'number',
          unit: '吨',
          required: '请输入签收吨数!',
        },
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
      run: doc => send('POST datamanager/app/order/updateReceiveData', { ...doc, orderId }),
      done: '签收成功!',
    },
  ],
})
