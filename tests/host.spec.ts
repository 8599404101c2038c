/*
 * Drives the built app in a browser to check what surrounds the single screens: navigation, files
 * loaded on demand, questions before leaving and restarts. Each test gets a signed-in page from
 * app.as and opens a screen by its hash path. Failures are staged by routes or the offline switch,
 * which must be in place before the tap that triggers the request. The tests then look at what a
 * user would see, so the texts and labels of the app are part of what they check.
 */
import { pages } from '../src/pages'
import { expect, tap, test, visit } from './app'

test('every registered screen opens from the address bar', async ({ app }) => {
  const page = await app.as('林晓')
  const [, ...paths] = Object.keys(pages) // the app starts on the first screen
  const errors: string[] = []
  let path = ''
  // The page announces each path through console.info before it opens it, so an error that arrives
  // here carries the path of the screen opened last. The messages are collected rather than
  // thrown, so one run reports several broken screens.
  page.on('pageerror', error => errors.push(`${path}: ${error.message}`))
  page.on('console', message => {
    if (message.type() === 'info') path = message.text()
    if (message.type() === 'error') errors.push(`${path}: ${message.text()}`)
  })
  await page.locator('.screen').waitFor()
  await page.evaluate(async paths => {
    // Checks once per frame and has no limit of its own. A screen that never appears ends in the
    // timeout of the whole test.
    const waitFor = async (test: () => boolean) => {
      while (!test()) await new Promise(requestAnimationFrame)
    }
    const countScreens = () => document.querySelectorAll('.screen').length
    // Eight screens are opened on top of each other before the test goes back: this takes half the time.
    for (let start = 0; start < paths.length; start += 8) {
      const stack = paths.slice(start, start + 8)
      for (const [index, path] of stack.entries()) {
        console.info(path)
        location.hash = `/${path}`
        // The first screen stays below the stack, so after the path at index 0 two screens must
        // exist, and after index 7 nine. Going on before the .late element is gone would pile the
        // next screen on an unfinished one.
        await waitFor(() => countScreens() === index + 2 && !document.querySelector('.late'))
      }
      // Each hash change added one history entry, so one jump over the whole stack returns to the
      // first screen. The last stack can be shorter than eight, hence its length and not a fixed
      // number.
      history.go(-stack.length)
      await waitFor(() => countScreens() === 1)
    }
  }, paths)
  // An empty error list would also come from a loop that opened nothing. The last announced path
  // shows that the loop got to its end.
  expect(path).toBe(paths.at(-1))
  expect(errors).toEqual([])
})

test('a web page closes with one tap, also after links in it were followed', async ({ app }) => {
  const page = await app.as('林晓')
  // The random target makes every followed link a new address, so each click adds a history entry
  // inside the iframe.
  await page.route('http://pages.example/**', route =>
    route.fulfill({ contentType: 'text/html', body: `<a href="/${Math.random()}">next</a>` }),
  )
  await page.goto(`${app.address}/#/pages/user/index`)
  await page.goto(`${app.address}/#/pages/webview/index?src=http%3A%2F%2Fpages.example%2F`)
  const link = page.frameLocator('iframe').getByText('next')
  await link.click()
  await link.click()
  // The two clicks left two entries above the one that opened the web page. A single step back in
  // the history would only turn back the iframe, yet one tap must remove it.
  await page.getByRole('button', { name: '返回' }).click()
  await expect(page.locator('iframe')).toHaveCount(0)
  await page.getByRole('button', { name: '消息' }).click()
  await expect(page).toHaveURL(/message\/message/)
})

