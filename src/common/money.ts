import Big from 'big.js'
import { thousand } from './format'

/** Amounts come as numbers, as texts with or without separators, or not at all. */
export type Amount = number | string | null | undefined

const decimal = (amount: Amount) => {
  const value = parseFloat(String(amount ?? '').replace(/,/g, ''))
  return Number.isFinite(value) ? new Big(value) : undefined
}
// An unreadable amount counts as 0.
const orZero = (amount: Amount) => decimal(amount) ?? new Big(0)

// These functions are exact, unlike plain arithmetic: 0.1 + 0.2 gives 0.3. Halves are rounded up.
export const sum = (amounts: Amount[]) =>
  amounts.reduce<Big>((total, amount) => total.plus(orZero(amount)), new Big(0)).toNumber()
export const subtract = (amount: Amount, less: Amount) => orZero(amount).minus(orZero(less)).toNumber()
export const multiply = (amount: Amount, times: Amount) => orZero(amount).times(orZero(times)).toNumber()
/** Dividing by 0 gives 0. */
export const divide = (amount: Amount, by: Amount) =>
  orZero(by).eq(0) ? 0 : orZero(amount).div(orZero(by)).toNumber()
export const round = (amount: Amount, decimals = 2) =>
  orZero(amount).round(decimals, Big.roundHalfUp).toNumber()

/** Money for people to read: 1,234.50. A missing amount gives 0.00, a text that is no number gives an empty text. */
export const currency = (amount: Amount, decimals = 2) =>
  decimal(amount || 0) ? thousand(round(amount, decimals).toFixed(decimals)) : ''

interface TenThousands {
  decimals?: number
  /** Amounts below this one are written in full. */
  from?: number
  unit?: string
}

/** A large figure in ten-thousands: 12.35万. */
export function formatNumber(amount: Amount, { decimals = 2, from = 0, unit = '万' }: TenThousands = {}) {
  const value = orZero(amount)
  if (value.lte(0)) return '0'
  if (value.lt(from)) return value.toFixed(decimals, Big.roundHalfUp)
  return value.div(10000).toFixed(decimals, Big.roundHalfUp) + unit
}

/**
 * Turns the text that the user typed into an amount field into a plain number. Further decimals are cut off. Chinese
 * keyboards may write wide figures, such as "１２．５".
 */
export function cleanAmount(text: string, decimals = 2): string {
  const typed = text.normalize('NFKC').replace('。', '.')
  const [whole, ...rest] = typed.replace(/[^\d.]/g, '').split('.')
  const fraction = rest.join('').slice(0, decimals)
  if (!whole && !fraction) return ''
  return (typed.trim().startsWith('-') ? '-' : '') + (whole || '0') + (fraction && `.${fraction}`)
}

interface Capitals {
  /** As many as the figure beside the capitals has, at most four. */
  decimals?: number
  /**
   * The places whose zero is written, if another place follows. Without 角 1.05 is 壹元伍分, with 角 it is 壹元零伍分.
   * Without 元 0.5 is 伍角, with 元 it is 零元伍角. A text never begins with a zero of 角: 0.05 is 伍分.
   */
  zeros?: '' | '角' | '元角'
}

const numerals = '零壹贰叁肆伍陆柒捌玖'

/** Money in capital numerals, without its sign. It is rounded like the figure beside it, so that the two agree. */
export function numberToChinese(amount: Amount, { decimals = 2, zeros = '' }: Capitals = {}): string {
  const value = decimal(amount)
  if (!value) return ''
  const [whole = '', fraction = ''] = value.abs().toFixed(decimals, Big.roundHalfUp).split('.')
  if (whole.length > 15) return '超出最大处理数字'
  const isWhole = !Number(fraction)
  const yuan = Number(whole) ? `${wholeInCapitals(whole)}元` : isWhole || zeros.includes('元') ? '零元' : ''
  if (isWhole) return `${yuan}整`
  const parts = Array.from(fraction, (digit, place) => {
    if (digit !== '0') return numerals.charAt(Number(digit)) + '角分厘毫'.charAt(place)
    return place === 0 && yuan && zeros.includes('角') ? '零' : ''
  })
  return yuan + parts.join('')
}

function wholeInCapitals(whole: string): string {
  let text = ''
  let skipped = 0
  for (const [index, digit] of [...whole].entries()) {
    const place = whole.length - 1 - index
    if (digit === '0') {
      skipped++
    } else {
      text +=
        (skipped ? '零' : '') + numerals.charAt(Number(digit)) + (['', '拾', '佰', '仟'][place % 4] ?? '')
      skipped = 0
    }
    // The name of a group, such as 万, is left out if all its four digits are zeros.
    if (place % 4 === 0 && skipped < 4) text += ['', '万', '亿', '兆'][place / 4] ?? ''
  }
  return text
}
