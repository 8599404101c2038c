import { isSame } from '@/common/options'
import { optionsFrom } from '@/api/lookups'
import { get, path, send } from '@/api/requests'
import { checkPhone } from '@/common/checks'
import { cancel } from '@/documents/sheet'
import type { Id, Option, Page } from '@/documents/shapes'
import { orderName, type SalesOrder } from './orders'

// The sheet for an order's transport company, vehicle and driver. Each is chosen from the known carriers, or typed.

interface Driver {
  driverName: string
  driverMobile: string
  driverCard: string
}
export interface DeliveryNote extends Driver {
  /** The order's id. The note has one of its own. */
  id: Id
  noteId?: Id
  sendNo: string
  /** The ids of company, vehicle and driver are 0 if there is only a name. */
  transportId: Id
  transportCompany: string
  carId: Id
  licensePlate: string
  driverId: Id
  deliverRemark: string
  /** The stored or chosen driver, to tell what the user has typed since. */
  known: Partial<Driver>
}

interface TransportNode {
  level: number
  pid: Id
  isDel: Id
  name: string
  phone?: string
  idCard?: string
}
/** The companies (1), vehicles (2) or drivers (3). If the list can't be loaded, the user types the names. */
async function carriers(level: number, above?: Option): Promise<Option[]> {
  const all = await optionsFrom('datamanager/app/order/getTransportList', 'id', 'name').catch(() => [])
  return all.filter(({ record }) => {
    const node = record as TransportNode
    return Number(node.level) === level && !Number(node.isDel) && (!above || isSame(node.pid, above.value))
  })
}
/** Finds the chosen option. If there is only a name, it is the option with this name. */
const chosenIn = (offered: Option[], id: Id, name = '') =>
  offered.find(({ value, label }) => (Number(id) === 0 ? label === name.trim() : isSame(value, id)))

async function vehicles({ transportId, transportCompany }: DeliveryNote): Promise<Option[]> {
  const company = chosenIn(await carriers(1), transportId, transportCompany)
  return company ? carriers(2, company) : []
}
async function drivers({ carId, licensePlate, ...note }: DeliveryNote): Promise<Option[]> {
  const vehicle = chosenIn(await vehicles(note as DeliveryNote), carId, licensePlate)
  return vehicle ? carriers(3, vehicle) : []
}

/** A driver brings a phone number and an id card. With another driver they go, but not what the user has typed. */
export function withDriver(driver: TransportNode | string, note: DeliveryNote): Partial<DeliveryNote> {
  if (typeof driver !== 'string') {
    const { name: driverName, phone: driverMobile = '', idCard: driverCard = '' } = driver
    return { driverMobile, driverCard, known: { driverName, driverMobile, driverCard } }
  }
  const { known } = note
  if (driver.trim() === known.driverName) return {}
  const typed = (key: 'driverMobile' | 'driverCard') => (note[key] === known[key] ? '' : note[key])
  return { driverMobile: typed('driverMobile'), driverCard: typed('driverCard'), known: {} }
}

async function load(orderId: Id): Promise<Partial<DeliveryNote>> {
  const { id: noteId, ...note } = await get<Partial<DeliveryNote>>(
    path`datamanager/deliveryinvoice/${orderId}`,
  )
  const { transportCompany, licensePlate, driverName, driverMobile, driverCard } = note
  // Known by their ids, company and vehicle can be chosen once more without emptying what depends on them.
  const company = chosenIn(await carriers(1), 0, transportCompany)
  const vehicle = company && chosenIn(await carriers(2, company), 0, licensePlate)
  return {
    ...note,
    ...{ id: orderId, noteId, transportId: company?.value ?? 0, carId: vehicle?.value ?? 0, driverId: 0 },
    known: { driverName, driverMobile, driverCard },
  }
}

/** The fields that the server stores. In its reply the empty ones may be missing. */
const storedKeys = [
  'sendNo',
  'transportCompany',
  'licensePlate',
  'driverName',
  'driverMobile',
  'driverCard',
  'deliverRemark',
] as const
const textsOf = (note: DeliveryNote) =>
  Object.fromEntries(storedKeys.map(key => [key, (note[key] ?? '').trim()]))

export const carrierSheet = (order: SalesOrder, word: '设置' | '更新'): Page<DeliveryNote> => ({
  title: `${word}物流`,
  about: orderName(order),
  initial: () => load(order.id),
  load: async id => (await load(id)) as DeliveryNote,
  isSent: (found, sent) => storedKeys.every(key => textsOf(found)[key] === textsOf(sent)[key]),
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
          placeholder: '请输入运输公司',
        },
        {
          key: 'carId',
          label: '车牌号',
          kind: 'choice',
          required: '请选择或输入车牌号!',
          placeholder: '请输入车牌号',
          after: 'transportId',
          options: vehicles,
          nameKey: 'licensePlate',
          allowAdd: true,
        },
        {
          key: 'driverId',
          label: '司机姓名',
          kind: 'choice',
          required: '请选择或输入司机姓名!',
          placeholder: '请输入司机姓名',
          after: 'carId',
          options: drivers,
          nameKey: 'driverName',
          allowAdd: true,
          fills: withDriver,
        },
        {
          key: 'driverMobile',
          label: '司机电话',
          kind: 'phone',
          required: '请输入司机电话!',
          after: 'carId',
          checks: ({ driverMobile }) => [[checkPhone(driverMobile), '请输入正确的司机电话!']],
        },
        { key: 'driverCard', label: '司机身份证号', kind: 'text', after: 'carId' },
        { key: 'deliverRemark', label: '发货备注', kind: 'area' },
      ],
    },
  ],
  actions: [
    cancel,
    {
      label: '保存',
      question: `是否确定${word}物流信息?`,
      run: note =>
        send('PUT datamanager/deliveryinvoice', {
          deliveryInvoice: { ...textsOf(note), id: note.noteId, orderId: order.id },
        }),
      done: `${word}物流成功!`,
    },
  ],
})
