/*
 * Checks lists against slow, failing and repeated requests, and the forms and pickers opened from
 * them. The tests count or read the visible rows, mostly on the list of leaves. Routes hold back,
 * abort or replace chosen replies, so that a race happens in the same order on each run. Where the
 * result should be that nothing changes, the test first proves that the disturbing reply has
 * really come.
 */
import type { Page } from '@playwright/test'
import { expect, tap, test } from './app'

/**
 * Articles that are in the document but not shown are left out of the counts.
 */
const rows = (page: Page) => page.locator('article:visible')

/**
 * The origin comes from the current address, so the page must already have the app open.
 */
const openLeaves = (page: Page, query = '') =>
  page.goto(`${new URL(page.url()).origin}/#/pages/askforleave/askforleave${query}`)

test('a late reply to an old filter doesn’t change the list', async ({ app }) => {
  const page = await app.as('林晓')
  let letReplyCome = () => {}
  const replyMayCome = new Promise<void>(resolve => (letReplyCome = resolve))
  await page.route(
    /leave\/application\/list/,
    async route => {
      // The reply is fetched at once and only its delivery waits. It thus holds the unfiltered
      // rows, however late it reaches the app.
      const response = await route.fetch()
      await replyMayCome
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

  const lateReply = page.waitForResponse(/leave\/application\/list/)
  letReplyCome()
  // The late reply announces more rows than the filtered list shows. Without this difference an
  // app that wrongly used it could still pass.
  expect(((await (await lateReply).json()) as { total: number }).total).toBeGreaterThan(count)
  // The row count is already right at this moment, so the next check would pass immediately. The
  // pause gives a wrong update time to show.
  await page.waitForTimeout(300)
  await expect(rows(page)).toHaveCount(count)
})

test('after a failed page the list loads every row exactly once', async ({ app }) => {
  const page = await app.as('林晓')
  // One request for page 2 fails, and the tap on 点击重试 gets a real reply.
  await page.route(/leave\/application\/list.*pageNum=2/, route => route.abort(), { times: 1 })
  const first = page.waitForResponse(/leave\/application\/list/)
  await openLeaves(page)
  const { total } = (await (await first).json()) as { total: number }
  await expect(rows(page)).toHaveCount(12)
  await rows(page).last().scrollIntoViewIfNeeded()
  await tap(page, '点击重试')
  await expect(rows(page)).toHaveCount(total)
  // The right number of rows could still hide one that is shown twice while another is missing.
  // The set drops equal texts, so both sizes agree only if the rows differ.
  expect(new Set(await rows(page).allTextContents()).size).toBe(total)
})

test('several files with the same name are stored as different files', async ({ app }) => {
  const page = await app.as('林晓')
  const attached = page.getByRole('button', { name: '删除病历.png' })
  const openDraft = () => rows(page).first().click()
  const attach = async (...texts: string[]) => {
    const chooser = page.waitForEvent('filechooser')
    await tap(page, '选择附件')
    // The files share name and type and differ only in their bytes, so nothing but the content can
    // tell them apart.
    const files = texts.map(text => ({ name: '病历.png', mimeType: 'image/png', buffer: Buffer.from(text) }))
    await (await chooser).setFiles(files)
    // Saving earlier would meet files that are still waiting or being sent.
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
  await page.goBack() // closes the picture only
  await expect(page.locator('.van-image-preview')).toBeHidden()

  await attach('第三页')
  await expect(attached).toHaveCount(3)
  const { attachmentIds } = await save()
  // Two ids come from the first save and one from the second. Had a file been taken for another of
  // the same name, the set would hold fewer than three.
  expect(new Set(attachmentIds.split(',')).size).toBe(3)
})

test('a slow tap on a long list still ticks the option', async ({ app }) => {
  const page = await app.as('林晓')
  const people = Array.from({ length: 200 }, (_, id) => ({ id, name: `同事${id}` }))
  await page.route(/getEmployeeList/, route => route.fulfill({ json: { code: 200, data: people } }))
  await page.goto(`${app.address}/#/pages/requestReport/add`)
  const field = page.getByRole('button', { name: '选择会签人员' })
  await field.waitFor()
  // A part of the picker loads while the finger is down: the option must stay under the finger.
  await page.route(/assets/, async route => {
    // The route is set after the form is ready, so only the picker's files are late. The finger
    // stays down for 1200 ms, longer than this second, so the late part arrives during the tap.
    await new Promise(resolve => setTimeout(resolve, 1000))
    await route.continue()
  })
  await field.click()
  // Without exact the name would also match 同事30 or 同事103.
  const option = page.getByRole('option', { name: '同事3', exact: true })
  await option.hover()
  // Pressing and releasing act on the spot where the pointer is and don't look for the option
  // again. If the list moved meanwhile, the release would hit something else.
  await page.mouse.down()
  await page.waitForTimeout(1200)
  await page.mouse.up()
  await expect(option).toHaveAttribute('aria-selected', 'true')
})

test('a record that a search didn’t find is added, and then shows', async ({ app }) => {
  const page = await app.as('吴刚')
  await page.goto(`${app.address}/#/pages/product/product`)
  await page.getByRole('searchbox').fill('搪瓷反应釜')
  await expect(page.getByText('暂无数据')).toBeVisible()
  await tap(page, '新增')
  await tap(page, /^货品分类/)
  await page.getByRole('option').first().click()
  await page.getByRole('textbox', { name: '货品名称' }).fill('搪瓷反应釜')
  await page.getByRole('textbox', { name: '单位' }).fill('台')
  await tap(page, '保 存')
  await tap(page, '确定')
  // The search text was never cleared, so the list has to ask again for the same words instead of
  // showing its old empty result.
  await expect(rows(page).first()).toContainText('搪瓷反应釜')
})
