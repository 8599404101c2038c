/*
 * Drives the factory's screens in a browser: deliveries, price entries, production records,
 * samples, packages and shifts. A test gets a page for one user from app.as, works through visible
 * labels, and reads the outcome from messages, lists or outgoing requests. Where screens aren't
 * enough, ask talks to the server directly. Failures are staged with page.route, and a handler
 * with times: 1 steps aside after one request, so that a retry gets through. Such a handler has to
 * be in place before the action whose request it should catch.
 */
import { ask, expect, tap, test, visit } from './app'

test('a delivery is taken into stock and appears in both analyses', async ({ app }) => {
  const page = await app.as('吴刚')
  await visit(page, 'pages/rawmaterialreceiving/index')
  const card = page.getByRole('button', { name: '待入库' }).first()
  // The name is read before the tap, while the card is still waiting for stock. The analyses are
  // compared with it at the end of the test.
  const supplier = (await card.locator('dt:has-text("供应商名称") + dd').textContent())!
  await tap(card, '入库')

  await page.getByRole('textbox', { name: '发货量' }).fill('33.5')
  await tap(page, '保 存')
  await expect(page.getByText('请输入签收量').first()).toBeVisible()
  await page.getByRole('textbox', { name: '签收量' }).fill('31.07')
  await page.getByRole('textbox', { name: '实际入库数量' }).fill('31.07')
  // The request for the goods succeeds, the one for the delivery fails.
  await page.route('**/stockIn', route => route.abort(), { times: 1 })
  // This save meets the aborted request and leaves the form open. The next one sends the same
  // entries again and must end in success, although the goods were already stored the first time.
  await tap(page, '保 存')
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await tap(page, '保 存')
  await expect(page.getByText('入库成功')).toBeVisible()
  await expect(page.getByRole('heading', { name: '入库管理' })).toBeVisible()

  // The server refuses to list the goods.
  await page.route('**/materialreceiptdetail/list/*', route => route.fulfill({ json: { code: 500 } }))
  // The faked reply has HTTP status 200 and the error only in its body, so the screen has to look
  // at the code. The quantity must be shown even without the goods.
  await page.getByRole('button', { name: '已入库' }).first().click()
  await expect(page.getByText('31.07吨')).toBeVisible()

  // The screen of a missing delivery leads back.
  await visit(page, 'pages/rawmaterialreceiving/detail?id=999999')
  await expect(page.getByText('未找到记录')).toBeVisible()
  await expect(page.getByRole('heading', { name: '工作台' })).toBeVisible()

  await visit(page, 'pages/Inventoryanalysis/index')
  await tap(page, '表格')
  // The unusual amount links the row to the delivery entered above. Two rows with 31.07 would fail
  // here, because the assertion accepts a single element.
  await expect(page.getByRole('row').filter({ hasText: '31.07' })).toContainText(supplier)

  await visit(page, 'pages/factoryend/index')
  await expect(page.getByRole('row').filter({ hasText: '31.07' })).toContainText(supplier)

  await visit(page, 'pages/priceTrend/trendChart')
  await tap(page, '筛选')
  await tap(page, '清除供应商')
  await tap(page, /^供应商/)
  await page.getByRole('option', { name: supplier }).click()
  await tap(page.getByRole('dialog', { name: '选择供应商' }), /^确定/)
  await tap(page, /^报价日期/)
  const months = page.getByRole('dialog', { name: '报价日期' })
  for (const month of [/^1月/, /^2月/]) await tap(months, month)
  await tap(months, '确认')
  // Listening starts before the tap, or a quick request could be missed. The pattern wants digits
  // up to the end: endMonth=2026-02&supplierId=7 matches, while an empty supplierId doesn't.
  const chartRequest = page.waitForRequest(request =>
    /LineChart.*endMonth=\d+-02&supplierId=\d+$/.test(request.url()),
  )
  await tap(page, '确定')
  await chartRequest
})

