/*
 * Compares whole sentences built from payment terms, with codes given both as numbers and as
 * texts.
 */
import { expect, test } from 'vitest'
import { formatPaymentPlan } from './paymentPlan'

const contractPayPlans = [
  { payPlanType: 2, cycleNum: 30, cycleType: 1 },
  { payPlanType: 1, cycleNum: 15, cycleType: 1, cycleRate: 90 },
]

// In the second row the only plan has type 1, so no plan describes the delivery and it reads 当
// alone. Type 3 without a count gives 当月. Other settlement types and empty plans give an empty
// text.
test.each([
  [{ settlementType: 1, contractPayPlans }, '货到30天，票到15天结算90%'],
  [
    { settlementType: '1', contractPayPlans: [{ payPlanType: 1, cycleType: 3, cycleRate: '50' }] },
    '货到当，票到当月结算50%',
  ],
  [
    { settlementType: 2, prepaymentType: 1, prePayMoney: 20, contractPayPlans },
    '按合同金额20%预付，其余货到30天，票到15天结算90%',
  ],
  [{ settlementType: 2, prepaymentType: 3, prePayMoney: 2, contractPayPlans: [{}] }, '预付2车，其余货到当'],
  [{ settlementType: 0, contractPayPlans }, ''],
  [{ settlementType: 1, contractPayPlans: [] }, ''],
  [undefined, ''],
])('%o reads %s', (terms, expected) => {
  expect(formatPaymentPlan(terms)).toBe(expected)
})
