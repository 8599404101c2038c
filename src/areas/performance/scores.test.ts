/*
 * Pins how points are typed, tidied, added up and sent, and how a saved answer is matched to the
 * options on offer. The tests work on plain values and share no state.
 */
import { expect, test } from 'vitest'
import { findAnswer, parseItemOption, written } from './answers'
import { enterScore, entriesOf, isComplete, tidyScore, totals } from './scores'

// The limit is applied after the cut to one decimal: 12.345 becomes 12.3, which exceeds 10 and so
// gives 10. A limit of 0 holds, while null means there is none.
test.each([
  ['12.345', 10, '10'],
  ['7.99', 10, '7.9'],
  ['1.2.3', 10, '1.2'],
  ['5.', 10, '5.'],
  ['abc', 10, ''],
  ['3', 0, '0'],
  ['300', null, '300'],
  ['8', 7.5, '7.5'],
])('"%s" of at most %s is entered as "%s"', (typed, most, text) => {
  expect(enterScore(typed, most)).toBe(text)
})

test('a field that is left holds a plain number or nothing', () => {
  expect(['5.', '05', '5.0', '.', '7.2'].map(tidyScore)).toEqual(['5', '5', '5', '', '7.2'])
})

test('scores add up exactly, and are sent once every question has one', () => {
  const items = [
    { id: 1, itemName: '专业' },
    { id: 2, itemName: '协作' },
    { id: 3, itemName: '' },
  ]
  // Question 3 has no name, so `isComplete` asks for no score there, yet `entriesOf` still sends
  // it as 0.
  const categories = [{ categoryScore: '20', vroPbcDimensionSets: items }]
  const scores = { 1: '0.1', 2: '0.2' }
  expect(totals(categories, scores)).toEqual({ most: 20, given: 0.3 })
  expect([scores, { 1: '5' }].map(each => isComplete(categories, each))).toEqual([true, false])
  expect(isComplete([], {})).toBe(false)
  expect(entriesOf(categories, scores, { employeeId: 7, pbcYear: 2026 }).map(({ score }) => score)).toEqual([
    0.1, 0.2, 0,
  ])
})

test('an answer is found again in whatever form it was kept', () => {
  const answers = parseItemOption(' A做到； B 需改进;;12 分；违反')
  expect(answers.map(({ label, text }) => [label, text])).toEqual([
    ['A', '做到'],
    ['B', '需改进'],
    ['12', '分'],
    ['违反', '违反'],
  ])
  expect(answers.map(written)).toEqual(['A做到', 'B需改进', '12分', '违反'])
  // The label alone is enough: an answer saved with an older wording after B still finds B.
  const found = ['A做到', 'B', 'B以前的说法', '违反', '违反违反', '', undefined]
  expect(found.map(saved => findAnswer(answers, saved)?.label)).toEqual([
    'A', 'B', 'B', '违反', '违反', undefined, undefined,
  ]) // prettier-ignore
  expect(parseItemOption(null)).toEqual([])
})
