/*
 * Plays the yearly round of targets, scores and results in a browser, with a separate page for
 * each person who takes part. Where a task is involved, taskOf finds its card, the test acts on
 * it, often through drawSignature, and then checks that the card leaves the list or that another
 * page shows the outcome. Direct calls with ask fetch ids, store an answer or settle a task behind
 * the page's back. The second and third tests both pass the same change of targets, so each needs
 * the sample data in its starting state.
 */
import type { Locator, Page } from '@playwright/test'
import { ask, expect, tap, test, visit } from './app'

/**
 * Titles and queries follow the clock, so the sample data must belong to the current year too. The
 * results test uses year - 1: in 2025 it looks for 2024年度绩效.
 */
const year = new Date().getFullYear()
/** Finds a task on the to-do list by its title. */
async function taskOf(page: Page, title: string): Promise<Locator> {
  await visit(page, 'pages/process/process')
  await page.getByRole('searchbox').fill(title)
  await page.getByRole('searchbox').press('Enter') // otherwise the list would change during the next tap
  // The locator looks the card up again at each use, so callers can keep it and later check with
  // toBeHidden that the task has gone.
  return page.locator('article').filter({ hasText: title })
}

/**
 * Draws one stroke from (60, 40) to (150, 90), counted from the field's top left corner, so the
 * field must be larger than that, upright or turned. The button is matched by the start of its
 * label.
 */
async function drawSignature(page: Page) {
  const pad = page.getByRole('img', { name: '签名区域' })
  await pad.hover({ position: { x: 60, y: 40 } })
  await page.mouse.down()
  await pad.hover({ position: { x: 150, y: 90 } })
  await page.mouse.up()
  await tap(page, /^确认/)
}

test('a person signs targets after scanning a code, then the leader signs them', async ({ app }) => {
  const [owner, phone, leader] = await Promise.all([app.as('林晓'), app.as('刘洋'), app.as('周明')])
  const { data: sheet } = await ask(owner, `GET datamanager/pbcTarget/getPerSonPbcTarget?pbcYear=${year}`)
  // The value in localStorage is JSON, so it has to be parsed to get the bare token that goes into
  // the code.
  const token = await owner.evaluate(() => JSON.parse(localStorage.token) as string)
  const query = { token, type: '2', flowType: 'pbctargetReview', pcYear: `${year}`, id: `${sheet.id}` }

  // The person uses a colleague's phone. The code says whose signature it is.
  await visit(phone, 'pages/user/index')
  // The handler must be there before the tap: Playwright dismisses a dialog that nobody listens
  // for, and no scanned text would arrive.
  phone.once('dialog', dialog => dialog.accept(`https://example.com/signature?${new URLSearchParams(query)}`))
  await tap(phone, '扫一扫')
  await expect(phone).toHaveURL(/signature1/)
  // The token from the code must not stay in the address that the colleague's phone shows.
  expect(phone.url()).not.toContain(token)
  await tap(phone, '确认')
  await expect(phone.getByText('请您先签名')).toBeVisible()
  // The first attempt fails on the network. The second tap on 确认 comes without a new stroke, so
  // its success shows that the drawing was kept.
  await phone.route('**/pbcTargetStartProcess', route => route.abort(), { times: 1 })
  await drawSignature(phone)
  await expect(phone.getByText('网络错误，请重试')).toBeVisible()
  await tap(phone, '确认')
  await expect(phone.getByText('签名成功')).toBeVisible()
  await expect(phone).toHaveURL(/pages\/user\/index/)

  const targets = await taskOf(leader, `林晓${year}年度绩效目标`)
  await tap(targets, '签字并通过')
  await drawSignature(leader)
  await expect(targets).toBeHidden()

  await visit(owner, 'pages/pbc/personal')
  await expect(owner.getByAltText('个人承诺的签名')).toBeVisible()
  await expect(owner.getByAltText('部门负责人的签名')).toHaveCount(2) // the department's targets show one too
})

test('a change of targets is signed on a turned phone, and is then valid', async ({ app }) => {
  const [leader, owner] = await Promise.all([app.as('赵磊'), app.as('孙悦')])
  const change = await taskOf(leader, `孙悦${year}年度绩效目标调整`)
  await expect(change.getByText('调整为：9月30日前')).toBeVisible()
  await expect(change.getByText('删除：盘活闲置资金')).toBeVisible()
  await expect(change.getByText('新增：上线电子发票')).toBeVisible()

  const { rows } = await ask(leader, 'GET datamanager/homePage/needToDealtWith?pageSize=50')
  const task = rows.find(({ flowType }: { flowType: string }) => flowType === 'pbctargetAdjust')
  // The page takes the whole task as JSON from its address. Without the encoding, a character such
  // as & or # inside the task would cut it short.
  await visit(leader, `pages/signature/signature?data=${encodeURIComponent(JSON.stringify(task))}`)
  // After the phone is turned, the signature field is wider than high.
  await leader.setViewportSize({ width: 740, height: 375 })
  const pad = (await leader.getByRole('img', { name: '签名区域' }).boundingBox())!
  expect(pad.width).toBeGreaterThan(pad.height)
  await drawSignature(leader)
  await expect(leader.getByText('审核成功!')).toBeVisible()

  await visit(owner, 'pages/pbc/personal')
  // The new target is awaited first. On a page that is still loading, the check that the deleted
  // one is hidden would pass too early.
  await expect(owner.getByText('上线电子发票')).toBeVisible()
  await expect(owner.getByText('盘活闲置资金')).toBeHidden()
})

