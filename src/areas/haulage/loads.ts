/*
 * Lets a driver find a load and take it. The list asks for loads with his place; `take` then
 * checks that he has proved who he is and has a truck and a driver, and only then opens the
 * detail. There `load` fetches the order again, with a place, and marks it as gone if it is
 * unavailable, which swaps the sections and buttons. Taking it runs through a sheet and ends on
 * the success page. Since he may leave during any wait, several steps remember the front screen
 * and compare it before they act on it.
 */
import { get, getRecord, getRows } from '@/api/requests'
import { currency } from '@/common/money'
import { Failure, isUnavailable, quietly, report } from '@/common/request'
import { openSettings } from '@/device/system'
import { textOf } from '@/documents/rows'
import { openSheet } from '@/documents/sheet'
import type { Id, List, Page, Tag } from '@/documents/shapes'
import { chooseOn, front, open, refreshFront, replace, showToast, withLoading } from '@/host'
import { useSession } from '@/store/session'
import { toHome } from './home'
import { openPapers } from './papers'
import { inQuery, locate, relocate, type Place } from './place'
import { mayBeHis, taking, tellMayBeHis } from './taking'

/** An order that looks for somebody to carry it. */
interface Load {
  id: Id
  factoryShortName?: string
  vroUserShortName?: string
  freightPrice?: Id
  goodsName?: string
  buyCapacity?: Id
  loadTime?: string
  /**
   * His distance from the load in km. A missing value, 0 or less isn't shown as a distance.
   */
  distanceMe?: Id
  distance?: Id
  carModel?: string
  carType?: Id
  fromAddress?: string
  fromLongitude?: Id
  fromLatitude?: Id
  toAddress?: string
  toLongitude?: Id
  toLatitude?: Id
}

/** The text stays on one line. */
const unbroken = (text: string) => [...text.replaceAll(' ', '\u00a0')].join('\u2060')
/** What of it is told, on one line. */
const line = (...parts: unknown[]) => parts.filter(Boolean).join(' | ')
/**
 * Only the part from the arrow on is made unbroken, so a long text can wrap between the sender and
 * the arrow but never inside the receiver's name.
 */
const way = ({ factoryShortName, vroUserShortName }: Load) =>
  [factoryShortName, vroUserShortName && unbroken(`→ ${vroUserShortName}`)].filter(Boolean).join(' ')
const cargo = ({ goodsName, buyCapacity }: Load) =>
  [goodsName, textOf({ unit: '吨' }, buyCapacity)].filter(Boolean).join(' ')
const price = ({ freightPrice }: Load): Tag => ({ label: currency(freightPrice), unit: '元', tone: 'bad' })
/**
 * A missing `carType` counts as 0 and reads 国六; any other value than 0 reads 国五.
 */
const emission = ({ carType }: Load) => (Number(carType ?? 0) === 0 ? '国六' : '国五')
/**
 * Gives false when there is no positive distance, so the caller has to turn that into an empty
 * text.
 */
const fromMe = ({ distanceMe }: Load) => Number(distanceMe) > 0 && `距您${distanceMe}km`

/** 0, "0" or "": he hasn't proved who he is. Where nothing is told, the server decides. */
const isUnknown = () => Number(useSession().userInfo.isCertified ?? 1) === 0

/** Whoever takes a load has proved who he is, and has a truck and a driver. */
async function take({ id }: Load): Promise<void> {
  // Kept from before the first wait. If he has moved to another screen by the time a reply comes,
  // `front.value` differs and nothing is opened over it.
  const screen = front.value
  if (isUnknown()) {
    const roles = [
      { text: '司机认证', value: 2 as const },
      { text: '车主认证', value: 1 as const },
    ]
    // Both values are above 0, so a falsy role means that he chose nothing. Then this ends without
    // opening the papers, and the load isn't opened in either case.
    const role = await chooseOn(screen!, roles, '请先完成实名认证')
    return role && openPapers(role)
  }
  try {
    // The result isn't used: the check passes by succeeding, and a rejection is how it tells that
    // something is missing.
    await withLoading('加载中...', get('trans/attestationInfo/checkVehicleDriver'))
  } catch (failure) {
    report(failure)
    // Codes of failures that he can mend himself, with the form for each. Code 501 opens the first
    // form after the report; any other failure has no form, so the report is all he gets.
    const missing: Record<string, string> = { 501: '/pages/mine/cardetial', 502: '/pages/mine/driverDetail' }
    const form = failure instanceof Failure && missing[failure.code]
    if (form && front.value === screen) await open(form)
    return
  }
  if (front.value === screen) await open('/pages/goods/detail', { id })
}

export const loads: List<Load> = {
  title: '货源',
  empty: '暂无货源',
  pageSize: 10,
  // The place is awaited first, because it goes into the query of every page that is asked for.
  request: async query => getRows('trans/order/list', { ...query, ...inQuery(await locate()) }),
  heading: way,
  tag: price,
  rows: [
    { value: load => [cargo(load), unbroken(load.loadTime ?? '')].filter(Boolean).join('\u3000') },
    { value: load => fromMe(load) || '', tone: () => 'info' },
    { value: load => line(load.distance && `全程 ${load.distance}km`, load.carModel, emission(load)) },
  ],
  actions: [{ label: '抢单', run: take }],
  open: take,
}

