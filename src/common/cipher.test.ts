/*
 * Checks that cipher text is recognised and that decryption either gives the plain text or throws.
 */
import { expect, test } from 'vitest'
import { decrypt, isEncrypted } from './cipher'

// Made by: openssl enc -aes-256-cbc -md md5 -a -A -salt
const salary = 'U2FsdGVkX19abmzYwxR2HnwPUuySmD28TfP+ym5k6pg='

test('cipher text is told from plain figures', () => {
  expect([salary, 5000, '5000', '', undefined].map(isEncrypted)).toEqual([true, false, false, false, false])
})

test('only the right pass phrase opens a text', () => {
  expect(decrypt(salary, '工资-phrase_2024')).toBe('12800.50 元')
  expect(decrypt('', '')).toBe('')
  // A wrong phrase, a shortened text and malformed base64 must all end in the same message, so
  // garbled output never passes for a result.
  for (const [text = '', passPhrase = ''] of [
    [salary, 'other'],
    [salary, ''],
    [salary.slice(0, 30), '工资-phrase_2024'],
    ['not base64!', '工资-phrase_2024'],
  ]) {
    expect(() => decrypt(text, passPhrase)).toThrow('解密失败')
  }
})
