import { expect, test as base, type Locator, type Page } from '@playwright/test'
import { phones, type Person } from './people'
import { signIn, startServer } from './server'

export { expect }

interface App {
  address: string
  /** Opens a new phone on which this person is logged in and sees the home screen. */
  as: (person: Person) => Promise<Page>
}

/** Starts a new server with the sample data for each test. */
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

/** Sends a request such as "GET some/path" as the person who is logged in on this phone. */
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

/** Starts the app anew with the screen of this address. */
export async function visit(page: Page, path: string): Promise<void> {
  const { origin } = new URL(page.url())
  await page.goto('about:blank') // stops requests and animations that are still running
  await page.goto(`${origin}/#/${path}`)
}

/** Taps the first button of this name. A pattern matches a part of the name. */
export const tap = (area: Locator | Page, name: string | RegExp) =>
  area
    .getByRole('button', { name, exact: typeof name === 'string' })
    .and(area.locator(':not([inert] *)')) // the screen before may still be sliding away
    .first()
    .click()

/**
 * What an approver writes, by the names of the fields. An empty text means a choice, which is only tapped.
 */
export type Opinion = Record<string, string>
export async function writeOpinion(card: Locator, opinion: Opinion): Promise<void> {
  for (const [field, text] of Object.entries(opinion)) {
    if (text) await card.getByRole('textbox', { name: field }).fill(text)
    else await tap(card, field)
  }
}

/**
 * Opens a tile of the workbench. Without a `tab` the tile is added to the workbench first if it isn't there.
 */
export async function openTile(page: Page, name: string, tab?: string): Promise<void> {
  await expect(page.getByRole('button', { name: '菜单设置' })).toBeVisible()
  const tile = page.getByRole('button', { name, exact: true })
  if (tab) await page.getByRole('tab', { name: tab }).click()
  else if (!(await tile.isVisible())) {
    await tap(page, '菜单设置')
    const row = page.locator('.row', { hasText: name }).first()
    await tap(row, '添加')
    await expect(row).toContainText('删除')
    await page.getByRole('switch').click() // shows the tiles of all tabs together
    await tap(page, '返回')
  }
  await tile.click()
}

/** Fills in the login screen. */
export async function logIn(page: Page, person: Person): Promise<void> {
  await page.getByRole('checkbox').check()
  await page.getByPlaceholder('请输入手机号').fill(phones[person])
  await page.getByRole('button', { name: '获取验证码' }).click()
  await page.getByLabel('验证码', { exact: true }).fill('1234')
}

/** Swipes a card to the left, which shows its buttons. */
export async function swipe(page: Page, card: Locator) {
  await card.hover({ trial: true }) // waits until the card stands still and nothing covers it
  const { x, y, width } = (await card.boundingBox())!
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...positions: number[]) =>
    finger.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: positions.map(left => ({ x: left, y: y + 20 })),
    })
  await touch('touchStart', x + width - 40)
  for (const distance of [60, 100, 160, 220]) await touch('touchMove', x + width - distance)
  await touch('touchEnd')
}
