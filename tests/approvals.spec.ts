/*
 * Plays approvals through the app's screens in a browser, with a phone for each person and a new
 * server for each test. Documents are submitted by direct requests, so the taps concern what
 * happens to them afterwards: passing, rejecting, copying, entrusting and withdrawing. The tests
 * then compare what the screen shows with what the server has counted or stored. Several of them
 * delay, drop or alter chosen requests, to see that a decision isn't doubled and a written opinion
 * is neither lost nor wrongly called unsent.
 */
import type { Page, Route } from '@playwright/test'
import { ask, expect, tap, test, visit } from './app'

/** Submits a memo. The manager who passes it chooses the next approver. */
const submitMemo = async (page: Page, title: string): Promise<number> =>
  (await ask(page, 'POST datamanager/signature/submit', { title, content: `${title}，请批准。` })).data
const statusOf = async (page: Page, id: number) =>
  (await ask(page, `GET datamanager/signature/${id}`)).data.status

/**
 * Each call loads the app anew, so a second call also shows what survives a restart, such as an
 * opinion that wasn't sent.
 */
const openToDoList = (page: Page) => visit(page, 'pages/process/process')
/**
 * The locator is looked up again at every use, so it also finds a card that has gone and come
 * back. It matches any part of the card's text and takes the first.
 */
const card = (page: Page, text: string) => page.locator('article').filter({ hasText: text }).first()
const countTasks = async (page: Page) => {
  const { data } = await ask(page, 'GET app/sysUser/getSubscriptNum')
  return data.unapprovedCount as number
}
/** Checks the number of tasks, on the server and on the tab. */
const expectTasks = async (page: Page, count: number) => {
  // The server is asked once, while the tab is polled until its text fits. A count of 3 reads 待办3,
  // and a count of 0 leaves the bare 待办.
  expect(await countTasks(page)).toBe(count)
  await expect(page.getByRole('tab', { name: '待办' })).toHaveText(`待办${count || ''}`)
}
const choose = async (page: Page, name: string) => {
  await page.getByRole('option', { name, exact: true }).click()
  await tap(page, '确定')
}

test('a document passes through several hands, and everybody sees its state', async ({ app }) => {
  const [applicant, manager, colleague] = await Promise.all([app.as('林晓'), app.as('周明'), app.as('陈静')])
  // The sample data may hold tasks of its own, so the later checks compare with these counts and
  // not with fixed numbers.
  const before = { manager: await countTasks(manager), colleague: await countTasks(colleague) }
  const id = await submitMemo(applicant, '更换打印机')

  await test.step('the manager passes it and chooses the next approver', async () => {
    await openToDoList(manager)
    await expectTasks(manager, before.manager + 1)
    await tap(card(manager, '更换打印机'), '通过')
    await choose(manager, '陈静')
    await expect(manager.getByText('确认同意该请示报签申请?')).toBeVisible()
    await tap(manager, '确定')
    await expect(manager.getByText('审核成功!')).toBeVisible()
    await expect(card(manager, '更换打印机')).toBeHidden()
    await expectTasks(manager, before.manager)
  })

  await test.step('the colleague opens it from a message and sends it back to the manager', async () => {
    await visit(colleague, 'pages/message/message')
    await colleague.getByText('林晓的请示报签待您审批').first().click()
    await tap(colleague, '驳回')
    await expect(colleague.getByText('请填写审核意见，且审核意见不能少于3个字！')).toBeVisible()
    // The signs & and # have a meaning of their own in addresses. The next step looks for the
    // whole text, so it would notice if the reason were cut at one of them.
    await colleague.getByPlaceholder('请填写审核意见').fill('请附上三家 & 以上报价 #1')
    await expect(colleague.getByText('且审核意见不能少于')).toBeHidden()
    await tap(colleague, '驳回')
    await tap(colleague, '周明')
    await tap(colleague, '确定')
    await expect(colleague.getByText('驳回成功!')).toBeVisible()
    await expect(colleague).toHaveURL(/message\/message/)
    expect(await countTasks(colleague)).toBe(before.colleague)
  })

  await test.step('the manager reads the reason, passes it again and takes this back', async () => {
    await openToDoList(manager)
    await tap(card(manager, '更换打印机'), /上一审核人/)
    await expect(manager.getByText('陈静(会签)驳回审核')).toBeVisible()
    await expect(manager.getByText('请附上三家 & 以上报价 #1')).toBeVisible()
    await tap(manager, '关闭')
    await tap(card(manager, '更换打印机'), '通过')
    await choose(manager, '陈静')
    await tap(manager, '确定')
    await expectTasks(manager, before.manager)

    await manager.getByRole('tab', { name: '已办' }).click()
    const handledCard = card(manager, '更换打印机')
    await expect(handledCard).toContainText('待陈静审批')
    await handledCard.click()
    await tap(manager, '撤回')
    await tap(manager, '确定')
    await expect(manager.getByText('撤回成功')).toBeVisible()
    expect([await countTasks(manager), await countTasks(colleague)]).toEqual([
      before.manager + 1,
      before.colleague,
    ])
  })

  await test.step('after a copy the task stays, after an entrustment the colleague has it', async () => {
    await manager.getByRole('tab', { name: '待办' }).click()
    await tap(card(manager, '更换打印机'), '抄送')
    await choose(manager, '孙悦')
    await tap(manager, '确定')
    await expect(manager.getByText('抄送成功')).toBeVisible()
    await expect(manager.getByText('抄送成功')).toBeHidden()

    await card(manager, '更换打印机').getByPlaceholder('请填写审核意见').fill('我出差，请代为处理')
    await tap(card(manager, '更换打印机'), '委托')
    await manager.getByRole('option', { name: '陈静', exact: true }).click()
    await expect(manager.getByText('确认委托给陈静吗?')).toBeVisible()
    await tap(manager, '确定')
    await expect(card(manager, '更换打印机')).toBeHidden()

    await openToDoList(colleague)
    await expectTasks(colleague, before.colleague + 1)
    await expect(card(colleague, '更换打印机')).toContainText('周明委托我出差，请代为处理')
  })

  await test.step('the colleague sends it back to the applicant, so it is rejected', async () => {
    // The document has been under way through all the steps so far, hence still 1. This time 驳回 is
    // confirmed without choosing a person, and the status becomes 3.
    expect(await statusOf(applicant, id)).toBe('1')
    await card(colleague, '更换打印机').getByPlaceholder('请填写审核意见').fill('预算已用完')
    await tap(card(colleague, '更换打印机'), '驳回')
    await tap(colleague, '确定')
    await expect(colleague.getByText('驳回成功!')).toBeVisible()
    expect(await statusOf(applicant, id)).toBe('3')
    await visit(applicant, 'pages/message/message')
    await expect(applicant.locator('.unread', { hasText: '您的请示报签已被驳回' })).toBeVisible()
  })
})

