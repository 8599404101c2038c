/*
 * Follows personnel documents from one approver to the next, each working on a separate page. The
 * tests find a card with taskOf, fill in an opinion, pass the document or send it back, and then
 * read the card as the next approver sees it. A document has to be passed in the order of its
 * approvers, because each of them finds it on the list after the one before has acted. The last
 * tests hold back a reply to check that a text being written survives late data.
 */
import type { Page, Route } from '@playwright/test'
import { expect, tap, test, visit, writeOpinion, type Opinion } from './app'
import type { Person } from './people'

/** Finds the task with this name on the to-do list. */
const taskOf = async (page: Page, name: string) => {
  await visit(page, 'pages/process/process')
  await page.getByPlaceholder('请输入关键字').fill(name)
  await page.getByPlaceholder('请输入关键字').press('Enter') // otherwise the list would change under the next entry
  // The single card shows that the search has taken effect. Without this wait the returned locator
  // could act on a list that is about to be replaced.
  await expect(page.locator('article')).toHaveCount(1)
  return page.locator('article').filter({ hasText: name })
}
const expectText = (page: Page, text: string) => expect(page.getByText(text)).toBeVisible()

test('several approvers decide about a new colleague, and one sends the form back', async ({ app }) => {
  const [manager, supervisor] = await Promise.all([app.as('郑华'), app.as('王伟')])
  const card = await taskOf(manager, '叶文清')
  await card.getByRole('textbox', { name: '督导员' }).fill('王小伟')
  await card.getByRole('textbox', { name: '试用期考核目标' }).fill('独立拜访三家客户')
  await tap(card, '通过')
  await expect(manager.getByText('填入督导员有误，请检查')).toBeVisible()
  await card.getByRole('textbox', { name: '督导员' }).fill('王伟')
  await tap(card, '通过')
  await tap(manager, '确定')
  await expectText(manager, '审核成功')

  const supervisorCard = await taskOf(supervisor, '叶文清')
  await expect(supervisorCard.getByRole('region', { name: '试用部门负责人' })).toContainText(
    '独立拜访三家客户',
  )
  await supervisorCard.getByPlaceholder('请填写审核意见').fill('考核目标太低')
  await tap(supervisorCard, '驳回')
  // The form goes back to the person chosen here, not to the start of the approval. With exact, a
  // button whose label merely contains the name doesn't count.
  await supervisor.getByRole('button', { name: '郑华', exact: true }).click()
  await tap(supervisor, '确定')
  await expectText(supervisor, '驳回成功')

  // The manager's old opinion is gone: it has to be written again.
  const secondCard = await taskOf(manager, '叶文清')
  await expect(secondCard).not.toContainText('独立拜访三家客户')
  await secondCard.getByRole('textbox', { name: '督导员' }).fill('王伟')
  await secondCard.getByRole('textbox', { name: '试用期考核目标' }).fill('签下两份合同')
  // The server gets the opinion, but its reply is lost. The next try must not store it twice.
  const loseReply = async (route: Route) => void (await route.fetch(), await route.abort())
  // Because of times: 1, the first round of the loop loses its reply and sees the network error,
  // while the second gets through and sees the success.
  await manager.route('**/signdetail', loseReply, { times: 1 })
  for (const text of ['网络异常，请重试', '审核成功']) {
    await tap(secondCard, '通过')
    await tap(manager, '确定')
    await expectText(manager, text)
  }
  // The order of the array is the order of approval: the card reaches each person after the one
  // before has passed it.
  for (const page of [supervisor, await app.as('吴刚'), await app.as('陈静'), await app.as('赵磊')]) {
    const next = await taskOf(page, '叶文清')
    // A count of one is the proof against double storing: if the repeated try had added a second
    // opinion, the text would appear twice.
    await expect(next.getByText('签下两份合同')).toHaveCount(1)
    await tap(next, '通过')
    await tap(page, '确定')
    await expectText(page, '审核成功')
  }
})

