/*
 * Takes an order for one receiver, or for two on the same truck, and posts it. The choices build
 * on each other: receivers unlock the product, receiver and product decide the contracts, and the
 * order type brings a first contract. Handlers under `fills` return partial orders instead of
 * changing the draft. Those that wait for a reply read `order` again afterwards, so they count on
 * it showing what the user has entered since. The draft also holds credit and contract records,
 * and `write` picks out the fields that are sent.
 */
import { codeOptions, optionsFrom, parties } from '@/api/lookups'
import { send } from '@/api/requests'
import { currency } from '@/common/money'
import { isNone } from '@/components/fields/fields'
import { creditShortage } from '@/business/credit/creditRequest'
import { isSame } from '@/common/options'
import { openSheet } from '@/documents/sheet'
import type { Id, Page, Row } from '@/documents/shapes'
import { confirmOn, front } from '@/host'
import { orderTypes } from './orderDetail'
import { foundAmongOrders, tonsField } from './orders'
import {
  hasTwoStops,
  hasStop,
  isShort,
  leftText,
  orderedTons,
  tonsChecks,
  truckChecks,
  truckKinds,
  whyNoTruck,
  withCount,
  withoutReceivers,
  withProduct,
  withTons,
  withTruck,
  type Contract,
  type NewOrder,
  type Stop,
} from './orderRules'
import { addressChoice, contractsOf, creditOf, products } from './receivers'

const stops: Stop[] = ['one', 'two']
/** Adds a number to a label if there are two receivers: 收货单位1, 收货单位2. */
const numbered = (label: string, stop: Stop) => (order: NewOrder) =>
  hasTwoStops(order) ? label + (stop === 'one' ? 1 : 2) : label

/** Loads the credit of the receivers. If the user has chosen another one meanwhile, the reply is dropped. */
async function credits(order: NewOrder): Promise<Partial<NewOrder>> {
  // Both stops are asked side by side, and each yields its own partial order. Nothing is caught
  // here, so a failure for one stop rejects the whole call.
  const found = await Promise.all(
    stops.map(async stop => {
      const { productId, productName } = order
      const userId = order[`${stop}UserId`]
      const credit = await creditOf(userId, { productId, productName })
      // The ids were copied before the wait and are now compared with the live order. If receiver
      // 7 was replaced by 8 meanwhile, the reply for 7 becomes an empty object and leaves the
      // credit field alone.
      const isCurrent = order[`${stop}UserId`] === userId && order.productId === productId
      return isCurrent ? { [`${stop}Credit`]: credit } : {}
    }),
  )
  return Object.assign({}, ...found) as Partial<NewOrder>
}

const missingReceiver = { one: '请选择收货单位', two: '请选择收货单位2' }
/**
 * Gives the id itself, not a boolean, so an empty id or 0 counts as no receiver.
 */
const hasReceiver = (stop: Stop) => (order: NewOrder) => hasStop(stop)(order) && order[`${stop}UserId`]
const receiverMissing = (order: NewOrder) => (stop: Stop) =>
  hasStop(stop)(order) && !order[`${stop}UserId`] ? missingReceiver[stop] : undefined

const receiver = (stop: Stop): Row<NewOrder> => ({
  key: `${stop}UserId`,
  label: numbered('收货单位', stop),
  kind: 'choice',
  listTitle: numbered('请选择收货单位', stop),
  placeholder: numbered('请选择收货单位', stop),
  required: missingReceiver[stop],
  when: hasStop(stop),
  options: parties,
  nameKey: `${stop}UserName`,
  checks: order => [[!hasTwoStops(order) || order.oneUserId !== order.twoUserId, '收货单位不能相同']],
  // Tons are tested after the wait, so a figure typed meanwhile is not replaced. Only the first
  // receiver triggers `withCount`, and only while its tons are empty; otherwise `false` is spread,
  // which adds nothing. The credit comes last and wins over an equal key.
  fills: async (_, order) => {
    const known = await credits(order)
    return { ...(stop === 'one' && isNone(order.oneUserCapacity) && withCount(order)), ...known }
  },
})

