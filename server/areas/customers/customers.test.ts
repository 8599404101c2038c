// @vitest-environment node
import dayjs from 'dayjs'
import { beforeEach, expect, test } from 'vitest'
import { addApproved } from '../../documents'
import type { Fields } from '../../http'
import { receipts, salesContracts } from '../../ledger/kinds'
import { rate } from '../../ledger/standing'
import { deliveries, products } from '../../ledger/tables'
import { firstMenus } from '../../menus'
import { addPerson, byNickName } from '../../people'
import '../../routes'
import { ask, openCompany } from '../../testCompany'

/**
 * Counts backwards: day(0) is today and day(20) lies twenty days in the past.
 */
const day = (daysAgo: number) => dayjs().subtract(daysAgo, 'day').format('YYYY-MM-DD')

// The customer routes check the caller's menu tiles before they write, so the person who sends the
// requests needs the menus of sales work. He is added after openCompany, and again for each test.
beforeEach(() => {
  openCompany()
  addPerson({
    nickName: '王伟',
    post: '销售经理',
    department: '销售部',
    phonenumber: '',
    letter: 'W',
    work: ['sales'],
    menuIds: firstMenus(['sales']),
  })
})

/**
 * Gives the contact as `name`, not `linkMan`. The address reader takes either.
 */
const address = {
  provinceId: 320000,
  cityId: 320200,
  areaId: 320282,
  address: '东门',
  name: '赵',
  mobile: '1',
}
/**
 * `user` is spread last, so a test can override any default, for example to make a unit with
 * userIdentity 3. The empty second address stands for a blank form row, which the server must
 * drop. The usage of 40 tons is the base of all credit figures below.
 */
const add = (companyname: string, user: Fields = {}) =>
  ask<number>('王伟', 'POST datamanager/customer', {
    user: { companyname, userIdentity: 0, salesArea: 'HD', regionJson: '[320000,320200,320282]', ...user },
    addressList: [address, {}],
    expandDto: [{ productType: 1, monthUsage: '40.00', basicType: 1 }],
  })

/** Adds received deliveries. Their contract lets the customer owe one month's usage. */
function deliver(customerId: number, trucks: number) {
  const seller = byNickName('王伟')!
  const product = products.add({
    ...{ code: 'KVT', productName: 'KVT', specification: '', factories: [] },
    productType: 1,
  })
  // Dated 90 days back, so it is older than the first delivery, which is 20 days old. The
  // deliveries name it by the same contractNo, 'A1'.
  addApproved(salesContracts, seller, day(90), {
    ...{ customerId, contractNo: 'A1', settlementType: 1, amount: 500 },
    contractPayPlans: [{ cycleNum: 1, cycleType: 3 }],
  })
  for (let truck = 0; truck < trucks; truck++) {
    // Each truck comes a day after the one before: truck 0 is 20 days old and truck 3 is 17 days
    // old. Shipping and receipt share this time, and each load is 30 tons at 1000, so 30,000 in
    // money.
    const time = `${day(20 - truck)} 10:00:00`
    deliveries.add({
      ...{
        mainId: 1,
        truckId: 1,
        orderSn: '',
        orderType: 0,
        status: 401,
        carModel: 2,
        carType: 1,
        freightType: 0,
      },
      ...{
        customerId,
        unitId: customerId,
        productId: product.id,
        contractNo: 'A1',
        price: 1000,
        buyCapacity: 30,
      },
      ...{ contact: '', mobile: '', address: '', message: '', addTime: time, updateTime: time },
      ...{ shipTime: time, sendQuantity: 30, confirmTime: time, confirmQuantity: 30 },
    })
  }
}

/** Level and debt of a customer in the replies of all screens that show them. */
async function shown(userId: number) {
  // Callers take the first row only. That is enough while the test has a single customer that is a
  // contract party.
  const rows = async (path: string, query: Fields = {}) =>
    (await ask('王伟', `GET datamanager/${path}`, query)).rows
  const [customer] = await rows('customer/getUserListForAppByPage')
  const [debtor] = await rows('userCredit/listForApp', { companyName: '绿能' })
  const [evaluated] = await rows('userCredit/list', { userId })
  const read = async (path: string, query: Fields = {}) =>
    (await ask('王伟', `GET datamanager/${path}`, { userId, ...query })).data
  const portrait = await read('userCredit/getUserPortrait')
  const ofProduct = await read('userCredit/getUserPortrait', { productType: 2 })
  const track = ofProduct as unknown as {
    histories: { quantity: number }[]
    monthUsage: number
    monthNum: number
  }
  // Rates the last month of the history again from the figures in the reply, so the track that is
  // drawn can't disagree with the level that is printed.
  const band = rate(track.histories.at(-1)!.quantity, track.monthUsage, track.monthNum).level
  // Collected into a Set below: when all sources agree it has one member, and a single screen that
  // differs adds a second and fails the test.
  const levels = [
    ...[customer!.customerLevel, debtor!.customerLevel, evaluated!.creditLevel, portrait.customerLevel],
    // The level is the same for every product.
    ...[ofProduct.customerLevel, band],
    (await read('salesorder/getCustomerCanUsedTon')).creditLevel,
    (await read('salesorder/getUserCreditInfo', { productType: 2 })).creditLevel,
  ]
  // Debt is read from two screens and kept as a pair, so a mismatch shows which one is off.
  return {
    level: new Set(levels),
    unpaid: [debtor!.unOpenInvoiceQuantity, portrait.unBackQuantity],
    usable: customer!.lineCreditCapacitySurplus,
  }
}

