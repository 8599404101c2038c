/*
 * Looks codes up through label in two tables, one derived from two others, with hits by number and
 * by text and with misses.
 */
import { expect, test } from 'vitest'
import { contractTypes, creditLevels, label } from './codes'

test('a code is named as a number or as its text, an unknown one shows nothing', () => {
  expect(label(creditLevels, 1)).toBe('合同信用(AAA)')
  expect(label(creditLevels, '4')).toBe('审批信用(B)')
  expect(label(contractTypes, 0)).toBe('定量合同')
  expect([label(contractTypes, 9), label(contractTypes, ''), label(contractTypes, null)]).toEqual([
    '',
    '',
    '',
  ])
})
