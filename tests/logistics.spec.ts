/*
 * Follows orders and transfers through the roles that handle them. The long first test keeps a
 * seller, a dispatcher and a factory open side by side, and its steps build on each other: order,
 * assign, arrange transport or cancel, ship, receive. After the steps that move tons, the totals
 * of the day and the customer's credit are read from the server and compared with the start. The
 * shorter tests cover lost replies, restored forms and stale or missing numbers.
 */
import type { Page } from '@playwright/test'
import { ask, expect, openTile, tap, test, visit } from './app'

const buyer = '苏州光大再生能源有限公司'
/**
 * The Swedish format is year-month-day in local time, which suits both the query and the date
 * field. An ISO string would give the UTC day, which differs near midnight.
 */
const today = new Date().toLocaleDateString('sv')

/**
 * A text matches as a part of the name, so the first hit is taken for the field and for the
 * option.
 */
const choose = async (page: Page, field: string, option: string | RegExp) => {
  await page.getByRole('button', { name: field }).first().click()
  await page.getByRole('option', { name: option }).first().click()
}
async function attach(page: Page, count: number) {
  for (let index = 1; index <= count; index++) {
    const chooser = page.waitForEvent('filechooser')
    await tap(page, '上传图片')
    const buffer = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg"/>')
    await (await chooser).setFiles({ name: `磅单${index}.png`, mimeType: 'image/png', buffer })
    // Waiting for the numbered delete button keeps the pictures in order and ends each upload
    // before the next begins. Numbering starts at 1, so the form must not hold pictures yet.
    await expect(page.getByRole('button', { name: `删除图片${index}` })).toBeVisible()
  }
}
const confirm = (page: Page) => tap(page, '确定')
/** The first card of an order or truck that contains a text. */
const card = (page: Page, text: string) =>
  page.locator('article, .plain').filter({ hasText: text, visible: true }).first()

