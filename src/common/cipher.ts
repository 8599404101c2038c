import { cbc } from '@noble/ciphers/aes.js'
import { md5 } from '@noble/hashes/legacy.js'

/** Whether a text was encrypted with a pass phrase, in OpenSSL's salted format. */
export const isEncrypted = (value: unknown): value is string =>
  typeof value === 'string' && value.startsWith('U2FsdGVkX1')

/** Answers the plain text. A wrong or missing pass phrase, or a damaged text, throws the error 解密失败. */
export function decrypt(text: string, passPhrase: string): string {
  if (!text) return ''
  try {
    const bytes = Uint8Array.from(atob(text), character => character.charCodeAt(0))
    const secret = [...new TextEncoder().encode(passPhrase), ...bytes.subarray(8, 16)]
    // OpenSSL makes the key from two digests and the vector from a third. Each digest includes the one before it.
    const first = md5(Uint8Array.from(secret))
    const second = md5(Uint8Array.from([...first, ...secret]))
    const vector = md5(Uint8Array.from([...second, ...secret]))
    const plain = cbc(Uint8Array.from([...first, ...second]), vector).decrypt(bytes.subarray(16))
    const decoded = new TextDecoder('utf-8', { fatal: true }).decode(plain)
    if (passPhrase && decoded) return decoded
  } catch {
    // Every failure ends in the same error: the user can only try another pass phrase.
  }
  throw new Error('解密失败')
}