test('a signature passes targets, unless another phone has already passed them', async ({ app }) => {
  const leader = await app.as('赵磊')
  const change = await taskOf(leader, `孙悦${year}年度绩效目标调整`)
  // Listening starts before the tap, since the request could otherwise be gone before anyone waits
  // for it. The result is awaited further down, once the signing is finished.
  const signature = leader.waitForRequest('**/datamanager/signdetail')
  await tap(change, '签字并通过')
  await drawSignature(leader)
  await expect(leader.getByText('审核成功!')).toBeVisible()
  await expect(change).toBeHidden()
  // The key of the stored picture is split off because it isn't known beforehand. It serves to
  // download the picture again.
  const { fileKey, ...detail } = (await signature).postDataJSON()
  expect(detail).toMatchObject({ flowType: 'pbctargetAdjust', auditPointName: '总经理', plateFlag: 1 })
  const image = await leader.request.get(`${app.address}/trans-api/common/download?fileKey=${fileKey}`)
  expect(image.headers()['content-type']).toBe('image/png')

  const targets = await taskOf(leader, `郑华${year}年度绩效目标`)
  const { rows } = await ask(leader, 'GET datamanager/homePage/needToDealtWith')
  const { id } = rows.find((task: { flowType: string }) => task.flowType === 'pbctargetReview')
  // Settles the task with a direct call while the open list still shows its card, as a second
  // phone would do. The signature then meets a task that is already done.
  await ask(leader, `PUT camunda/task/documentReview?taskId=${id}&type=1`)
  await tap(targets, '签字并通过')
  await drawSignature(leader)
  await expect(leader.getByText('该任务已处理')).toBeVisible()
  await tap(leader.getByRole('dialog', { name: '电子签名' }), '关闭') // the drawing is still there
  await expect(targets).toBeHidden()
})

async function score(form: Locator, page: Page) {
  // all() doesn't wait: it returns the fields that are there at that moment. Callers therefore
  // first check a text that shows the form is ready.
  for (const field of await form.getByRole('textbox').all()) await field.fill('9.55')
  await tap(form, '提交')
  await tap(page, '确定')
}

test('a leader scores the whole team, also a late member, and the task passes after the last score', async ({
  app,
}) => {
  const leader = await app.as('周明')
  await leader.route(
    '**/toEvaluateList',
    async route => {
      // Cuts data down to its first two entries and keeps the rest of the reply. The leader thus
      // starts at 1/2, and the third member turns up when the list is fetched again without the
      // cut.
      const { data, ...reply } = (await (await route.fetch()).json()) as { data: Record<string, unknown> }
      await route.fulfill({ json: { ...reply, data: Object.fromEntries(Object.entries(data).slice(0, 2)) } })
    },
    { times: 1 },
  )
  const task = await taskOf(leader, `${year}年度发展潜力评估`)
  await tap(task, '提交')
  await expect(leader.getByText('请完成所有评估项后再提交')).toBeVisible()
  for (const progress of ['1/2', '2/2']) {
    // Waits until the card has moved on to the next member; otherwise the same one could be scored
    // twice.
    await expect(task).toContainText(progress)
    await score(task, leader)
  }
  await expect(task).toContainText('3/3')
  // The call that passes the task fails once, after the last score. The card then stays with the
  // sum of the scores, and 完成评估 completes the task.
  await leader.route('**/documentReview*', route => route.abort(), { times: 1 })
  await score(task, leader)
  await expect(task).toContainText('得分总和 57')
  await tap(task, '完成评估')
  await expect(task).toBeHidden()
})

test('an answer that was changed but not submitted doesn’t pass for the saved one', async ({ app }) => {
  const page = await app.as('林晓')
  const { userId: employeeId } = await page.evaluate(() => JSON.parse(localStorage.USER_INFO))
  const answer = { employeeId, pbcYear: year, dimensionSetId: 601, value: 'A', score: 'A做到' }
  // Stores A on the server, so that the page has a saved answer to return to when the choice of B
  // is never submitted.
  await ask(page, 'POST datamanager/score/addList', [answer])
  await visit(page, 'pages/pbc/selfEvaluation')
  const other = page.getByRole('button', { name: 'B 需改进' }).first()
  await other.click()
  await expect(other).toHaveAttribute('aria-pressed', 'true')
  await visit(page, 'pages/pbc/selfEvaluation')
  await expect(other).toHaveAttribute('aria-pressed', 'false')
})

test('the results show the number of people on each level, and their names', async ({ app }) => {
  const page = await app.as('陈静')
  await visit(page, 'pages/pbc/result')
  await expect(page.getByRole('img', { name: '绩效评价等级分布' })).toBeVisible()
  await tap(page, '筛选')
  await tap(page, /全部等级/)
  await page.getByRole('option', { name: 'A（杰出奋斗者）' }).click()
  await tap(page, '确定')
  const people = page.getByRole('button', { name: `${year - 1}年度绩效` })
  // Nobody without level A may be left. An empty list would satisfy this as well, but the click
  // after it needs at least one person.
  await expect(people.filter({ hasNotText: 'A（杰出奋斗者）' })).toHaveCount(0)
  await people.first().click()
  await expect(page.getByText(/^(部门|团队负责人)评价等级$/)).toBeVisible()
  await tap(page, '›')
  await expect(page).toHaveURL(/pbcResultDetail/)
  await expect(page.getByText('衡量标注').first()).toBeVisible()
})
