/*
 * Checks two kinds of records in a browser: a laboratory test that is entered, and a customer's
 * history that is read. The first test makes mistakes in the form, corrects them, and compares
 * both the request and the list with the entries. The second finds a customer's id with ask, walks
 * through the tabs, and then lets the customer's own data fail to load.
 */
import { ask, expect, tap, test, visit } from './app'

test('a laboratory record is corrected, saved, and shown at the top of its list', async ({ app }) => {
  const page = await app.as('吴刚')
  await page.goto(`${app.address}/#/pages/rawmaterialtesting/index`)
  await tap(page, '新增')
  const belt = page.getByRole('group', { name: '皮带检测' })
  // With 否 the sample needs a supplier. Together with 120, which is above the limit of 100, one
  // tap on 保存 has to show both messages.
  await belt.getByRole('button', { name: '否' }).click()
  await page.getByRole('textbox', { name: '有效CaO' }).fill('120')
  await page.getByRole('textbox', { name: '活性度酸碱' }).fill('305')
  await page.getByRole('textbox', { name: '活性度温升' }).fill('60.5')
  await tap(page, '保 存')
  await expect(page.getByRole('alert').filter({ hasText: '请选择厂家' })).toBeVisible()
  await expect(page.getByRole('alert').filter({ hasText: '有效CaO含量必须在0-100%之间' })).toBeVisible()

  // A sample from the belt has no supplier and no truck.
  await belt.getByRole('button', { name: '是' }).click()
  await page.getByRole('textbox', { name: '有效CaO' }).fill('71.5')
  const request = page.waitForRequest(request => request.method() === 'POST')
  await tap(page, '保 存')
  // The percentage must go out as the number 71.5, not as the typed text, and the missing supplier
  // as an explicit null.
  expect((await request).postDataJSON()).toMatchObject({
    factoryId: 201,
    supplierName: null,
    effectiveCao: 71.5,
  })
  // Taking the first card is itself the check of the order: an older record at the top would fail
  // the lines below.
  const newest = page.locator('article').first()
  await expect(newest).toContainText('异常')
  await newest.click()
  await expect(page.getByText('71.5%')).toBeVisible()
})

test('a customer’s tabs show deliveries, invoices and payments', async ({ app }) => {
  const page = await app.as('郑华')
  const { data: customers } = await ask(
    page,
    'GET datamanager/customer/listAuditcustomer?companyName=昆山鹿城',
  )
  await visit(page, `pages/customer/detail?id=${customers[0].userId}`)
  await expect(page.getByRole('heading', { name: '昆山鹿城环保有限公司' })).toBeVisible()

  await page.getByRole('tab', { name: '发货列表' }).click()
  const deliveries = page.locator('.entry').filter({ hasText: '发货吨数' })
  await expect(deliveries.first()).toContainText('开票吨数')
  await page.getByRole('tab', { name: '已开票' }).click()
  // No delivery with 0.00吨 invoiced may remain under 已开票. The pattern allows for a space or line
  // break between label and amount.
  await expect(deliveries.filter({ hasText: /开票吨数\s*0\.00吨/ })).toHaveCount(0)
  await deliveries.last().scrollIntoViewIfNeeded()
  // The tabs have to stay in reach even when the last delivery has been scrolled into view.
  await expect(page.getByRole('tab', { name: '发货列表' })).toBeInViewport()

  await page.getByRole('tab', { name: '收款列表' }).click()
  const receipts = page.locator('.entry').filter({ hasText: '收款时间' })
  await expect(receipts.first()).toContainText('元')

  // The server finds receipts by the customer's name, which didn't load here.
  await page.route(/datamanager\/customer\/\d+$/, route => route.abort())
  // index=5 opens the receipts at once, which is why no tab is tapped before they are checked.
  await visit(page, `pages/customer/detail?id=${customers[0].userId}&index=5`)
  await expect(page.getByText('加载失败')).toBeVisible()
  // The block has to be lifted first, or loading again would fail in the same way.
  await page.unrouteAll()
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect(receipts.first()).toBeVisible()
})
