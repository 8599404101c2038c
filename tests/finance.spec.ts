/*
 * Follows money through the app: invoices, loans, requests for payment and received payments.
 * Several users work in one test, each on a page of their own, and what one submits is approved by
 * the others through pass. The helpers wait until a list, calendar or upload is finished, so that
 * the next step doesn't act on a screen that is still changing. Approvals have to run in the order
 * of the process, and amounts are compared before and after the step that should change them.
 */
import type { Page } from '@playwright/test'
import { ask, expect, openTile, tap, test, visit } from './app'

/**
 * The name of a field is matched as a part of the button's label, and so is the option, so a short
 * text such as a prefix is enough. The final wait keeps the next tap from landing on a list that
 * is still closing.
 */
async function choose(page: Page, field: string, option: string) {
  await page.getByRole('button', { name: field }).first().click()
  await page.getByRole('option', { name: option }).first().click()
  await expect(page.getByRole('listbox')).toHaveCount(0)
}
/** Chooses a day in a calendar. In a calendar for ranges two taps choose a single day. */
async function pickDay(page: Page, field: string, day: string, taps = 1) {
  await page.getByRole('button', { name: field }).first().click()
  const [year = 0, month = 0, date] = day.split('-').map(Number)
  const now = new Date()
  // Counts how often to page back from the current month: in January 2026, a day in November 2025
  // gives 12 + 0 + 1 - 11 = 2. The day must not lie in a later month, because a negative count
  // turns no page at all.
  const monthsAgo = (now.getFullYear() - year) * 12 + now.getMonth() + 1 - month
  for (let count = 0; count < monthsAgo; count++) {
    await tap(page, '上个月')
  }
  // Number has already dropped a leading zero, so 05 looks for 5. The pattern lets other text
  // follow the number but no further digit: for 2 it finds neither 20 nor 12.
  const cell = page.getByRole('gridcell', { name: new RegExp(`^${date}(\\D|$)`) })
  for (let count = 0; count < taps; count++) await cell.click()
  await expect(page.getByRole('gridcell')).toHaveCount(0)
}
async function attach(page: Page, name: string) {
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: /(选择|上传).*附件/ }).click()
  // Both waits are set up before the action that triggers them. The button to delete the file then
  // proves that the form holds it, which the reply of the server alone wouldn't.
  const upload = page.waitForResponse(/common\/upload/)
  await (await chooser).setFiles({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
  await upload
  await expect(page.getByRole('button', { name: `删除${name}` })).toBeVisible()
}
const cards = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text })
/**
 * Opens the tasks afresh, so that a request which has just moved on to this approver is listed.
 * The first card with the text is approved, and the wait for the message lets the caller go on to
 * the next approver.
 */
async function pass(page: Page, text: string) {
  await visit(page, 'pages/process/process')
  await tap(cards(page, text).first(), '通过')
  await tap(page, '确定')
  await expect(page.getByText('审核成功')).toBeVisible()
}
/**
 * The Swedish format gives the local date as 2026-01-05, the form that pickDay splits and the
 * lists show. An ISO string would be in UTC and could name the neighbouring day.
 */
const today = () => new Date().toLocaleDateString('sv')

test('a received delivery is found by its day and invoiced', async ({ app }) => {
  const page = await app.as('孙悦')
  const { rows } = await ask(page, 'GET datamanager/invoice/pendingList?status=0&pageNum=1&pageSize=1')
  const { data } = await ask(page, `GET datamanager/invoice/pending/${rows[0].id}`)
  const { orderNo, signDate } = data as { orderNo: string; signDate: string }

  const findOrder = async () => {
    await visit(page, 'pages/pendingInvoicing/index')
    await tap(page, '筛选')
    // A single day makes the filter narrow enough that the order's customer disappears after
    // invoicing. This needs a customer without a second pending order signed on that day.
    await pickDay(page, '签收时间', signDate.slice(0, 10), 2)
    await tap(page, '确定')
  }
  const customer = page.getByRole('heading', { name: rows[0].companyName }).first()
  await findOrder()
  await customer.click()
  await expect(page.getByText(orderNo)).toBeVisible()

  await visit(page, 'pages/invoice/pending')
  const row = page.getByRole('row', { name: rows[0].companyName }).first()
  await row.click()
  await expect(page.getByText(orderNo)).toBeVisible()
  await tap(page, '开具发票')
  await tap(page, '确定')
  await expect(page.getByText('开票成功')).toBeVisible()
  await expect(page.getByRole('button', { name: '开具发票' })).toHaveCount(0)

  await findOrder()
  await expect(page.getByRole('button', { name: '筛选' })).toBeVisible()
  await expect(customer).toHaveCount(0)
  await visit(page, 'pages/invoice/already')
  // The locator is evaluated anew on the current screen, so the row defined for the pending list
  // now finds the customer among the finished invoices.
  await expect(row).toContainText(today())
})

