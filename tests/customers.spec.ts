import type { Page } from '@playwright/test'
import { ask, expect, tap, test, visit } from './app'

async function choose(page: Page, field: RegExp, option: string) {
  await page.getByRole('button', { name: field }).first().click()
  await page.getByRole('option', { name: option }).first().click()
  await expect(page.getByRole('option')).toHaveCount(0)
}
const write = (page: Page, field: string, text: string, place = 0) =>
  page.getByRole('textbox', { name: field }).nth(place).fill(text)

test('a customer is added with its addresses and what it uses', async ({ app }) => {
  const page = await app.as('王伟')
  await visit(page, 'pages/customer/customer')
  await tap(page, '新增')
  await write(page, '公司名称', '溧阳绿源热电有限公司')
  await write(page, '公司简称', '溧阳绿源')
  await write(page, '联系方式', '13912345678')
  await choose(page, /所属行业/, '钢铁')
  await choose(page, /所在区域/, '江苏省无锡市宜兴市')
  await choose(page, /销售区域/, '华东')
  await write(page, '下单账号', '13912345678')
  await write(page, '详细地址', '环保大道1号北门')
  await write(page, '联系人', '赵师傅', 1)
  await write(page, '联系电话', '0510-1234567')
  await tap(page, '新增地址')
  await choose(page, /收货地址.*请选择/, '江苏省南京市')
  await write(page, '详细地址', '江宁码头3号库', 1)
  await write(page, '联系人', '钱师傅', 2)
  await write(page, '联系电话', '025-7654321', 1)
  await tap(page, '粉剂')
  await write(page, '月使用量', '45.5')
  await tap(page.getByRole('group', { name: '粉剂' }), '是')
  for (const option of ['民营', '项目用户', '大型']) await tap(page, option)
  for (const group of ['上市公司', '是否限高']) await tap(page.getByRole('group', { name: group }), '否')
  await tap(page, '保 存')
  await tap(page, '确定')

  await page.getByRole('searchbox').fill('绿源热电')
  const card = page.locator('article')
  await expect(card).toHaveCount(1)
  await expect(card).toContainText('合同信用(AAA)')
  await card.click()
  for (const text of ['45.50吨', '江苏省无锡市宜兴市环保大道1号北门', '江苏省南京市江宁码头3号库']) {
    await expect(page.getByText(text)).toBeVisible()
  }
})

test('a customer’s debt reads the same everywhere, and a request for more credit reaches its approver', async ({
  app,
}) => {
  const page = await app.as('王伟')
  await visit(page, 'pages/customer/demandPayment')
  const debtor = page.locator('article').first()
  const name = await debtor.getByRole('heading').innerText()
  const [tons = ''] = /[\d.]+吨/.exec(await debtor.innerText()) ?? []
  const [level = ''] = /(AAA|BBB|A|B)(?=\))/.exec(await debtor.innerText()) ?? []

  await debtor.getByRole('button', { name: tons }).click()
  const portrait = page.getByRole('region', { name: '客户画像' })
  await expect(portrait.getByRole('heading', { name })).toBeVisible()
  await expect(page.getByText(`信用等级${level}`).first()).toBeVisible()
  await expect(portrait.getByRole('button', { name: '总未回吨数' })).toContainText(tons.replace('吨', ''))
  await expect(page.locator('canvas')).toHaveCount(2)
  const download = page.waitForEvent('download')
  await tap(page, '保存图片')
  expect((await download).suggestedFilename()).toBe('客户画像.png')

  await page.goBack()
  await debtor.getByRole('button', { name: '跟进方案' }).click()
  await tap(page, '登记回复')
  await write(page, '客户回复', '本月底前付清')
  await tap(page, '保 存')
  await tap(page, '确定')
  await expect(page.getByText('本月底前付清')).toBeVisible()

  const { rows } = (await ask(page, `GET datamanager/userCredit/listForApp?companyName=${name}`)) as {
    rows: { userId: number }[]
  }
  const asked = { userId: rows[0]!.userId, productType: 1, editType: 0, quantity: 28, remark: '检修后备货' }
  await ask(page, 'POST datamanager/userAccountExpand/addAudit', asked)
  const director = await app.as('郑华')
  await visit(director, 'pages/process/process')
  const task = director.locator('article').filter({ hasText: '检修后备货' })
  await expect(task).toContainText('28.00吨')
  await expect(task.getByRole('img', { name: '信用轨迹' })).toBeVisible()
})
