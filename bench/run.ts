import { spawnSync } from 'node:child_process'
import { chromium, type Browser, type Page } from '@playwright/test'
import { findChromium } from '../tests/chromium'
import { startServer, signIn } from '../tests/server'
import { screenWeights } from './weights'

/** Measures the built app as a phone of three years would run it, and prints each figure beside its budget. */

interface Result {
  what: string
  measured: number
  budget: number
  unit: 'KB' | 'ms'
}

const results: Result[] = []
const note = (what: string, measured: number, budget: number, unit: Result['unit']) =>
  results.push({ what, measured, budget, unit })

/** A phone with an empty cache and a processor slowed fourfold. */
async function phone(browser: Browser): Promise<{ page: Page; received: () => number }> {
  const context = await browser.newContext({
    viewport: { width: 375, height: 812 },
    isMobile: true,
    hasTouch: true,
  })
  const page = await context.newPage()
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await session.send('Network.enable')
  let bytes = 0
  session.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength))
  return { page, received: () => bytes / 1024 }
}

/** From an action to the moment when its effect can be seen. */
async function time(page: Page, selector: string, action: () => Promise<unknown>): Promise<number> {
  const from = await page.evaluate(() => performance.now())
  const seen = page.waitForFunction(
    wanted => {
      const found = [...document.querySelectorAll(wanted)].some(each => (each as HTMLElement).offsetParent)
      return found && performance.now()
    },
    selector,
    { polling: 'raf' },
  )
  await action()
  return Number(await (await seen).jsonValue()) - from
}

spawnSync('npx', ['vite', 'build', '--logLevel', 'warn'], { stdio: 'inherit' })
const browser = await chromium.launch({ executablePath: findChromium() })
const { server, address } = await startServer(['--tasks', '200'])

{
  const { page, received } = await phone(browser)
  await page.goto(address)
  await page.getByPlaceholder('请输入手机号').waitFor()
  await page.waitForLoadState('networkidle')
  note('login screen, everything over the wire', received(), 100, 'KB')
}

const heaviest = screenWeights()[0]!
note(`heaviest further screen: ${heaviest.path}`, heaviest.size, 30, 'KB')

{
  const { page } = await phone(browser)
  await signIn(page, address, '周明')
  note('stored session to the first tile', await time(page, '.tile', () => page.goto(address)), 1000, 'ms')
  await page.waitForLoadState('networkidle')
  const openTasks = () => page.evaluate(() => void (location.hash = '#/pages/process/process'))
  note('200 waiting tasks to the first cards', await time(page, 'article footer', openTasks), 300, 'ms')
}

await browser.close()
server.kill()

for (const { what, measured, budget, unit } of results) {
  const verdict = measured <= budget ? 'met   ' : 'MISSED'
  console.log(
    `${verdict} ${measured.toFixed(0).padStart(5)} ${unit} of ${String(budget).padStart(4)}  ${what}`,
  )
}
