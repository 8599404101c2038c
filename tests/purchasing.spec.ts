/*
 * Takes purchases through their whole course in a browser: request, approval, tender, contract and
 * receipt of goods. Cards are found by the texts they show, with card for a plain search and
 * taskOf for the to-do list, and pass settles an approval. The steps of a test build on each other
 * and can't run alone, since each starts from what the last one stored. The changing amounts tell
 * the stages apart: a budget of 50,000.00, then 48,000.00 after the approver's change, and an
 * award of 45,120.00.
 */
import type { Locator, Page } from '@playwright/test'
import { ask, expect, openTile, swipe, tap, test, visit } from './app'

/** The first card that contains all these texts. */
const card = (page: Page, ...texts: string[]) =>
  texts.reduce((cards, hasText) => cards.filter({ hasText }), page.locator('article')).first()

/** Finds a task on the to-do list and checks that it shows all these texts. */
async function taskOf(page: Page, type: string, ...texts: string[]) {
  await visit(page, 'pages/process/process')
  // The type and the first text pick the card, and the other texts are then checked on it. A wrong
  // amount thus fails with the text of the card that was found, instead of finding no card.
  const task = card(page, type, ...texts.slice(0, 1))
  for (const text of texts) await expect(task).toContainText(text)
  return task
}
async function pass(page: Page, task: Locator) {
  await task.getByRole('button', { name: '通过' }).click()
  // The confirmation is looked for on the whole page, not in the card, and may carry either of the
  // two labels.
  await tap(page, /^(确定|确认)$/)
  await expect(page.getByText('审核成功')).toBeVisible()
}

/**
 * The content is a short text, enough where the test looks just at the file's name or button.
 * Other uploads reuse it under a different name.
 */
const picture = { name: '磅单.png', mimeType: 'image/png', buffer: Buffer.from('slip') }
async function attachSlip(page: Page, group: string) {
  // The wait for the file chooser has to start before the tap that opens it. The same order is
  // kept at the other uploads.
  const chooser = page.waitForEvent('filechooser')
  const field = page.getByRole('group', { name: group })
  await field.getByRole('button', { name: '上传图片' }).click()
  await (await chooser).setFiles(picture)
  // The button appears once the picture is attached. It is searched within the group, so both
  // slips of one delivery can be 图片1.
  await expect(field.getByRole('button', { name: '图片1', exact: true })).toBeVisible()
}

