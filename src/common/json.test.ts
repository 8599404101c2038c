/*
 * Checks the removal of null fields and the reading of figures that arrive as numbers or texts.
 */
import { expect, test } from 'vitest'
import { blankIfZero, figureOf, withoutNulls } from './json'

test.each([
  [
    { id: 0, details: null, remark: '' },
    { id: 0, remark: '' },
  ],
  [{ rows: [{ name: null, units: [{ name: null }] }] }, { rows: [{ units: [{}] }] }],
  [{ data: [1, null] }, { data: [1, null] }],
])('null fields of a reply are removed (%#)', (reply, expected) => {
  // The strict comparison matters: a looser one would accept a field left as undefined in place of
  // a removed one. Nulls that are entries of a list stay, which keeps the positions.
  expect(withoutNulls(reply)).toStrictEqual(expected)
})

// An empty text is no figure, though Number('') would give 0.
test.each([
  ['12.50', 12.5, '12.50'],
  [0, 0, ''],
  ['0.00', 0, ''],
  ['', undefined, ''],
  [undefined, undefined, ''],
  ['待定', undefined, '待定'],
])('%j is the number %j, and a form shows it as %j', (value, figure, shown) => {
  expect([figureOf(value), blankIfZero(value)]).toEqual([figure, shown])
})
