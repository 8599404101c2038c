import Big from 'big.js'
import { thousand } from './format'

/** Amounts come as numbers, as texts with or without separators, or not at all. */
export type Amount = number | string | null | undefined

const decimal = (amount: Amount) => {
  const value = parseFloat(String(amount ?? '').replace(/,/g, ''))
  return Number.isFinite(value) ? new Big(value) : undefined
}
// What can't be read counts as nothing.
const counted = (amount: Amount) => decimal(amount) ?? new Big(0)

// Exact where plain arithmetic isn't: 0.1 + 0.2 is 0.3, and a half is rounded up.
export const sum = (amounts: Amount[]) =>
  amounts.reduce<Big>((total, amount) => total.plus(counted(amount)), new Big(0)).toNumber()
export const subtract = (amount: Amount, less: Amount) => counted(amount).minus(counted(less)).toNumber()
export const multiply = (amount: Amount, times: Amount) => counted(amount).times(counted(times)).toNumber()
/** Of nothing there is no part. */
export const divide = (amount: Amount, by: Amount) =>
  counted(by).eq(0) ? 0 : counted(amount).div(counted(by)).toNumber()
export const round = (amount: Amount, decimals = 2) =>
  counted(amount).round(decimals, Big.roundHalfUp).toNumber()

/** Money as it is shown: 1,234.50. A missing amount reads 0.00, a text that is no number shows nothing. */
export const currency = (amount: Amount, decimals = 2) =>
  decimal(amount || 0) ? thousand(round(amount, decimals).toFixed(decimals)) : ''

interface TenThousands {
  decimals?: number
  /** Smaller amounts are written out. */
  from?: number
  unit?: string
}

/** A large figure in ten-thousands: 12.35万. */
export function formatNumber(amount: Amount, { decimals = 2, from = 0, unit = '万' }: TenThousands = {}) {
  const value = counted(amount)
  if (value.lte(0)) return '0'
  if (value.lt(from)) return value.toFixed(decimals, Big.roundHalfUp)
  return value.div(10000).toFixed(decimals, Big.roundHalfUp) + unit
}

/** The plain number in what was typed into an amount field, once the field is left; further decimals are cut. */
export function cleanAmount(typed: string, decimals = 2): string {
  const [whole, ...rest] = typed.replace(/[^\d.]/g, '').split('.')
  const fraction = rest.join('').slice(0, decimals)
  if (!whole && !fraction) return ''
  return (typed.trim().startsWith('-') ? '-' : '') + (whole || '0') + (fraction && `.${fraction}`)
}

interface Capitals {
  /** As many as the figure beside it shows, at most four. */
  decimals?: number
  /**
   * The places whose zero is written between others: 1.05 is 壹元伍分 or 壹元零伍分, 0.5 伍角 or 零元伍角. Nothing begins
   * with a zero of 角: 0.05 is 伍分.
   */
  zeros?: '' | '角' | '元角'
}

const numerals = '零壹贰叁肆伍陆柒捌玖'

/**
 * Money in capital numerals. It is rounded like the figure that stands beside it, so that the two agree, and
 * written without a sign.
 */
export function numberToChinese(amount: Amount, { decimals = 2, zeros = '' }: Capitals = {}): string {
  const value = decimal(amount)
  if (!value) return ''
  const [whole = '', fraction = ''] = value.abs().toFixed(decimals, Big.roundHalfUp).split('.')
  if (whole.length > 15) return '超出最大处理数字'
  const even = !Number(fraction)
  const yuan = Number(whole) ? `${wholeInCapitals(whole)}元` : even || zeros.includes('元') ? '零元' : ''
  if (even) return `${yuan}整`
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
    // A group of four zeros has no name.
    if (place % 4 === 0 && skipped < 4) text += ['', '万', '亿', '兆'][place / 4] ?? ''
  }
  return text
}