/** Each document is sent back to the approver before, comes back, and is passed to the next approver. */
const documents: [
  name: string,
  title: string,
  previous: [Person, Opinion],
  current: [Person, Opinion],
  next: Person,
  textsForNext: string[],
][] = [
  [
    'a confirmation with terms',
    '高建国',
    ['郑华', { 拟正式聘用: '' }],
    ['周明', { 薪酬: '8000', 劳动合同: '三年；含保密', 其他: '原拟正式聘用', 拟予辞退: '' }],
    '吴刚',
    ['8000', '三年；含保密', '原拟正式聘用', '拟予辞退'],
  ],
  [
    'a regulation without comments',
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
    ['陈静', { 审批意见: '手续齐全' }],
    '赵磊',
    ['小高', '同意“离职”', '手续齐全'],
  ],
  [
    'a handover',
    '王伟明',
    ['刘洋', { 处理情况: '电脑缺电源' }],
    ['林晓', { 处理情况: '餐卡已退' }],
    '孙悦',
    ['电脑缺电源', '餐卡已退', '经办人（行政人员）：林晓'],
  ],
]
// One test for each row. For the handover, the second approver sends the card back to the first;
// both then pass it, and the third must read 电脑缺电源 from the first and 餐卡已退 from the second.
for (const [name, title, previous, [approver, opinion], next, textsForNext] of documents) {
  test(`${name} is sent back, passed again, and read by the next approver`, async ({ app }) => {
    const phone = await app.as(approver)
    const pass = async (page: Page, text: Opinion) => {
      const card = await taskOf(page, title)
      await writeOpinion(card, text)
      await tap(card, '通过')
      await tap(page, '确定')
      await expectText(page, '审核成功')
    }
    const card = await taskOf(phone, title)
    await writeOpinion(card, opinion)
    await card.getByPlaceholder('请填写审核意见').fill('请再核对一次')
    await tap(card, '驳回')
    // The name can be on more than one button, so the last one is taken.
    await phone.getByRole('button', { name: previous[0], exact: true }).last().click()
    await tap(phone, '确定')
    await expectText(phone, '驳回成功')

    await pass(await app.as(previous[0]), previous[1])
    // The opinion is written anew after the document returns, since the first one was followed by
    // a rejection and not by a pass.
    await pass(phone, opinion)
    const nextCard = await taskOf(await app.as(next), title)
    for (const text of textsForNext) await expect(nextCard).toContainText(text)
  })
}

for (const { approver, title, name, path, text } of [
  {
    approver: '赵磊',
    title: '发布差旅费标准',
    name: '总经理',
    path: 'article',
    text: '综合部分管领导签字：陈静',
  },
  // Here further sections appear above the field.
  { approver: '林晓', title: '王伟明', name: '处理情况', path: 'handover', text: '京东区域三家客户' },
] as const) {
  test(`an approver goes on writing when the ${path} loads late, and after a look at another tab`, async ({
    app,
  }) => {
    const page = await app.as(approver)
    let letReplyCome = () => {}
    // The promise runs its function at once, so letReplyCome already releases the reply by the
    // time it is called. Requests that come after the release pass without delay.
    const textIsWritten = new Promise<void>(resolve => (letReplyCome = resolve))
    await page.route(`**/datamanager/${path}/*`, async route => {
      await textIsWritten
      await route.continue()
    })
    const card = await taskOf(page, title)
    const field = card.getByRole('textbox', { name })
    await field.fill('下周一办理')
    // Waiting begins before the reply is released, or a quick reply would be missed. The text is
    // typed by then, so the late data meets a field in use.
    const reply = page.waitForResponse(new RegExp(`datamanager/${path}`))
    letReplyCome()
    await (await reply).finished()
    // This text comes with the late reply. Once it shows, the card has been drawn again, and the
    // checks of focus and value mean something.
    await expect(card).toContainText(text)
    await expect(field).toBeFocused()
    await expect(field).toHaveValue('下周一办理')

    // Going to 已办 and back has to keep the unsaved text. Focus isn't checked here, because the
    // taps on the tabs take it away.
    for (const tab of ['已办', '待办']) await page.getByRole('tab', { name: tab }).click()
    await expect(field).toHaveValue('下周一办理')
  })
}
