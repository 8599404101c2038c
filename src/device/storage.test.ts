/*
 * Checks that values come back from storage as they went in, and what happens with missing,
 * unreadable and unwritable ones. The tests share one `localStorage`, so it is emptied after each.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { getStorage, removeStorage, setStorage } from './storage'

afterEach(() => {
  vi.restoreAllMocks()
  localStorage.clear()
})

test.each([[false], [0], [''], [null], ['文本'], [{ ids: [1, '2'] }]])(
  '%j is read as it was stored',
  value => {
    setStorage('key', value)
    expect(getStorage('key')).toEqual(value)
  },
)

test('absent, removed, undefined and unreadable values read as an empty text', () => {
  expect(getStorage('key')).toBe('')
  setStorage('key', 1)
  removeStorage('key')
  expect(getStorage('key')).toBe('')
  // Stored again, so that the empty answer comes from `undefined` and not from the removal above.
  setStorage('key', 1)
  setStorage('key', undefined)
  expect(getStorage('key')).toBe('')
  localStorage.setItem('key', 'not { JSON')
  expect(getStorage('key')).toBe('')
})

test('a full storage throws no error', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // The method lives on the prototype; assigning to `localStorage.setItem` could store a key
  // instead.
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  expect(() => setStorage('key', 1)).not.toThrow()
})
