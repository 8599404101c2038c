/*
 * Turns coded payment terms into one Chinese sentence. Codes may arrive as numbers or texts, so
 * they are converted before they are compared.
 */
import { label, type Codes } from './codes'

type Code = number | string | null

interface PaymentPlan {
  payPlanType?: Code
  cycleNum?: Code
  cycleType?: Code
  cycleRate?: Code
}

export interface PaymentTerms {
  settlementType?: Code
  prepaymentType?: Code
  prePayMoney?: Code
  contractPayPlans?: PaymentPlan[] | null
}

const periodUnits: Codes = { 1: '天', 2: '周', 3: '月' }
const prepaidBy: Codes = { 1: '按合同金额', 2: '按固定金额' }
const prepaidUnits: Codes = { 1: '%预付', 2: '元预付', 3: '车' }

/**
 * A missing or zero count reads 当: cycle type 3 then gives 当月, and no plan at all gives 当.
 */
const period = (plan?: PaymentPlan) => (plan?.cycleNum || '当') + label(periodUnits, plan?.cycleType)

/** A contract's payment terms in words: 货到30天，票到15天结算90%. */
export function formatPaymentPlan(terms: PaymentTerms | null | undefined): string {
  const { settlementType, prepaymentType, prePayMoney, contractPayPlans: plans } = terms ?? {}
  if (!plans?.length) return ''
  const delivery = `货到${period(plans.find(plan => Number(plan.payPlanType) !== 1))}`
  // A plan without a rate, or with rate 0, adds no part about the invoice.
  const rates = plans
    .filter(plan => Number(plan.cycleRate))
    .map(plan => `，票到${period(plan)}结算${plan.cycleRate}%`)
    .join('')
  if (Number(settlementType) === 1) return delivery + rates
  if (Number(settlementType) !== 2) return ''
  // Type 3 has a unit but no basis, so 2 reads 预付2车. An unknown type is counted in 吨.
  const prepaid = label(prepaidBy, prepaymentType) || '预付'
  const unit = label(prepaidUnits, prepaymentType) || '吨'
  return `${prepaid}${prePayMoney ?? ''}${unit}，其余${delivery}${rates}`
}
