/*
 * Checks commentTime with the clock held at one moment, so that the age of each comment is fixed.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { commentTime } from './reports'

afterEach(() => void vi.useRealTimers())

test.each([
  ['2026-03-10 11:01:00', '刚刚'],
  ['2026-03-09 12:00:01', '22小时前'],
  ['2026-03-09 10:59:00', '1天前'],
  ['2026-03-03 11:00:01', '6天前'],
  ['2026-03-03 11:00:00', '03-03 11:00'],
  ['2025-12-31 08:00:00', '2025-12-31'],
])('a comment of %s is marked %s', (time, text) => {
  // Months count from 0 here, so 2 is March.
  vi.useFakeTimers({ now: new Date(2026, 2, 10, 11) })
  expect(commentTime(time)).toBe(text)
})
