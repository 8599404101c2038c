import { getList, getRows, send } from '@/api/requests'
import { isLost, isRefusal, quietly } from '@/common/request'
import type { Id, Page } from '@/documents/shapes'
import { showToast } from '@/host'
import TradeRules from './TradeRules.vue'
import type { Waybill } from './waybills'

/** What a load and its waybill have in common: neither names the other. */
type Cargo = Partial<Pick<Waybill, 'fromAddress' | 'toAddress' | 'goodsName' | 'buyCapacity'>>
interface Load extends Cargo {
  id: Id
  freightPrice?: Id
}
/** Once the load is taken, its waybill. */
interface Taking extends Cargo {
  driverUserId: Id
  licensePlate: string
  isAgree: boolean
}

const isSame = (load: Cargo, waybill: Cargo) =>
  (['fromAddress', 'toAddress', 'goodsName'] as const).every(key => waybill[key] === load[key]) &&
  Number(waybill.buyCapacity) === Number(load.buyCapacity)

/** Where there is only one to choose, it is chosen. */
const onlyOne = <Option extends object>(options: Option[]) =>
  options.map(option => ({ ...option, preset: options.length === 1 }))

/** The load that he tried to take without a reply: when it is gone since, he may have it himself. */
let unanswered: Id | undefined
export const mayBeHis = (id: Id) => String(unanswered) === String(id)
export const tellMayBeHis = () => showToast('抢单没有收到答复，可能已经抢到', undefined, 2500)

/** What waits to be carried, among his own waybills. */
async function waiting() {
  const query = { orderStatus: '201', pageNum: 1, pageSize: 100 }
  const { rows } = await getRows<Waybill>('trans/order/deliveryList', query)
  return rows.map(({ invoiceId, ...cargo }) => ({ ...cargo, id: invoiceId }))
}

/** Who is to carry the load, and in which truck. */
export function taking(load: Load): Page<Taking> {
  /** His waybills before he took this load. */
  let idsBefore: Id[] | undefined
  async function newestRecords() {
    const found = await waiting()
    idsBefore ??= found.map(({ id }) => id)
    return found
  }
  /** The load stands among his waybills by now. */
  async function isHis(): Promise<boolean> {
    if (!idsBefore) return false
    const found = await quietly(waiting()).catch(() => [])
    return found.some(waybill => isSame(load, waybill) && !idsBefore!.includes(waybill.id))
  }

  return {
    title: '选择司机车辆',
    sections: [
      {
        rows: [
          { label: '货物名称', value: () => load.goodsName, marked: true },
          { label: '总价', value: () => load.freightPrice, kind: 'money', unit: '元' },
          {
            key: 'driverUserId',
            label: '选择司机',
            kind: 'choice',
            required: '请选择司机',
            none: '暂无空闲司机',
            options: async () => {
              const drivers = await getList<{ userId: Id; name: string }>('trans/order/getIdleDriver')
              return onlyOne(drivers.map(({ userId, name }) => ({ value: userId, label: name })))
            },
          },
          {
            key: 'licensePlate',
            label: '选择车辆',
            kind: 'choice',
            required: '请选择车辆',
            none: '暂无空闲车辆',
            options: async () => {
              const vehicles = await getList<{ licensePlateNum: string }>('trans/order/getIdleCar')
              return onlyOne(vehicles.map(({ licensePlateNum: plate }) => ({ value: plate, label: plate })))
            },
          },
          { component: TradeRules, checks: ({ isAgree }) => [[isAgree, '请阅读并同意协议']] },
        ],
      },
    ],
    actions: [
      {
        label: '确认抢单',
        question: '确认抢单吗？',
        async run({ driverUserId, licensePlate }) {
          try {
            await send('POST trans/order/grabOrders', { orderId: load.id, driverUserId, licensePlate })
          } catch (failure) {
            if (isRefusal(failure)) {
              const next = mayBeHis(load.id) ? '请到订单列表查看是否已抢到' : failure.message
              showToast(['抢单失败', next].filter(Boolean).join('，'), undefined, 2500)
            }
            if (!isLost(failure)) throw failure
            unanswered = load.id
            tellMayBeHis()
            if (!(await isHis())) throw failure
          }
        },
        done: () => '', // the next screen says it, and a notice would lie over its buttons
      },
    ],
    // A load that was taken stands among the driver's own waybills.
    newestRecords,
    isSent: found => isSame(load, found),
    closed: () => '该货源已抢到',
  }
}