const contract = (stop: Stop): Row<NewOrder>[] => {
  // Looks the record up by the chosen number. It is undefined if the stop isn't part of the order,
  // no contracts are held yet, or the number isn't among them, and the two rows below must cope
  // with that.
  const chosen = (order: NewOrder): Contract | undefined =>
    hasStop(stop)(order) ? order[`${stop}Contracts`]?.[order[`${stop}ContractNo`]] : undefined
  return [
    {
      key: `${stop}ContractNo`,
      label: numbered('合同编号', stop),
      kind: 'choice',
      listTitle: numbered('选择合同编号', stop),
      required: numbered('请选择合同编号', stop),
      when: hasStop(stop),
      after: [`${stop}UserId`, 'productId'],
      locked: order =>
        order[`${stop}UserId`] ? undefined : { one: '请先选择收货单位', two: '请先选择收货单位2' }[stop],
      options: order => contractsOf(order[`${stop}UserId`], order),
      none: '该客户暂无可用合同',
      nameKey: `${stop}ContractNo`, // its name shows also when the list hasn't loaded
      // The credit is in the same reply. It is still missing if the contracts had to be loaded again.
      fills: async (record: Contract, order) => ({
        [`${stop}Contracts`]: { [record.contractNo]: record },
        ...(await credits(order)),
      }),
    },
    { label: '对方合同编号', value: order => chosen(order)?.otherContractNo },
    {
      label: '销售单价',
      value: order => `${currency(chosen(order)?.price)}元`,
      // A missing price or the number 0 hides the row.
      when: order => chosen(order)?.price,
    },
  ]
}
/** The type of the order brings the first contract of each receiver, unless the user has chosen one meanwhile. */
async function firstContracts(order: NewOrder): Promise<Partial<NewOrder>> {
  const found = await Promise.all(
    stops.map(async stop => {
      // Joins receiver, product and contract into one text for comparison. With receiver 7,
      // product 12 and no contract it is "7,12,"; if the user picks contract C1 during the wait it
      // becomes "7,12,C1", and the loaded contracts are dropped.
      const choices = () => [order[`${stop}UserId`], order.productId, order[`${stop}ContractNo`]].join()
      const oldChoices = choices()
      // A failed load counts as an empty list, so the order type can still be set and the current
      // contract stays.
      const contracts = await contractsOf(order[`${stop}UserId`], order).catch(() => [])
      if (!contracts.length || choices() !== oldChoices) return {}
      // Keeps all the records by contract number, because `chosen` finds the price and the other
      // party's number there.
      const known = Object.fromEntries(contracts.map(({ value, record }) => [value, record]))
      return { [`${stop}ContractNo`]: contracts[0]!.value, [`${stop}Contracts`]: known }
    }),
  )
  return Object.assign({}, ...found) as Partial<NewOrder>
}

const tons = (stop: Stop): Row<NewOrder>[] => [
  {
    key: `${stop}UserCapacity`,
    // With two receivers the row bears the receiver's name, or 对应吨数1 and 对应吨数2 while the name is
    // missing.
    label: order => (hasTwoStops(order) && order[`${stop}UserName`]) || numbered('对应吨数', stop)(order),
    ...tonsField,
    required(order) {
      if (!hasTwoStops(order)) return '请输入正确的对应吨数'
      return stop === 'one' ? `请输入${order.oneUserName}发货吨数` : '请输入正确的发货吨数'
    },
    when: hasReceiver(stop),
    after: `${stop}UserId`,
    placeholder: '请输入吨数',
    checks: order => tonsChecks(order, stop),
    // Tons pass through `withTons` only for a single receiver. With two, entering the tons of one
    // changes no other field.
    fills: (_, order) => (hasTwoStops(order) ? {} : withTons(order)),
  },
  {
    label: '申请信用量',
    when: order => isShort(order, stop),
    run: order => openSheet(creditShortage({ ...order, userId: order[`${stop}UserId`] })),
  },
]

const address = (stop: Stop): Row<NewOrder> => ({
  key: `${stop}AddressId`,
  label: numbered('收货地址', stop),
  ...addressChoice<NewOrder>(order => order[`${stop}UserId`]),
  when: hasReceiver(stop),
  after: `${stop}UserId`,
})

const remark = (stop: Stop): Row<NewOrder> => ({
  key: `${stop}Remark`,
  label: numbered('其他要求', stop),
  kind: 'area',
  max: 201,
  after: `${stop}UserId`,
  required: numbered('请填写其他要求', stop),
  when: hasStop(stop),
  placeholder: '请填写其他要求(必填)',
})

/** Few trucks have the newer emission class, so the user is asked whether the order can wait for one. */
async function askForClass(carType: Id): Promise<Partial<NewOrder>> {
  // For 0 (国五) the left side is already true and no question appears. Declining the question for 1
  // (国六) sets the choice back to 0.
  const isWanted = Number(carType) === 0 || (await confirmOn(front.value!, '选择国六车辆会延迟交货'))
  return isWanted ? {} : { carType: 0 }
}

/**
 * Only the fields named here reach the server; credits, contract records and names stay in the
 * draft. The first receiver's remark goes out as `remark`, the second's as `twoRemark`. The second
 * stop is left out entirely for a single receiver, and a project chosen earlier is emptied unless
 * the type is 2.
 */
function write(order: NewOrder) {
  const { carNumber, carType, carStandard, orderType, productId, programId, sendCategory, freightType } =
    order
  const at = (stop: Stop) => ({
    [`${stop}UserId`]: order[`${stop}UserId`],
    [`${stop}AddressId`]: order[`${stop}AddressId`],
    [`${stop}UserCapacity`]: order[`${stop}UserCapacity`],
    [`${stop}ContractNo`]: order[`${stop}ContractNo`],
  })
  return {
    ...{ carNumber, carType, carStandard, orderType, productId, sendCategory, freightType, sourceCode: 1 },
    programId: isSame(orderType, 2) ? programId : '',
    ...at('one'),
    remark: order.oneRemark,
    ...(hasTwoStops(order) && { ...at('two'), twoRemark: order.twoRemark }),
  }
}

