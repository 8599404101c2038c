/*
 * Ties a random token to a user's id in the `sessions` table, and the callback given to
 * `authenticateWith` turns a token back into its user. Login codes live apart, in a map in memory,
 * so a restart forgets them. Checking a code starts no session by itself.
 */
import { randomBytes, randomInt } from 'node:crypto'
import { authenticateWith, refuse } from './http'
import { users, type User } from './people'
import { table, type Row } from './store'

interface Session extends Row {
  token: string
  userId: number
}

const sessions = table<Session>('sessions')

authenticateWith(token => {
  const session = token && sessions.find(entry => entry.token === token)
  return session ? users.get(session.userId) : undefined
})

export function startSession(user: User): string {
  const token = randomBytes(32).toString('base64url')
  sessions.add({ token, userId: user.id })
  return token
}

export function endSession(token: string): void {
  const session = sessions.find(entry => entry.token === token)
  if (session) sessions.remove(session.id)
}

/** The setting SMS_CODE: a code that every phone number can log in with at any time. */
export const fixedCode = process.env.SMS_CODE
const codeLifetime = 60_000
const sentCodes = new Map<string, { code: string; until: number }>()

/** Prints the code in the terminal: this server sends no SMS. */
export function sendCode(phone: string): void {
  // A code's expiry also limits resending: a second request after 30 seconds is refused, one after
  // 61 seconds replaces the code.
  if ((sentCodes.get(phone)?.until ?? 0) > Date.now()) refuse('验证码未过期,请勿频繁获取')
  // Padding keeps four digits: 42 becomes "0042".
  const code = fixedCode ?? String(randomInt(10_000)).padStart(4, '0')
  sentCodes.set(phone, { code, until: Date.now() + codeLifetime })
  console.log(`验证码 ${phone}: ${code}`)
}

export function checkCode(phone: string, code: string): void {
  if (fixedCode && code === fixedCode) return
  const sent = sentCodes.get(phone)
  // A phone without any code gets the same answer as one whose code has expired.
  if (!sent || sent.until < Date.now()) refuse('验证码已过期，请重新获取')
  if (sent.code !== code) refuse('验证码错误')
}
