/*
 * Checks the order rules as pure functions: each case builds an order, passes it to a rule and
 * compares the returned changes, text or refusal. The order() helper gives credit to receiver 1
 * for product 7, and the cases override single fields. No state is shared, so the tests can run in
 * any order.
 */
import { describe, expect, test } from 'vitest'
import {
  isShort,
  leftText,
  tonsChecks,
  truckChecks,
  withCount,
  withProduct,
  withTons,
  withTruck,
  type NewOrder,
} from './orderRules'

/** Powder for one receiver, who may still have some tons of it. */
const order = (tons: number, given: Partial<NewOrder> = {}) =>
  ({
    sendCategory: 0,
    productId: 7,
    categoryId: 0,
    oneUserId: 1,
    oneCredit: { userId: 1, productId: 7, tons },
    carNumber: 1,
    ...given,
  }) as NewOrder
const tanker = { carStandard: 2 }
const bags = { categoryId: 1 }

// Expected tons follow from load times count, limited by credit for a single truck: min(30, 20) =
// 20 for the first case, but 2 × 30 = 60 for the second, which ignores the credit of 20.
test.each([
  ['the first truck takes what is left', withTruck(order(20), 2), { carNumber: 1, oneUserCapacity: 20 }],
  ['a second one fills both', withCount(order(20, { ...tanker, carNumber: 2 })), { oneUserCapacity: 60 }],
  ['no truck is one', withCount(order(90, { ...tanker, carNumber: '' })), { carNumber: 1 }],
  ['granules move to large trucks', withProduct(order(90, { ...tanker, ...bags })), { carStandard: 1 }],
  ['powder leaves them', withProduct(order(90, { carStandard: 1 })), { carStandard: 2, oneUserCapacity: 30 }],
  ['powder stays in small ones', withProduct(order(90, { carStandard: 0 })), {}],
  [
    'no truck is overloaded',
    withTons(order(90, { ...tanker, oneUserCapacity: 31 })),
    { oneUserCapacity: 30 },
  ],
])('%s', (_case, followed, expected) => {
  // An empty object matches any object here, so a case that expects no change needs the strict
  // comparison below as well.
  expect(followed).toMatchObject(expected)
  if (!Object.keys(expected).length) expect(followed).toEqual({})
})

// 29 is short although 8 would fit, because less than 30 left is always short. 35 is short only
// because 40 is ordered.
test.each([
  [40, 30, false],
  [29, 8, true],
  [35, 40, true],
])('with %d tons left, %d ordered is short: %s', (left, ordered, expected) => {
  expect(isShort(order(left, { oneUserCapacity: ordered }), 'one')).toBe(expected)
})

test('what another receiver or product has left doesn’t count', () => {
  // The credit names receiver 1, so for receiver 2 it counts as unknown, and unknown is not short.
  expect(isShort(order(5, { oneUserId: 2 }), 'one')).toBe(false)
  // Unknown credit sets no limit, so the tanker is filled to its 30 tons rather than to 5.
  expect(withTruck(order(5, { productId: 8 }), 2)).toMatchObject({ oneUserCapacity: 30 })
})

test('what is left is told in trucks and tons', () => {
  // A tanker carries 30 tons: 100 / 30 is rounded to 3.3.
  expect([100, 90].map(tons => leftText(order(tons, tanker)))).toEqual(['剩余3.3车/100吨', '剩余3车/90吨'])
  expect(leftText(order(90))).toBe('剩余0车/0吨')
  expect(leftText(order(90, { ...tanker, oneCredit: undefined }))).toBe('剩余-车/-吨')
})

describe('An order is refused', () => {
  // A large truck carries 32 tons for both receivers together: 20 + 15 = 35 is refused, 20 + 12 =
  // 32 just fits.
  const two = { sendCategory: 1, carStandard: 1, oneUserCapacity: 20 }
  // Gives the sentence of the first check that fails, truck before tons, or undefined if all hold.
  // The 500 tons of credit play no part, as these checks don't read it.
  const wrong = (given: Partial<NewOrder>) => {
    const asked = order(500, given)
    return [...truckChecks(asked), ...tonsChecks(asked, 'one')].find(([holds]) => !holds)?.[1]
  }
  test.each([
    ['granules in a tanker', { ...tanker, ...bags, oneUserCapacity: 8 }, '粒剂只能选择吨包大车或吨包小车!'],
    ['nothing', { ...tanker, oneUserCapacity: 0 }, '请输入正确的对应吨数'],
    ['more than the trucks carry', { ...tanker, oneUserCapacity: 31 }, '对应吨数不大于30吨'],
    ['more than one truck for two', { ...two, twoUserCapacity: 15 }, '发货吨数不大于32吨'],
    ['else it goes through', { ...two, twoUserCapacity: 12 }, undefined],
  ])('%s', (_case, given, sentence) => expect(wrong(given)).toBe(sentence))
})