test('double taps and a lost connection never make two decisions', async ({ app }) => {
  const [applicant, manager] = await Promise.all([app.as('林晓'), app.as('周明')])
  await ask(applicant, 'POST datamanager/leave/application', { reason: '看牙医', status: '1' })
  await openToDoList(manager)
  const task = card(manager, '看牙医')
  const count = await countTasks(manager)
  await task.getByPlaceholder('请填写审核意见').fill('注意身体')
  // Collects the address of every decision the page tries to send, including one that is aborted,
  // so the taps can be compared with the requests they caused.
  const decisions: string[] = []
  manager.on('request', request => request.url().includes('documentReview') && decisions.push(request.url()))

  // The first decision fails before it reaches the server, so the count must stay and the opinion
  // must outlive the reload. After this one request the route no longer applies.
  await manager.route('**/documentReview*', route => route.abort(), { times: 1 })
  await tap(task, '通过')
  await tap(manager, '确定')
  await expect(manager.getByText('网络异常，请重试')).toBeVisible()
  await expect(manager.getByText('网络异常，请重试')).toBeHidden()
  await manager.reload()
  await expect(task.getByPlaceholder('请填写审核意见')).toHaveValue('注意身体')
  expect(await countTasks(manager)).toBe(count)

  // The request is held back for 1.5 seconds so that the extra taps fall while the decision is
  // still on its way.
  await manager.route('**/documentReview*', async route => {
    await new Promise(resolve => setTimeout(resolve, 1500))
    await route.continue()
  })
  await task.getByRole('button', { name: '通过' }).dblclick()
  await manager.getByRole('button', { name: '确定', exact: true }).dblclick()
  // With force the tap is made even if the button is disabled or covered, where an ordinary click
  // would wait for it to become free.
  await task.getByRole('button', { name: '通过' }).click({ force: true, timeout: 1000 })
  await expect(manager.getByText('审核成功!')).toBeVisible()
  await expect(task).toBeHidden()
  expect(decisions).toHaveLength(2) // the lost request and this one
  await expectTasks(manager, count - 1)
})

