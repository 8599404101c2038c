/*
 * Checks version order by parts: in 1.x.4 the x is skipped, and 4 against 3 decides.
 */
import { expect, test } from 'vitest'
import { isNewer } from './version'

test.each([
  ['1.2.0', '1.2', false],
  ['1.9', '1.10', false],
  ['1.3', '1.2.3', true],
  ['2', '1.9.9', true],
  ['1.x.4', '1.5.3', true],
  ['', '1.6.5', false],
])('%s is newer than %s: %s', (offered, running, newer) => {
  expect(isNewer(offered, running)).toBe(newer)
})
