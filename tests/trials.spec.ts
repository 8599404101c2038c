/*
 * Creates a trial through its form, enters one day of operation and checks the cost for a ton of
 * waste that the app shows. The order matters: the prices of the trial are needed for the day's
 * entry, and the detail at the end shows values from both.
 */
import { expect, swipe, tap, test, visit } from './app'

test('a new trial shows the costs for a ton of waste after its first day', async ({ app }) => {
  const page = await app.as('刘洋')
  // The name is tied to the start of the label, because '干法普钙单价' is also a part of '半干法普钙单价'.
  const fill = (name: string, value: string) =>
    page
      .getByRole('textbox', { name: new RegExp(`^${name}`) })
      .first()
      .fill(value)
  const card = page.locator('article').filter({ hasText: '无锡锡东试验' })

  await visit(page, 'pages/wastecastacid/index')
  await tap(page, '新增')
  await fill('业务名称', '无锡锡东试验')
  await fill('浆液浓度', '150')
  await fill('螯合增重比', '12.5')
  const prices = { 小苏打: 2000, 半干法普钙: 1000, 干法普钙: 1200, 半干法高钙: 1500, 干法高钙: 1800 }
  for (const [agent, price] of Object.entries(prices)) await fill(`${agent}单价`, String(price))
  await fill('飞灰处理单价', '500')
  await fill('蒸汽单价', '300')
  await tap(page, '保 存')
  await expect(page.getByText('请填写实际吨垃圾处理费降低').first()).toBeVisible()
  // A 0 has to count as filled in, unlike the empty field that was just refused.
  await fill('实际吨垃圾处理费降低', '0')
  await tap(page, '保 存')
  await expect(page.getByText('新增成功')).toBeVisible()

  await swipe(page, card)
  await tap(page, '进度')
  await expect(page.getByText('暂无今日运营数据')).toBeVisible()

  // If the prices don't load, the form must not overwrite them.
  await page.route('**/records/univalents/*', route => route.abort())
  await page.getByRole('button', { name: '新增', exact: true }).last().click() // the list below has one too
  await expect(page.getByRole('dialog').getByText('加载失败')).toBeVisible()
  await expect(page.getByRole('button', { name: '确定' })).toHaveCount(0)
  await page.unroute('**/records/univalents/*')
  await tap(page, '重新加载')

  const day = { 入炉垃圾: 500, 飞灰产生量: 20, 蒸汽用量: 10, 干法小苏打: 1, 蒸汽单价: 400 }
  for (const [name, value] of Object.entries(day)) await fill(name, String(value))
  await tap(page, /^日期/)
  const today = await page.evaluate(() => String(new Date().getDate())) // by the phone's clock
  await page.getByRole('gridcell', { name: today, exact: true }).click()
  await tap(page, '确定')
  await expect(page.getByText('添加成功')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0) // the dialog shows the same sum
  // Ash 20 × 500, steam 10 × 400 and soda 1 × 2000 make 16000, and divided by 500 tons that is
  // 32.00. With the trial's steam price of 300 it would be 30.00, so the day's own price must
  // count.
  await expect(page.getByText('32.00', { exact: true })).toBeVisible()

  await page.goBack()
  await card.click()
  await expect(page.getByText('400', { exact: true }).first()).toBeVisible()
  await expect(page.getByText('12.50', { exact: true })).toBeVisible()
  await expect(page.getByText('100', { exact: true })).toBeVisible()
})
