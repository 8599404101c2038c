/*
 * Plays the haulage of a load with drivers, truck owners and office staff, each on a page of their
 * own. Staff offer, ship and receive orders by direct requests, while the drivers use the screens.
 * Lost replies are staged to see whether the app finds out what the server has really done.
 * Uploaded pictures carry text that the server reads, so the papers in a test must agree with each
 * other. A position has to be granted before a load is taken, and an order is shipped only after
 * that.
 */
import type { Page, Route } from '@playwright/test'
import { ask, expect, tap, test, visit } from './app'

const card = (page: Page, text: string) => page.locator('article').filter({ hasText: text }).first()
const tab = (page: Page, name: string) => page.locator('.tab-bar').getByRole('button', { name }).click()

/** Uploads a photo in a group of fields. The server recognises labelled values in its text. */
async function attach(page: Page, group: string, text = '照片') {
  const chooser = page.waitForEvent('filechooser')
  const field = page.getByRole('group', { name: group }).last()
  await field.getByRole('button', { name: '上传图片' }).click()
  await (await chooser).setFiles({ name: '照片.png', mimeType: 'image/png', buffer: Buffer.from(text) })
  // The picture appears once the upload is done, so callers can go on to the next field. The exact
  // name keeps 图片1 from matching 图片10 as well.
  await expect(field.getByRole('button', { name: '图片1', exact: true })).toBeVisible()
}

/** Assigns an order to a factory. Drivers can then take it. */
async function offerLoad(staff: Page): Promise<number> {
  // Takes the first order the server lists with this status and returns its id, by which the tests
  // find it again on other screens. With an empty list the next line throws, and the test stops
  // there.
  const { rows } = await ask(staff, 'GET datamanager/app/order/getOrderList?oStatus=105&pageSize=1')
  const [{ id }] = rows as [{ id: number }]
  await ask(staff, 'POST datamanager/salesorder/distribution', { id, factoryId: 201 })
  return id
}
const ship = (staff: Page, orderId: number) =>
  ask(staff, 'POST datamanager/salesorder/confirmSend', {
    orderId,
    deliveryTonsNumber: 29.5,
    shipTime: '2026-01-05 08:00:00',
    deliveryUrl: '/slip.svg',
  })
/** Lets the server answer a request, but loses the reply. */
async function loseReply(route: Route) {
  // The order matters: fetch lets the server carry out the request, and only then does the page
  // see a network error. Aborting first would leave the order untaken.
  await route.fetch()
  await route.abort()
}
async function locate(page: Page) {
  // Permission and position belong to the browser context, so they outlast the reloads in the
  // tests.
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ longitude: 119.8, latitude: 31.3 })
}
async function chooseTruck(page: Page) {
  await tap(page, /选择车辆/)
  await page.getByRole('option', { name: '苏B52077' }).click()
  await page.getByRole('checkbox').check()
}
async function confirmLoad(page: Page) {
  await tap(page, '确认抢单')
  // The pattern is anchored at both ends so that it can't match 确认抢单, the button tapped just
  // before.
  await tap(page, /^(确定|确认)$/)
}

test('a driver takes a load, which is shipped, received and waits for payment', async ({ app }) => {
  test.setTimeout(60_000)
  const [driver, owner, staff] = await Promise.all([app.as('马强'), app.as('胡远'), app.as('赵磊')])
  await Promise.all([driver, owner].map(locate))

  const id = await offerLoad(staff)
  const { rows } = await ask(driver, 'GET trans/order/list?pageSize=10')
  // The place in the server's list serves as the place of the button on the screen, so both must
  // have the same order. If the load isn't among the first ten, the index is -1 and the next line
  // throws.
  const index = rows.findIndex((load: { id: number }) => load.id === id)
  const { freightPrice } = rows[index] as { freightPrice: number }

  await visit(owner, `pages/goods/detail?id=${id}`)
  await expect(owner.getByText('装货地')).toBeVisible()

  await driver.reload()
  await driver.getByRole('button', { name: '抢单', exact: true }).nth(index).click()
  await tap(driver, '立即抢单')
  await chooseTruck(driver)
  // The server gives the load to the driver, but the app sees a failed request. It has to find out
  // by itself that the load was won and still report success.
  await driver.route('**/grabOrders', loseReply)
  await confirmLoad(driver)
  await expect(driver.getByText('抢单成功，请准时到达')).toBeVisible()

  // The owner had the load open before it was taken, and a reload has to explain why it is gone.
  await owner.reload()
  await expect(owner.getByText('它可能已被抢走或撤回')).toBeVisible()

  await ship(staff, id)
  await tap(driver, '订单列表')
  await card(driver, String(id)).click()
  await tap(driver, '上传磅单')
  await attach(driver, '')
  await tap(driver, '立即上传')
  await expect(driver.getByRole('button', { name: '图片2', exact: true })).toBeVisible()

  await visit(staff, `pages/logistics/detail?id=${id}`)
  await expect(staff.getByRole('button', { name: '图片2', exact: true })).toBeVisible()
  await ask(staff, 'POST datamanager/app/order/updateReceiveData', {
    orderId: id,
    confirmQuantity: 29.4,
    driverChargeUrl: '/slip.svg',
  })
  await driver.goBack()
  await driver.getByRole('tab', { name: '待结算' }).click()
  // Formats the price as the card does, with separators and at least two decimals: 1234.5 becomes
  // 1,234.50.
  const sum = freightPrice.toLocaleString('en', { minimumFractionDigits: 2 })
  await expect(card(driver, String(id))).toContainText(sum)
})

