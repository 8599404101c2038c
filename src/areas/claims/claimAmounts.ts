import { round, subtract, sum, type Amount } from '@/common/money'
import { isSame } from '@/common/options'

/** A line of a claim: an invoice, or several of the same category. */
export interface InvoiceLine {
  expenseCategory: string
  invoiceAmount: Amount
  /** The number of invoices. */
  amount: Amount
  remark: string
  /** The receiver of a condolence payment by the union. */
  condolenceTargetName?: string
}
export interface ClaimPayDetail {
  payMoney: Amount
  paySerialNumber?: string
  payWay?: Amount
  /** The address of the voucher's picture, not its key. */
  payFileKey?: string
}

export const totalOf = (lines: InvoiceLine[]) => sum(lines.map(({ invoiceAmount }) => invoiceAmount))
export const countOf = (lines: InvoiceLine[]) => sum(lines.map(({ amount }) => amount))

interface Amounts {
  totalInvoiceAmount: Amount
  repayLoanAmount?: Amount
}
/** The amount to pay to the employee, after the loan has been taken off. It is never below 0. */
export const payoutOf = ({ totalInvoiceAmount, repayLoanAmount }: Amounts) =>
  Math.max(0, round(subtract(totalInvoiceAmount, repayLoanAmount)))

interface Payable {
  type?: string
  receivingUnitType?: string
  requestedAmount?: Amount
  payDetails?: ClaimPayDetail[] | null
}
/** A company must be paid in full before the receipt is filed. Payments to people and condolences needn't be. */
export const isPaid = ({ type, receivingUnitType, requestedAmount, payDetails }: Payable) =>
  isSame(type, 3) ||
  receivingUnitType !== '单位' ||
  round(sum((payDetails ?? []).map(({ payMoney }) => payMoney))) >= round(requestedAmount)

/** An amount in the form that the server takes: 1234.50, or an empty text. */
export const plainAmount = (amount: Amount) =>
  amount === undefined || amount === null || amount === '' ? '' : round(amount).toFixed(2)
