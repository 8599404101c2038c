/*
 * Tests the seller's screens for customers: adding one, changing addresses, following up debts,
 * and the credit level that results from deliveries and payments. Two tests let the server do its
 * work and then drop the reply, to show that saving again changes the stored record instead of
 * adding another. The last test prepares its data mostly with direct requests and uses the screens
 * to check the outcome; its steps must run in order, since each starts from the credit the
 * previous one left.
 */
import type { Page } from '@playwright/test'
import { ask, expect, tap, test, visit } from './app'
import type { Person } from './people'
import { signIn } from './server'

/**
 * Returns only when the options have gone, so that the next call can't pick from a sheet that is
 * still closing.
 */
async function choose(page: Page, field: RegExp, option: string) {
  await page.getByRole('button', { name: field }).first().click()
  await page.getByRole('option', { name: option }).first().click()
  await expect(page.getByRole('option')).toHaveCount(0)
}
/** Fills in a field. Of several with the same name `index` chooses one. */
const write = (page: Page, field: string, text: string, index = 0) =>
  page.getByRole('textbox', { name: field }).nth(index).fill(text)

test('a customer is added with two addresses and a monthly usage', async ({ app }) => {
  const page = await app.as('王伟')
  await visit(page, 'pages/customer/customer')
  await tap(page, '新增')
  await write(page, '公司名称', '溧阳绿源热电有限公司')
  await write(page, '公司简称', '溧阳绿源')
  // Too short to be a phone number, which brings up the error text mentioned below. The full
  // number follows after the next choice.
  await write(page, '联系方式', '139')
  await choose(page, /所属行业/, '钢铁') // an error text appears above while the tap is on its way
  await write(page, '联系方式', '13912345678')
  await choose(page, /所在区域/, '江苏省无锡市宜兴市')
  await choose(page, /销售区域/, '华东')
  await write(page, '下单账号', '13912345678')
  await write(page, '详细地址', '环保大道1号北门')
  // Index 1 is the second text field whose name contains this label; the first belongs to another
  // part of the form.
  await write(page, '联系人', '赵师傅', 1)
  await write(page, '联系电话', '0510-1234567')
  // The new address is placed before the old one, so the same indexes now reach the new fields. If
  // they still reached the old ones, the first address would be overwritten and the check at the
  // end would fail.
  await tap(page, '新增地址')
  // Matches only the button that still asks for a choice, not that of an address already filled
  // in.
  await choose(page, /收货地址.*请选择/, '江苏省南京市')
  await write(page, '详细地址', '江宁码头3号库')
  await write(page, '联系人', '钱师傅', 1)
  await write(page, '联系电话', '025-7654321')
  await tap(page, '粉剂')
  await write(page, '月使用量', '45.5')
  // Several groups have the same yes and no buttons, so the search is limited to one group.
  await tap(page.getByRole('group', { name: '粉剂' }), '是')
  for (const option of ['民营', '项目用户', '大型']) await tap(page, option)
  for (const group of ['上市公司', '是否限高']) await tap(page.getByRole('group', { name: group }), '否')
  // The end anchor leaves out longer paths, such as that of a single customer with its id.
  const path = /datamanager\/customer$/
  await page.route(
    path,
    async route => {
      // The server has stored the customer by now, but the page sees a failed request and shows
      // the error.
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await tap(page, '保 存')
  await tap(page, '确定')
  await expect(page.getByText('系统繁忙')).toBeVisible()
  // The changed short name shows later that the second save reached the same customer.
  await write(page, '公司简称', '绿源热电')
  // Begins to wait before the taps and is awaited after them, or the request could pass unnoticed.
  const change = page.waitForRequest(path)
  await tap(page, '保 存')
  await tap(page, '确定')
  // Without the id the customer would get a second credit account.
  expect((await change).postData()).toMatch(/"userAccount":\{[^}]*"id":\d/)

  await page.getByRole('searchbox').fill('绿源热电')
  const card = page.locator('article')
  // A second customer created by the repeated save would appear here as another card.
  await expect(card).toHaveCount(1)
  await expect(card).toContainText('合同信用(AAA)')
  await card.click()
  for (const text of ['45.50吨', '江苏省无锡市宜兴市环保大道1号北门', '江苏省南京市江宁码头3号库']) {
    await expect(page.getByText(text)).toBeVisible()
  }
})

test('an address is stored only once, even if a reply is lost and the customer is saved after it', async ({
  app,
}) => {
  const page = await app.as('王伟')
  const { data: customers } = await ask(page, 'GET datamanager/customer/listAuditcustomer?companyName=临江')
  const { userId } = customers[0]
  // Asks the server instead of reading the page, which doesn't know that its first save succeeded.
  const addresses = async () =>
    (await ask(page, `GET datamanager/customer/${userId}`)).data.addressList as { mobile: string }[]
  await visit(page, `pages/customer/addcustomer?id=${userId}`)
  await tap(page, '新增地址')
  await write(page, '详细地址', '江宁码头3号库')
  // The new address is the first item. Its own button has no space in its name, while the button
  // that saves the whole customer does.
  const line = page.getByRole('group', { name: '第1项' })
  await tap(line, '保存')
  await expect(page.getByText('请填写完整的收货地址')).toBeVisible()
  await line.getByRole('button', { name: /收货地址/ }).click()
  await page.getByRole('option', { name: '江苏省南京市' }).click()
  await write(page, '联系人', '钱师傅', 1)
  await write(page, '联系电话', '025-7654321')

  // Has no limit on its use, so any later request to this path in the test would lose its reply
  // too.
  await page.route(/datamanager\/address$/, async route => {
    await route.fetch()
    await route.abort()
  })
  await tap(line, '保存')
  await tap(page, '确定')
  await expect(page.getByText('系统繁忙')).toBeVisible()
  // The address that was there before and the new one, which the server kept although the page
  // reported an error.
  expect(await addresses()).toHaveLength(2)

  await write(page, '联系电话', '025-7654322')
  await tap(page, '保 存')
  await tap(page, '确定')
  await expect(page.getByText('保存成功')).toBeVisible()
  // Still two entries, the second with the changed number: saving the customer updated the
  // address. The first entry may have any number that isn't null.
  expect((await addresses()).map(({ mobile }) => mobile)).toEqual([expect.anything(), '025-7654322'])
})

test('from the list of debts open a picture of the customer and the form for the customer’s answer', async ({
  app,
}) => {
  const page = await app.as('王伟')
  await visit(page, 'pages/customer/demandPayment')
  const debtor = page.locator('article').first()
  await debtor.getByRole('button', { name: /吨/ }).click()
  // Waits for both drawings before the picture is saved.
  await expect(page.locator('canvas')).toHaveCount(2)
  const download = page.waitForEvent('download')
  await tap(page, '保存图片')
  expect((await download).suggestedFilename()).toBe('客户画像.png')

  // The locator is looked up again at each use, so it still works after the list has been left and
  // reopened.
  await page.goBack()
  await debtor.getByRole('button', { name: '跟进方案' }).click()
  await tap(page, '登记回复')
  await write(page, '客户回复', '本月底前付清')
  await write(page, '下一步跟进方案', '1、每周致电\n2、月底上门')
  await tap(page, '保 存')
  await tap(page, '确定')
  await expect(page.getByText('本月底前付清')).toBeVisible()
  await visit(page, 'pages/customer/creditEvaluation')
  // innerText gives the line break only if the page displays it. Collapsed white space would turn
  // it into a blank.
  expect(await page.getByText('月底上门').innerText()).toBe('1、每周致电\n2、月底上门')
})

/** Orders and ships so many trucks of goods today. The customer fetches them, so they need no carrier. */
async function ship(page: Page, userId: number, trucks: number) {
  const [products, addresses, credit] = await Promise.all([
    ask(page, 'GET datamanager/salescontract/getSalesProduct'),
    ask(page, `GET datamanager/address/list?userId=${userId}`),
    ask(page, `GET datamanager/salesorder/getCustomerCanUsedTon?userId=${userId}`),
  ])
  // Counts 30 tons for each truck, the same as the load confirmed below: six trucks order and
  // deliver 180 tons.
  const stop = { oneUserId: userId, oneAddressId: addresses.data[0].id, oneUserCapacity: 30 * trucks }
  const { data: order } = await ask(page, 'POST datamanager/salesorder/createOrder', {
    ...{ ...stop, oneContractNo: credit.data.contractList[0].contractNo, productId: products.data[0].id },
    ...{ carNumber: trucks, carStandard: 2, carType: 1, orderType: 0, sendCategory: 0, freightType: 1 },
  })
  const { rows } = await ask(page, 'GET datamanager/salesordermain/list?pageSize=100')
  // The order contains one delivery per truck, and each has to be sent separately. The order must
  // be among the first 100 rows.
  const deliveries = rows.find(({ id }: { id: number }) => id === order).orderDvoList as { id: number }[]
  // The Swedish locale writes dates as 2025-03-09, in local time. toISOString would use UTC and
  // could give the neighbouring day.
  const shipTime = `${new Date().toLocaleDateString('sv')} 00:00:00`
  for (const { id } of deliveries) {
    await ask(page, 'POST datamanager/salesorder/distribution', { id, factoryId: 201 })
    await ask(page, 'PUT datamanager/salesorder', { id, orderStatus: 201 })
    const load = { orderId: id, shipTime, deliveryTonsNumber: 30, deliveryUrl: '/slip.svg' }
    await ask(page, 'POST datamanager/salesorder/confirmSend', load)
  }
}
/**
 * Passes whatever task comes first, without looking at it. Callers must be sure that it is the one
 * they mean; with an empty list it throws.
 */
async function passNewest(page: Page) {
  const { rows } = await ask(page, 'GET datamanager/homePage/needToDealtWith?pageNum=1&pageSize=1')
  await ask(page, `PUT camunda/task/documentReview?taskId=${rows[0].id}&type=1&reason=ok`)
}

test('deliveries, payments and approved credit change a customer’s level on all screens', async ({
  app,
  browser,
}) => {
  /** Logs a person in without opening the app: most of them only send requests. */
  async function as(person: Person) {
    // A context of its own keeps each person's session apart from the others.
    const page = await (await browser.newContext()).newPage()
    await signIn(page, app.address, person)
    return page
  }
  const seller = await as('王伟')
  const [finance, director, head] = [await as('孙悦'), await as('郑华'), await as('赵磊')]
  const name = '杭州临江环境能源有限公司'
  const { data: customers } = await ask(seller, 'GET datamanager/customer/listAuditcustomer?companyName=临江')
  const { userId } = customers[0]
  const card = seller.locator('article', { hasText: name })
  /** Opens the list with the customer's card, which shows the level and the credit. */
  async function customer() {
    // Loads the list again on each call, so the card shows the state after the latest requests.
    await visit(seller, 'pages/customer/customer')
    await seller.getByRole('searchbox').fill('临江')
    await expect(card).toHaveCount(1)
    return card
  }
  await expect(await customer()).toContainText('合同信用(AAA)')

  await test.step('six trucks exceed the customer’s credit', async () => {
    await ship(seller, userId, 6)
    await expect(await customer()).toContainText('审批信用(B)')
    await visit(seller, 'pages/customer/creditEvaluation')
    // Ties the level to the region's cell before it, so a B elsewhere in the row isn't enough.
    await expect(seller.getByRole('row', { name: /^杭州临江/ })).toContainText(/华东\s*B/)
    await visit(seller, 'pages/customer/demandPayment')
    await expect(card).toContainText('审批信用(B)')
    const tons = card.getByRole('button', { name: /吨/ })
    // Reads the number at the start and ignores the unit. A text without a leading number gives
    // NaN, and the next check fails.
    const unpaid = parseFloat((await tons.textContent()) ?? '')
    // At least 180, because the customer may have had unpaid tons before the six trucks.
    expect(unpaid).toBeGreaterThanOrEqual(180)
    await tons.click()
    const portrait = seller.getByRole('region', { name: '客户画像' })
    await expect(portrait.getByText(/信用等级\s*B/)).toBeVisible()
    // The number has lost its trailing zeros, but 180 is still found within 180.00.
    await expect(portrait.getByRole('button', { name: '总未回吨数' })).toContainText(String(unpaid))
  })

  await test.step('a payment restores the level', async () => {
    await ask(finance, 'POST datamanager/companyReceive/addReceiveMoney', {
      ...{ payUserId: userId, userId, deptId: 101, receiveMoney: 180_000, paymentMethod: 1 },
      receiveTime: new Date().toLocaleDateString('sv'),
    })
    // The order matters: the seller's approval comes before the director's.
    for (const approver of [seller, director]) await passNewest(approver)
    await expect(await customer()).toContainText('合同信用(AAA)')
  })

  await test.step('additional credit counts after its approval', async () => {
    const usable = async () =>
      (await ask(seller, `GET datamanager/customer/${userId}`)).data.userAccount
        .lineCreditCapacitySurplus as number
    const before = await usable()
    const request = { userId, productType: 1, editType: 0, quantity: 28, remark: '检修后备货' }
    await ask(seller, 'POST datamanager/userAccountExpand/addAudit', request)
    // A request that nobody has approved yet must leave the usable credit as it was.
    expect(await usable()).toBe(before)
    await visit(director, 'pages/process/process')
    const task = director.locator('article').filter({ hasText: '检修后备货' })
    await expect(task).toContainText('28.00吨')
    await expect(task.getByRole('img', { name: '信用轨迹' })).toBeVisible()
    await tap(task, '通过')
    await tap(director, '确定')
    await expect(director.getByText('审核成功')).toBeVisible()
    // The director's approval isn't the last one; the credit is compared only after the head has
    // passed it too.
    await passNewest(head)
    // With 72 tons before, for example, the card must show 100.00吨.
    await expect(await customer()).toContainText(`${(before + 28).toFixed(2)}吨`)
  })
})
