import type { Page } from '@playwright/test'
import { ask, expect, tap, test, visit } from './app'

const unread = async (page: Page) =>
  ((await ask(page, 'GET app/sysUser/getSubscriptNum')) as { data: { unreadEngineeringReports: number } })
    .data.unreadEngineeringReports

const pixel = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

test('a project is founded, reported on, approved with a correction, read and discussed', async ({ app }) => {
  const [engineer, manager] = [await app.as('刘洋'), await app.as('周明')]
  const project = '眉山污水处理站运维项目'
  const write = (page: Page, name: string, text: string) =>
    page.getByRole('textbox', { name }).last().fill(text)
  const choose = async (page: Page, field: RegExp, ...names: string[]) => {
    await tap(page, field)
    for (const name of names) await page.getByRole('option', { name }).click()
  }
  const before = await unread(manager)

  await test.step('the project is founded beside the report that needs it, with two readers', async () => {
    await expect(engineer.getByRole('button', { name: '审批' }).first()).toBeVisible()
    await expect
      .poll(() => engineer.evaluate(() => localStorage.PERMISSIONS as string | undefined))
      .toContain('datamanager:report:add')
    await visit(engineer, 'pages/engineering/index')
    await tap(engineer, '新增')
    await tap(engineer, '添加')
    const sheet = engineer.getByRole('dialog')
    await sheet.getByRole('button', { name: /^项目名称/ }).click()
    await engineer.getByRole('option', { name: project }).click()
    await expect(sheet).toContainText('赵磊')
    await write(engineer, '装置概况', '两座处理站的日常运维')
    await choose(engineer, /^项目人员/, '刘洋', '周明')
    await tap(engineer, /^确定（/)
    await tap(sheet, '保存')
    await expect(engineer.getByText('新项目保存成功')).toBeVisible()
    expect(await unread(manager)).toBe(before + 1)
  })
})
