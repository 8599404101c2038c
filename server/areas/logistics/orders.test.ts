// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import '../../routes'
import { addSampleLedger } from '../../ledger/sample'
import { standing } from '../../ledger/standing'
import { addresses, customers, deliveries, products } from '../../ledger/tables'
import { addSamplePeople } from '../../samplePeople'
import { openStore } from '../../store'
import { authenticateWith, type Fields } from '../../http'
import { byNickName } from '../../people'
import { ask } from '../../testCompany'

// The token is a person's nickname, so a test chooses who is asking by name. The store is opened
// and filled again before each test, so that no test depends on what another has changed.
beforeEach(() => {
  authenticateWith(token => byNickName(decodeURIComponent(token)))
  openStore()
  addSamplePeople()
  addSampleLedger()
})

/**
 * Takes the first delivery with this status. The sample ledger must contain one for each status
 * used below.
 */
const deliveryWith = (status: number) => deliveries.find(delivery => delivery.status === status)!
/**
 * Sent with each shipping or receiving request, so that a missing slip can't be the reason for a
 * refusal.
 */
const slip = { deliveryUrl: '/slip.svg', driverChargeUrl: '/slip.svg' }

// Each row gives the stored status, the request and the fields that matter. Some requests come at
// the wrong status, others carry a bad value: zero, a negative or empty quantity, an empty time,
// or '3O', which ends in the letter O.
test.each([
  [105, 'POST salesorder/confirmSend', { deliveryTonsNumber: 30, shipTime: '2026-01-05 08:00:00' }],
  [201, 'POST salesorder/distribution', { factoryId: 201 }],
  [201, 'POST salesorder/confirmSend', { deliveryTonsNumber: '0', shipTime: '2026-01-05 08:00:00' }],
  [201, 'POST salesorder/confirmSend', { deliveryTonsNumber: '3O', shipTime: '2026-01-05 08:00:00' }],
  [301, 'POST salesorder/cancelOrder', {}],
  [301, 'POST app/order/updateReceiveData', { confirmQuantity: '' }],
  [301, 'POST app/order/updateReceiveData', { confirmQuantity: '-1' }],
  [301, 'POST salesorder/updateSignData', { confirmQuantity: 29, confirmTime: '2026-01-05 08:00:00' }],
  [401, 'POST salesorder/updateSignData', { confirmQuantity: 29, confirmTime: '' }],
])('with status %d the server refuses %s with %o', async (status, request, sent) => {
  const { id } = deliveryWith(status)
  // A copy, because the stored row could be changed in place and would then be compared with
  // itself.
  const before = { ...deliveries.get(id) }
  const [method, path] = request.split(' ')
  // The requests differ in whether they read `id` or `orderId`, so both are sent.
  const reply = await ask('赵磊', `${method} datamanager/${path}`, { id, orderId: id, ...slip, ...sent })
  expect(reply.code).toBe(500)
  expect(deliveries.get(id)).toEqual(before)
})

test('a factory can ship only its own orders, and drivers can’t use this request', async () => {
  // The order has status 201 and the sent values are complete, so only the person asking can be
  // the reason for the refusal.
  const { id } = deliveries.find(({ status, factoryId }) => status === 201 && factoryId !== 201)!
  for (const person of ['吴刚', '马强']) {
    const sent = { orderId: id, ...slip, deliveryTonsNumber: 30, shipTime: '2026-01-05 08:00:00' }
    expect((await ask(person, 'POST datamanager/salesorder/confirmSend', sent)).code).toBe(500)
  }
  expect(deliveries.get(id)?.status).toBe(201)
})

test('a transfer to a customer can’t exceed the credit', async () => {
  const granules = products.find(({ productType }) => productType === 2)!
  const usable = (id: number) => standing(id, { product: 2 }).usable
  // The limits fit the two transfers below: 300 bags of 0.8 tons are 240 tons, more than any
  // credit under 200, while 3 bags are 2.4 tons and fit into more than 8.
  const customer = customers.find(({ id }) => usable(id) > 8 && usable(id) < 200)!
  const address = addresses.find(({ userId }) => userId === customer.id)!
  const before = usable(customer.id)
  const send = (bags: number) =>
    ask('赵磊', 'POST datamanager/allot/createAllotOutOrder', {
      productId: granules.id,
      oneUserId: customer.id,
      oneAddressId: address.id,
      oneUserCapacity: bags * 0.8,
      // The server ignores this value and calculates the credit itself.
      lineCreditCapacitySurplus: 1,
    })
  expect((await send(300)).msg).toContain('信用量不足')
  expect((await send(3)).code).toBe(200)
  // Close rather than equal, because 3 × 0.8 isn't exactly 2.4 in floating point.
  expect(usable(customer.id)).toBeCloseTo(before - 2.4)
})

test('several trucks share the tons of an order, and one truck can serve two customers', async () => {
  const powder = products.find(({ productType }) => productType === 1)!
  const [first, second] = customers.filter(({ userIdentity }) => userIdentity === 0)
  // The name becomes the prefix of the fields: 'one' gives `oneUserId`, `oneAddressId` and
  // `oneUserCapacity`. Two stops can thus be spread into one request.
  const stop = (name: string, { id }: { id: number }, tons: number) => ({
    [`${name}UserId`]: id,
    [`${name}AddressId`]: addresses.find(({ userId }) => userId === id)!.id,
    [`${name}UserCapacity`]: tons,
  })
  const contractOf = async (id: number): Promise<unknown> => {
    const path = 'GET datamanager/salesorder/getCustomerCanUsedTon'
    const { data } = await ask<{ contractList: Fields[] }>('王伟', path, { userId: id })
    return data.contractList[0]!.contractNo
  }
  // Gives the tons and truck of each delivery that the order created, or the server's message if
  // it was refused. The reply's `data` is the id that these deliveries share as `mainId`. `sent`
  // comes last, so a test can replace the defaults.
  const order = async (sent: Fields) => {
    const reply = await ask('王伟', 'POST datamanager/salesorder/createOrder', {
      ...{ productId: powder.id, carStandard: 2, carType: 1, orderType: 0, freightType: 0, remark: '上午' },
      oneContractNo: await contractOf(first!.id),
      ...sent,
    })
    const added = deliveries.filter(({ mainId }) => mainId === Number(reply.data))
    return reply.code === 200 ? added.map(({ buyCapacity, truckId }) => [buyCapacity, truckId]) : reply.msg
  }
  const three = await order({ ...stop('one', first!, 80), sendCategory: 0, carNumber: 3 })
  // 80 tons don't divide evenly by 3. Two trucks get the rounded 26.67 and the last one the
  // remaining 26.66, so the sum is still 80.
  expect(three).toEqual([26.67, 26.67, 26.66].map(tons => [tons, expect.any(Number)]))
  const shared = (await order({
    ...{ ...stop('one', first!, 18), ...stop('two', second!, 12), sendCategory: 1 },
    twoContractNo: await contractOf(second!.id),
  })) as number[][]
  expect(shared.map(([tons]) => tons)).toEqual([18, 12])
  // Two deliveries, one for each customer, carry the same truck id.
  expect(shared[0]![1]).toBe(shared[1]![1])
  // `oneAddressId` stands after the spread and replaces the customer's own address, and the
  // refusal must mention the address.
  expect(
    await order({ ...stop('one', second!, 30), oneAddressId: 1, sendCategory: 0, carNumber: 1 }),
  ).toContain('地址')
})
