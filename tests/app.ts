import { expect, test as base, type Locator, type Page } from '@playwright/test'
import { phones, type Person } from './people'
import { signIn, startServer } from './server'

export { expect }

interface App {
  address: string
  /** A phone of their own for this person, logged in and on their home. */
  as: (person: Person) => Promise<Page>
}

/** Each test has a company of its own: a fresh server with the sample data. */
export const test = base.extend<{ app: App }>({
  app: async ({ browser }, use) => {
    const { server, address } = await startServer()
    await use({
      address,
      async as(person) {
        const page = await (await browser.newContext()).newPage()
        await signIn(page, address, person)
        await page.goto(address)
        return page
      },
    })
    await Promise.all(browser.contexts().map(context => context.close()))
    server.kill()
  },
})

/** Asks the server as the person who is logged in on this phone. */
export async function ask(page: Page, request: string, body?: object) {
  const reply = await page.evaluate(
    async ({ request, body }) => {
      const [method, path] = request.split(' ')
      const authorization = `Bearer ${JSON.parse(localStorage.token)}`
      const headers = { authorization, 'content-type': 'application/json', 'x-whole-reply': '' }
      const reply = await fetch(`/trans-api/${path}`, { method, headers, body: JSON.stringify(body) })
      return reply.json()
    },
    { request, body },
  )
  expect(reply).toMatchObject({ code: 200 })
  return reply
}

/** Opens a screen by its address, with nothing beneath it and everything asked anew. */
export async function visit(page: Page, path: string): Promise<void> {
  const { origin } = new URL(page.url())
  await page.goto('about:blank') // ends what is still under way, a step back among it
  await page.goto(`${origin}/#/${path}`)
}

/** Taps the first button of exactly this name, or of one like it. */
export const tap = (within: Locator | Page, name: string | RegExp) =>
  within
    .getByRole('button', { name, exact: typeof name === 'string' })
    .and(within.locator(':not([inert] *)')) // a screen that was left may still be sliding
    .first()
    .click()

/** What an approver writes into which field of a card; a choice is only tapped. */
export type Written = Record<string, string>
export async function write(card: Locator, written: Written): Promise<void> {
  for (const [field, text] of Object.entries(written)) {
    if (text) await card.getByRole('textbox', { name: field }).fill(text)
    else await tap(card, field)
  }
}

/** Fills in the login screen. */
export async function logIn(page: Page, person: Person): Promise<void> {
  await page.getByRole('checkbox').check()
  await page.getByPlaceholder('请输入手机号').fill(phones[person])
  await page.getByRole('button', { name: '获取验证码' }).click()
  await page.getByLabel('验证码', { exact: true }).fill('1234')
}

/** Opens what a card of a list offers at its side. */
export async function swipe(page: Page, article: Locator) {
  await article.hover({ trial: true }) // until it stands still, with nothing before it
  const { x, y, width } = (await article.boundingBox())!
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...at: number[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: at.map(left => ({ x: left, y: y + 20 })) })
  await touch('touchStart', x + width - 40)
  for (const way of [60, 100, 160, 220]) await touch('touchMove', x + width - way)
  await touch('touchEnd')
}
