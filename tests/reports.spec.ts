/*
 * Takes two kinds of project reports from writing to reading in a browser. In the first test an
 * engineer writes a weekly report, a director corrects and passes it, and a manager reads it and
 * comments; its steps share the three roles' data and have to run in this order. The number of
 * unread reports, taken from the server by countUnread, is compared before and after. The second
 * test adds, moves and deletes a daily report, with a second trial prepared by a direct call.
 */
import type { Page } from '@playwright/test'
import { ask, expect, tap, test, visit } from './app'

const countUnread = async (page: Page) =>
  ((await ask(page, 'GET app/sysUser/getSubscriptNum')) as { data: { unreadEngineeringReports: number } })
    .data.unreadEngineeringReports

const pixel = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

test('a project gets a weekly report, which is corrected, approved, read and discussed', async ({ app }) => {
  const [engineer, manager] = [await app.as('刘洋'), await app.as('周明')]
  const project = '华北管网水质监测项目'
  // Several fields of the same name can be in the page at once; the last one is filled.
  const write = (page: Page, name: string, text: string) =>
    page.getByRole('textbox', { name }).last().fill(text)
  // Opens a field and taps the options in turn. Where several can be chosen, the list stays open,
  // and the caller has to confirm, as with 确定 (2) below.
  const choose = async (page: Page, field: RegExp, ...names: string[]) => {
    await tap(page, field)
    for (const name of names) await page.getByRole('option', { name }).click()
  }
  // Has to be read before the project is added, since the later checks count from here: one more
  // after the project is saved, and the same again after reading.
  const before = await countUnread(manager)

  await test.step('the project is added from the form of its first report, with two readers', async () => {
    await expect(engineer.getByRole('button', { name: '审批' }).first()).toBeVisible()
    // The permissions are stored some time after the start, so they are polled. The test goes on
    // to the reports once the right to add one is there.
    await expect
      .poll(() => engineer.evaluate(() => localStorage.PERMISSIONS as string | undefined))
      .toContain('datamanager:report:add')
    await visit(engineer, 'pages/engineering/index')
    await tap(engineer, '筛选')
    await tap(engineer, /^项目名称/)
    await expect(engineer.getByRole('option').first()).toBeVisible()
    // Going back has to close just the list of options. The filter below it is still open and is
    // closed by the next tap.
    await engineer.goBack()
    await tap(engineer, '关闭')
    await tap(engineer, '新增')
    await tap(engineer, '添加')
    const sheet = engineer.getByRole('dialog', { name: '新增项目' })
    // The form under the sheet has a field of the same name, so this one is looked for within the
    // sheet.
    await sheet.getByRole('button', { name: /^项目名称/ }).click()
    await engineer.getByRole('option', { name: project }).click()
    await expect(sheet).toContainText('郑华')
    await write(engineer, '装置概况', '两座处理站的日常运维')
    await choose(engineer, /^项目人员/, '周明', '刘洋')
    // The number in the label is that of the chosen people and shows that both taps counted.
    await tap(engineer, '确定 (2)')
    await tap(sheet, '保存')
    await expect(engineer.getByText('新项目保存成功')).toBeVisible()
    // The reader's number rises as soon as the project is saved, before its first report is
    // written.
    expect(await countUnread(manager)).toBe(before + 1)
  })

  await test.step('the report is saved as a draft with a photo, and submitted later', async () => {
    await choose(engineer, /^项目名称/, project)
    await write(engineer, '施工经理', '钱建国')
    await write(engineer, '人员数量', '6')
    await write(engineer, '项目简述', '曝气系统检修')
    const chooser = engineer.waitForEvent('filechooser')
    await tap(engineer, '上传图片')
    await (await chooser).setFiles({ name: '曝气池.png', mimeType: 'image/png', buffer: pixel })
    // The picture's name is taken from the file, without its ending.
    await expect(engineer.getByRole('textbox', { name: '图片1的名称' })).toHaveValue('曝气池')
    // A draft may be incomplete: the week's work and the project's state are added when it is
    // opened again.
    await tap(engineer, '暂存')
    await expect(engineer.getByText('暂存成功')).toBeVisible()
    await tap(engineer, '筛选')
    await choose(engineer, /^项目名称/, project)
    await tap(engineer, '确定')
    await engineer.locator('article', { hasText: project }).click()
    await tap(engineer.locator('.entry', { hasText: '草稿' }), '编辑')
    await expect(engineer.getByRole('button', { name: /^项目名称/ })).toContainText(project)
    await write(engineer, '本周主要工作内容', '更换两组曝气盘')
    await write(engineer, '项目动态', '出水稳定')
    await tap(engineer, '提交到项目经理')
    await expect(engineer.getByText('更新成功')).toBeVisible()
    await expect(engineer.getByText('审核中')).toBeVisible()
  })

  await test.step('the manager corrects and passes the report', async () => {
    const director = await app.as('郑华')
    // The first load of the report's details fails, so the card appears without its data.
    await director.route('**/report/detail/*', route => route.abort(), { times: 1 })
    await visit(director, 'pages/process/process')
    await expect(director.getByText('加载失败')).toBeVisible()
    // It would empty the fields that haven't loaded.
    await expect(director.getByRole('button', { name: '保存', exact: true })).toHaveCount(0)
    await tap(director, '重新加载')
    const card = director
      .locator('article')
      .filter({ hasText: `${project}周报` })
      .first()
    await card.getByRole('textbox', { name: '人员数量' }).fill('8')
    // Passing with an unsaved change doesn't go through at once: the app offers to go back and
    // save. The correction from 6 to 8 is stored first, then the report is passed.
    await tap(card, '通过')
    await tap(director, '返回保存')
    await tap(card, '保存')
    await expect(director.getByText('保存成功')).toBeVisible()
    await tap(card, '通过')
    await tap(director, '确定')
    await expect(director.getByText('审核成功')).toBeVisible()
  })

  await test.step('a reader sees the unread report, reads it and writes a comment', async () => {
    await visit(manager, 'pages/engineering/index')
    const row = manager.locator('article', { hasText: project })
    await expect(row.getByRole('img', { name: '未读' })).toBeVisible()
    await row.click()
    const report = manager.locator('.entry', { hasText: '曝气系统检修' }).first()
    await expect(report).toContainText('已通过')
    // 8 is the director's correction, so the reader gets the saved version and not the engineer's
    // 6.
    await expect(report).toContainText(/施工人数\s*8/)
    await expect(report.getByText('曝气池', { exact: true })).toBeVisible()
    // The text above has to be visible first; this check alone would also pass before the report
    // has loaded.
    await expect(report.getByRole('button', { name: '编辑' })).toBeHidden()
    await write(manager, '请输入意见', '备件要留足')
    await manager.route(
      '**/visitorComment',
      async route => {
        await route.fetch()
        await route.abort()
      },
      { times: 1 },
    )
    await tap(manager, '提交')
    // The message shows that the server has already handled the comment, as the route fetches
    // before it aborts. The reload then tests what the app remembers of an unfinished comment.
    await expect(manager.getByText('系统繁忙')).toBeVisible()
    await manager.reload()
    await tap(manager, '提交') // the text is still there
    await expect(manager.getByText('发表成功')).toBeVisible()
    // Both tries sent the same comment, and it must be stored once.
    await expect(manager.getByText('备件要留足')).toHaveCount(1)
    await manager.goBack()
    // Opening the project counts as reading, so the mark has gone and the number is back at its
    // starting value.
    await expect(row.getByRole('img', { name: '未读' })).toHaveCount(0)
    expect(await countUnread(manager)).toBe(before)
  })

  await test.step('the author comes back to the app, sees the comment and answers', async () => {
    // The engineer's page has stood open since the report was submitted. The event makes it behave
    // as if the app came to the front again, which has to load the new comment without a reload.
    await engineer.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    await tap(engineer, '回复')
    await write(engineer, '请输入意见', '已多订两组')
    await engineer.locator('.send').click()
    await expect(engineer.getByText('刘洋 回复 周明')).toBeVisible()
  })
})

