/*
 * Checks when two versions of a record count as the same. Both are turned into facts, which even
 * out the ways of writing a value, and the facts are then compared, either loosely, where a side
 * without a value is passed over, or strictly.
 */
import { expect, test } from 'vitest'
import type { AnyDoc } from '@/components/fields/fields'
import { agree, differences, factsOf } from './facts'
import type { AnyRow } from '../rows'

const rows = [
  { key: 'reason', kind: 'area' },
  { key: 'money', kind: 'money' },
  { key: 'company', kind: 'choice', options: [] },
  { key: 'carrierId', nameKey: 'carrier', allowAdd: true, kind: 'choice', options: [] },
  { key: 'start', endKey: 'end', kind: 'date' },
  { key: 'leaves', kind: 'halfDay' },
  { key: 'files', kind: 'files' },
  { key: 'notes', kind: 'rich' },
  { key: 'legs', kind: 'lines', rows: [{ key: 'place', kind: 'text' }] },
] as AnyRow[]
/**
 * The second leg is blank and yields no fact, so this document counts as having one line.
 */
const sent: AnyDoc = {
  reason: '出差',
  money: 80,
  company: 7,
  carrierId: 0,
  carrier: '顺达',
  start: '2026-03-01',
  end: '2026-03-02',
  leaves: '2026-03-01 09:00:00',
  files: 'k1,k2',
  notes: '<p>钥匙</p>',
  legs: [{ place: '上海' }, { place: '' }],
}
const same = (changed: AnyDoc) => agree(factsOf(rows, sent), factsOf(rows, { ...sent, ...changed }))

// The changed fields replace those of `sent`, also with `undefined`, which gives an empty fact and
// so no difference. In the last case nothing differs for that reason, but `agree` also wants one
// fact that both sides have.
test.each<[string, AnyDoc, boolean]>([
  ['a sum by its value', { money: '80.00' }, true],
  ['an id by its text', { company: '7' }, true],
  ['a day with its time', { start: '2026-03-01 00:00:00' }, true],
  ['a time without its minutes', { leaves: '2026-03-01 9' }, true],
  ['a name that was typed, whatever id it got', { carrierId: 31 }, true],
  ['files by their keys', { files: [{ fileKey: 'k1' }, { fileKey: 'k2', url: 'http://x' }] }, true],
  ['what a list leaves out', { reason: undefined, legs: undefined }, true],
  ['another sum', { money: 80.01 }, false],
  ['another format of a text', { notes: '<p><strong>钥匙</strong></p>' }, false],
  ['another end', { end: '2026-03-03' }, false],
  ['one more line', { legs: [{ place: '上海' }, { place: '北京' }] }, false],
  ['nothing in common', Object.fromEntries(Object.keys(sent).map(key => [key, undefined])), false],
])('the same record is known by its fields: %s', (_case, changed, expected) => {
  expect(same(changed)).toBe(expected)
})

test('a colleague’s entry in an empty field is a change', () => {
  const [before, after] = [{ ...sent, reason: '' }, sent].map(doc => factsOf(rows, doc))
  // Without the `true` the empty reason would be passed over and the list would be empty.
  expect(differences(before!, after!, true)).toEqual(['reason'])
})
