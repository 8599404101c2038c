/*
 * Interleaved names show that a later entry joins its group without moving it: b2 comes last but
 * stays in the second group.
 */
import { expect, test } from 'vitest'
import { groupBy } from './groups'

test('entries with the same name are grouped where the name first occurs', () => {
  const entries = ['a1', 'b1', 'a2', 'c1', 'b2']
  expect(groupBy(entries, entry => entry[0]!)).toEqual([
    { name: 'a', items: ['a1', 'a2'] },
    { name: 'b', items: ['b1', 'b2'] },
    { name: 'c', items: ['c1'] },
  ])
})