test('of two ordered trucks one is shipped and received, the other one is cancelled', async ({ app }) => {
  const sales = await app.as('王伟')
  const dispatcher = await app.as('赵磊')
  const factory = await app.as('吴刚')

  // The large page size is meant to bring the buyer in one reply, since only these rows are
  // searched for the id.
  const parties = await ask(sales, 'GET datamanager/customer/getUserListForAppByPage?pageSize=1000')
  const { userId } = parties.rows.find((row: { customerName: string }) => row.customerName === buyer)
  /** The ordered, shipped and received tons of today, and the customer's credit. */
  async function figures() {
    const total = `startDate=${today}&endDate=${today}&userId=${userId}`
    // A day without orders can bring no row at all. The defaults turn that into three zeros
    // instead of an error.
    const { data: [sums] = [] } = await ask(sales, `GET datamanager/salesorder/appHomeTotal?${total}`)
    const credit = await ask(sales, `GET datamanager/salesorder/getCustomerCanUsedTon?userId=${userId}`)
    const { buyQuantity = 0, sendQuantity = 0, confirmQuantity = 0 } = sums ?? {}
    return [buyQuantity, sendQuantity, confirmQuantity, credit.data.canUsedTon[1]]
  }
  const [, , , usable] = await figures()
  // The credit at the start is the base for all later comparisons. Rounding to two decimals
  // removes the tail that subtracting a number like 29.8 can leave: from 100 it gives 70.2.
  const creditAfter = (tons: number) => Number((usable - tons).toFixed(2))

  await test.step('a seller orders two trucks', async () => {
    await openTile(sales, '我要发货', '客户销售')
    await sales.getByPlaceholder('请输入客户名称').fill('苏州光大')
    await expect(sales.locator('article')).toHaveCount(1)
    await card(sales, buyer).click()
    await choose(sales, '收货单位', buyer)
    // What is typed before the customer's credit has come stays.
    let tellCredit = () => {}
    // The promise runs its function at once, so tellCredit is already the real one when the route
    // is set. The credit request waits until 25 is typed and the field is left.
    const isTyped = new Promise<void>(resolve => (tellCredit = resolve))
    await sales.route('**/getCustomerCanUsedTon*', route => isTyped.then(() => route.continue()))
    await choose(sales, '剂种型号', 'KVT高活性脱酸剂')
    await sales.getByLabel('对应吨数').fill('25')
    await sales.getByLabel('对应吨数').blur()
    tellCredit()
    await expect(sales.getByRole('button', { name: '散装罐车', pressed: true })).toBeVisible()
    await expect(sales.getByLabel('对应吨数')).toHaveValue('25')
    await choose(sales, '订单类型', '销售订单')
    await expect(sales.getByRole('button', { name: '合同编号' }).first()).toContainText('VT-XS')
    await tap(sales, '增加发货车数')
    // A second truck replaces the typed 25 by 60, which is 30 tons for each truck. The later
    // totals rely on this split.
    await expect(sales.getByLabel('对应吨数')).toHaveValue('60')
    await sales.getByRole('textbox', { name: '其他要求' }).fill('上午到厂')
    await tap(sales, '确认发货')
    await expect(sales.getByText('确定发货60吨吗?')).toBeVisible()
    await confirm(sales)
    await expect(card(sales, buyer)).toContainText('60吨')
    expect(await figures()).toEqual([60, 0, 0, creditAfter(60)])
  })
  // The card shows the number of the first truck, for example XS100-1. Replacing the last digit
  // gives its sister XS100-2. An empty text stands in if nothing matches, and the following steps
  // would then fail.
  const [first = ''] = /XS\d+-1/.exec((await card(sales, buyer).textContent())!) ?? []
  const second = first.replace(/1$/, '2')
  const truck = (page: Page, number: string) => page.getByRole('group', { name: number })

  await test.step('dispatchers assign the trucks, and the later one gets a message', async () => {
    // Both users open the choice for the same truck before either confirms. The factory's choice
    // is therefore outdated once the dispatcher's has gone through.
    for (const page of [dispatcher, factory]) {
      await visit(page, 'pages/logistics/logistics')
      await truck(page, first).getByRole('button', { name: '分配' }).click()
      await tap(page, '江苏宜兴工厂')
    }
    // The list behind has buttons of the same name. The one in the opened choice comes last in the
    // document.
    const assign = (page: Page) => page.getByRole('button', { name: '分配', exact: true }).last().click()
    await assign(dispatcher)
    await expect(truck(dispatcher, first)).toHaveCount(0)
    await assign(factory)
    await expect(factory.getByText('订单已分配或已取消')).toBeVisible()
    await truck(dispatcher, second).getByRole('button', { name: '分配' }).click()
    await tap(dispatcher, '河北唐山工厂')
    await assign(dispatcher)
    await expect(truck(dispatcher, second)).toHaveCount(0)
  })

  await test.step('one truck gets a carrier, the other one goes back and is cancelled', async () => {
    await dispatcher.getByRole('tab', { name: '待处理物流' }).click()
    // Confirming before any transport is set must be refused, so the truck stays in this tab for
    // the next steps.
    await tap(card(dispatcher, first), '确认')
    await confirm(dispatcher)
    await expect(dispatcher.getByText('请先设置物流信息')).toBeVisible()
    await tap(card(dispatcher, first), '设置物流')
    await tap(dispatcher, '保存')
    await expect(dispatcher.getByText('请选择或输入车牌号!')).toBeVisible()
    await dispatcher.getByRole('textbox', { name: '发货单号' }).fill('FH-7001')
    await choose(dispatcher, '运输公司', 'Veltora智运物流')
    await choose(dispatcher, '车牌号', '苏B48121')
    await choose(dispatcher, '司机姓名', '郑海')
    await expect(dispatcher.getByLabel('司机电话')).toHaveValue('13800003002')
    // The dispatcher leaves the sheet before the save fails. The next save needs no extra question.
    await dispatcher.route(
      '**/deliveryinvoice',
      async route => {
        // Stepping back before the abort guarantees that the failure meets an already closed
        // sheet. The route works once, so the second save reaches the server.
        await dispatcher.evaluate(() => history.back())
        await route.abort()
      },
      { times: 1 },
    )
    await tap(dispatcher, '保存')
    await confirm(dispatcher)
    await expect(dispatcher.getByText('系统繁忙')).toBeVisible()
    await tap(card(dispatcher, first), '设置物流')
    // The input of the failed save must survive although its sheet was closed. It is saved again
    // without typing anything.
    await expect(dispatcher.getByText('已恢复上次未提交的内容')).toBeVisible()
    await tap(dispatcher, '保存')
    await confirm(dispatcher)
    await expect(card(dispatcher, first)).toContainText('FH-7001')
    await tap(card(dispatcher, first), '设置物流')
    await choose(dispatcher, '运输公司', 'Veltora智运物流') // once more: its driver stays
    await expect(dispatcher.getByLabel('司机电话')).toHaveValue('13800003002')
    await dispatcher.goBack()
    await tap(card(dispatcher, first), '确认')
    await confirm(dispatcher)
    await expect(card(dispatcher, first)).toHaveCount(0)

    await tap(card(dispatcher, second), '退回到待分配')
    await confirm(dispatcher)
    await expect(card(dispatcher, second)).toHaveCount(0)
    const showTruck = () => truck(sales, second).getByRole('button', { name: '查看详情' }).click()
    await showTruck()
    await sales.getByRole('textbox', { name: '客户备注' }).fill('下午到厂')
    await sales.goBack()
    await showTruck()
    await expect(sales.getByText('已恢复上次未提交的内容')).toBeVisible()
    // Starting over drops the unsent 下午到厂 and brings back 上午到厂, the remark that the seller gave
    // with the order.
    await tap(sales, '重新填写')
    await expect(sales.getByRole('textbox', { name: '客户备注' })).toHaveValue('上午到厂')
    await tap(sales, '取消订单')
    await sales.getByPlaceholder('确认取消此订单').fill('客户停炉检修')
    await confirm(sales)
    await expect(sales.getByText('客户停炉检修')).toBeVisible()
    await sales.goBack()
    await expect(truck(sales, second)).toContainText('已取消')
    // The cancelled truck gives its 30 tons back, in the total of the day as well as in the
    // credit.
    expect(await figures()).toEqual([30, 0, 0, creditAfter(30)])
  })

  await test.step('the factory ships the goods with a weighing slip', async () => {
    await visit(factory, 'pages/index/index')
    await openTile(factory, '查询订单', '客户销售')
    await truck(factory, first).getByRole('button', { name: '确认发货' }).click()
    await factory.getByLabel('发货吨数').fill('29.8')
    await factory.getByLabel('发货时间').fill(`${today}T08:30`)
    // The list has a button of the same name, so the last one is that of the form. This first try
    // has no slip and must be refused.
    await factory.getByRole('button', { name: '确认发货' }).last().click()
    await expect(factory.getByText('请上传发货磅单!').first()).toBeVisible()
    await attach(factory, 1)
    await factory.getByRole('button', { name: '确认发货' }).last().click()
    await confirm(factory)
    await expect(truck(factory, first)).toContainText('已发货')
    // From now on the credit counts the 29.8 shipped tons instead of the 30 ordered, so 0.2 tons
    // become free. The ordered total stays at 30.
    expect(await figures()).toEqual([30, 29.8, 0, creditAfter(29.8)])
  })

  await test.step('the factory confirms the receipt with two slips, and the dispatcher sees them', async () => {
    await truck(factory, first).getByRole('button', { name: '确认签收' }).click()
    await factory.getByLabel('签收吨数').fill('29.7')
    await attach(factory, 2)
    await factory.getByRole('button', { name: '确认签收' }).last().click()
    await confirm(factory)
    await expect(truck(factory, first).getByRole('button', { name: '确认签收' })).toHaveCount(0)
    // The receipt corrects the credit once more, to 29.7 tons, while the shipped total keeps its
    // 29.8.
    expect(await figures()).toEqual([30, 29.8, 29.7, creditAfter(29.7)])

    await dispatcher.getByRole('tab', { name: '已完成' }).click()
    await expect(card(dispatcher, first)).toContainText('已到货')
    await card(dispatcher, first).click()
    await expect(dispatcher.getByText('29.70吨')).toBeVisible()
    // One slip from shipping and two from the receipt make three pictures.
    await expect(dispatcher.getByRole('button', { name: /^图片\d$/ })).toHaveCount(3)
  })
})

