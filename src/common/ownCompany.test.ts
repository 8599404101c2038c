/*
 * Checks the choice of company by identity: the very object from the options comes back.
 */
import { expect, test } from 'vitest'
import { ownCompany } from './ownCompany'

test('a form starts with the user’s own company, else with the head company, else with none', () => {
  const [head, factory] = [
    { value: 101, text: '总公司' },
    { value: 205, text: '工厂' },
  ]
  expect(ownCompany([head, factory], 205)).toBe(factory)
  expect(ownCompany([head, factory], '')).toBe(head)
  // Without an id the search falls back to 101, which this list lacks.
  expect(ownCompany([factory], undefined)).toBeUndefined()
})
