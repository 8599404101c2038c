/*
 * Covers the way into the app and out of it: the privacy question, the code by phone, the session,
 * and what happens to typed texts when it ends. Tests that take page start without a user and go
 * through the login themselves, while those with app.as begin signed in. Fixed pauses stand
 * between some steps because the app ignores taps that follow each other too quickly.
 */
import { ask, expect, logIn, tap, test } from './app'
import { phones } from './people'

for (const { name, home } of [
  { name: '林晓', home: 'pages/index/index' },
  { name: '马强', home: 'pages/driver/index' },
] as const) {
  test(`${name} logs in with a code and sees the right home screen`, async ({ app, page }) => {
    await page.goto(app.address)
    await tap(page, '同意')
    await page.getByPlaceholder('请输入手机号').fill(phones[name])
    // The box for the agreement is still empty, so this first request must be refused. The same
    // button works after the box is ticked.
    await page.getByRole('button', { name: '获取验证码' }).click()
    await expect(page.getByText('请先阅读并同意协议!')).toBeVisible()
    await page.getByRole('checkbox').click()
    await page.waitForTimeout(1600) // the app ignores repeated taps for a moment
    await page.getByRole('button', { name: '获取验证码' }).click()
    await expect(page.getByText(`验证码已发送至 ${phones[name]}`)).toBeVisible()
    await page.waitForTimeout(1000)
    // No button follows: a complete code is checked as soon as it is typed. The wrong one must
    // leave the field usable for the next try.
    await page.getByLabel('验证码', { exact: true }).fill('4321')
    await expect(page.getByText('验证码错误')).toBeVisible()
    await page.waitForTimeout(1600)
    await page.getByLabel('验证码', { exact: true }).fill('1234')
    await expect(page).toHaveURL(url => url.hash === `#/${home}`)
    // A reload must keep the session and lead to the same home screen, not back to the login.
    await page.reload()
    await expect(page).toHaveURL(url => url.hash === `#/${home}`)
  })
}

for (const person of ['林晓', '马强'] as const) {
  test(`the app sends the phone’s id only after ${person} has agreed to the privacy policy`, async ({
    app,
    page,
  }) => {
    const sentIds: string[] = []
    page.on('request', request => request.url().endsWith('setCid') && sentIds.push(request.url()))
    await page.goto(app.address)
    // Refusing doesn't block the login, but the question returns after it. Until it is accepted
    // the list of sent ids must stay empty.
    await tap(page, '不同意')
    await logIn(page, person)
    await expect(page.getByRole('button', { name: '同意', exact: true })).toBeVisible()
    expect(sentIds).toEqual([])
    await tap(page, '同意')
    // The request leaves some time after the tap, so the list is read repeatedly until it holds
    // one entry.
    await expect.poll(() => sentIds).toHaveLength(1)
  })
}

test('the login explains an unknown number and a disabled account', async ({ app, page }) => {
  await page.goto(app.address)
  await tap(page, '同意')
  await page.getByRole('checkbox').click()
  await page.getByPlaceholder('请输入手机号').fill('13812345678')
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('用户未注册，请联系管理员')).toBeVisible()
  await page.waitForTimeout(2100)
  await logIn(page, '何平')
  await expect(page.getByText('您的账户已被禁用')).toBeVisible()
})

test('a form keeps its texts after a reload and after the end of the session', async ({ app }) => {
  const page = await app.as('林晓')
  await page.getByText('请假', { exact: true }).waitFor()
  await page.goto(`${app.address}/#/pages/licenseBorrow/add`)
  await page.getByLabel('事由').fill('参加设备采购投标')
  await page.getByLabel('证照类别').fill('营业执照副本')
  await page.getByLabel('借用期限').fill('3')
  await page.getByPlaceholder('请详细描述使用内容和用途').fill('投标现场核验')
  await page.reload() // phones without free memory do this by themselves

  // The session is ended by a direct request and not by the app's own logout, which would delete
  // the texts. The app notices only when the next submit is refused.
  await ask(page, 'POST logout')
  await page.getByRole('button', { name: '提交申请' }).click()
  await logIn(page, '林晓')
  // Nothing navigates after the login, so the app itself must return to the form and fill it
  // again.
  await expect(page.getByLabel('事由')).toHaveValue('参加设备采购投标')
  await page.getByRole('button', { name: '提交申请' }).click()
  await expect(page.getByText('提交成功')).toBeVisible()
})

test('the logout warns about unsent texts, and then deletes them', async ({ app }) => {
  const page = await app.as('林晓')
  await page.goto(`${app.address}/#/pages/licenseBorrow/add`)
  await page.getByLabel('事由').fill('参加设备采购投标')
  await page.goto(`${app.address}/#/pages/user/index`)
  await tap(page, '退出')
  await expect(page.getByText('您有填写后还未提交的内容')).toBeVisible()
  await tap(page, '确定')
  await logIn(page, '林晓')
  await expect(page.getByRole('button', { name: '请假' })).toBeVisible()
  await page.goto(`${app.address}/#/pages/licenseBorrow/add`)
  // The same user logs in again, so an empty field means the texts were deleted and not just kept
  // from someone else.
  await expect(page.getByLabel('事由')).toHaveValue('')
})
