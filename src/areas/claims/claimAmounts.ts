import { round, subtract, sum, type Amount } from '@/common/money'
import { isSame } from '@/common/options'

/** An invoice that is claimed, with what it was for. */
export interface InvoiceLine {
  expenseCategory: string
  invoiceAmount: Amount
  /** How many invoices. */
  amount: Amount
  remark: string
  /** Of a condolence payment by the union: to whom it went. */
  condolenceTargetName?: string
}
export interface ClaimPayDetail {
  payMoney: Amount
  paySerialNumber?: string
  payWay?: Amount
  /** The address of the voucher's picture, in spite of its name. */
  payFileKey?: string
}

export const totalOf = (lines: InvoiceLine[]) => sum(lines.map(({ invoiceAmount }) => invoiceAmount))
export const countOf = (lines: InvoiceLine[]) => sum(lines.map(({ amount }) => amount))

interface Amounts {
  totalInvoiceAmount: Amount
  repayLoanAmount?: Amount
}
/** What is left to pay out once the loan is repaid; a larger loan leaves nothing. */
export const payoutOf = ({ totalInvoiceAmount, repayLoanAmount }: Amounts) =>
  Math.max(0, round(subtract(totalInvoiceAmount, repayLoanAmount)))

interface Payable {
  type?: string
  receivingUnitType?: string
  requestedAmount?: Amount
  payDetails?: ClaimPayDetail[] | null
}
/** A company must have been paid in full before the receipt is filed; people and condolences go without. */
export const isPaid = ({ type, receivingUnitType, requestedAmount, payDetails }: Payable) =>
  isSame(type, 3) ||
  receivingUnitType !== '单位' ||
  round(sum((payDetails ?? []).map(({ payMoney }) => payMoney))) >= round(requestedAmount)

/** As amounts are sent: 1234.50, or nothing. */
export const plainAmount = (amount: Amount) =>
  amount === undefined || amount === null || amount === '' ? '' : round(amount).toFixed(2)
