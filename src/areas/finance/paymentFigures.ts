import { currency, divide, multiply, numberToChinese, type Amount } from '@/common/money'

// What is shown of a contract's money, to whoever asks for a payment and to whoever approves it.

/** What falls due at one point of a contract. */
export const nodeAmount = (contractMoney: Amount, rate: Amount) =>
  multiply(multiply(contractMoney, rate), 0.01)

/** A part in percent; of nothing there is no part. */
export function share(amount: Amount, of: Amount): string {
  if (!Number(of)) return Number(amount) ? '' : '0.00'
  return currency(divide(multiply(amount, 100), of))
}

/** An amount, and on the next line the same in capitals. */
export const inBoth = (amount: Amount, { unit = '', after = '', zero = false } = {}) => {
  const capitals = Number(amount) || zero ? numberToChinese(amount ?? 0) : ''
  return `${currency(amount)}${unit}${after}${capitals && `\n${capitals}`}`
}