test('a copied invoicing application doesn’t change the original', async ({ app }) => {
  const page = await app.as('刘洋')
  const { rows } = await ask(page, 'GET datamanager/otherinvoice/list')
  const { id, reason } = rows.at(-1) as { id: number; reason: string }
  await visit(page, `pages/engineeringInvoicing/add?copy=true&id=${id}`)
  // Waits until the original has been loaded into the form, so that the draft isn't saved from
  // empty fields.
  await expect(page.getByRole('textbox', { name: '申请事由' })).toHaveValue(reason)
  await tap(page, '暂存')
  // One heading belongs to the original and one to the copy. The approved status must still be
  // found exactly once, so the copy can't have taken it over or replaced it.
  await expect(page.getByRole('heading', { name: reason })).toHaveCount(2)
  await expect(page.getByText('已通过')).toBeVisible()
})

test('a loan is withdrawn, changed and approved, and only applicants see a button to withdraw', async ({
  app,
}) => {
  const page = await app.as('林晓')
  const loan = page.locator('article').filter({ hasText: '展会押金' })
  await visit(page, 'pages/loan/personList')
  await tap(page, '新增')
  await choose(page, '公司主体', 'Veltora环保科技有限公司')
  for (const [field, text] of [
    ['借款用途', '展会押金'],
    ['借款金额', '3000'],
    ['收款人名称', '林晓'],
    ['收款银行及账号', '建设银行 6217 0012'],
  ]) {
    await page.getByRole('textbox', { name: field }).fill(text!)
  }
  await tap(page, '提交申请')
  await tap(page, '确定')
  // Withdrawing asks for confirmation, editing doesn't, so the second entry has no answer and
  // skips that tap. The check for the draft status makes the second round wait until the
  // withdrawal has reached the list.
  for (const [button, answer] of [['撤回', '确定'], ['编辑']]) {
    await tap(page.locator('.row').filter({ has: loan }), '更多操作')
    await tap(page, button!)
    if (answer) await tap(page, answer)
    await expect(loan).toContainText('暂存')
  }
  await page.getByRole('textbox', { name: '借款金额' }).fill('5000')
  await tap(page, '提交申请')
  await tap(page, '确定')
  await expect(loan).toContainText(/待周明审核[^]*5,000\.00/)

  const finance = await app.as('孙悦')
  // The users are fetched first, then they approve one after another. Running them in parallel
  // would let an approver look for a task that hasn't arrived yet.
  for (const approver of [await app.as('周明'), finance, await app.as('赵磊')])
    await pass(approver, '展会押金')
  await visit(page, 'pages/loan/personList')
  await expect(loan).toContainText('已通过')

  // The request can be read without the list of contracts too.
  await finance.route('**/getContractList*', route => route.abort())
  for (const [reader, buttons] of [
    [await app.as('刘洋'), 1],
    [finance, 0],
  ] as const) {
    await visit(reader, 'pages/settlement/payment')
    const request = reader.locator('article').filter({ hasText: '审批中' })
    // The request has to be visible before its buttons are counted, or the expected 0 for finance
    // would be met by a list that is still loading.
    await expect(request).toBeVisible()
    await expect(request.getByRole('button', { name: '撤回' })).toHaveCount(buttons)
    await request.getByText('审批中').click()
    await expect(reader.getByText('47,575.00元').first()).toBeVisible()
  }
})

test('a request for a payment shows what is already paid under the contract', async ({ app }) => {
  const [staff, finance, director] = await Promise.all([app.as('刘洋'), app.as('孙悦'), app.as('赵磊')])
  await openTile(staff, '付款申请', '采购收货')
  const requestPayment = async (node: string, amount: string) => {
    await tap(staff, '新增')
    await choose(staff, '请选择供应商', '宜兴恒力机械有限公司')
    await choose(staff, '请选择合同名称', '反应釜搅拌系统采购合同')
    await expect(staff.getByText('360,000.00元').first()).toBeVisible()
    await choose(staff, '请选择付款节点', node)
    await staff.getByRole('textbox', { name: '本次申请金额' }).fill(amount)
    await choose(staff, '合同名称', '反应釜搅拌系统采购合同') // once more: the amount stays
    await pickDay(staff, '期望付款日期', today())
    await tap(staff, '暂存')
    await expect(staff.getByRole('alert').filter({ hasText: '请上传请款附件' })).toBeVisible()
    await attach(staff, '付款通知.pdf')
    await tap(staff, '保存并提交')
    await tap(staff, '确定')
    // The button disappears with the form. Only then is the request submitted and the way free for
    // another one.
    await expect(staff.getByRole('button', { name: '保存并提交' })).toHaveCount(0)
  }
  await requestPayment('预付款', '126000')
  // These two approvals don't pay the request yet. The second request is made only afterwards, so
  // the contract number still finds a single card here.
  for (const approver of [finance, director]) await pass(approver, 'CG2026-0312')
  await requestPayment('到货款', '198000')

  await visit(finance, 'pages/process/process')
  const nextRequest = cards(finance, '198,000.00')
  await expect(nextRequest).toContainText(/已付款金额\s*0\.00/)
  // Must come after the check for 0.00, since this last approval makes the payment count as paid.
  // The other card then changes without a new visit: 126,000 of 360,000 are 35%, and 198,000 are
  // 55%.
  await tap(cards(finance, '126,000.00'), '通过')
  await tap(finance, '确定')
  await expect(nextRequest).toContainText(/已付款金额\s*126,000\.00 \(35\.00%\)/)
  await expect(nextRequest).toContainText(/本次申请付款金额\s*198,000\.00 \(55\.00%\)/)
})

