import { spawn, type ChildProcess } from 'node:child_process'
import { test as base, type Page } from '@playwright/test'
import { phones } from './people'

export { expect } from '@playwright/test'

interface App {
  address: string
  /** A phone of their own for this person, logged in and on their home. */
  as: (nickName: keyof typeof phones) => Promise<Page>
}

/** Each test has a company of its own: a fresh server with the sample data. */
export const test = base.extend<{ app: App; serverOptions: string[] }>({
  serverOptions: [[], { option: true }],

  app: async ({ browser, serverOptions }, use) => {
    const { server, address } = await startServer(serverOptions)
    const as: App['as'] = async nickName => {
      const context = await browser.newContext()
      const page = await context.newPage()
      const ask = (path: string, data?: object) =>
        context.request.fetch(`${address}/trans-api/${path}`, { method: data ? 'POST' : 'GET', data })
      await ask(`app/login/getPhoneCaptcha?checkingType=1&telPhone=${phones[nickName]}`)
      const reply = await ask('app/login', { checkingType: 0, phoneNumber: phones[nickName], code: '1234' })
      const { token, user, menus } = (await reply.json()) as Record<string, unknown>
      await page.goto(`${address}/icon.svg`)
      await page.evaluate(
        kept =>
          Object.entries(kept).forEach(([key, value]) => localStorage.setItem(key, JSON.stringify(value))),
        { token, USER_INFO: user, MENUS: menus, user_agree: true },
      )
      await page.goto(address)
      return page
    }
    await use({ address, as })
    await Promise.all(browser.contexts().map(context => context.close()))
    server.kill()
  },
})

function startServer(options: string[]): Promise<{ server: ChildProcess; address: string }> {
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
