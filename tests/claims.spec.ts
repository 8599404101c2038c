/*
 * Drives expense claims, travel claims and invoice uploads through the app, with a separate page
 * for each employee who takes part. The steps of the first test build on each other: the claim
 * that the applicant writes is approved, paid and pushed by the others, who find it by its title.
 * The same formatted amounts are looked for from the form to the last screen. Lost connections,
 * double taps and a dropped reply are staged to show that nothing is stored twice.
 */
import type { Page } from '@playwright/test'
import { ask, expect, openTile, tap, test, visit } from './app'

/**
 * The name matches as a substring, and the first match is filled. In a claim with several lines
 * that is the line added last.
 */
const fill = (page: Page, field: string, text: string) =>
  page.getByRole('textbox', { name: field }).first().fill(text)
async function fillAll(page: Page, answers: Record<string, string>) {
  for (const [field, text] of Object.entries(answers)) await fill(page, field, text)
}
/**
 * Has no first(), so a check on its text fails if two cards carry the same name.
 */
const row = (page: Page, name: string) => page.locator('article').filter({ hasText: name })

async function openForm(page: Page, tile: string) {
  await openTile(page, tile, '费用报销')
  await tap(page, '新增')
}

/** Submits a form without a connection, then with a double tap. There must be exactly one document. */
async function submitTwice(page: Page, name: string) {
  // Blocks the network for the whole browser context. The form must stay open with its contents
  // after the error, because the same button is pressed again below.
  await page.context().setOffline(true)
  await tap(page, '提交审核')
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await page.context().setOffline(false)
  await page.getByRole('button', { name: '提交审核' }).dblclick()
  await expect(row(page, name)).toContainText('审核')
  await expect(row(page, name)).toHaveCount(1)
}

/** Passes a task that shows all these texts. */
async function pass(page: Page, name: string, texts: string[]) {
  // The card must be the only one with this name. Waiting for the success message at the end
  // ensures that the next approver's task exists before anyone looks for it.
  await visit(page, 'pages/process/process')
  const card = row(page, name)
  for (const text of texts) await expect(card).toContainText(text)
  await tap(card, '通过')
  await tap(page, '确定')
  await expect(page.getByText('审核成功')).toBeVisible()
}

test('an expense claim is written, approved, paid and sent to accounting', async ({ app }) => {
  const page = await app.as('周明')
  const name = '新办公室布置'
  // The total, the loan and the rest to be paid: 1,300.35 − 300.05 = 1,000.30.
  const figures = ['1,300.35', '300.05', '1,000.30']

  await test.step('the form adds up the lines and subtracts a loan', async () => {
    await openForm(page, '日常报销')
    await fill(page, '报销事由', name)
    const lines = [
      ['办公家具', '1000.05'],
      ['绿植', '0.1'],
      ['灯具', '3.1'],
    ]
    for (const [category = '', amount = ''] of lines) {
      await fillAll(page, { 费用类别: category, 发票金额: amount, 发票张数: '1' })
      // No line is added after the last one, since an empty fourth line would remain in the form.
      if (category !== '灯具') await tap(page, '添加明细')
    }
    await fill(page, '发票金额', '300.2') // replaces the first line's amount
    // The newest line stands first, so 300.2 replaces the 3.1: 1000.05 + 0.1 + 300.2 = 1300.35.
    await expect(page.getByRole('textbox', { name: '报销金额合计' })).toHaveValue('1,300.35')
    await fill(page, '退还借款金额', '300.05')
    await tap(page, '单位')
    await expect(page.getByRole('textbox', { name: '申请支付金额' })).toHaveValue('1,000.30')
    await fillAll(page, { 单位名称: '宜兴家具厂', 开户行: '建设银行宜兴支行', 开户银行账号: '6217 0012' })
  })

  await test.step('the draft keeps its figures, and needs a remark about the loan', async () => {
    await tap(page, '暂存')
    await expect(row(page, name)).toContainText('暂存')
    await row(page, name).click()
    await tap(page, '编 辑')
    await expect(page.getByRole('textbox', { name: '申请支付金额' })).toHaveValue('1,000.30')
    // This attempt must be refused for lack of a remark. The claim is still a draft when
    // submitTwice begins.
    await tap(page, '提交审核')
    await expect(page.getByText('报销备注必填').first()).toBeVisible()
    await fill(page, '报销备注', '其余用借款付清')
    await submitTwice(page, name)
    await row(page, name).click()
    for (const figure of figures) await expect(page.getByText(figure).last()).toBeVisible()
  })

  const finance = await app.as('孙悦')
  await test.step('the approvers read the same figures', async () => {
    // Both pages exist before the loop starts, but the tasks are passed one after the other,
    // finance first.
    for (const phone of [finance, await app.as('赵磊')]) {
      await pass(phone, name, [...figures, '宜兴家具厂', '其余用借款付清'])
    }
  })

  await test.step('the last task can only be passed after the full payment', async () => {
    await visit(finance, 'pages/process/process')
    // Takes the first entry of a page of one, so this claim must head the list.
    const { rows } = await ask(finance, 'GET datamanager/reimbursement/list?code=1&pageSize=1')
    const pay = (amount: number) =>
      ask(finance, 'POST datamanager/reimbursement/pay', {
        accountId: 101,
        reimbursementId: rows[0].id,
        amount,
      })
    // 700.10 is less than the 1,000.30 requested, so passing is refused. The later 300.20 makes up
    // the exact amount.
    await pay(700.1)
    await tap(row(finance, name), '通过')
    await expect(finance.getByText('付款金额不能小于申请支付金额')).toBeVisible()
    await pay(300.2)
    await pass(finance, name, ['700.10元', '300.20元'])
  })

  await test.step('finance can send the claim to accounting only once, also before its number there is known', async () => {
    // Renames the field in the replies, so the page can't find the number in them. The route must
    // be set before the page loads its list.
    await finance.route('**/reimbursement/list**', async route => {
      const reply = await route.fetch()
      await route.fulfill({
        response: reply,
        body: (await reply.text()).replaceAll('kingdeePaymentNo', 'no'),
      })
    })
    await visit(finance, 'pages/cost/index')
    const claim = row(finance, name)
    // The button lies outside the card, so it is looked for in the element that encloses the card.
    await tap(finance.locator('.row').filter({ has: claim }), '更多操作')
    await tap(finance, '推送至金蝶')
    await tap(finance, '确定')
    await expect(finance.getByText('推送成功')).toBeVisible()
    await expect(finance.getByRole('button', { name: '推送至金蝶' })).toHaveCount(0)
    await claim.click()
    for (const figure of figures) await expect(finance.getByText(figure).last()).toBeVisible()
    // The app's route is in the URL's fragment, where searchParams of a parsed URL would not see
    // the id.
    const dataID = new URLSearchParams(finance.url().split('?')[1]).get('id')
    // Sends the request directly, since the button is gone. The server itself has to refuse it.
    const secondPush = ask(finance, 'POST datamanager/kingdee/push', { dataID })
    await expect(secondPush).rejects.toThrow()
  })
})

