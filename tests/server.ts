import { spawn, type ChildProcess } from 'node:child_process'
import type { Page } from '@playwright/test'
import { phones, type Person } from './people'

/** Starts a server at a free address. It keeps its records in memory, and every login code is 1234. */
export function startServer(options: string[] = []): Promise<{ server: ChildProcess; address: string }> {
  const server = spawn(
    process.execPath,
    ['--import', 'tsx', 'server/main.ts', '--memory', '--port', '0', ...options],
    {
      env: { ...process.env, SMS_CODE: '1234' },
      stdio: ['ignore', 'pipe', 'inherit'],
    },
  )
  return new Promise((resolve, reject) => {
    server.once('exit', code => reject(new Error(`The server stopped with ${code}`)))
    server.stdout.on('data', (text: Buffer) => {
      const address = /http:\/\/[\d.:]+/.exec(String(text))?.[0]
      if (address) resolve({ server, address })
    })
  })
}

/** Logs a person in without the login screen: the session is stored on the page's device. */
export async function signIn(page: Page, address: string, person: Person): Promise<void> {
  const ask = (path: string, data?: object) =>
    page.request.fetch(`${address}/trans-api/${path}`, { method: data ? 'POST' : 'GET', data })
  await ask(`app/login/getPhoneCaptcha?checkingType=1&telPhone=${phones[person]}`)
  const reply = await ask('app/login', { checkingType: 0, phoneNumber: phones[person], code: '1234' })
  const { token, user, menus } = (await reply.json()) as Record<string, unknown>
  await page.goto(`${address}/icon.svg`)
  await page.evaluate(
    values =>
      Object.entries(values).forEach(([key, value]) => localStorage.setItem(key, JSON.stringify(value))),
    { token, USER_INFO: user, MENUS: menus, user_agree: true },
  )
}
