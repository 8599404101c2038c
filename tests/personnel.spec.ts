import type { Page } from '@playwright/test'
import { expect, tap, test, visit } from './app'

const paper = async (page: Page, name: string) => {
  await visit(page, 'pages/process/process')
  await page.getByPlaceholder('请输入关键字').fill(name)
  await expect(page.locator('article')).toHaveCount(1)
  return page.locator('article').filter({ hasText: name })
}
const decided = (page: Page, text: string) => expect(page.getByText(text)).toBeVisible()

test('a new colleague is taken on from hand to hand, and once sent back to an earlier one', async ({
  app,
}) => {
  const [manager, supervisor] = await Promise.all([app.as('郑华'), app.as('王伟')])
  const card = await paper(manager, '叶文清')
  await card.getByRole('textbox', { name: '督导员' }).fill('王小伟')
  await card.getByRole('textbox', { name: '试用期考核目标' }).fill('独立拜访三家客户')
  await tap(card, '通过')
  await expect(manager.getByText('填入督导员有误，请检查')).toBeVisible()
  await card.getByRole('textbox', { name: '督导员' }).fill('王伟')
  await tap(card, '通过')
  await tap(manager, '确定')
  await decided(manager, '审核成功')

  const own = await paper(supervisor, '叶文清')
  await expect(own.getByRole('region', { name: '部门领导意见' })).toContainText('独立拜访三家客户')
  await own.getByPlaceholder('请填写审核意见').fill('考核目标太低')
  await tap(own, '驳回')
  await supervisor.getByRole('button', { name: '郑华', exact: true }).click()
  await tap(supervisor, '确定')
  await decided(supervisor, '驳回成功')

  // What was written since is written anew.
  const again = await paper(manager, '叶文清')
  await expect(again).not.toContainText('独立拜访三家客户')
  await again.getByRole('textbox', { name: '督导员' }).fill('王伟')
  await again.getByRole('textbox', { name: '试用期考核目标' }).fill('签下两份合同')
  await tap(again, '通过')
  await tap(manager, '确定')
  await decided(manager, '审核成功')
  for (const page of [supervisor, await app.as('陈静'), await app.as('赵磊')]) {
    const next = await paper(page, '叶文清')
    await expect(next).toContainText('签下两份合同')
    await tap(next, '通过')
    await tap(page, '确定')
    await decided(page, '审核成功')
  }
})