test('goods are requested, ordered after a tender, and received', async ({ app }) => {
  test.setTimeout(180_000) // three people and six approvals
  const page = await app.as('刘洋')

  await test.step('a draft gets goods from the catalogue, one of them new', async () => {
    // The applicant's page stays open through the whole test, and later steps go on with it.
    await openTile(page, '请购', '采购收货')
    await tap(page, '新增')
    await tap(page, /选择项目/)
    await page.getByRole('option', { name: '宜兴工厂改造项目' }).click()
    await tap(page, /采购内容/)
    await page.getByRole('option', { name: '脱酸剂' }).click()
    await tap(page, /^确定/)
    await page.getByRole('textbox', { name: '预算金额' }).fill('50000')
    await tap(page, '手工录入')
    await tap(page, '选择货品')
    await card(page, '消石灰').click()
    // The tick must show before the reload, so that the reload is sure to come after the choice
    // was made.
    await expect(card(page, '消石灰')).toContainText('✓')
    await page.reload() // phones without free memory do this by themselves
    await expect(card(page, '消石灰')).toContainText('✓')

    await page.getByRole('button', { name: '新增' }).last().click()
    await page.getByRole('textbox', { name: '货品名称' }).fill('复合脱酸剂')
    await page.getByRole('textbox', { name: '单位' }).fill('吨')
    await tap(page, '保 存')
    await tap(page, '确定')
    // Saving a new article doesn't choose it. It needs a tap of its own, like those from the
    // catalogue.
    await card(page, '复合脱酸剂').click()
    await expect(card(page, '复合脱酸剂')).toContainText('✓')
    await page.goBack()

    const amounts = page.getByPlaceholder('请输入数量')
    // The first field belongs to 消石灰 and the last to 复合脱酸剂, in the order in which they were
    // chosen. The next step relies on this when it expects 5 in the group of 复合脱酸剂.
    await amounts.first().fill('20')
    await amounts.last().fill('5')
    await tap(page, '暂存')
    await tap(page, '确定')
    await expect(card(page, '脱酸剂', '50,000.00')).toContainText('暂存')
  })

  await test.step('the draft has kept everything and is submitted', async () => {
    // On the card 提交 just opens the form again; the request goes out with 保存并提交.
    await tap(card(page, '脱酸剂', '50,000.00'), '提交')
    await expect(page.getByRole('group', { name: '复合脱酸剂' }).getByRole('textbox')).toHaveValue('5')
    await tap(page, '保存并提交')
    await tap(page, '确定')
    await expect(card(page, '脱酸剂', '50,000.00')).toContainText('待审核')
  })

  // Both log in outside the steps, because the later steps need their pages as well.
  const manager = await app.as('赵磊')
  const finance = await app.as('孙悦')
  await test.step('the approver changes the budget and recommends a supplier', async () => {
    const request = await taskOf(manager, '请购单', '脱酸剂', '工程部')
    const budget = request.getByRole('textbox', { name: '预算金额' })
    await budget.focus() // removes the separators from the number
    await budget.fill('48000')
    await request.getByRole('button', { name: '推荐供应商' }).click()
    await manager.getByRole('option', { name: '河北正源钙业有限公司' }).click()
    await tap(manager, '确定')
    // The line breaks after the changes were saved, and the task still tells the figures that it began with.
    const before = await ask(manager, 'GET datamanager/homePage/needToDealtWith?pageNum=1&pageSize=50')
    await manager.route('**/documentReview*', route => route.abort(), { times: 1 })
    // The next load of the list gets the copy taken before the change, still with 50,000.00. The
    // field has to keep the approver's 48,000.00 all the same.
    await manager.route('**/needToDealtWith*', route => route.fulfill({ json: before }), { times: 1 })
    const isListedAgain = manager.waitForResponse(/needToDealtWith/)
    await tap(request, '通过')
    await tap(manager, '确定')
    // The app reads the list again after the break. Checking earlier would look at the field
    // before the old figures could reach it.
    await isListedAgain
    await expect(manager.getByText('网络异常，请重试')).toBeHidden()
    await expect(budget).toHaveValue('48,000.00')
    // The abort was good for one request, so this second try reaches the server and the task moves
    // on to the next approver.
    await pass(manager, request)
    const archiveTask = await taskOf(finance, '请购单', '脱酸剂', '48,000.00', '河北正源钙业有限公司')
    // At this stage the budget is plain text: the amount is shown, but there is no field to change
    // it.
    await expect(archiveTask.getByRole('textbox', { name: '预算金额' })).toHaveCount(0)
    await pass(finance, archiveTask)
  })

  await test.step('the supplier is invited and asks a question, which the applicant answers', async () => {
    // The supplier's question appears among the messages once this plan is passed, so the order of
    // the two matters.
    await pass(manager, await taskOf(manager, '采办方案', '脱酸剂', '邀请招标', '河北正源钙业有限公司'))
    await visit(page, 'pages/message/message')
    await page.getByText('河北正源钙业有限公司就脱酸剂提出澄清问题').click()
    await tap(page, '回 复')
    await expect(page.getByRole('button', { name: /回复对象/ })).toContainText('河北正源')
    await page.getByRole('textbox', { name: '回复内容' }).fill('含卸货费')
    await tap(page, '确 定')
    await expect(page.getByRole('listitem').filter({ hasText: '含卸货费' }).last()).toContainText('刘洋')
  })

  await test.step('the supplier gets the order, and the signed contract is archived', async () => {
    await pass(manager, await taskOf(manager, '定标', '脱酸剂', '45,120.00', '河北正源钙业有限公司'))
    const contract = ['河北正源', '宜兴工厂改造项目', '45,120.00', '请购单1'] as const
    // The contract goes to finance first, then to the manager, and comes back to finance as a task
    // for archiving.
    for (const approver of [finance, manager])
      await pass(approver, await taskOf(approver, '采购合同', ...contract))
    const archiveTask = await taskOf(finance, '采购合同', ...contract)
    const chooser = finance.waitForEvent('filechooser')
    await archiveTask.getByRole('button', { name: '选择文件' }).click()
    await (await chooser).setFiles({ ...picture, name: '合同.pdf' })
    // The signed file has to be stored before the task is passed, because the card leaves the list
    // with it.
    await expect(finance.getByText('更新签约文件成功')).toBeVisible()
    await pass(finance, archiveTask)

    await visit(page, 'pages/purchaseContract/index')
    await card(page, '河北正源').getByRole('button', { name: /^CG/ }).click()
    await expect(page.getByRole('button', { name: '合同.pdf' })).toBeVisible()
    await visit(page, 'pages/apply/list')
    await card(page, '脱酸剂', '48,000.00').click()
    await page.getByRole('tab', { name: '中标结果' }).click()
    const goods = page.getByRole('group', { name: '复合脱酸剂' })
    // The group shows the amount for its own goods: 22,560.00 is half of the 45,120.00 awarded for
    // the two articles.
    await expect(goods).toContainText('22,560.00元')
    // A swipe over the goods must lead to the next tab, although it starts on the content and not
    // on the tabs.
    await swipe(page, goods)
    await expect(page.getByRole('tab', { name: '审核进度', selected: true })).toBeVisible()
  })

  await test.step('the goods are received with pictures of both weighing slips', async () => {
    await visit(page, 'pages/takegoods/takegoods')
    await card(page, '复合脱酸剂').click()
    // The weights sent and received differ, 5.02 against 5, so that the final view can show that
    // the first wasn't replaced by the second.
    await page.getByRole('textbox', { name: '发货吨数' }).fill('5.02')
    await attachSlip(page, '上传发货磅单')
    await page.getByRole('textbox', { name: '签收吨数' }).fill('5')
    // The first try comes without the second slip and has to be refused. The entries stay, so just
    // the slip is added before the next try.
    await tap(page, '确认收货')
    await expect(page.getByText('请上传签收磅单').first()).toBeVisible()
    await attachSlip(page, '上传签收磅单')
    await tap(page, '确认收货')
    await tap(page, '确定')
    await page.getByRole('tab', { name: '已收货' }).click()
    await card(page, '复合脱酸剂').click()
    await expect(page.getByText('5.02吨')).toBeVisible()
    await expect(page.getByRole('button', { name: /^图片/ })).toHaveCount(2)
  })
})

