/*
 * Checks which option is chosen by its value field: the user's own company wins, and an empty or
 * undefined company is replaced by 101.
 */
import { expect, test } from 'vitest'
import { defaultOption } from './defaultOption'

test('a form starts with the user’s own company, else with the head company, else with none', () => {
  const [head, factory] = [
    { value: 101, text: '总公司' },
    { value: 205, text: '工厂' },
  ]
  expect(defaultOption([head, factory], 205, 'value')).toBe(factory)
  expect(defaultOption([head, factory], '', 'value')).toBe(head)
  // The only option is 205 while 101 is sought, so nothing is found.
  expect(defaultOption([factory], undefined, 'value')).toBeUndefined()
})