/** Orders a transfer whose reply is lost. Answers a function that counts the sent requests. */
async function transferWithoutReply(page: Page) {
  let sentRequests = 0
  await page.route('**/createAllotInOrder', async route => {
    sentRequests++
    // The request is carried out by the server first and only then aborted for the app. The order
    // thus exists although the app sees a failure.
    await route.fetch()
    await route.abort()
  })
  await visit(page, 'pages/inventory/transfer')
  await choose(page, '剂种型号', 'KVT高活性脱酸剂')
  await page.getByLabel('包数').fill('40')
  await page.getByRole('textbox', { name: '发货备注' }).fill('补充库存')
  await tap(page, '提交')
  await confirm(page)
  await expect(page.getByText('系统繁忙')).toBeVisible()
  // A plain number would stay at its value of this moment. The function lets the caller count
  // again after further taps.
  return () => sentRequests
}

test('after a lost reply the app asks before it orders a transfer again, also after a reload', async ({
  app,
}) => {
  const factory = await app.as('吴刚')
  const sentRequests = await transferWithoutReply(factory)
  await factory.reload()
  await expect(factory.getByLabel('包数')).toHaveValue('40')
  await tap(factory, '提交')
  await confirm(factory)
  await expect(factory.getByText('可能已经成功')).toBeVisible()
  // Still one: the app has to ask before it sends, not after. The reload shows that it remembers
  // the open attempt beyond its memory.
  expect(sentRequests()).toBe(1)
})

