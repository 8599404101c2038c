import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Browser, type Page } from '@playwright/test'
import { build, preview } from 'vite'
import { findChromium } from '../tests/chromium'
import { signIn, startServer } from '../tests/server'
import { screenWeights } from './weights'

/** Measures the built app as a phone of three years would run it, and prints each figure beside its budget. */

const lines: string[] = []
function note(what: string, measured: number, budget: number, unit: 'KB' | 'ms'): void {
  const verdict = measured <= budget ? 'met   ' : 'MISSED'
  lines.push(
    `${verdict} ${measured.toFixed(0).padStart(5)} ${unit} of ${budget.toFixed(0).padStart(4)}  ${what}`,
  )
}

/** A phone with an empty cache and a processor slowed fourfold. */
async function phone(browser: Browser): Promise<{ page: Page; received: () => number }> {
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    isMobile: true,
    hasTouch: true,
  })
  // Functions sent to the page were compiled with this helper around their names.
  await context.addInitScript('globalThis.__name = given => given')
  context.setDefaultTimeout(15_000)
  const page = await context.newPage()
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await session.send('Network.enable')
  let bytes = 0
  session.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength))
  return { page, received: () => bytes / 1024 }
}

/**
 * The time from a tap to the first picture that shows its effect: an element of this selector, and so many of
 * them. The page takes both times itself, so that the way to it doesn't count.
 */
async function fromTap(page: Page, target: string, selector: string, count = 1): Promise<number> {
  return page.evaluate(
    ([target, selector, count]) =>
      new Promise<number>((resolve, reject) => {
        setTimeout(() => reject(new Error(`${selector} never came`)), 10_000)
        const shown = () =>
          [...document.querySelectorAll<HTMLElement>(selector)].filter(each => each.getClientRects().length)
            .length
        const from = performance.now()
        document.querySelector<HTMLElement>(target)!.click()
        const look = () =>
          shown() >= count ? resolve(performance.now() - from) : requestAnimationFrame(look)
        requestAnimationFrame(look)
      }),
    [target, selector, count] as const,
  )
}

/** From reaching the end of a list to its next rows. */
const nextPage = (page: Page, rows: number) =>
  page.evaluate(
    rows =>
      new Promise<number>((resolve, reject) => {
        setTimeout(() => reject(new Error(`No rows after the first ${rows}`)), 10_000)
        const articles = document.getElementsByTagName('article')
        const scroller = [...document.querySelectorAll('.scroller')].at(-1)! // of the newest screen
        const from = performance.now()
        scroller.scrollTop = scroller.scrollHeight
        const look = () =>
          articles.length > rows ? resolve(performance.now() - from) : requestAnimationFrame(look)
        requestAnimationFrame(look)
      }),
    rows,
  )

const median = (times: number[]) => times.sort((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0

async function openFromTile(page: Page, address: string, tile: string, selector: string): Promise<number> {
  await page.goto(address)
  await page.waitForTimeout(3000) // the workbench has finished its start
  const button = page.locator('.tile', { hasText: tile }).first()
  const openings: number[] = []
  for (let time = 0; time < 16; time++) {
    await button.evaluate(found => found.classList.add('measured'))
    openings.push(await fromTap(page, '.measured', selector))
    await page.goBack()
    await page.waitForTimeout(300)
  }
  return median(openings.slice(1))
}

async function measureApp(browser: Browser, address: string): Promise<void> {
  const login = await phone(browser)
  await login.page.goto(address)
  await login.page.getByPlaceholder('请输入手机号').waitFor()
  await login.page.waitForLoadState('networkidle')
  note('login screen, everything over the wire', login.received(), 75, 'KB')

  // The first list and the first form bring what all others are made of.
  const first = ['src/pages/licenseBorrow/index.vue', 'src/pages/licenseBorrow/add.vue']
  const list = screenWeights().find(({ path }) => path === first[0])
  note('the first list, with what all lists share', list?.size ?? Infinity, 50, 'KB')
  const [heaviest] = screenWeights(first)
  note(`heaviest further screen, ${heaviest?.path}`, heaviest?.size ?? 0, 30, 'KB')

  const { page } = await phone(browser)
  await signIn(page, address, '林晓')
  const starts: number[] = []
  for (let time = 0; time < 5; time++) {
    await page.goto(`${address}/icon.svg`)
    await page.goto(address)
    await page.locator('.tile').first().waitFor({ state: 'attached' })
    starts.push(await page.evaluate(() => performance.now()))
  }
  note('stored session to the first tile', median(starts), 1000, 'ms')

  await signIn(page, address, '林晓')
  note('a list opens to its first row', await openFromTile(page, address, '请假', 'article'), 80, 'ms')
  await signIn(page, address, '周明')
  const toDo = await openFromTile(page, address, '审批', 'article footer')
  note('200 waiting tasks open to their first card', toDo, 300, 'ms')
}

/** The shared parts are measured on their own page, where they hold thousands of records. */
async function measureParts(browser: Browser): Promise<void> {
  const outDir = mkdtempSync(join(tmpdir(), 'parts-'))
  await build({
    logLevel: 'error',
    build: {
      outDir,
      manifest: false,
      chunkSizeWarningLimit: 1000,
      rollupOptions: { input: 'dev/index.html' },
    },
  })
  const site = await preview({ build: { outDir }, preview: { port: 0, host: '127.0.0.1' } })
  const address = `${site.resolvedUrls!.local[0]}dev/index.html`
  const { page } = await phone(browser)

  await page.goto(`${address}#/parts/RecordPicker`)
  const many = page.getByRole('button', { name: '一万份合同' })
  await many.evaluate(button => button.classList.add('many'))
  const openings: number[] = []
  for (let time = 0; time < 6; time++) {
    openings.push(await fromTap(page, '.many', '[role=option]'))
    await page.getByRole('button', { name: '关闭' }).click()
    await page.locator('[role=option]').first().waitFor({ state: 'detached' })
  }
  note('picker over 10,000 records opens', median(openings.slice(1)), 100, 'ms')

  await page.goto(`${address}#/parts/RecordList`)
  const pages: number[] = []
  for (let rows = 20; rows <= 2000; rows += 20) {
    await page
      .locator('article')
      .nth(rows - 1)
      .waitFor({ state: 'attached' })
    pages.push(await nextPage(page, rows))
  }
  const early = median(pages.slice(5, 25))
  const late = median(pages.slice(-20))
  note(
    `one more page after 2,000 rows; after 200 it took ${early.toFixed(0)} ms`,
    late,
    early * 1.5 + 8,
    'ms',
  )

  await site.close()
  rmSync(outDir, { recursive: true })
}

await build({ logLevel: 'error' })
const browser = await chromium.launch({ executablePath: findChromium() })
const { server, address } = await startServer(['--tasks', '200'])
await measureApp(browser, address).finally(() => server.kill())
await measureParts(browser)
await browser.close()
console.log(lines.join('\n'))
