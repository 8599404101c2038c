/*
 * Checks dates written by a pattern, ages in words and grouped thousands, with unreadable or
 * missing input giving an empty text. The ages depend on the current time, so their tests run on a
 * fixed clock.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { formatDate, thousand, timeAgo } from './format'

test.each([
  ['2025-03-04 09:05:07', undefined, '2025-03-04 09:05:07'],
  ['2025/3/4 9:05', 'YYYY-MM-DD HH:mm', '2025-03-04 09:05'],
  ['2025-03-04', 'YYYY-MM-DD HH:mm', '2025-03-04 00:00'],
  [new Date(2025, 2, 4).getTime(), 'YYYY-MM-DD', '2025-03-04'],
  ['', undefined, ''],
  [null, undefined, ''],
  ['待定', undefined, ''],
])('the date %s by %s reads %s', (value, pattern, expected) => {
  expect(formatDate(value, pattern)).toBe(expected)
})

describe('timeAgo', () => {
  // The cases below are counted from noon on 14 March 2025, local time.
  beforeEach(() => void vi.useFakeTimers({ now: new Date(2025, 2, 14, 12) }))
  afterEach(() => void vi.useRealTimers())

  // Under 24 hours the hours win over the calendar: 13:00 on the day before is 23小时前, while 06:00,
  // 30 hours back, is 昨天. A time ten minutes ahead also counts as 刚刚, and exactly seven days back
  // is written as a date.
  test.each([
    ['2025-03-14 12:10:00', '刚刚'],
    ['2025-03-14 11:58:30', '1分钟前'],
    ['2025-03-13 13:00:00', '23小时前'],
    ['2025-03-13 06:00:00', '昨天'],
    ['2025-03-12 00:00:00', '前天'],
    ['2025-03-11 23:59:00', '2天前'],
    ['2025-03-07 12:00:00', '3月7日'],
    ['2024-12-31 12:00:00', '2024年12月31日'],
    ['', ''],
    ['待定', ''],
  ])('%s was %s', (value, expected) => {
    expect(timeAgo(value)).toBe(expected)
  })
})

// The part after the point is never grouped.
test.each([
  [123456, '123,456'],
  [-1234567, '-1,234,567'],
  ['1234.56789', '1,234.56789'],
  [999, '999'],
  [null, ''],
])('%s is grouped as %s', (value, expected) => {
  expect(thousand(value)).toBe(expected)
})
