/*
 * Checks the planning month, the month choices, the clean-up of typed tons, the merge of a draft
 * into stored lines and the checks before a save. Each case passes its own day or month, so the
 * results stay the same whatever today is.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { cellOf, linesIn, monthOptions, planChecks, planMonth, wholeTons, type PlanLine } from './plans'

test.each([
  ['2025-06-24', '2025-06'],
  ['2025-06-25', '2025-07'],
  ['2025-01-31', '2025-02'],
  ['2025-12-25', '2026-01'],
])('on %s the plan is for %s', (today, month) => {
  expect(planMonth(dayjs(today))).toBe(month)
})

test('the user can choose the months from the next one back to January 2025', () => {
  const months = monthOptions(dayjs('2025-12-31'))
  expect(months[0]).toEqual({ value: '2026-01', label: '2026年1月' })
  expect(months.at(-1)).toEqual({ value: '2025-01', label: '2025年1月' })
})

test.each([
  ['007', '7'],
  ['12.5', '12'],
  ['-3', ''],
  ['0', ''],
  ['吨', ''],
])('"%s" becomes "%s"', (typed, tons) => {
  expect(wholeTons(typed)).toBe(tons)
})

const line = (tankerNum: string | number, tonpackageNum: string | number): PlanLine => ({
  factoryId: 201,
  factoryName: '宜兴工厂',
  productCodeUpcase: 'KVT-F',
  tankerNum,
  tonpackageNum,
})
test('a draft changes only the figures that were typed', () => {
  const stored = line(30, 20)
  const typed = { [cellOf(stored, 'tankerNum')]: '40' }
  // The typed figure arrives as the text '40', while the untouched one keeps its stored number 20.
  expect(linesIn({ month: '2025-07', lines: [stored], typed })).toEqual([line('40', 20)])
})

test.each([
  ['nothing', '2025-07', [line('', '')], '请至少填写一项销售计划数据'],
  [
    'half a ton',
    '2025-07',
    [line('', 30), line(30, 12.5)],
    '宜兴工厂 的 KVT-F 吨包数量不是有效的正整数，请修改',
  ],
  ['last month', '2025-06', [line(30, '')], '计划月份已经改变，请重新填写'],
  ['a plan', '2025-07', [line(30, ''), line('', '')], undefined],
])('a plan of %s', (_, month, lines, sentence) => {
  // Takes the sentence of the first check that fails, so the order in `planChecks` matters. An
  // empty figure passes as whole; 12.5 does not.
  expect(planChecks({ month, lines }, '2025-07').find(([holds]) => !holds)?.[1]).toBe(sentence)
})
