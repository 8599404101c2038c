/*
 * Pins the product to 1.3 times the limestone, rounded, and the warning to gaps above ten tons:
 * 100 tons give 130, so agents of 140 pass and 140.5 warn.
 */
import { expect, test } from 'vitest'
import { difference, productOf } from './agents'

test.each([
  [100, 130],
  [7.7, 10.01],
  [7.69, 10],
  ['', 0],
])('%s tons of limestone give %s tons', (limestone, product) => expect(productOf(limestone)).toBe(product))

test.each([
  [100, [120, 20.5], '剂种数量合计多于成品量10.50吨'],
  [100, [120, 20], ''],
  [7.7, [], '剂种数量合计少于成品量10.01吨'],
  [7.69, [''], ''],
])('%s tons of limestone and agents of %s: %s', (limestone, amounts, warning) => {
  const agents = amounts.map((amount, place) => ({ id: place, name: '', amount }))
  expect(difference(agents, limestone)).toBe(warning)
})
