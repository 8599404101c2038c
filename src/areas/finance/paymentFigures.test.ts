/*
 * Checks percentages for zero, missing and unevenly dividing amounts, and the text of amounts.
 */
import { expect, test } from 'vitest'
import { inBoth, nodeAmount, share } from './paymentFigures'

test.each([
  [30, 100, '30.00'],
  [0, 0, '0.00'],
  [5, 0, ''],
  [undefined, undefined, '0.00'],
  [1, 3, '33.33'],
])('%s of %s is %s percent', (amount, total, text) => expect(share(amount, total)).toBe(text))

test('the figure and the capitals of an amount are rounded alike', () => {
  // 333.33 × 35 × 0.01 keeps its four decimals here; rounding to 116.67 comes with the text.
  expect(nodeAmount(333.33, 35)).toBe(116.6655)
  expect(inBoth(nodeAmount(333.33, 35), { after: '(35%)' })).toBe('116.67元(35%)\n壹佰壹拾陆元陆角柒分')
  expect(inBoth(-5000)).toBe('-5,000.00元\n伍仟元整')
  expect(inBoth(0)).toBe('0.00元')
})
