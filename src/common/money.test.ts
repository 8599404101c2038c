/*
 * Checks exact arithmetic, the figures shown to people, the cleaning of typed amounts and the
 * capital numerals. The same awkward values, such as halves, separators and unreadable texts,
 * recur because the functions share one way of reading and rounding an amount.
 */
import { describe, expect, test } from 'vitest'
import {
  cleanAmount,
  currency,
  divide,
  formatNumber,
  multiply,
  numberToChinese,
  round,
  subtract,
  sum,
} from './money'

test('arithmetic is exact with numbers and with texts', () => {
  // Empty, missing and unreadable entries count as 0, and the separator is removed: 19800.6 +
  // 5000.1 is exactly 24800.7.
  expect(sum([19800.6, '5,000.1', '', undefined, 'x'])).toBe(24800.7)
  expect(subtract('0.3', 0.1)).toBe(0.2)
  expect(multiply(3, '1.1')).toBe(3.3)
  // 302.70 / 12 is 25.225, a half that goes up to 25.23.
  expect([round(divide('302.70', 12)), divide(5, 0)]).toEqual([25.23, 0])
  // Halves move away from zero, so -1.005 becomes -1.01.
  expect([round(1.005), round(-1.005), round('2.345', 1)]).toEqual([1.01, -1.01, 2.3])
})

// A number at the start of a text is enough, so 12吨 reads as 12. A text without one gives nothing,
// unlike a missing amount, which counts as 0.
test.each([
  [123456.789, '123,456.79'],
  [999.995, '1,000.00'],
  [-5, '-5.00'],
  [-0.001, '0.00'],
  ['1,234.5', '1,234.50'],
  ['12吨', '12.00'],
  [null, '0.00'],
  ['待定', ''],
])('%s is shown as %s', (amount, expected) => {
  expect(currency(amount)).toBe(expected)
})

// The limit is compared before rounding: 9999.96 is below 10000, so it is written in full although
// it rounds to 10000.0.
test.each([
  [123456, {}, '12.35万'],
  [10050, {}, '1.01万'],
  [-5, {}, '0'],
  [undefined, {}, '0'],
  [9999.96, { from: 10000, decimals: 1 }, '10000.0'],
  [15000, { from: 10000, decimals: 1, unit: '' }, '1.5'],
])('%s with %o is %s', (amount, options, expected) => {
  expect(formatNumber(amount, options)).toBe(expected)
})

// Further decimals are cut, not rounded, so 3.456 keeps .45. Later points vanish and their digits
// join the fraction: 1.2.3 gives 1.23.
test.each([
  ['12a3.456', '123.45'],
  ['1.2.3', '1.23'],
  ['1,234.50', '1234.50'],
  ['-5.', '-5'],
  ['.5', '0.5'],
  ['１２．５', '12.5'],
  ['12。5', '12.5'],
  ['.', ''],
  ['-', ''],
  ['', ''],
])('"%s" typed as an amount is "%s"', (typed, expected) => {
  expect(cleanAmount(typed)).toBe(expected)
})

describe('capital numerals', () => {
  // A run of zeros gives a single 零, and a group of four zeros loses its name: 100000001 has no 万.
  // Whole parts beyond 15 digits, such as 1e15, give the message instead.
  test.each([
    [10, '壹拾元整'],
    [10010, '壹万零壹拾元整'],
    [100010000, '壹亿零壹万元整'],
    [100000001, '壹亿零壹元整'],
    [1234567.89, '壹佰贰拾叁万肆仟伍佰陆拾柒元捌角玖分'],
    [999999999999999, '玖佰玖拾玖兆玖仟玖佰玖拾玖亿玖仟玖佰玖拾玖万玖仟玖佰玖拾玖元整'],
    [1e15, '超出最大处理数字'],
    ['20,000.07', '贰万元柒分'],
    [-5000, '伍仟元整'],
    [null, ''],
    ['待定', ''],
  ])('%s reads %s', (amount, expected) => {
    expect(numberToChinese(amount)).toBe(expected)
  })

  // With 角 alone, 0.05 gets no 零, because no 元 stands before it. With 元角 the 零元 is written, so the
  // zero of 角 follows.
  test.each([
    ['', '零元整', '伍角', '壹元伍分', '伍分'],
    ['角', '零元整', '伍角', '壹元零伍分', '伍分'],
    ['元角', '零元整', '零元伍角', '壹元零伍分', '零元零伍分'],
  ] as const)('with the zeros of "%s"', (zeros, ...expected) => {
    expect([0, 0.5, 1.05, 0.05].map(amount => numberToChinese(amount, { zeros }))).toEqual(expected)
  })

  test('are rounded like the figure', () => {
    const amount = 19800.6 + 5000.1 // 24800.699999999997
    expect([currency(amount), numberToChinese(amount)]).toEqual(['24,800.70', '贰万肆仟捌佰元柒角'])
    expect([currency(1.995), numberToChinese(1.995)]).toEqual(['2.00', '贰元整'])
    expect(numberToChinese(1.2345, { decimals: 4 })).toBe('壹元贰角叁分肆厘伍毫')
    // This amount rounds to 0.0000, so it reads like a plain zero.
    expect(numberToChinese(1e-7, { decimals: 4 })).toBe('零元整')
  })
})
