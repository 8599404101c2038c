import type { Page, Route } from '@playwright/test'
import { expect, tap, test, visit, write, type Written } from './app'
import type { Person } from './people'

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
  // The opinion arrives without a reply, and isn't filed twice.
  const lose = async (route: Route) => void (await route.fetch(), await route.abort())
  await manager.route('**/signdetail', lose, { times: 1 })
  for (const text of ['网络异常，请重试', '审核成功']) {
    await tap(again, '通过')
    await tap(manager, '确定')
    await decided(manager, text)
  }
  for (const page of [supervisor, await app.as('吴刚'), await app.as('陈静'), await app.as('赵磊')]) {
    const next = await paper(page, '叶文清')
    await expect(next.getByText('签下两份合同')).toHaveCount(1)
    await tap(next, '通过')
    await tap(page, '确定')
    await decided(page, '审核成功')
  }
})

/** Where each paper is the hardest to write: it goes back to the approver before, comes again, and goes on. */
const papers: [
  name: string,
  subject: string,
  before: [Person, Written],
  here: [Person, Written],
  next: Person,
  reads: string[],
][] = [
  [
    'a confirmation with its terms',
    '高建国',
    ['郑华', { 拟正式聘用: '' }],
    ['周明', { 薪酬: '8000', 劳动合同: '三年；含保密', 其他: '原拟正式聘用', 拟予辞退: '' }],
    '吴刚',
    ['8000', '三年；含保密', '原拟正式聘用', '拟予辞退'],
  ],
  [
    'an issued text that nobody comments on',
    '发布差旅费标准',
    ['陈静', {}],
    ['赵磊', {}],
    '周明',
    ['总经理签字：赵磊'],
  ],
  [
    'a change of post',
    '李思涵',
    ['周明', { 综合管理部: '清单已核对' }],
    ['陈静', { 综合管理部分管领导: '下月起执行' }],
    '陈静',
    ['清单已核对', '下月起执行'],
  ],
  [
    'a resignation',
    '因深造申请离职',
    ['郑华', { 指定交接人: '小高', 部门审批意见: '同意“离职”' }],
    ['陈静', { 综合管理部: '手续齐全' }],
    '赵磊',
    ['小高', '同意“离职”', '手续齐全'],
  ],
  [
    'a handover',
    '王伟明',
    ['刘洋', { 处理情况: '电脑缺电源' }],
    ['林晓', { 处理情况: '餐卡已退' }],
    '孙悦',
    ['电脑缺电源', '餐卡已退', '经办人（行政人员）签字：林晓'],
  ],
]
for (const [name, subject, [before, earlier], [here, own], next, reads] of papers) {
  test(`${name} is refused, written anew and read by the next`, async ({ app }) => {
    const phone = await app.as(here)
    const pass = async (page: Page, written: Written) => {
      const card = await paper(page, subject)
      await write(card, written)
      await tap(card, '通过')
      await tap(page, '确定')
      await decided(page, '审核成功')
    }
    const card = await paper(phone, subject)
    await write(card, own)
    await card.getByPlaceholder('请填写审核意见').fill('请再核对一次')
    await tap(card, '驳回')
    await phone.getByRole('button', { name: before, exact: true }).last().click()
    await tap(phone, '确定')
    await decided(phone, '驳回成功')

    await pass(await app.as(before), earlier)
    await pass(phone, own)
    const last = await paper(await app.as(next), subject)
    for (const text of reads) await expect(last).toContainText(text)
  })
}

test('what is written into a paper stays, however late it comes and whatever else is looked at', async ({
  app,
}) => {
  const page = await app.as('赵磊')
  let come = () => {}
  const written = new Promise<void>(done => (come = done))
  await page.route('**/datamanager/article/*', async route => {
    await written
    await route.continue()
  })
  const card = await paper(page, '发布差旅费标准')
  const own = card.getByRole('textbox', { name: '总经理' })
  await own.fill('下周一发布')
  const reply = page.waitForResponse(/datamanager\/article/)
  come()
  await (await reply).finished()
  await expect(card).toContainText('综合部分管领导签字：陈静')
  await expect(own).toHaveValue('下周一发布')

  for (const name of ['已办', '待办']) await page.getByRole('tab', { name }).click()
  await expect(own).toHaveValue('下周一发布')
})
