import type { Page } from '@playwright/test'
import { expect, tap, test } from './app'

const rows = (page: Page) => page.locator('article:visible')

const openLeaves = (page: Page, query = '') =>
  page.goto(`${new URL(page.url()).origin}/#/pages/askforleave/askforleave${query}`)

test('a list shows what its filter says, however late an older reply comes', async ({ app }) => {
  const page = await app.as('林晓')
  let letGo = () => {}
  const held = new Promise<void>(resolve => (letGo = resolve))
  await page.route(
    /leave\/application\/list/,
    async route => {
      const response = await route.fetch()
      await held
      await route.fulfill({ response })
    },
    { times: 1 },
  )
  await openLeaves(page)
  await tap(page, '筛选')
  await tap(page, '暂存')
  await tap(page, '确定')
  await expect(rows(page).first()).toContainText('暂存')
  const count = await rows(page).count()

  const late = page.waitForResponse(/leave\/application\/list/)
  letGo()
  expect(((await (await late).json()) as { total: number }).total).toBeGreaterThan(count)
  await page.waitForTimeout(300)
  await expect(rows(page)).toHaveCount(count)
})

test('a page that did not come is asked for again, and no row is missing or doubled', async ({ app }) => {
  const page = await app.as('林晓')
  await page.route(/leave\/application\/list.*pageNum=2/, route => route.abort(), { times: 1 })
  const first = page.waitForResponse(/leave\/application\/list/)
  await openLeaves(page)
  const { total } = (await (await first).json()) as { total: number }
  await expect(rows(page)).toHaveCount(12)
  await rows(page).last().scrollIntoViewIfNeeded()
  await tap(page, '点击重试')
  await expect(rows(page)).toHaveCount(total)
  expect(new Set(await rows(page).allTextContents()).size).toBe(total)
})

test('files of one name stay apart, from the form to the record and back', async ({ app }) => {
  const page = await app.as('林晓')
  const attached = page.getByRole('button', { name: '删除病历.png' })
  const openDraft = () => rows(page).first().click()
  const attach = async (...texts: string[]) => {
    const chooser = page.waitForEvent('filechooser')
    await tap(page, '选择附件')
    const files = texts.map(text => ({ name: '病历.png', mimeType: 'image/png', buffer: Buffer.from(text) }))
    await (await chooser).setFiles(files)
    await expect(page.locator('li.waiting, li.sending')).toHaveCount(0)
  }
  const save = async () => {
    const request = page.waitForRequest(/temporaryStorage/)
    await tap(page, '暂存')
    await expect(attached).toHaveCount(0) // back on the list
    return (await request).postDataJSON() as { attachmentIds: string }
  }

  await openLeaves(page, '?status=0')
  await openDraft()
  await attach('第一页', '第二页')
  await expect(attached).toHaveCount(2)
  await save()

  await openDraft()
  await expect(attached).toHaveCount(2)
  await page.getByRole('button', { name: '病历.png' }).first().click()
  await expect(page.locator('.van-image-preview')).toBeVisible()
  await page.goBack() // closes the picture, not the form
  await expect(page.locator('.van-image-preview')).toBeHidden()

  await attach('第三页')
  await expect(attached).toHaveCount(3)
  const { attachmentIds } = await save()
  expect(new Set(attachmentIds.split(',')).size).toBe(3)
})

test('a tick counts, though the finger is slow and the list long', async ({ app }) => {
  const page = await app.as('林晓')
  const people = Array.from({ length: 200 }, (_, id) => ({ id, name: `同事${id}` }))
  await page.route(/getEmployeeList/, route => route.fulfill({ json: { code: 200, data: people } }))
  await page.goto(`${app.address}/#/pages/requestReport/add`)
  const field = page.getByRole('button', { name: '选择会签人员' })
  await field.waitFor()
  // What the picker needs comes late: nothing may move under the finger then.
  await page.route(/assets/, async route => {
    await new Promise(resolve => setTimeout(resolve, 1000))
    await route.continue()
  })
  await field.click()
  const option = page.getByRole('option', { name: '同事3', exact: true })
  await option.hover()
  await page.mouse.down()
  await page.waitForTimeout(1200)
  await page.mouse.up()
  await expect(option).toHaveAttribute('aria-selected', 'true')
})
