import { currency, divide, multiply, numberToChinese, type Amount } from '@/common/money'

// The figures of a contract, for the applicant of a payment and for its approvers.

/** The amount to pay at one point of a contract, from the rate in percent. */
export const nodeAmount = (contractMoney: Amount, rate: Amount) =>
  multiply(multiply(contractMoney, rate), 0.01)

/** The share of an amount in a total, in percent. If only the total is 0, the text is empty. */
export function share(amount: Amount, total: Amount): string {
  if (!Number(total)) return Number(amount) ? '' : '0.00'
  return currency(divide(multiply(amount, 100), total))
}

/** An amount in figures, with the capitals on a second line: by default not those of 0. */
export const inBoth = (amount: Amount, { after = '', inCapitals = !!Number(amount) } = {}) =>
  `${currency(amount)}元${after}${inCapitals ? `\n${numberToChinese(amount ?? 0)}` : ''}`