test('if only the reply to a decision is lost, the app finds out that it was stored', async ({ app }) => {
  const [applicant, manager] = await Promise.all([app.as('林晓'), app.as('周明')])
  await ask(applicant, 'POST datamanager/leave/application', { reason: '看牙医', status: '1' })
  await openToDoList(manager)
  const task = card(manager, '看牙医')
  const count = await countTasks(manager)
  // route.fetch passes the request to the server and waits for its answer, and abort then tells
  // the page of a failed connection. So the decision is stored although the app has seen an error.
  const loseReply = async (route: Route) => {
    await route.fetch()
    await route.abort()
  }
  await manager.route('**/documentReview*', loseReply, { times: 1 })
  await tap(task, '通过')
  await tap(manager, '确定')
  await expect(manager.getByText('网络异常，请重试')).toBeVisible()
  await expect(task).toBeHidden()
  await expectTasks(manager, count - 1)
})

test('what an approver wrote isn’t called unsent after a decision that arrived when they had left', async ({
  app,
}) => {
  const manager = await app.as('周明')
  // Changing the hash keeps the app running, unlike visit, so goBack can later leave this screen
  // while the decision is still waiting.
  await manager.evaluate(() => (location.hash = '#/pages/process/process'))
  const task = manager.locator('article').first()
  await task.getByPlaceholder('请填写审核意见').fill('注意身体')
  // The promise sets letItArrive at once when it is created. The route waits for this promise, so
  // the decision reaches the server only after the manager has left.
  let letItArrive = () => {}
  const hasLeft = new Promise<void>(resolve => (letItArrive = resolve))
  await manager.route('**/documentReview*', async route => {
    await hasLeft
    await route.continue()
  })
  await tap(task, '通过')
  await tap(manager, '确定')
  await manager.goBack()
  await expect(task).toBeHidden()
  letItArrive()
  await expect(manager.getByText('审核成功!')).toBeVisible()
  await visit(manager, 'pages/user/index')
  await tap(manager, '退出')
  // The dialog must be there first, as toBeHidden also passes when nothing has opened yet.
  await expect(manager.getByRole('button', { name: '确定', exact: true })).toBeVisible()
  await expect(manager.getByText('还未提交的内容')).toBeHidden()
})

test('what an approver wrote isn’t called unsent once the applicant has taken the document back', async ({
  app,
}) => {
  const [applicant, approver] = await Promise.all([app.as('刘洋'), app.as('林晓')])
  await openToDoList(approver)
  const task = card(approver, '唐山项目调试报告')
  await task.getByPlaceholder('请填写审核意见').fill('电脑未交回')
  const { rows } = await ask(applicant, 'GET datamanager/handover/list')
  await ask(applicant, `POST datamanager/handover/withdraw/${rows[0].id}`)
  await openToDoList(approver)
  // Another task shows that the list has loaded. Without this wait the next check would pass on an
  // empty screen.
  await expect(card(approver, '会费')).toBeVisible()
  await expect(task).toBeHidden()
  await visit(approver, 'pages/user/index')
  await tap(approver, '退出')
  await expect(approver.getByRole('button', { name: '确定', exact: true })).toBeVisible()
  await expect(approver.getByText('还未提交的内容')).toBeHidden()
})

test('what an approver wrote for a new task stays when the list of tasks can’t be loaded again', async ({
  app,
}) => {
  const approver = await app.as('林晓')
  const { rows } = await ask(approver, 'GET datamanager/homePage/needToDealtWith?pageSize=50')
  const { id, flowType, businessId } = rows[0]
  const list = '**/needToDealtWith*'
  // The list comes without its first task, as if it had been loaded before that task existed, and
  // total is lowered to match. The app then meets the task through the notice.
  await approver.route(list, async route => {
    const reply = await route.fetch()
    const { rows, ...others } = await reply.json()
    const older = rows.filter((task: { id: number }) => task.id !== id)
    await route.fulfill({ json: { ...others, rows: older, total: older.length } })
  })
  await approver.evaluate(() => (location.hash = '#/pages/process/process'))
  await expect(approver.getByText('没有更多了')).toBeVisible()
  await approver.unroute(list)
  const notice = `#/pages/message/parse?flowType=${flowType}&relationCode=${businessId}`
  await approver.evaluate(address => (location.hash = address), notice)
  const opinion = approver.getByPlaceholder('请填写审核意见').filter({ visible: true }).first()
  await opinion.fill('请先询价')
  // The list fails to load on return, so the app still knows only the older rows. The opinion must
  // not be dropped because its task is missing from them.
  await approver.route(list, route => route.abort())
  await approver.goBack()
  await expect(approver.getByText('系统繁忙')).toBeVisible()
  await approver.unroute(list)
  await approver.evaluate(address => (location.hash = address), notice)
  await expect(opinion).toHaveValue('请先询价')
})

