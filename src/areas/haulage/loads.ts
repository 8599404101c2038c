import { get, getList, getRows, send } from '@/api/requests'
import { currency } from '@/common/money'
import { Failure, report } from '@/common/request'
import { position, type Position } from '@/device/position'
import { openSettings } from '@/device/system'
import { textOf } from '@/documents/rows'
import { openSheet } from '@/documents/sheet'
import type { Id, List, Page } from '@/documents/shapes'
import { chooseOn, front, open, replace, showToast } from '@/host'
import { useSession } from '@/store/session'
import { openPapers } from './papers'
import TradeRules from './TradeRules.vue'

/** An order that looks for somebody to carry it. */
interface Load {
  id: Id
  factoryShortName: string
  vroUserShortName: string
  freightPrice?: number
  goodsName: string
  buyCapacity: number
  loadTime?: string
  distanceMe?: Id
  distance?: Id
  carModel: string
  carType?: Id
  fromAddress: string
  fromLongitude?: Id
  fromLatitude?: Id
  toAddress: string
  toLongitude?: Id
  toLatitude?: Id
}

const way = ({ factoryShortName, vroUserShortName }: Load) =>
  [factoryShortName, vroUserShortName].filter(Boolean).join(' → ')
const emission = ({ carType }: Load) => (Number(carType ?? 0) === 0 ? '国六' : '国五')
const fromMe = ({ distanceMe }: Load) => Number(distanceMe) > 0 && `距您${distanceMe}km`

async function here() {
  const own = await position()
  return { own, posiLongitude: own?.longitude ?? '', posiLatitude: own?.latitude ?? '' }
}

/** Whoever takes a load has proved who he is, and has a truck and a driver. */
async function take({ id }: Load): Promise<void> {
  const { isCertified } = useSession().userInfo
  if (isCertified !== undefined && Number(isCertified) === 0) {
    const roles = [
      { text: '司机认证', value: 2 as const },
      { text: '车主认证', value: 1 as const },
    ]
    const role = await chooseOn(front.value!, roles, '请先完成实名认证')
    return role && openPapers(role)
  }
  try {
    await get('trans/attestationInfo/checkVehicleDriver')
  } catch (failure) {
    report(failure)
    const missing: Record<string, string> = { 501: '/pages/mine/cardetial', 502: '/pages/mine/driverDetail' }
    const form = failure instanceof Failure && missing[failure.code]
    if (form) await open(form)
    return
  }
  await open('/pages/goods/detail', { id })
}

export const loads: List<Load> = {
  title: '货源',
  empty: '暂无货源',
  request: async query => {
    const { posiLongitude, posiLatitude } = await here()
    return getRows('trans/order/list', { ...query, posiLongitude, posiLatitude })
  },
  heading: way,
  tag: ({ freightPrice }) => ({ label: `${currency(freightPrice)}元`, tone: 'bad' }),
  rows: [
    {
      value: ({ goodsName, buyCapacity, loadTime }) =>
        [[goodsName, textOf({ unit: '吨' }, buyCapacity)].filter(Boolean).join(' '), loadTime]
          .filter(Boolean)
          .join(' | '),
    },
    {
      value: load =>
        [load.distance && `全程${load.distance}km`, load.carModel, emission(load)]
          .filter(Boolean)
          .join(' | '),
    },
    { value: load => fromMe(load) || undefined, tone: () => 'info' },
  ],
  actions: [{ label: '抢单', run: take }],
  open: take,
}

// --- One load

type Detail = Load & { own?: Position }

const route = (longitude?: Id, latitude?: Id) =>
  longitude && latitude
    ? open('/pages/goods/location', { longitude, latitude })
    : showToast('该地址暂无位置信息')

export const loadDetail: Page<Detail> = {
  title: '货源详情',
  load: async id => {
    const { own, ...posi } = await here()
    return { ...(await get<Load>('trans/order/getOrderInfo', { id, ...posi })), own }
  },
  heading: way,
  sections: [
    {
      when: ({ own }) => !own,
      rows: [
        { value: () => '位置权限未开启，请到设置中开启位置权限', tone: () => 'wait', open: openSettings },
      ],
    },
    {
      title: '详细地址',
      rows: [
        {
          label: '装货地',
          value: 'fromAddress',
          open: ({ fromLongitude, fromLatitude }) => route(fromLongitude, fromLatitude),
        },
        { label: '距您', value: ({ distanceMe }) => distanceMe || undefined, unit: 'km' },
        {
          label: '卸货地',
          value: 'toAddress',
          open: ({ toLongitude, toLatitude }) => route(toLongitude, toLatitude),
        },
        { label: '全程', value: 'distance', unit: 'km' },
      ],
    },
    {
      title: '货物信息',
      rows: [
        { label: '货物名称', value: 'goodsName' },
        { label: '吨数', value: 'buyCapacity', unit: '吨' },
        { label: '车辆类型', value: 'carModel' },
        { label: '排放标准', value: emission },
      ],
    },
    {
      title: '结算信息',
      rows: [
        { label: '总价', value: 'freightPrice', kind: 'money', unit: '元', tone: () => 'bad' },
        { label: '结算条件', value: () => '客户签收并上传签收榜单即可' },
      ],
    },
  ],
  actions: [
    {
      label: '立即抢单',
      async run(load) {
        if (!load.own) return showToast('请先开启位置权限，再抢单')
        if (!(await openSheet(taking(load)))) return
        const { id, fromLongitude, fromLatitude } = load
        await replace('/pages/order/success', {
          id,
          longitude: fromLongitude ?? '',
          latitude: fromLatitude ?? '',
        })
      },
    },
  ],
}

interface Taking {
  driverUserId: Id
  licensePlate: string
  isAgree: boolean
}

/** Where there is only one to choose, it is chosen. */
const onlyOne = <Option extends object>(options: Option[]) =>
  options.map(option => ({ ...option, preset: options.length === 1 }))

const taking = ({ id, goodsName, freightPrice }: Load): Page<Taking> => ({
  title: '选择司机车辆',
  sections: [
    {
      rows: [
        { label: '货物名称', value: () => goodsName },
        { label: '总价', value: () => freightPrice, kind: 'money', unit: '元' },
        {
          key: 'driverUserId',
          label: '选择司机',
          kind: 'choice',
          required: '请选择司机',
          none: '暂无空闲司机',
          options: async () => {
            const drivers = await getList<{ userId: number; name: string }>('trans/order/getIdleDriver')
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
      run: ({ driverUserId, licensePlate }) =>
        send('POST trans/order/grabOrders', { orderId: id, driverUserId, licensePlate }),
      done: '抢单成功',
    },
  ],
})
