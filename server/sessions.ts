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
  const session = token && sessions.find(each => each.token === token)
  return session ? users.get(session.userId) : undefined
})

export function startSession(user: User): string {
  const token = randomBytes(32).toString('base64url')
  sessions.add({ token, userId: user.id })
  return token
}

export function endSession(token: string): void {
  const session = sessions.find(each => each.token === token)
  if (session) sessions.remove(session.id)
}

/** The setting SMS_CODE is a code that holds for every number at any time. */
export const fixedCode = process.env.SMS_CODE
const codeHolds = 60_000
const sent = new Map<string, { code: string; until: number }>()

/** There is no SMS here: the code appears on this server's console. */
export function sendCode(phone: string): void {
  if ((sent.get(phone)?.until ?? 0) > Date.now()) refuse('验证码未过期,请勿频繁获取')
  const code = fixedCode ?? String(randomInt(10_000)).padStart(4, '0')
  sent.set(phone, { code, until: Date.now() + codeHolds })
  console.log(`验证码 ${phone}: ${code}`)
}

export function checkCode(phone: string, code: string): void {
  if (fixedCode && code === fixedCode) return
  const last = sent.get(phone)
  if (!last || last.until < Date.now()) refuse('验证码已过期，请重新获取')
  if (last.code !== code) refuse('验证码错误')
}
