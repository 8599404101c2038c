import { cbc } from '@noble/ciphers/aes.js'
import { md5 } from '@noble/hashes/legacy.js'

/** Text encrypted with a pass phrase, in OpenSSL's salted format. */
export const isEncrypted = (value: unknown): value is string =>
  typeof value === 'string' && value.startsWith('U2FsdGVkX1')

/** The plain text, or the error 解密失败: a wrong or missing pass phrase, or a damaged text. */
export function decrypt(text: string, passPhrase: string): string {
  if (!text) return ''
  try {
    const bytes = Uint8Array.from(atob(text), character => character.charCodeAt(0))
    const secret = [...new TextEncoder().encode(passPhrase), ...bytes.subarray(8, 16)]
    // OpenSSL's derivation: each digest covers the one before it. Two make the key, the third the vector.
    const first = md5(Uint8Array.from(secret))
    const second = md5(Uint8Array.from([...first, ...secret]))
    const vector = md5(Uint8Array.from([...second, ...secret]))
    const plain = cbc(Uint8Array.from([...first, ...second]), vector).decrypt(bytes.subarray(16))
    const decoded = new TextDecoder('utf-8', { fatal: true }).decode(plain)
    if (passPhrase && decoded) return decoded
  } catch {
    // Whatever the cause, the user can only try another pass phrase.
  }
  throw new Error('解密失败')
}
