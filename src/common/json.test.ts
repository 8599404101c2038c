import { expect, test } from 'vitest'
import { withoutNulls } from './json'

test.each([
  [
    { id: 0, details: null, remark: '' },
    { id: 0, remark: '' },
  ],
  [{ rows: [{ name: null, units: [{ name: null }] }] }, { rows: [{ units: [{}] }] }],
  [{ data: [1, null] }, { data: [1, null] }],
])('what a reply has no value for is missing, so that defaults hold (%#)', (reply, expected) => {
  expect(withoutNulls(reply)).toStrictEqual(expected)
})