export const newOrder: Page<NewOrder> = {
  title: '我要发货',
  initial: () => ({ sendCategory: 0, carNumber: 1, carType: 1, freightType: 0 }),
  ...foundAmongOrders<NewOrder>(order => ({
    productName: order.productName,
    tons: orderedTons(order),
    receiver: order.oneUserName,
  })),
  sections: [
    {
      rows: [
        {
          key: 'sendCategory',
          label: '收货类型',
          kind: 'radio',
          options: codeOptions({ 0: '单一客户', 1: '一车两卸' }),
          // The remarks come after `withoutReceivers`, so they keep their present text whatever it
          // sets.
          fills: (_, { oneRemark, twoRemark }) => ({ ...withoutReceivers, oneRemark, twoRemark }),
        },
        ...stops.map(receiver),
        {
          key: 'productId',
          label: '剂种型号',
          kind: 'choice',
          required: '请选择剂种型号',
          options: products,
          // `find(Boolean)` skips the stops without a complaint, so the first receiver is asked
          // for before the second. The result is undefined once the needed receivers are chosen.
          locked: order => stops.map(receiverMissing(order)).find(Boolean),
          nameKey: 'productName',
          // The credit may take its time. Tons and trucks that the user has entered meanwhile stay.
          fills: async ({ categoryId }: { categoryId: Id }, order) => {
            // Remembers both figures before the wait, to notice an entry made during it.
            const { oneUserCapacity, carNumber } = order
            const known = { categoryId, ...(await credits(order)) }
            const isEntered = order.oneUserCapacity !== oneUserCapacity || order.carNumber !== carNumber
            const typed = isEntered && { oneUserCapacity: order.oneUserCapacity, carNumber: order.carNumber }
            // `withProduct` is given the new category and credit explicitly, since they are only
            // being returned now. `typed` must stay last: if the tons went from 32 to 40 during
            // the wait, 40 and the current number of trucks replace what `withProduct` worked out.
            return { ...known, ...withProduct({ ...order, ...known }), ...typed }
          },
        },
        {
          key: 'orderType',
          label: '订单类型',
          kind: 'choice',
          required: '请选择订单类型',
          options: codeOptions(orderTypes).filter(({ value }) => ![3, 4].includes(Number(value))),
          // The steps run one after the other, so the credit is requested only when the contracts
          // have arrived. The project is emptied because only type 2 has one.
          fills: async (_, order) => ({
            programId: '',
            ...(await firstContracts(order)),
            ...(await credits(order)),
          }),
        },
        ...stops.flatMap(contract),
      ],
    },
    {
      rows: [
        {
          key: 'carStandard',
          label: '车型',
          kind: 'radio',
          required: '请选择车型',
          options: truckKinds,
          locked: (order, truck) => whyNoTruck(order, truck?.value),
          checks: truckChecks,
          fills: (kind: Id, order) => withTruck(order, kind),
        },
        {
          key: 'carNumber',
          label: '发货车数',
          kind: 'number',
          decimals: 0,
          min: 1,
          step: 1,
          hint: leftText,
          // With two receivers the row is hidden, but `write` still sends the `carNumber` that the
          // draft holds.
          when: order => !hasTwoStops(order),
          fills: (_, order) => withCount(order),
        },
        ...stops.flatMap(tons),
      ],
    },
    {
      rows: [
        ...stops.map(address),
        {
          key: 'carType',
          label: '车辆要求',
          kind: 'radio',
          options: [
            { value: 1, label: '国六' },
            { value: 0, label: '国五' },
          ],
          fills: askForClass,
        },
        ...stops.map(remark),
        {
          key: 'programId',
          label: '选择项目',
          kind: 'choice',
          required: '请选择项目',
          placeholder: '研发订单必须选择所属项目',
          when: ({ orderType }) => isSame(orderType, 2),
          options: () =>
            optionsFrom('datamanager/program/orderProgramList', 'id', 'name', { pageNum: 1, pageSize: 1000 }),
        },
        { key: 'freightType', label: '是否自提', kind: 'radio', options: codeOptions({ 0: '否', 1: '是' }) },
      ],
    },
  ],
  actions: [
    {
      label: '确认发货',
      question: order => `确定发货${orderedTons(order)}吨吗?`,
      // `void` discards the reply, so the action resolves to undefined.
      run: async order => void (await send('POST datamanager/salesorder/createOrder', write(order))),
      done: '提交成功',
    },
  ],
  // Without a customer the default gives an address that ends in `customerId=`, not in the word
  // "undefined".
  leave: ({ customerId = '' }) => `/pages/send/orderList?customerId=${encodeURIComponent(customerId)}`,
}