test('a transfer that was changed after a lost reply isn’t ordered besides the first one', async ({
  app,
}) => {
  const dispatcher = await app.as('赵磊')
  const sentRequests = await transferWithoutReply(dispatcher)
  // With 50 instead of 40 the transfer no longer equals the first one, so comparing the contents
  // alone wouldn't reveal a repetition. The app must report the earlier success and send nothing.
  await dispatcher.getByLabel('包数').fill('50')
  await tap(dispatcher, '提交')
  await confirm(dispatcher)
  await expect(dispatcher.getByText('上次提交已经成功')).toBeVisible()
  expect(sentRequests()).toBe(1)
})

test('after a reload an order for two receivers still knows them by name', async ({ app }) => {
  const sales = await app.as('王伟')
  await visit(sales, 'pages/send/goods')
  await tap(sales, '一车两卸')
  await choose(sales, '收货单位1', buyer)
  await choose(sales, '收货单位2', '宁波北仑热电有限公司')
  await expect(sales.getByRole('textbox', { name: buyer })).toBeVisible()
  await sales.reload()
  await expect(sales.getByText('已恢复上次未提交的内容')).toBeVisible()
  await tap(sales, '确认发货')
  // The message contains the receiver's name, so restoring only an id wouldn't be enough.
  await expect(sales.getByText(`请输入${buyer}发货吨数`)).toBeVisible()
})

test('a customer chosen once more shows the credit that was raised meanwhile', async ({ app }) => {
  const sales = await app.as('王伟')
  // The route reads this variable at each request, so a new value counts from the next reply on.
  // With 5 tons an order of 32 needs more credit, with 60 it can be submitted.
  let tons = 5
  await sales.route('**/getCustomerCanUsedTon*', route =>
    route.fulfill({ json: { code: 200, data: { canUsedTon: { 1: tons } } } }),
  )
  await visit(sales, 'pages/inventory/outbound')
  await choose(sales, '客户名称', buyer)
  await choose(sales, '剂种型号', 'KVT高活性脱酸剂')
  await sales.getByLabel('吨数').fill('32')
  await expect(sales.getByRole('button', { name: '申请信用量' })).toBeVisible()
  tons = 60
  // The page's clock jumps two minutes ahead, so that the credit loaded before counts as old.
  // Choosing the same customer then has to load it again.
  await sales.clock.setSystemTime(Date.now() + 120_000)
  await choose(sales, '客户名称', buyer)
  await expect(sales.getByRole('button', { name: '提交' })).toBeVisible()

  // What can't be loaded again stays as it was.
  await sales.route('**/getCustomerCanUsedTon*', route => route.abort())
  // The newer route is asked first, so the credit now fails to load. Date.now() is the clock of
  // the test and not the moved one, so 240 seconds lie two minutes beyond the previous jump.
  await sales.clock.setSystemTime(Date.now() + 240_000)
  await choose(sales, '客户名称', buyer)
  await expect(sales.getByText('系统繁忙')).toBeVisible()
  // After the failure the 60 tons must still count, otherwise the button would change back to
  // 申请信用量.
  await expect(sales.getByRole('button', { name: '提交' })).toBeVisible()
})

test('the orders show while their numbers on the tabs are still on their way', async ({ app }) => {
  const dispatcher = await app.as('赵磊')
  // The count stays open for the whole test, so orders that waited for it would never appear.
  await dispatcher.route('**/getOrderCount', () => {}) // never answered
  await visit(dispatcher, 'pages/logistics/logistics')
  await expect(dispatcher.getByText('订单编号').first()).toBeVisible()
})
