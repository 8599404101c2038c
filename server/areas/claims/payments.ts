import { now } from '../../clock'
import type { Fields } from '../../http'
import { table, type Row } from '../../store'

/** A payment of the finance department for an expense claim. */
interface Payment extends Row {
  claimId: number
  accountId: number
  amount: number
  time: string
}
/** Says that a claim was sent to the accounting program. */
interface Posting extends Row {
  claimId: number
  time: string
}

export const payments = table<Payment>('claimPayments')
const postings = table<Posting>('claimPostings')
const paymentsOf = payments.indexBy(({ claimId }) => String(claimId))
const postingsOf = postings.indexBy(({ claimId }) => String(claimId))

const cents = (amount: unknown) => Math.round(Number(amount || 0) * 100)
const paidOn = (claimId: unknown) =>
  paymentsOf(String(claimId)).reduce((total, { amount }) => total + cents(amount), 0)

export const dueOn = (claim: Fields) => (cents(claim.requestedAmount) - paidOn(claim.id)) / 100
export const pay = (claimId: number, accountId: number, amount: number) =>
  payments.add({ claimId, accountId, amount, time: now() })

const numberOf = ({ id, time }: Row & { time: string }) => time.slice(0, 10).replaceAll('-', '') + id
export const postingOf = (claimId: unknown) => {
  const [posting] = postingsOf(String(claimId))
  return posting && `FKD${numberOf(posting)}`
}
export function post(claimId: number): string {
  postings.add({ claimId, time: now() })
  return postingOf(claimId)!
}

/** Adds the payments to a claim's reply. The status of an approved claim tells whether anything is paid. */
export function withPayments(claim: Fields): Fields {
  const paid = paidOn(claim.id)
  const payDetails = paymentsOf(String(claim.id)).map(payment => ({
    payMoney: payment.amount,
    paySerialNumber: numberOf(payment),
    payWay: 1,
  }))
  const isApproved = claim.status === '2'
  return {
    ...claim,
    payDetails,
    actualPaidAmount: paid / 100,
    kingdeePaymentNo: postingOf(claim.id) ?? '',
    ...(isApproved && { status: paid ? '6' : '5' }),
  }
}