test('with a bad connection a load is taken only once, and the photo of its slip is made smaller', async ({
  app,
}) => {
  const [driver, staff] = await Promise.all([app.as('马强'), app.as('赵磊')])
  await locate(driver)
  const id = await offerLoad(staff)
  let requests = 0
  await driver.route('**/grabOrders', async route => {
    requests++
    // Set before the reply is lost, so the app's look at its deliveries fails too and it can only
    // say that the load may have been taken. At the second confirmation that look succeeds, and no
    // second grab may be sent.
    await driver.route('**/deliveryList*', route => route.abort(), { times: 1 })
    await loseReply(route)
  })
  await visit(driver, `pages/goods/detail?id=${id}`)
  await tap(driver, '立即抢单')
  await chooseTruck(driver)
  await confirmLoad(driver)
  await expect(driver.getByText('可能已经抢到')).toBeVisible()
  await expect(driver.getByText('可能已经抢到')).toBeHidden()
  let loadsOrder = false
  // Registered after the first attempt, so only requests made from the second confirmation on
  // count.
  driver.on('request', request => (loadsOrder ||= request.url().includes('getOrderInfo')))
  await confirmLoad(driver)
  await expect(driver.getByText('抢单成功，请准时到达')).toBeVisible()
  expect(requests).toBe(1)
  expect(loadsOrder, 'loads the order that the driver already has').toBe(false)

  await ship(staff, id)
  await tap(driver, '订单列表')
  await card(driver, String(id)).getByRole('button', { name: '上传磅单' }).click()
  const photo = await driver.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 4000, height: 3000 })
    const context = canvas.getContext('2d')!
    // Thousands of small coloured blocks compress badly, which makes the JPEG large. The positions
    // follow from the counter, so the picture is the same in each run: block 100 is drawn at x
    // 1700 and y 100.
    for (let count = 0; count < 12_000; count++) {
      context.fillStyle = `hsl(${count * 47} 60% ${count % 100}%)`
      context.fillRect((count * 97) % 4000, (count * 61) % 3000, 60, 40)
    }
    return canvas.toDataURL('image/jpeg', 1).split(',')[1]!
  })
  const buffer = Buffer.from(photo, 'base64')
  // Makes sure that the photo starts well above the limit, or the check of the sent size would
  // prove nothing.
  expect(buffer.length).toBeGreaterThan(2_000_000)
  let sentBytes = 0
  await driver.route('**/common/upload', async route => {
    sentBytes = route.request().postDataBuffer()!.length
    // The delay holds the upload back while the test goes straight on to 立即上传, without waiting for
    // a picture as attach does.
    await new Promise(resolve => setTimeout(resolve, 500))
    await route.continue()
  })
  const chooser = driver.waitForEvent('filechooser')
  await tap(driver, '上传图片')
  await (await chooser).setFiles({ name: '磅单.jpg', mimeType: 'image/jpeg', buffer })
  await tap(driver, '立即上传')
  await expect(driver.getByRole('button', { name: '图片2', exact: true })).toBeVisible()
  // The lower bound rules out a photo shrunk beyond use or an empty body. The measured length is
  // that of the whole request, slightly more than the photo.
  expect(sentBytes).toBeGreaterThan(100_000)
  expect(sentBytes).toBeLessThan(1_001_000)
})