test('a daily report of a trial is added, changed and deleted', async ({ app }) => {
  const page = await app.as('刘洋')
  const write = (name: string, text: string) => page.getByRole('textbox', { name }).last().fill(text)
  const days = page.locator('.entry').filter({ has: page.getByText('今日试验工作') })

  const otherTrial = {
    reportType: '2',
    reportName: '锡北垃圾焚烧厂',
    auditUser: '刘洋',
    description: '一号炉',
  }
  // Gives the later change a second trial to move the report to. It is stored before the page
  // opens, so that the choice includes it.
  await ask(page, 'POST datamanager/report', otherTrial)
  await visit(page, 'pages/testsunreport/index')
  await tap(page, '新增')
  await tap(page, /^业主单位/)
  await page.getByRole('option', { name: '锡东' }).click()
  await write('今日试验工作', '更换喷枪')
  await write('今日试验结果', '雾化正常')
  await write('明日试验安排', '连续投加')
  await tap(page, '保存')
  await page.locator('article', { hasText: '锡东' }).click()

  // Filtered by the work done, which the change leaves alone, so the same locator finds the report
  // before and after it moves.
  const today = days.filter({ hasText: '更换喷枪' })
  await tap(today, '编辑')
  await write('今日试验结果', '雾化不均')
  await tap(page, /^业主单位/)
  await page.getByRole('option', { name: '锡北' }).click()
  await tap(page, '更新')
  // The page follows the report to the other trial, which the new heading shows. The checks after
  // it look at that trial's days.
  await expect(page.getByRole('heading', { name: '锡北' })).toBeVisible()
  await expect(today).toContainText('雾化不均')
  await tap(today, '删除')
  await tap(page, '确定')
  // The message is awaited first, so the missing report is a result of the deletion and not of a
  // list that is loading.
  await expect(page.getByText('删除成功')).toBeVisible()
  await expect(today).toHaveCount(0)
})
