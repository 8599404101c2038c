/*
 * Tests the workbench: its message count, tiles, notifications, pictures and analysis, and how
 * they renew themselves. Most of the tests change something behind the page, by a call to the
 * server or a route, and then cause a refresh by switching tabs, by a visibility event or by a
 * pull. Where a number arrives with a later reply, the check polls until it fits.
 */
import type { Page } from '@playwright/test'
import { ask, expect, logIn, test } from './app'

const tab = (page: Page, name: string) => page.getByRole('navigation').getByRole('button', { name })
/**
 * A tab without digits counts as 0, because match then gives null and the fallback applies.
 */
const countUnread = async (page: Page) => Number((await tab(page, '消息').innerText()).match(/\d+/)?.[0] ?? 0)

const tapNotice = (page: Page, jumpPages: string) =>
  page.evaluate(jumpPages => {
    const detail = { title: '审批提醒', payload: { content: '您有一条新的审批', recordId: 1, jumpPages } }
    dispatchEvent(new CustomEvent('push-click', { detail }))
  }, jumpPages)

test('the workbench shows the number of new messages, and opens a tile that was just added', async ({
  app,
}) => {
  const [staff, manager] = [await app.as('林晓'), await app.as('周明')]
  await expect(manager.getByRole('button', { name: '审批' })).toHaveAttribute('aria-description', '待处理')
  const before = await countUnread(manager)
  await manager.route('**/carouselImageList?*', () => {}) // the line loses a reply
  await tab(manager, '我的').click()
  await tab(manager, '工作台').click()
  await ask(staff, 'POST datamanager/leave/application', {
    leaveTypeId: 1,
    startDate: '2026-03-02 上午',
    endDate: '2026-03-02 下午',
    calculatedDays: 1,
    reason: '家中有事',
    status: '1',
  })
  // Leaving the workbench and coming back makes it ask for the count again, even though the
  // request for the pictures is still open.
  await tab(manager, '我的').click()
  await tab(manager, '工作台').click()
  await expect.poll(() => countUnread(manager)).toBe(before + 1)

  await manager.getByRole('button', { name: '菜单设置' }).click()
  const entry = manager.locator('.row', { hasText: '证照外借' }).first()
  await entry.getByRole('button', { name: '添加' }).click()
  await expect(entry.getByRole('button', { name: '删除' })).toBeVisible()
  await manager.getByRole('switch').click()
  await manager.getByRole('button', { name: '返回' }).click()
  await manager.getByRole('button', { name: '证照外借' }).click()
  await expect(manager).toHaveURL(/licenseBorrow\/index$/)
  await manager.goBack()
  await expect(manager.getByRole('button', { name: '证照外借' })).toBeVisible()

  await ask(staff, 'POST datamanager/leave/application', { reason: '看牙医', status: '1' })
  await tab(manager, '消息').click()
  await expect.poll(() => countUnread(manager)).toBe(before + 2)
})

test('a tapped notification opens its screen, also after a new login', async ({ app }) => {
  const page = await app.as('林晓')
  await tapNotice(page, 'pages/askforleave/askforleave')
  await expect(page.getByRole('region', { name: '请假管理' })).toBeVisible()
  await page.goBack()

  await ask(page, 'POST logout')
  // The session has already ended, so the target of the notice has to outlast the login.
  await tapNotice(page, 'pages/message/parse?businessType=leaveApplication&relationCode=7')
  await logIn(page, '林晓')
  // The notice says businessType where the address says flowType. The values stay the same.
  await expect(page).toHaveURL(/message\/parse\?flowType=leaveApplication&relationCode=7$/)
  await page.goBack()
  await expect(page.getByRole('region', { name: '工作台' })).toBeVisible()
})

test('without a connection the workbench shows its last content', async ({ app }) => {
  const page = await app.as('林晓')
  await expect(page.getByText('公告')).toBeVisible()
  await page.context().setOffline(true)
  await tab(page, '工作台').click() // closes the advert
  // Tells the page that its visibility changed, which starts a refresh that must fail without a
  // connection.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(page.getByText('显示的是上次的内容')).toBeVisible()
  await expect(page.getByRole('button', { name: '请假' })).toBeVisible()
  await page.context().setOffline(false)
  // The notice has to go without a tap once the connection is back.
  await expect(page.getByText('显示的是上次的内容')).toBeHidden()
})

