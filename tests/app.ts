import { test as base, type Page } from '@playwright/test'
import { signIn, startServer, type Person } from './server'

export { expect } from '@playwright/test'

interface App {
  address: string
  /** A phone of their own for this person, logged in and on their home. */
  as: (person: Person) => Promise<Page>
}

/** Each test has a company of its own: a fresh server with the sample data. */
export const test = base.extend<{ app: App; serverOptions: string[] }>({
  serverOptions: [[], { option: true }],

  app: async ({ browser, serverOptions }, use) => {
    const { server, address } = await startServer(serverOptions)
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