test('a task has the same title as its document has in its list', async ({ app }) => {
  const manager = await app.as('周明')
  await openToDoList(manager)
  await expect(manager.getByRole('heading', { name: '配合消防检查，准备迎检资料' })).toBeVisible()
})

test('after a decision the next task starts at the top of the screen, with the lines that were unfolded', async ({
  app,
}) => {
  const [applicant, manager] = await Promise.all([app.as('林晓'), app.as('周明')])
  const details = [{ nickName: '李桂芳', laborName: '会场引导' }]
  await ask(applicant, 'POST datamanager/labor/submit', { reason: '会务临时工', details })
  await ask(applicant, 'POST datamanager/leave/application', { reason: '看牙医', status: '1' })
  await openToDoList(manager)
  await tap(card(manager, '会务临时工'), '展开')
  // The titles are read from the page, so the first two cards are used in the order shown. The
  // next one must be the labor document, whose lines were unfolded, as its 会场引导 is looked for at
  // the end.
  const [decided, next] = await manager.locator('article h3').allTextContents()
  await tap(card(manager, decided!), '通过')
  await tap(manager, '确定')
  await expect(card(manager, decided!)).toBeHidden()
  const top = async () => (await card(manager, next!).boundingBox())?.y
  // A precision of -1 allows a difference of less than 5, so a top edge between 93 and 103 passes.
  // It is polled because the cards may still be moving.
  await expect.poll(top).toBeCloseTo(98, -1) // below the title bar and the tabs
  await expect(card(manager, next!)).toContainText('会场引导')
})

test('a linked document opens in a popup and can only be read', async ({ app }) => {
  const [applicant, manager] = await Promise.all([app.as('林晓'), app.as('周明')])
  // An evaluation normally lets its reader score colleagues, but not in this popup.
  const { rows } = await ask(manager, 'GET datamanager/homePage/needToDealtWith?pageSize=50')
  const { businessId: id, flowType } = rows.find((task: { flowType: string }) => task.flowType === 'pbcTask')
  // The relations are sent as JSON text. The first entry leads to the evaluation found above, the
  // second to a leave whose details can't be loaded, which the popup must say.
  const relationIds = JSON.stringify([
    { id, flowType, title: '年度评估' },
    { id: 1, flowType: 'leaveApplication', title: '已删除的请假' },
  ])
  await ask(applicant, 'POST datamanager/leave/application', { reason: '看牙医', status: '1', relationIds })
  await openToDoList(manager)
  await tap(card(manager, '看牙医'), '年度评估')
  const popup = manager.getByRole('dialog', { name: '关联审批单详情' })
  await expect(popup).toContainText('得分总和')
  // The score has been waited for above, so a count of 0 means that the document is shown without
  // such buttons, not that it is still loading.
  await expect(popup.getByRole('button', { name: /通过|提交/ })).toHaveCount(0)
  await expect(popup.getByRole('textbox')).toHaveCount(0)
  await tap(manager, '关闭')
  await tap(card(manager, '看牙医'), '已删除的请假')
  await expect(popup).toContainText('获取详情失败')
})

test('a look at a linked document keeps what was written for its own task', async ({ app }) => {
  const [applicant, manager] = await Promise.all([app.as('林晓'), app.as('周明')])
  const id = await submitMemo(applicant, '更换打印机')
  const relationIds = JSON.stringify([{ id, flowType: 'signatureApplication', title: '打印机' }])
  await ask(applicant, 'POST datamanager/leave/application', { reason: '看牙医', status: '1', relationIds })
  await openToDoList(manager)
  const opinion = card(manager, '更换打印机').getByPlaceholder('请填写审核意见')
  await opinion.fill('请先询价')
  await tap(card(manager, '看牙医'), '打印机')
  await expect(manager.getByRole('dialog', { name: '关联审批单详情' })).toContainText('更换打印机')
  await openToDoList(manager)
  await expect(opinion).toHaveValue('请先询价')
})

test('all messages are read with one tap', async ({ app }) => {
  const [applicant, manager] = await Promise.all([app.as('林晓'), app.as('周明')])
  await submitMemo(applicant, '更换打印机')
  await visit(manager, 'pages/message/message')
  const allRead = manager.getByRole('switch')
  await expect(allRead).not.toBeChecked()
  await allRead.click()
  await expect(allRead).toBeChecked()
  await expect(manager.locator('.unread')).toHaveCount(0)
  await tap(manager, '通讯录')
  // This message arrives while the address book is in front. One unread message is enough to
  // switch the mark off again when the user returns.
  await submitMemo(applicant, '更换投影仪')
  await tap(manager, /^消息/)
  await expect(allRead).not.toBeChecked()
})