test('after a price of last year is saved, the list shows it', async ({ app }) => {
  const page = await app.as('刘洋')
  await visit(page, 'pages/priceTrend/index')
  await tap(page, '新增')
  for (const field of [/^供应商/, /^生产工厂/]) {
    await tap(page, field)
    await page.getByRole('option').first().click()
  }
  await tap(page, '确定 (1)')
  await tap(page, /^实际日期/)
  await tap(page, '上一年')
  // A day 15 exists in every month, and in last year it is past whatever today's date is.
  await page.getByRole('gridcell', { name: '15', exact: true }).click()
  await page.getByRole('textbox', { name: '价格' }).fill('333')
  await tap(page, '保 存')
  await expect(page.locator('.entry:visible').first()).toContainText('333')

  // Only the staff of a factory can add production records.
  await page.route('**/factory/getAllList', route => route.abort(), { times: 1 })
  await visit(page, 'pages/ProductionRecord/index')
  await tap(page, '重新加载')
  // Waiting for a loaded record comes first, since a count of 0 would also be true of a screen
  // that is still empty.
  await expect(page.getByText('石灰石').first()).toBeVisible()
  await expect(page.getByRole('button', { name: '新增' })).toHaveCount(0)

  // The app was open overnight.
  const turn = (hidden: boolean) =>
    page.evaluate(hidden => {
      // The own property hides the browser's getter. It has to be configurable, because the second
      // call defines it again with another value and would throw otherwise.
      Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, hidden)
  await turn(true)
  await page.clock.setSystemTime(Date.now() + 86_400_000)
  await turn(false)
  const today = await page.evaluate(() => new Date().toLocaleDateString('sv'))
  await tap(page, '筛选')
  await expect(page.getByRole('button', { name: `生产日期 ${today} 至` })).toBeVisible()
  await tap(page, '重置')
  // A reset has to go back to the new day too, not to the default that was worked out when the
  // screen was opened.
  await expect(page.getByRole('button', { name: `生产日期 ${today} 至` })).toBeVisible()

  // The charts were open into another month.
  await visit(page, 'pages/chartDemo/index')
  await expect(page.getByRole('heading', { name: '按工厂' })).toBeVisible()
  // The page's clock is already a day ahead, so it moves on by 31 days. That is still enough to
  // leave any month: 1 January becomes 1 February.
  await page.clock.setSystemTime(Date.now() + 32 * 86_400_000)
  const month = await page.evaluate(() => new Date().toLocaleDateString('sv').slice(0, 7))
  const asked = page.waitForRequest(request => request.url().endsWith(`endMonth=${month}`))
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await asked
})

test('a sample from the slaking needs no other value than its moisture', async ({ app }) => {
  const page = await app.as('吴刚')
  await visit(page, 'pages/finishedproduct/add')
  await tap(page, '消化')
  await expect(page.getByRole('textbox', { name: '烘箱' })).toHaveCount(0)
  await page.getByRole('textbox', { name: '水分仪' }).fill('1.4')
  await tap(page, '保 存')
  await expect(page.getByText('新增成功')).toBeVisible()

  const newest = page.getByRole('button', { name: '取样点' }).first()
  await expect(newest).toContainText('异常')
  await newest.click()
  await expect(page.getByRole('heading', { name: '成品检测详情' })).toBeVisible()
  await expect(page.getByText('1.4', { exact: true })).toBeVisible()
})

test('the form asks if the products don’t match the used limestone', async ({ app }) => {
  const page = await app.as('吴刚')
  await visit(page, 'pages/ProductionRecord/add')
  await tap(page, /^生产日期/)
  await page.getByRole('gridcell', { name: '15', exact: true }).click()
  for (const [field, amount] of Object.entries({
    水: '0',
    电: '5000',
    '燃气/煤气': '800',
    石灰石: '100',
  })) {
    await page.getByRole('textbox', { name: field, exact: true }).fill(amount)
  }
  const kinds = page.getByRole('textbox', { name: /^SD/ })
  await kinds.nth(0).fill('120')
  await kinds.nth(1).fill('20.5')
  // The kinds add up to 120 + 20.5 = 140.5, so the form reckons with 130 tons of product. With
  // 99.4 the sum is 119.9, which is 10.10 too few.
  await expect(page.getByText('剂种数量合计多于成品量10.50吨')).toBeVisible()
  await kinds.nth(0).fill('99.4')
  await tap(page, '保 存')
  const dialog = page.getByRole('dialog')
  await expect(dialog).toContainText('剂种数量合计少于成品量10.10吨，确定要提交吗？')
  await tap(dialog, '取消')

  // Now the sum is 130.5. A difference of 0.5 is tolerated, and the dialog asks only the general
  // question.
  await kinds.nth(0).fill('110')
  await tap(page, '保 存')
  await expect(dialog).toContainText('请检查填写是否正确，提交后无法修改。')
  await tap(dialog, '确定')
  await expect(page.getByText('新增成功')).toBeVisible()

  // A stored 0 is a value, and isn't asked for again.
  const { rows } = await ask(page, 'GET datamanager/productionrecord/list?factoryId=201')
  // The first row has to be the record saved above, as its water was entered as 0. An empty field
  // would mean that the 0 was taken for a missing value.
  await visit(page, `pages/ProductionRecord/add?id=${rows[0].id}`)
  await expect(page.getByRole('textbox', { name: '水', exact: true })).toHaveValue('0.00')
})

test('packages are never counted by the products of another factory', async ({ app }) => {
  const page = await app.as('刘洋')
  await visit(page, 'pages/packaging/add')
  const products = page.getByRole('textbox', { name: /^SD/ })
  await products.first().fill('3')
  // Set only after the first factory's products are on screen, so the failure hits the request for
  // the new factory. The old fields must go even though nothing can replace them.
  await page.route('**/getTypes*', route => route.abort(), { times: 1 })
  await tap(page, /^工厂/)
  await page.getByRole('option', { name: '河北唐山工厂' }).click()
  await expect(products).toHaveCount(0)
})

test('without their filters, deliveries are still those of the chosen factory', async ({ app }) => {
  const page = await app.as('刘洋')
  await visit(page, 'pages/rawmaterialreceiving/index')
  const drawer = page.getByRole('dialog', { name: '筛选' })
  await tap(page, '筛选')
  await tap(drawer, /^选择工厂/)
  await page.getByRole('option', { name: '河北唐山工厂' }).click()
  await tap(drawer, /^入库内容/)
  await page.getByRole('option', { name: '#添加剂6' }).click()
  await tap(drawer, '确定')
  await tap(page, '清除条件')
  // Clearing removes the filter for the contents but has to keep the factory, which was chosen in
  // the same drawer.
  await expect(page.locator('article').first()).toContainText('河北唐山工厂')
})

test('shifts can’t overlap at night, and a fourth shift is kept', async ({ app }) => {
  const page = await app.as('吴刚')
  const moment = '2026-01-01T04:00:00.000Z'
  const { data } = (await ask(page, 'GET datamanager/shifts/list?factoryId=201')) as { data: object[] }
  const fourth = { factoryId: 201, shiftName: '检修班', startTime: moment, endTime: moment }
  // The list is sent as a whole, with the present shifts in front of the new one, so the fourth
  // shift is there before the screen is opened.
  await ask(page, 'POST datamanager/shifts/add', [...data, fourth])

  await visit(page, 'pages/shiftsetting/index')
  await tap(page, '编辑')
  const last = page.getByRole('group', { name: '班次3' })
  // 23:00 lies within shift 2, so the form rejects it and empties the field. That is why the save
  // below misses both times of row 3. 00:30 is accepted, as shift 2 is over by then.
  await last.getByLabel('开始时间').fill('23:00')
  await expect(page.getByText('班次3与班次2时间冲突')).toBeVisible()
  await expect(last.getByLabel('结束时间')).toHaveValue('')
  await tap(page, '保 存')
  await expect(page.getByText('请完善数据：第3行缺少开始时间,第3行缺少结束时间').first()).toBeVisible()

  await last.getByLabel('开始时间').fill('00:30')
  await last.getByLabel('结束时间').fill('08:00')
  await tap(page, '保 存')
  await expect(page.getByText('修改成功')).toBeVisible()
  await expect(page.getByText('00:30至08:00')).toBeVisible()
  await expect(page.getByText('检修班')).toBeVisible()
})
