import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Browser, type Page } from '@playwright/test'
import { build, preview } from 'vite'
import { findChromium } from '../tests/chromium'
import { signIn, startServer } from '../tests/server'
import { screenWeights } from './weights'

// Measures the built app on a slow processor, and prints each result with its budget.

const results: string[] = []
function addResult(name: string, measured: number, budget: number, unit: 'KB' | 'ms'): void {
  const verdict = measured <= budget ? 'met   ' : 'MISSED'
  results.push(
    `${verdict} ${measured.toFixed(0).padStart(5)} ${unit} of ${budget.toFixed(0).padStart(4)}  ${name}`,
  )
}

/**
 * Opens a phone with an empty cache and a processor that is slowed fourfold. `received` counts the loaded KB, `worked`
 * the milliseconds that the page has kept the processor busy, whatever else this machine does.
 */
async function openPhone(browser: Browser) {
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    isMobile: true,
    hasTouch: true,
  })
  // The compiler puts this helper into functions that run in the page.
  await context.addInitScript('globalThis.__name = value => value')
  context.setDefaultTimeout(15_000)
  const page = await context.newPage()
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await session.send('Network.enable')
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  async function worked(): Promise<number> {
    const { metrics } = await session.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000
  }
  let bytes = 0
  session.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength))
  return { page, received: () => bytes / 1024, worked }
}

/**
 * The time from a tap until so many elements of the selector show. The page itself measures it, without the
 * time that the test's own messages take.
 */
async function timeFromTap(page: Page, target: string, selector: string, count = 1): Promise<number> {
  return page.evaluate(
    ([target, selector, count]) =>
      new Promise<number>((resolve, reject) => {
        setTimeout(() => reject(new Error(`${selector} never came`)), 10_000)
        const countVisible = () =>
          [...document.querySelectorAll<HTMLElement>(selector)].filter(
            element => element.getClientRects().length,
          ).length
        const start = performance.now()
        document.querySelector<HTMLElement>(target)!.click()
        const check = () =>
          countVisible() >= count ? resolve(performance.now() - start) : requestAnimationFrame(check)
        requestAnimationFrame(check)
      }),
    [target, selector, count] as const,
  )
}

/** Scrolls to the end of a list, and waits until its next rows show. */
const nextPage = (page: Page, rows: number) =>
  page.evaluate(
    rows =>
      new Promise<void>((resolve, reject) => {
        setTimeout(() => reject(new Error(`No rows after the first ${rows}`)), 10_000)
        const articles = document.getElementsByTagName('article')
        const scroller = [...document.querySelectorAll('.scroller')].at(-1)! // that of the top screen
        scroller.scrollTop = scroller.scrollHeight
        const check = () => requestAnimationFrame(() => (articles.length > rows ? resolve() : check()))
        check()
      }),
    rows,
  )

const median = (times: number[]) => times.sort((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0

/** The median time from the tap on a tile until its screen shows the selector. */
async function timeFromTile(page: Page, address: string, tile: string, selector: string): Promise<number> {
  await page.goto(address)
  await page.waitForTimeout(3000) // until the workbench has loaded everything
  const button = page.locator('.tile', { hasText: tile }).first()
  const times: number[] = []
  for (let count = 0; count < 16; count++) {
    await button.evaluate(element => element.classList.add('measured'))
    times.push(await timeFromTap(page, '.measured', selector))
    await page.goBack()
    await page.waitForTimeout(300)
  }
  return median(times.slice(1))
}

async function measureApp(browser: Browser, address: string): Promise<void> {
  const login = await openPhone(browser)
  await login.page.goto(address)
  await login.page.getByPlaceholder('请输入手机号').waitFor()
  await login.page.waitForLoadState('networkidle')
  addResult('login screen, everything over the wire', login.received(), 75, 'KB')

  // The first list and the first form load the parts that all later screens share.
  const firstScreens = ['src/pages/licenseBorrow/index.vue', 'src/pages/licenseBorrow/add.vue']
  const list = screenWeights().find(({ path }) => path === firstScreens[0])
  addResult('the first list, with what all lists share', list?.size ?? Infinity, 50, 'KB')
  const [heaviest] = screenWeights(firstScreens)
  addResult(`heaviest further screen, ${heaviest?.path}`, heaviest?.size ?? 0, 30, 'KB')

  const { page } = await openPhone(browser)
  await signIn(page, address, '林晓')
  const starts: number[] = []
  for (let count = 0; count < 5; count++) {
    await page.goto(`${address}/icon.svg`)
    await page.goto(address)
    await page.locator('.tile').first().waitFor({ state: 'attached' })
    starts.push(await page.evaluate(() => performance.now()))
  }
  addResult('stored session to the first tile', median(starts), 1000, 'ms')

  await signIn(page, address, '林晓')
  addResult('a list opens to its first row', await timeFromTile(page, address, '请假', 'article'), 100, 'ms')
  await signIn(page, address, '周明')
  const toDoTime = await timeFromTile(page, address, '审批', 'article footer')
  addResult('200 waiting tasks open to their first card', toDoTime, 300, 'ms')
}

/** Opens a list of so many rows. The answered function adds a page, and tells the work for it. */
async function openList(browser: Browser, address: string, rows: number): Promise<() => Promise<number>> {
  const { page, worked } = await openPhone(browser)
  await page.goto(`${address}#/parts/RecordList`)
  let count = 20
  async function addPage(): Promise<number> {
    await page
      .locator('article')
      .nth(count - 1)
      .waitFor({ state: 'attached' })
    const before = await worked()
    await nextPage(page, count)
    count += 20
    return (await worked()) - before
  }
  while (count < rows) await addPage()
  return addPage
}

/** Measures shared parts with thousands of records, on the page of parts. */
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
  const { page } = await openPhone(browser)

  await page.goto(`${address}#/parts/RecordPicker`)
  const pickerButton = page.getByRole('button', { name: '一万份合同' })
  await pickerButton.evaluate(button => button.classList.add('many'))
  const openings: number[] = []
  for (let count = 0; count < 6; count++) {
    openings.push(await timeFromTap(page, '.many', '[role=option]'))
    await page.getByRole('button', { name: '关闭' }).click()
    await page.locator('[role=option]').first().waitFor({ state: 'detached' })
  }
  addResult('picker over 10,000 records opens', median(openings.slice(1)), 100, 'ms')

  // Both lists grow in turns, so that whatever slows this machine for a moment slows both.
  const addToShort = await openList(browser, address, 200)
  const addToLong = await openList(browser, address, 2000)
  const work = { short: [] as number[], long: [] as number[] }
  for (let count = 0; count < 20; count++) {
    work.short.push(await addToShort())
    work.long.push(await addToLong())
  }
  // Disturbances only add to the work, so the least of all is the truest.
  addResult(
    'work for one more page after 2,000 rows, at most 2.5 times that after 200',
    Math.min(...work.long),
    2.5 * Math.min(...work.short),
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
console.log(results.join('\n'))