test('a request is withdrawn, changed and deleted, and counted goods are received', async ({ app }) => {
  const page = await app.as('刘洋')
  // For actions on a card that ask for confirmation, such as 撤回 and 删除. The confirmation is
  // outside the card, hence the tap on the page.
  const tapOn = async (request: Locator, action: string) => {
    await tap(request, action)
    await tap(page, '确定')
  }

  await test.step('a changed request gets its goods from a file', async () => {
    await visit(page, 'pages/apply/list')
    await tapOn(card(page, '滤袋'), '撤回')
    await expect(card(page, '滤袋')).toContainText('暂存')
    await tap(card(page, '滤袋'), '提交')
    await expect(page.getByText('PTFE覆膜滤袋')).toBeVisible()
    await tap(page, '上传附件')
    const chooser = page.waitForEvent('filechooser')
    await tap(page, '导入明细')
    await (await chooser).setFiles({ ...picture, name: '滤袋明细.xlsx' })
    await expect(page.getByRole('button', { name: '删除滤袋明细.xlsx' })).toBeVisible()
    // Both the waiting and the running uploads must be over, or the request could be submitted
    // without its files.
    await expect(page.getByText(/^(等待上传|上传中)/)).toHaveCount(0)
    let sentRequests = 0
    // The server carries out each request, but the app never gets the reply. There is no limit on
    // the number, so this also holds for the change during the tender further down.
    await page.route(/datamanager\/apply$/, async route => {
      sentRequests++
      await route.fetch()
      await route.abort()
    })
    const submit = async () => {
      await tap(page, '保存并提交')
      await tap(page, '确定')
    }
    await submit()
    // After the lost reply the second try has to notice that the request is already stored, and
    // finish without sending it again.
    await submit()
    await expect(card(page, '滤袋')).toContainText('待审核')
    expect(sentRequests).toBe(1) // a second one would start the approval again
    await tap(card(page, '滤袋'), '查看')
    await expect(page.getByRole('button', { name: '滤袋明细.xlsx' })).toBeVisible()
    await page.goBack()
    await tapOn(card(page, '仪表'), '删除')
    await expect(card(page, '仪表')).toHaveCount(0)

    // The request is changed during its tender, and the app restarts before the reply comes. The app must
    // find out that everything is stored.
    await tap(card(page, '泵阀'), '修改')
    await tap(page, '确定')
    await tap(page, '上传附件')
    await tap(page, '手工录入')
    await page.getByRole('textbox', { name: '预算金额' }).fill('98000')
    await submit()
    // The message comes after the server has handled the request, since the route aborts when its
    // fetch is done. A reload before that could break off the sending itself.
    await expect(page.getByText('系统繁忙')).toBeVisible()
    await page.reload()
    await expect(page.getByText('上次提交的内容已经保存')).toBeVisible()
    await expect(card(page, '泵阀', '98,000.00')).toContainText('待审核')
    // Three submissions, two requests: one for the filter bags, whose repeat was not sent, and one
    // for the pumps and valves.
    expect(sentRequests).toBe(2)
  })

  await test.step('counted goods need a number and a slip', async () => {
    await visit(page, 'pages/takegoods/takegoods')
    await card(page, '压力变送器').click()
    // These goods are counted, not weighed: one number and one slip are enough, where the weighed
    // goods needed two of each.
    await page.getByRole('textbox', { name: '签收数量' }).fill('6')
    await attachSlip(page, '上传签收单')
    await tap(page, '确认收货')
    await tap(page, '确定')
    await page.getByRole('tab', { name: '已收货' }).click()
    await card(page, '压力变送器').click()
    await expect(page.getByRole('button', { name: /^图片/ })).toHaveCount(1)
    // Goods that were received can be looked at but not received a second time.
    await expect(page.getByRole('button', { name: '确认收货' })).toHaveCount(0)
  })
})