test('a new driver registers, uploads papers, and adds a truck and another driver', async ({ app }) => {
  test.setTimeout(60_000)
  const page = await app.as('马强')
  // Registers a new user and logs in on this phone.
  const session = await page.evaluate(async () => {
    // The code has to be requested before the registration that hands it in. Both calls run in the
    // page, so their paths resolve against the app's own address.
    await fetch('/trans-api/app/login/getPhoneCaptcha?telPhone=13912340000')
    const body = JSON.stringify({ phoneNumber: '13912340000', code: '1234', userType: '02' })
    const headers = { 'content-type': 'application/json' }
    const reply = await fetch('/trans-api/app/login/register', { method: 'POST', headers, body })
    return (await reply.json()) as { token: string; user: object }
  })
  // Replaces the session of the user who was logged in on this page. The values are stored as
  // JSON, so the token keeps its quotes, and the reload makes the app start with them.
  await page.evaluate(({ token, user }) => {
    localStorage.token = JSON.stringify(token)
    localStorage.USER_INFO = JSON.stringify(user)
  }, session)
  await page.reload()

  await tap(page, '抢单')
  await tap(page, '司机认证')
  await tap(page, '手工输入')
  const idCard = page.getByRole('textbox', { name: '身份证号' })
  await idCard.focus()
  // Inserts the text in one go without key presses, as pasting does. The spaces must be gone once
  // the next field is filled, so that the number has its 18 digits.
  await page.keyboard.insertText(' 320282 19900101 1234') // pasted from a message
  await page.getByRole('textbox', { name: '姓名' }).fill('李')
  await expect(idCard).toHaveValue('320282199001011234')
  await page.goBack()
  await tap(page, '抢单')
  await tap(page, '司机认证')
  const chooser = page.waitForEvent('filechooser')
  await tap(page, '拍照上传')
  const idCardText = '姓名:李强; 公民身份号码:320282199001011234;'
  await (await chooser).setFiles({ name: '证.png', mimeType: 'image/png', buffer: Buffer.from(idCardText) })
  await expect(page.getByRole('textbox', { name: '姓名' })).toHaveValue('李强')

  const field = page.getByRole('group', { name: '驾驶证主页' })
  const license = page.waitForEvent('filechooser')
  await field.getByRole('button', { name: '上传图片' }).click()
  // The number differs from that of the identity card in its last digits, so the licence must be
  // refused and its picture not kept. The card has to be read first for this comparison.
  const strangersLicense = Buffer.from('证号:320282199001019999; 准驾车型:B2;')
  await (await license).setFiles({ name: '证.png', mimeType: 'image/png', buffer: strangersLicense })
  await expect(page.getByText('驾驶证信息与身份证信息不一致')).toBeVisible()
  await expect(field.getByRole('button', { name: '图片1', exact: true })).toBeHidden()

  const ownLicense = '证号:320282199001011234; 有效起始:2015-03-01; 有效截止:长期; 准驾车型:A2;'
  await attach(page, '驾驶证主页', ownLicense)
  await attach(page, '身份证反面')
  await attach(page, '驾驶证副页')
  await tap(page, '提交审核')
  await tap(page, /^(确定|确认)$/)
  await expect(page.getByText('认证成功').first()).toBeVisible()

  await page.goBack()
  await tap(page, '抢单')
  await expect(page.getByText('请先添加车辆')).toBeVisible()
  await attach(page, '行驶证正面', '号牌号码:苏B12345; 所有人:李强;')
  await expect(page.getByRole('textbox', { name: '车牌号' })).toHaveValue('苏B12345')

  await visit(page, 'pages/mine/driverList')
  await tap(page, '添加司机')
  await page.getByRole('textbox', { name: '司机手机号' }).fill('13800000011')
  await tap(page, '确认添加')
  await tap(page, '确定')
  await expect(page.getByText('待确认')).toBeVisible()
  // The first page now belongs to the new user, so the invited driver needs a session again to
  // answer. The reload afterwards fetches the changed status.
  const invitedDriver = await app.as('马强')
  await visit(invitedDriver, 'pages/message/detail?type=notice')
  await invitedDriver.getByText('李强邀请您成为他的司机').click()
  await tap(invitedDriver, '同意')
  await tap(invitedDriver, '确定')
  await expect(invitedDriver.getByText('操作成功')).toBeVisible()
  await page.reload()
  await expect(page.getByText('已通过')).toBeVisible()

  await visit(page, 'pages/driver/index')
  await tab(page, '我的')
  await expect(page.getByText('李强')).toBeVisible()
  // Logging out comes last, since the steps before it need the new user's session.
  await tap(page, '退出')
  await tap(page, /^(确定|确认)$/)
  await expect(page.getByPlaceholder('请输入手机号')).toBeVisible()
})