test('pictures that failed to load come with the next refresh', async ({ app }) => {
  const page = await app.as('林晓')
  const pictures = page.getByRole('region', { name: '功能' }).locator('img').or(page.locator('.banners img'))
  // The natural width is 0 for a picture that failed or hasn't loaded yet, so both kinds count as
  // missing.
  const missing = () =>
    pictures.evaluateAll(images => images.filter(image => !(image as HTMLImageElement).naturalWidth).length)
  await page.route('**/*.svg', route => route.abort())
  await page.reload()
  await expect(page.getByText('公告')).toBeVisible()
  await expect(pictures.first()).toBeHidden() // instead of the browser's sign for a broken picture
  await page.unroute('**/*.svg')
  // The page isn't reloaded here, so the pictures that failed must be requested again by the
  // refresh itself.
  await tab(page, '我的').click()
  await tab(page, '工作台').click()
  await expect(pictures.first()).toBeVisible()
  await expect.poll(missing).toBe(0)
})

test('the screen doesn’t scroll when another tab of the analysis opens', async ({ app }) => {
  const page = await app.as('赵磊')
  const analysis = page.getByRole('region', { name: '经营分析' })
  const credit = analysis.getByRole('tab', { name: '信用' })
  await analysis.getByRole('img').first().waitFor()
  // Brings the tab well into view beforehand. Otherwise the click could scroll to it, and that
  // would look like the fault being tested.
  await credit.evaluate(button => button.scrollIntoView({ block: 'center' }))
  // The position is measured from the edge of the visible area, so it changes when the page
  // scrolls and also when content above the tab grows.
  const top = async () => (await credit.boundingBox())!.y
  const before = await top()
  await credit.click()
  await expect(analysis.getByText('加载中')).toBeHidden()
  expect(await top()).toBe(before)
})

test('the customers’ credit levels show also if the server refuses the scores of the areas', async ({
  app,
}) => {
  const page = await app.as('赵磊')
  // The refusal stands in the body, while the HTTP status is 200. The app has to read the code to
  // notice it.
  const refusal = { code: 500, msg: '查询失败' }
  await page.route('**/getAvgGradeBySalesArea?*', route => route.fulfill({ json: refusal }))
  const analysis = page.getByRole('region', { name: '经营分析' })
  await analysis.getByRole('tab', { name: '信用' }).click()
  await expect(analysis.getByRole('img', { name: '粉剂客户信用等级分布' })).toBeVisible()
})

test('the deliveries on the workbench are up to date after a pull and when their tab is chosen again', async ({
  app,
}) => {
  const page = await app.as('赵磊')
  const analysis = page.getByRole('region', { name: '经营分析' })
  // The route reads this variable at each request, so a new value shows up only if the page really
  // asks again.
  let carNum = 1
  await page.route('**/getBusinessAnalysis?*', route =>
    route.fulfill({ json: { code: 200, data: { deliveringAmount: { buyCapacity: 30, carNum } } } }),
  )
  await analysis.getByRole('tab', { name: '昨日' }).click()
  await expect(analysis.getByText('1车')).toBeVisible()

  carNum = 2
  await analysis.getByRole('tab', { name: '信用' }).click()
  await analysis.getByRole('tab', { name: '发货' }).click()
  await expect(analysis.getByText('2车')).toBeVisible()

  carNum = 3
  // A pull starts at the top of the list; further down the same movement would just scroll.
  await page.evaluate(() => document.querySelector('.scroller')!.scrollTo(0, 0))
  const finger = await page.context().newCDPSession(page)
  // Without heights the list of touch points is empty, which is what the end of a touch needs.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...heights: number[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: heights.map(y => ({ x: 180, y })) })
  await touch('touchStart', 200)
  // The finger moves down in steps from 200 to 480, so the page sees a drag of 280 pixels and not
  // a single jump.
  for (const height of [240, 320, 400, 480]) await touch('touchMove', height)
  await touch('touchEnd')
  await expect(analysis.getByText('3车')).toBeVisible()
})