test('a part of the app that failed to load loads at the next try', async ({ app }) => {
  const page = await app.as('林晓')
  await visit(page, 'pages/officiualbsiness/add-official-travel')
  const start = page.getByRole('button', { name: /^开始时间/ })
  await expect(start).toBeVisible()
  // The form is already visible, so only what the tap loads on demand is missing. The second tap
  // on the same button must request it again instead of reusing the failed attempt.
  await page.context().setOffline(true)
  await start.click()
  await expect(page.getByText('加载失败，请检查网络后重试')).toBeVisible()
  await page.context().setOffline(false)
  await start.click()
  const days = page.getByRole('listbox', { name: '日期' }).getByRole('option')
  // The height is a computed style, so options that are merely present but laid out differently
  // don't pass.
  await expect(days.first()).toHaveCSS('height', '44px')

  await page.route('**/ScreenDialog*', route => route.abort())
  await visit(page, 'pages/user/index')
  await tap(page, '退出')
  await expect(page.getByText('加载失败，请检查网络后重试')).toBeVisible()
  await page.unroute('**/ScreenDialog*')
  await tap(page, '退出')
  await expect(page.getByRole('dialog')).toBeVisible()
})

test('the app asks before it leaves a form whose save still waits for a file', async ({ app }) => {
  const page = await app.as('林晓')
  await visit(page, 'pages/licenseBorrow/add')
  await page.route('**/upload*/**', () => {}) // never answered
  await page.getByLabel('事由').fill('参加设备采购投标')
  await page.getByLabel('证照类别').fill('营业执照副本')
  await page.getByLabel('借用期限').fill('3')
  await page.getByPlaceholder('请详细描述使用内容和用途').fill('投标文件')
  // The wait starts before the tap, because a chooser that opened earlier than the wait would be
  // missed.
  const chooser = page.waitForEvent('filechooser')
  await tap(page, '上传附件')
  await (
    await chooser
  ).setFiles({ name: '招标公告.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') })
  await tap(page, '暂存')
  const waiting = page.getByText('正在上传文件')
  await expect(waiting).toBeVisible()
  await tap(page, '返回')
  // Cancelling must keep both the form and its pending save. The next tap on 返回 therefore has to
  // ask again.
  await tap(page.getByRole('dialog'), '取消')
  await expect(waiting).toBeVisible()
  await tap(page, '返回')
  await tap(page.getByRole('dialog'), '确定')
  await expect(page.getByRole('region', { name: '工作台' })).toBeVisible()
  await expect(waiting).toBeHidden()
})

test('while a file is uploaded, a panel over the form closes without a question', async ({ app }) => {
  const page = await app.as('林晓')
  await visit(page, 'pages/askforleave/leave-apply')
  await page.route('**/common/upload', () => {}) // never answered
  const chooser = page.waitForEvent('filechooser')
  await tap(page, '选择附件')
  await (
    await chooser
  ).setFiles({ name: '病历.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') })
  // The upload is still pending while this panel opens and closes. The question belongs to leaving
  // the form, which the last tap checks.
  await tap(page, /请假类型/)
  await tap(page, '关闭')
  await expect(page.getByRole('dialog', { name: '请假类型' })).toBeHidden()
  await tap(page, '返回')
  await expect(page.getByText('离开将中断上传')).toBeVisible()
})

test('after a new release an open app restarts and keeps the texts of its form', async ({ app }) => {
  const page = await app.as('林晓')
  await visit(page, 'pages/officiualbsiness/add-official-travel')
  const reason = page.getByRole('textbox').first()
  await reason.fill('参加行业展会')
  // The server has replaced the files of the running app by new ones.
  let hasRestarted = false
  // Until the restart the assets are answered with 404, as if deleted. Afterwards they must come
  // through, or the restarted app couldn't load either.
  await page.route('**/assets/*', route => (hasRestarted ? route.continue() : route.fulfill({ status: 404 })))
  await page.route(`${app.address}/`, async route => {
    hasRestarted ||= route.request().isNavigationRequest() // a question of the old app may come after it
    if (hasRestarted) return route.continue()
    const body = await (await route.fetch()).text()
    // The start page now names another index script than the running app uses, which is how a new
    // release looks from outside.
    await route.fulfill({ body: body.replace(/index-[\w-]+\.js/, 'index-new.js') })
  })
  // Waiting must begin before the click, since the click itself leads to the reload.
  const load = page.waitForEvent('load')
  await page.getByRole('button', { name: /^开始时间/ }).click()
  await load
  await expect(reason).toHaveValue('参加行业展会')
  await page.getByRole('button', { name: /^开始时间/ }).click()
  await expect(page.getByRole('listbox', { name: '日期' })).toBeVisible()
})
