/*
 * Checks how many days `dayMarks` marks, and with which words, against a fixed today.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { dayMarks } from './dayMarks'

const words = { filled: '已填写', unfilled: '待填写' }

test.each([
  ['a future month', '2025-04', '2025-03-01 08:00', 0, undefined],
  ['the first of this month', '2025-03', '2025-03-01 00:05', 1, '已填写'],
  ['this month up to today', '2025-03', '2025-03-12 23:50', 12, '已填写'],
  ['a whole month of the past', '2025-03', '2025-06-12', 31, '已填写'],
])('marks %s', (_, month, today, count, first) => {
  // The repeated day and those of the neighbouring months must add nothing, so a month with marks
  // has 已填写 exactly once.
  const reported = ['2025-03-01', '2025-03-01', '2025-02-27', '2025-04-02']
  const marks = dayMarks(month, reported, words, dayjs(today))
  expect(Object.keys(marks)).toHaveLength(count)
  expect(marks[`${month}-01`]).toBe(first)
  expect(Object.values(marks).filter(text => text === '已填写')).toHaveLength(count ? 1 : 0)
})