test('a supplier chosen once more brings its corrected account, unless another was typed', async ({
  app,
}) => {
  const staff = await app.as('刘洋')
  let accountCode = '6222 0001'
  let times = 0
  await staff.route('**/getSupplierList', route => {
    const newest = { id: 2, supplierName: `新供应商${accountCode}` } // tells that the list is there
    const data = [{ id: 1, supplierName: '宜兴恒力', accountCode }, newest]
    return route.fulfill({ json: { code: 200, data } })
  })
  const chooseAgain = async (corrected: string) => {
    accountCode = corrected
    // The offset grows with each call, by two minutes and then four, because Date.now here is the
    // real time. A fixed offset would leave the second choice within the minute.
    await staff.clock.setSystemTime(Date.now() + 120_000 * ++times) // the phone keeps the list for a minute
    await tap(staff, /^供应商/)
    await expect(staff.getByRole('option', { name: corrected })).toBeVisible()
    await staff.getByRole('option', { name: '宜兴恒力' }).click()
  }
  await visit(staff, 'pages/settlement/paymentdetail?type=1')
  const account = staff.getByRole('textbox', { name: '开户账号' })
  await choose(staff, '请选择供应商', '宜兴恒力')
  await expect(account).toHaveValue('6222 0001')
  await chooseAgain('6222 0002')
  await expect(account).toHaveValue('6222 0002')
  await account.fill('6222 9999')
  await chooseAgain('6222 0003')
  // The typed account is in the field before the choice as well, so the check below could pass too
  // early. The closed list shows that the choice has been made.
  await expect(staff.getByRole('listbox')).toHaveCount(0)
  await expect(account).toHaveValue('6222 9999')
})

test('a payment gives its customer more credit after the head of sales has passed it', async ({ app }) => {
  const [finance, seller, head] = await Promise.all([app.as('孙悦'), app.as('王伟'), app.as('郑华')])
  const customer = '昆山鹿城环保有限公司'
  await openTile(finance, '收款', '财务资金')
  await tap(finance, '新增')
  await choose(finance, '收款组织', 'Veltora环保科技有限公司')
  await choose(finance, '客户名称', customer)
  await finance.getByRole('textbox', { name: '收款金额' }).fill('88000')
  await pickDay(finance, '收款时间', today())
  await attach(finance, '付款截图.png')
  await tap(finance, '提 交')
  await tap(finance, '确定')
  await finance.getByText('88,000.00').click()
  await expect(finance.getByRole('button', { name: '图片1' })).toBeVisible()

  const { rows } = await ask(finance, `GET datamanager/companyReceive/list?customerName=${customer}`)
  // Asks the server on each call, with the session of the head of sales, so the values before and
  // after an approval can be compared.
  const credit = async () =>
    (await ask(head, `GET datamanager/customer/${rows[0].payUserId}`)).data.userAccount
      .lineCreditCapacitySurplus as number
  const before = await credit()

  await visit(seller, 'pages/process/process')
  const task = cards(seller, '88,000.00')
  // The first attempt lacks a contract and has to be refused within the card itself. After the two
  // choices the same button goes through.
  await tap(task, '通过')
  await expect(task.getByRole('alert').filter({ hasText: '请选择合同' })).toBeVisible()
  await choose(seller, '合同编号', 'VT-XS')
  await choose(seller, '款项性质', '货款')
  await tap(task, '通过')
  await tap(seller, '确定')
  await expect(seller.getByText('审核成功')).toBeVisible()
  // The approval is already confirmed by its message, so an unchanged value here means that the
  // seller's step alone gives no credit.
  expect(await credit()).toBe(before)

  await visit(head, 'pages/process/process')
  await expect(cards(head, '88,000.00')).toContainText(/款项性质\s*货款/)
  await pass(head, '88,000.00')
  expect(await credit()).toBeGreaterThan(before)
})