test('a travel claim is written and passed by all approvers', async ({ app }) => {
  const page = await app.as('周明')
  const name = '唐山工厂档案移交'
  await openForm(page, '差旅费报销')
  await fillAll(page, { 姓名: '周明', 出差事由: name, 附件张数: '2' })
  for (const field of ['出发日期', '到达日期']) {
    await tap(page, new RegExp(field))
    await page.getByRole('gridcell', { name: '15', exact: true }).click()
    // Waits for the calendar to close, or the next round could hit a day in the old one.
    await expect(page.getByRole('gridcell')).toHaveCount(0)
  }
  await fillAll(page, {
    出发地: '北京',
    到达地: '唐山',
    车船飞机费: '82.5',
    住宿费: '318.05',
    领款人: '周明',
  })
  // The typed costs make 82.5 + 318.05 = 400.55, so the form itself adds the other 150.
  await expect(page.getByText('（伍佰伍拾元伍角伍分）550.55元')).toBeVisible()
  await submitTwice(page, name)

  const finance = await app.as('孙悦')
  // Finance has the first and the last task. Its first card must be gone by the second visit, as
  // pass expects a single match.
  for (const phone of [finance, await app.as('赵磊'), finance]) {
    await pass(phone, name, ['550.55元', '北京', '唐山'])
  }
  await visit(page, 'pages/travelExpenses/index')
  await expect(row(page, name)).toContainText('已通过')
})

test('several invoices are uploaded together, none of them twice', async ({ app }) => {
  const page = await app.as('林晓')
  await openTile(page, '我的发票', '费用报销')
  await tap(page, '筛选')
  await tap(page, '已报销') // which would hide the new invoices
  await tap(page, '确定')
  await tap(page, '新增')
  await tap(page, '点击上传')
  await expect(page.getByText('请先填写事项说明')).toBeVisible()
  await fill(page, '事项说明', '客户来访用餐')
  // Starts to listen before the tap, because the event could otherwise be missed.
  const chooser = page.waitForEvent('filechooser')
  await tap(page, '点击上传')
  const picture = Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==',
    'base64',
  )
  const file = (name: string) => ({ name, mimeType: 'image/png', buffer: picture })
  // Lets the server store the first upload but drops its reply, so the page takes it for failed.
  // The second upload passes untouched.
  await page.route('**/employeeUpload', route => route.fetch().then(() => route.abort()), { times: 1 })
  await (await chooser).setFiles([file('午餐.png'), file('晚餐.png')])
  await tap(page, '重试')
  await expect(page.getByText('上次上传没有收到答复')).toBeVisible()
  await tap(page, '取消')
  await tap(page, '删除午餐.png')
  await expect(page.getByText('上传成功')).toBeVisible()
  // One is the lunch invoice whose reply was lost, the other the dinner. Sending lunch again would
  // have made three.
  await expect(row(page, '客户来访用餐')).toHaveCount(2)
  await row(page, '客户来访用餐').first().click()
  await expect(page.getByAltText('发票')).toBeVisible()
})
