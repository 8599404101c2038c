import type { Page } from '@playwright/test'
import { ask, expect, logIn, tap, test, visit } from './app'

const row = (page: Page, name: string) => page.locator('article:visible').filter({ hasText: name })
const reason = (page: Page) => page.getByRole('textbox', { name: '事由' }).first()

/** The server gets the next request of this kind, but its reply is lost on the way. */
async function loseReply(page: Page, path: RegExp, method = 'POST') {
  let isLost = false
  await page.route(path, async route => {
    if (isLost || route.request().method() !== method) return route.fallback()
    isLost = true
    await route.fetch()
    await route.abort()
  })
}

async function writeBorrowing(page: Page, about: string) {
  await visit(page, 'pages/licenseBorrow/add')
  await fillBorrowing(page, about)
}
async function fillBorrowing(page: Page, about: string) {
  await reason(page).fill(about)
  await page.getByLabel('证照类别').fill('营业执照副本')
  await page.getByLabel('借用期限').fill('3')
  await page.getByPlaceholder('请详细描述使用内容和用途').fill('投标现场核验')
}

test('a lost reply doubles nothing, and takes no older record for the new one', async ({ app }) => {
  const page = await app.as('林晓')
  // Phones may be an hour fast: no clock tells what came first.
  await page.clock.setSystemTime(Date.now() + 3_600_000)
  for (const count of [1, 2]) {
    await writeBorrowing(page, '参加投标')
    await loseReply(page, /license-borrow/)
    await tap(page, '提交申请')
    await expect(page.getByText('系统繁忙')).toBeVisible()
    await expect(page.getByText('系统繁忙')).toBeHidden()
    if (count === 2) await page.reload()
    else await tap(page, '提交申请')
    await expect(page.getByText(count === 2 ? '上次提交的内容已经保存' : '提交成功')).toBeVisible()
    await visit(page, 'pages/licenseBorrow/index')
    await expect(row(page, '参加投标')).toHaveCount(count)
    for (const each of await row(page, '参加投标').all()) await expect(each).toContainText('待周明审核')
  }
})

test('a save goes out at once, however long the user’s list takes', async ({ app }) => {
  const page = await app.as('林晓')
  await page.route(/license-borrow\/list/, () => {}) // no reply ever comes
  await writeBorrowing(page, '银行开户')
  const sent = page.waitForRequest(/license-borrow\/submit/, { timeout: 2000 })
  await tap(page, '提交申请')
  await sent
  await expect(page.getByText('提交成功')).toBeVisible()
})

test('whoever leaves while a file is on its way saves nothing without it', async ({ app }) => {
  const page = await app.as('林晓')
  await page.route(/common\/.*upload/i, () => {}) // no end in sight
  await visit(page, 'pages/licenseBorrow/index')
  await tap(page, '新增')
  await fillBorrowing(page, '参加投标')
  const chooser = page.waitForEvent('filechooser')
  await tap(page, '选择附件')
  await (
    await chooser
  ).setFiles({ name: '招标书.pdf', mimeType: 'application/pdf', buffer: Buffer.from('书') })
  await tap(page, '提交申请')
  await expect(page.getByText('正在上传文件')).toBeVisible()
  await page.goBack()
  await tap(page, '确定')
  await expect(page.getByText('离开将中断上传')).toBeHidden()
  await page.waitForLoadState('networkidle')
  await page.reload()
  await expect(page.locator('article').first()).toBeVisible()
  await expect(row(page, '参加投标')).toHaveCount(0)
})

test('a claim that saves itself is one record, and what is typed later belongs to it', async ({ app }) => {
  const page = await app.as('林晓')
  const title = page.getByRole('textbox', { name: '报销事由' })
  await page.clock.install()
  await visit(page, 'pages/mycost/add')
  const listed = page.waitForResponse(/reimbursement\/list/)
  await title.fill('购买文具')
  await (await listed).finished()
  const stored = page.waitForResponse(reply => reply.request().method() === 'POST')
  await page.clock.runFor(31_000)
  await (await stored).finished()
  await expect(page).toHaveURL(/id=\d+/)
  await title.fill('购买文具和纸')

  await test.step('a new claim begins empty', async () => {
    await visit(page, 'pages/mycost/add')
    await expect(title).toHaveValue('')
  })
  await test.step('the draft goes on with the last words', async () => {
    await visit(page, 'pages/mycost/index')
    await row(page, '购买文具').click()
    await tap(page, '编辑申请')
    await expect(title).toHaveValue('购买文具和纸')
  })
  await test.step('a lost reply and a reload don’t take it from the one who writes', async () => {
    await visit(page, 'pages/mycost/add')
    await loseReply(page, /temporaryStorage/)
    const listed = page.waitForResponse(/reimbursement\/list/)
    await title.fill('打印标书')
    await (await listed).finished()
    const unanswered = page.waitForEvent('requestfailed')
    await page.clock.runFor(31_000)
    await unanswered
    await page.reload()
    await expect(title).toHaveValue('打印标书')
    await expect(page).toHaveURL(/id=\d+/)
  })
  await test.step('what was submitted elsewhere can’t be saved over', async () => {
    const id = new URL(page.url()).hash.match(/id=(\d+)/)![1]
    const { data } = (await ask(page, `GET datamanager/reimbursement/${id}`)) as { data: object }
    await title.fill('打印标书两份')
    await ask(page, 'POST datamanager/reimbursement/temporaryStorage/commit', { ...data, status: '1' })
    await tap(page, '暂存')
    await expect(page.getByRole('status').filter({ hasText: '现在不能修改' }).first()).toBeVisible()
    await expect(page.getByRole('button', { name: '暂存' })).toHaveCount(0)
  })
})

test('what a colleague has changed meanwhile isn’t overwritten without a word', async ({ app }) => {
  const page = await app.as('林晓')
  await visit(page, 'pages/licenseBorrow/index')
  await row(page, '办理年检').click()
  await page.getByLabel('借用期限').fill('9')
  const id = new URL(page.url()).hash.match(/id=(\d+)/)![1]
  const { data } = (await ask(page, `GET datamanager/license-borrow/${id}`)) as { data: object }
  await ask(page, 'POST datamanager/license-borrow/temporaryStorage', { ...data, reason: '办理年检和变更' })
  await tap(page, '提交申请')
  await expect(page.getByText(/刚刚被修改过（事由）/)).toBeVisible()
  await tap(page, '再看看')
  await expect(reason(page)).toHaveValue('办理年检和变更')
  await expect(page.getByLabel('借用期限')).toHaveValue('9')
})

test('an ended session leaves everything as it was, and nothing to somebody else', async ({ app }) => {
  const page = await app.as('林晓')
  await visit(page, 'pages/mycost/index')
  await tap(page, '新增')
  const title = page.getByRole('textbox', { name: '报销事由' })
  await title.fill('购买文具')
  await title.evaluate(input => input.setAttribute('data-same', ''))
  await ask(page, 'POST logout')
  await tap(page, '暂存')
  await logIn(page, '林晓')
  await expect(page.locator('[data-same]')).toHaveValue('购买文具')
  await expect(page.locator('.screen')).toHaveCount(2)
})
