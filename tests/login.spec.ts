import { expect, test } from './app'
import { phones } from './people'

test('staff and drivers log in by code and land on their home', async ({ app, page }) => {
  for (const { name, home } of [
    { name: '林晓', home: 'pages/index/index' },
    { name: '马强', home: 'pages/driver/index' },
  ] as const) {
    await page.goto(app.address)
    await page.evaluate(() => localStorage.clear())
    await page.reload()
    await page.getByPlaceholder('请输入手机号').fill(phones[name])
    await page.getByRole('button', { name: '获取验证码' }).click()
    await expect(page.getByText('请先阅读并同意协议!')).toBeVisible()
    await page.getByRole('checkbox').click()
    await page.waitForTimeout(1600) // the notice and the guard against repeated taps
    await page.getByRole('button', { name: '获取验证码' }).click()
    await expect(page.getByText(`验证码已发送至 ${phones[name]}`)).toBeVisible()
    await page.getByLabel('验证码', { exact: true }).fill('1234')
    await page.waitForURL(`**/#/${home}`)
  }
})
