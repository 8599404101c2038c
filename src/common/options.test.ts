/*
 * Checks how ids are compared for equality and for age, mostly with values that a comparison as
 * numbers would get wrong.
 */
import { expect, test } from 'vitest'
import { isNewer, isSame } from './options'

test.each([
  [7, '7', true],
  ['02', 2, false],
  ['9007199254740993', '9007199254740992', false],
  [0, '0', true],
  ['', '', false],
  [undefined, undefined, false],
  [null, 'null', false],
])('%j and %j are the same id: %s', (first, second, expected) => expect(isSame(first, second)).toBe(expected))

// The two long ids round to the same number, so only their texts tell them apart.
test.each([
  [10, 9, true],
  ['1700000000000000012', '1700000000000000011', true],
  [9, '10', false],
  [9, '', true],
])('whether record %s came after %s', (id, than, expected) => {
  expect(isNewer(id, than)).toBe(expected)
})