// --- One load

interface Detail extends Load {
  /**
   * Missing when he couldn't be located, which offers a retry, and "forbidden" when the permission
   * is off, which offers the settings and stops the taking.
   */
  place?: Place
  /** The server has it no more. */
  isGone?: boolean
}
const isThere = ({ isGone }: Detail) => !isGone

async function load(id: string): Promise<Detail> {
  const screen = front.value
  const place = await locate(10)
  try {
    const asked = getRecord<Load>('trans/order/getOrderInfo', { id, ...inQuery(place) })
    // That it is gone would read as if he had lost it.
    const found = await (mayBeHis(id) ? quietly(asked) : asked)
    // The place stays with the order, so the rows and the action judge by the same place that the
    // request was made with.
    return { ...found, place }
  } catch (failure) {
    // Only an unavailable order counts as gone. Other failures, such as a lost connection, are
    // thrown on, so that they don't tell him the load was taken.
    if (!isUnavailable(failure)) throw failure
    if (mayBeHis(id)) tellMayBeHis()
    else {
      showToast('该货源已不能抢')
      // Nothing is left to be chosen for it.
      if (front.value === screen) screen?.overlays.forEach(close => close())
    }
    // Returned and not thrown, so that the page still appears: `isThere` hides the details and the
    // take button, while the notice and the two ways out show up.
    return { id, isGone: true }
  }
}

/**
 * Needs both coordinates; with one missing, a toast takes the place of the map.
 */
const route = (longitude?: Id, latitude?: Id) =>
  longitude && latitude
    ? open('/pages/goods/location', { longitude, latitude })
    : showToast('该地址暂无位置信息')

export const loadDetail: Page<Detail> = {
  title: '货源详情',
  readonly: true,
  load,
  sections: [
    {
      title: '该货源已不能抢',
      when: ({ isGone }) => isGone,
      notes: ['它可能已被抢走或撤回。如果您刚抢过这单，请到订单列表查看。'],
    },
    {
      title: '位置权限未开启',
      when: ({ place }) => place === 'forbidden',
      rows: [{ value: () => '请到设置中开启位置权限', tone: () => 'wait', open: openSettings }],
    },
    {
      title: '详细地址',
      when: isThere,
      rows: [
        {
          label: '装货地',
          value: 'fromAddress',
          open: ({ fromLongitude, fromLatitude }) => route(fromLongitude, fromLatitude),
        },
        { label: '距您', value: ({ distanceMe }) => (Number(distanceMe) > 0 ? distanceMe : ''), unit: 'km' },
        {
          label: '距您',
          value: () => '暂时无法定位，点击重试',
          // "forbidden" is a truthy place, so this retry doesn't appear beside the section about
          // the permission.
          when: ({ place }) => !place,
          async open() {
            // The new place has to be there before the refresh, or the page would be shown again
            // without it.
            await withLoading('定位中...', relocate())
            refreshFront()
          },
        },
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
      when: isThere,
      rows: [
        { label: '货物名称', value: 'goodsName' },
        { label: '吨数', value: 'buyCapacity', unit: '吨' },
      ],
    },
    {
      title: '车辆信息',
      when: isThere,
      rows: [
        { label: '车辆类型', value: 'carModel' },
        { label: '排放标准', value: emission },
      ],
    },
    {
      title: '结算信息',
      when: isThere,
      rows: [
        {
          label: '总价',
          // A missing price is shown as an amount of 0 and not left out.
          value: ({ freightPrice }) => freightPrice ?? 0,
          kind: 'money',
          unit: '元',
          tone: () => 'bad',
        },
        { label: '结算条件', value: () => '客户签收并上传签收榜单即可' },
      ],
    },
  ],
  actions: [
    {
      label: '立即抢单',
      when: isThere,
      // The order of steps matters: the permission comes first, then the sheet, and the success
      // page only after the sheet has given a truthy result. If he closes it without one, he stays
      // on this page.
      async run(found) {
        if (found.place === 'forbidden') return showToast('请先开启位置权限，再抢单')
        const load = { ...found } // it may be gone from here before he knows that he has it
        if (!(await openSheet(taking(load)))) return
        // Read from the copy, since the page's own record may by now be just an id marked as gone,
        // without coordinates.
        const { id, fromLongitude, fromLatitude } = load
        await replace('/pages/order/success', {
          id,
          longitude: fromLongitude ?? '',
          latitude: fromLatitude ?? '',
        })
      },
    },
    { label: '订单列表', when: ({ isGone }) => isGone, run: () => toHome('waybills'), quiet: true },
    { label: '看看其他货源', when: ({ isGone }) => isGone, run: () => toHome('loads') },
  ],
}