// Follows one customer through debt, payment and a credit request, and compares the screens after
// each step. The steps build on each other, so their order matters.
test('after deliveries, payments and approved requests all screens show the same figures', async () => {
  const { data: id } = await add('绿能电厂')
  deliver(id, 4)
  // Four trucks of 30 tons make 120 unpaid. One month's usage of 40 may be owed, so 40 - 120
  // leaves -80.
  expect(await shown(id)).toEqual({ level: new Set([3]), unpaid: [120, 120], usable: -80 })

  addApproved(receipts, byNickName('孙悦')!, day(0), { payUserId: id, userId: id, receiveMoney: 90_000 })
  // 90,000 at 1000 a ton pays for 90 tons. 120 - 90 leaves 30 unpaid, and 40 - 30 leaves 10
  // usable.
  expect(await shown(id)).toEqual({ level: new Set([1]), unpaid: [30, 30], usable: 10 })

  const { data: credit } = await ask('王伟', 'GET datamanager/salesorder/getUserCreditInfo', { userId: id })
  // Sends an outdated level on purpose. The approver's task must show 1, the level at present, and
  // not the 4 from the form.
  await ask('王伟', 'POST datamanager/userAccountExpand/addAudit', {
    ...{
      userId: id,
      creditLevel: 4, // the level when the form was opened
      monthUsage: credit.monthUsage,
      productType: 1,
      editType: 0,
      quantity: 25,
      remark: '检修',
    },
  })
  const [task] = (await ask('赵磊', 'GET datamanager/homePage/needToDealtWith')).rows
  expect(task!.variables).toMatchObject({
    ...{ userName: '绿能电厂', creditLevel: 1, noBackQuantity: 30, contractNo: 'A1' },
  })
  // A request that still waits for approval must not raise the credit.
  expect((await shown(id)).usable).toBe(10)
  await ask('赵磊', `PUT camunda/task/documentReview?taskId=${String(task!.id)}&type=1&reason=ok`)
  // The approved 25 tons come on top of the 10 that were left.
  expect((await shown(id)).usable).toBe(35)
})

test('customers with units, contracts or deliveries can’t be deleted, and addresses must be complete', async () => {
  const { data: party } = await add('绿能电厂')
  const { data: unit } = await add('绿能二期', { userIdentity: 3, partnerUserId: party })
  const { data: owing } = await add('华清热电')
  // This customer gets both a contract and a delivery. The contract is checked first, so the
  // refusal below names the contract.
  deliver(owing, 1)
  const remove = (id: number) => ask('王伟', `DELETE datamanager/customer/${id}`)
  const { data } = await ask<{ addressList: Fields[]; user: Fields }>(
    '王伟',
    `GET datamanager/customer/${unit}`,
  )
  // Two rows were sent, but the blank one was not stored.
  expect(data.addressList).toHaveLength(1)
  // The calls run in the order of the list, while the unit still exists. Were it removed earlier,
  // the party could be deleted and the first refusal would not come.
  const refused = [
    [await remove(party), '使用单位'],
    [await remove(owing), '销售合同'],
    [await add('绿能电厂'), '已存在'],
    [await add('新厂', { userIdentity: 3, partnerUserId: unit }), '请选择合同主体'],
    [
      await ask('王伟', 'POST datamanager/address', { ...address, userId: unit, mobile: '' }),
      '完整的收货地址',
    ],
  ] as const
  for (const [reply, text] of refused) expect(reply.msg).toContain(text)
  // A unit without units, contracts or deliveries of its own can go.
  expect((await remove(unit)).code).toBe(200)
})

test('no record stores the password of an account', async () => {
  const { data: id } = await add('绿能电厂', { password: 'first-one' })
  // Searches the whole reply as text, so the password is found at any depth and under any key.
  expect(JSON.stringify(await ask('王伟', `GET datamanager/customer/${id}`))).not.toContain('first-one')
})
