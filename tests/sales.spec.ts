/*
 * Takes one sales report through the pages of two signed-in users, its writer and a reader, and
 * then tests a chart that leads to a list. The steps of the first test build on each other and
 * must run in order: a form is left and restored, saved, read, liked, commented on and answered,
 * and a swipe ends at a second report. The unread number taken at the start is the base for the
 * later checks of that number.
 */
import type { Page } from '@playwright/test'
import { ask, expect, swipe, tap, test, visit } from './app'

const countUnread = async (page: Page) =>
  ((await ask(page, 'GET app/sysUser/getSubscriptNum')) as { data: { salesDailyCount: number } }).data
    .salesDailyCount

test('a report about a visit is read, liked and discussed', async ({ app }) => {
  const [seller, leader] = [await app.as('王伟'), await app.as('郑华')]
  const before = await countUnread(leader)
  const story = '现场核对料仓余量，客户希望提前两天送货'
  // A string name also matches part of a label, so first() keeps fill from failing when several
  // fields match.
  const write = (name: string, text: string) => seller.getByRole('textbox', { name }).first().fill(text)

  await test.step('the unfinished form is still there after leaving it', async () => {
    await visit(seller, 'pages/visit/list')
    await tap(seller, '新增')
    await tap(seller, /^客户名称/)
    await seller.getByRole('option', { name: /^无锡锡东/ }).click()
    const visitTime = seller.getByRole('button', { name: /^拜访时间/ })
    // Read before the clock moves, to show that the restored form keeps its own day and doesn't
    // take the next one.
    const day = await visitTime.innerText()
    await write('事件描述', story)
    await tap(seller, '返回')
    await seller.clock.setSystemTime(Date.now() + 86_400_000) // the user goes on with it the next morning
    await tap(seller, '新增')
    await expect(seller.getByText('已恢复上次未提交的内容')).toBeVisible()
    await expect(visitTime).toHaveText(day, { useInnerText: true })
    // The calendar step asks this page for today's date, so the clock has to be back in the
    // present before the report is saved.
    await seller.clock.setSystemTime(Date.now())
    await tap(seller, '保 存')
    await expect(seller.getByText('请选事由类型').first()).toBeVisible()
  })

  await test.step('the finished report stands in the calendar', async () => {
    await tap(seller, '售后服务')
    await write('拜访对象', '王主任')
    await write('职位', '生产部主任')
    await write('事件结果', '送货时间已调整')
    await write('解决方案', '通知调度部')
    await tap(seller, '保 存')
    await tap(seller, '确定')
    await expect(seller.getByText('新增日报成功')).toBeVisible()
    const today = await seller.evaluate(() => String(new Date().getDate()))
    // On the 3rd the pattern is ^3\D*$, which accepts "3" with a note behind it, but neither 13
    // nor 30.
    const day = seller.getByRole('gridcell', { name: new RegExp(`^${today}\\D*$`) })
    await expect(day).not.toContainText('待填写')
    await day.click()
    await expect(seller.getByText(story)).toBeVisible()
    await expect(seller.getByRole('button', { name: '点赞' })).toBeHidden()
  })

  await test.step('the leader reads it, likes it and writes a comment', async () => {
    expect(await countUnread(leader)).toBe(before + 1)
    await visit(leader, 'pages/visit/list')
    const row = leader.locator('article').first()
    await expect(row.getByRole('img', { name: '未读' })).toBeVisible()
    // Whether he follows the customer is told late: by then he has tapped.
    let tell = () => {}
    // The callback runs at once, so tell already is the resolver when the route is set up.
    const tapped = new Promise<void>(resolve => (tell = resolve))
    const judged = (url: URL) => url.pathname.endsWith('judgeFollow')
    await leader.route(judged, async route => {
      // The server is asked right away and only the handing over waits, so the page can get an
      // answer that is older than the tap.
      const response = await route.fetch()
      await tapped
      await route.fulfill({ response })
    })
    await row.click()
    await expect(leader.getByText(story)).toBeVisible()
    await tap(leader, '关注客户')
    await expect(leader.getByText('关注成功', { exact: true })).toBeVisible()
    const asked = leader.waitForResponse(reply => reply.url().includes('judgeFollow'))
    tell()
    await asked
    await tap(leader, '点赞')
    await expect(leader.getByRole('button', { name: '已关注客户' })).toBeVisible()
    await expect(leader.getByRole('button', { name: '已点赞' })).toBeVisible()
    await leader.getByRole('textbox', { name: '请输入意见' }).fill('请同步给客户的采购')
    // The comment is typed but not sent before the reload, and it isn't typed again. It has to
    // come back by itself to be submitted.
    await leader.reload()
    await tap(leader, '提 交')
    await tap(leader, '确定')
    await expect(leader.locator('article', { hasText: '请同步给客户的采购' })).toBeVisible()
    await tap(leader, '返回')
    await expect(row.getByRole('img', { name: '未读' })).toHaveCount(0)
    expect(await countUnread(leader)).toBe(before)
  })

  await test.step('the author answers', async () => {
    await seller.reload()
    await tap(seller.locator('article', { hasText: '请同步给客户的采购' }), '回复')
    await seller.getByRole('textbox', { name: '请输入意见' }).fill('已电话告知')
    await tap(seller, '提 交')
    await tap(seller, '确定')
    await leader.locator('article').first().click()
    await expect(leader.getByText('已电话告知')).toBeVisible()
  })

  await test.step('a swipe leads to the other report of the day', async () => {
    // The second report is a copy of the first row with another description, so it keeps that
    // row's other fields.
    const { rows } = await ask(seller, 'GET datamanager/salesVisitor/visitorList?pageNum=1&pageSize=1')
    await ask(seller, 'POST datamanager/salesVisitor', { ...rows[0], eventDescription: '约定下周试验' })
    await leader.reload()
    await expect(leader.getByRole('button', { name: '下一个' })).toBeVisible()
    await swipe(leader, leader.locator('.card', { hasText: story }))
    await expect(leader.getByText('约定下周试验')).toBeVisible()
  })
})

test('a tap on a bar of a chart opens the list of its customers', async ({ app }) => {
  const page = await app.as('郑华')
  const analysis = page.getByRole('region', { name: '经营分析' })
  await analysis.getByRole('tab', { name: '当年' }).click()
  const chart = analysis.getByRole('img', { name: '生产发货分布(万吨)' })
  await chart.scrollIntoViewIfNeeded()
  await chart.locator('canvas').waitFor()
  // The bars are drawn on a canvas and have no elements of their own. The tap goes to a point 130
  // pixels from the left and 30 from the top, so it depends on the chart's layout.
  await chart.tap({ position: { x: 130, y: 30 } })
  await expect(page.getByRole('heading', { name: '江苏宜兴工厂销售详情' })).toBeVisible()
  await expect(page.getByRole('row', { name: '嘉兴新嘉爱斯热电有限公司' }).last()).toBeVisible()

  await test.step('figures that fail to load leave none of another period in their place', async () => {
    await page.goBack()
    // Set only after the first figures were shown, so there is an old chart that could wrongly
    // stay.
    await page.route(/getBusinessAnalysis/, route => route.abort())
    await analysis.getByRole('tab', { name: '上月' }).click()
    await expect(analysis.getByRole('button', { name: '重新加载' })).toBeVisible()
    await expect(chart).toBeHidden()
  })
})
