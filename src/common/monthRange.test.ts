/*
 * Taps one month on a given range, with at most two months allowed, and compares the whole result,
 * so an unexpected notice fails a row too.
 */
import { expect, it } from 'vitest'
import { tapMonth } from './monthRange'

it.each([
  ['a first tap begins', [], '2025-03', ['2025-03']],
  ['the second ends', ['2024-12'], '2025-01', ['2024-12', '2025-01']],
  ['one month is a range too', ['2025-03'], '2025-03', ['2025-03', '2025-03']],
  ['a third begins anew', ['2025-01', '2025-02'], '2025-02', ['2025-02']],
  ['an earlier month begins anew', ['2025-03'], '2025-01', ['2025-01'], '请选择结束月份'],
  ['too long a range begins anew', ['2024-12'], '2025-02', ['2025-02'], '最多只能选择2个月'],
])('%s', (_case, range, month, next, notice?: string) => {
  // December to February counts as 3 months, over the limit of 2.
  expect(tapMonth(range, month, 2)).toEqual({ range: next, ...(notice && { notice }) })
})
