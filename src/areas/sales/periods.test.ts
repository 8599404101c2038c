/*
 * Checks the period helpers against fixed days, so that no result depends on the clock. The cases
 * cross a year, a leap February and the end of a short month.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { periods, renewed, scopeOf } from './periods'

/**
 * The `!` holds only while the name is one of the tabs in `periods`; any other name gives
 * undefined here.
 */
const periodOn = (today: string, name: string) => periods(dayjs(today)).find(period => period.name === name)!
const range = (startDate: string, endDate: string) => ({
  name: `${startDate}至${endDate}`,
  startDate,
  endDate,
})

test.each([
  ['近一周', '2025-01-03', '2024-12-27', '2025-01-03'],
  ['当月', '2024-02-10', '2024-02-01', '2024-02-29'],
  ['上月', '2025-01-31', '2024-12-01', '2024-12-31'],
  ['前天', '2025-03-01', '2025-02-27', '2025-02-27'],
])('%s on %s', (name, today, startDate, endDate) => {
  expect(periodOn(today, name)).toEqual({ name, startDate, endDate })
})

test('a tab that stays chosen overnight has the days of today', () => {
  expect(renewed(periodOn('2025-05-05', '今日'), dayjs('2025-05-06'))).toEqual(periodOn('2025-05-06', '今日'))
  // The name of a picked range matches no tab, so `renewed` finds nothing to spread over it and
  // keeps its days.
  expect(renewed(range('2025-05-01', '2025-05-05'))).toEqual(range('2025-05-01', '2025-05-05'))
})

test.each([
  ['a day', periodOn('2025-05-05', '今日'), true, true, false],
  ['a week over New Year', periodOn('2025-01-03', '近一周'), false, false, true],
  ['the year', periodOn('2025-05-05', '当年'), true, false, true],
  ['the same year, picked', range('2025-01-01', '2025-12-31'), true, false, false],
  ['March to March', range('2025-03-01', '2026-03-15'), false, true, true],
])('the charts that fit %s', (_, period, isOneYear, isOneMonth, inTenThousands) => {
  expect(scopeOf(period)).toEqual({ isOneYear, isOneMonth, inTenThousands })
})
