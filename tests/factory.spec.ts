import { expect, tap, test, visit } from './app'

test('a delivery is taken into stock and counts in both analyses', async ({ app }) => {
  const page = await app.as('吴刚')
  await visit(page, 'pages/rawmaterialreceiving/index')
  const card = page.getByRole('button', { name: '待入库' }).first()
  const supplier = await card.locator('dt:has-text("供应商名称") + dd').innerText()
  await tap(card, '入库')

  await page.getByRole('textbox', { name: '发货量' }).fill('33.5')
  await tap(page, '保 存')
  await expect(page.getByText('请输入签收量').first()).toBeVisible()
  await page.getByRole('textbox', { name: '签收量' }).fill('31.07')
  await page.getByRole('textbox', { name: '实际入库数量' }).fill('31.07')
  await tap(page, '保 存')
  await expect(page.getByText('入库成功')).toBeVisible()
  await expect(page.getByRole('heading', { name: '入库管理' })).toBeVisible()

  await visit(page, 'pages/Inventoryanalysis/index')
  await tap(page, '表格')
  await expect(page.getByRole('row').filter({ hasText: '31.07' })).toContainText(supplier)

  await visit(page, 'pages/factoryend/index')
  await expect(page.getByRole('row').filter({ hasText: '31.07' })).toContainText(supplier)
})

test('a sample from the slaking needs its moisture alone', async ({ app }) => {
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
