/*
 * Checks that forms neither double nor lose a document when replies get lost, come late or are
 * refused, and when the record changes elsewhere. Routes put these faults between page and server:
 * a request may reach the server while its reply is dropped, emptied or held back. Calls through
 * ask change the same records past the open form, as another phone would. The rows of the lists
 * then show what was stored. Waits for a request or reply begin before the action that causes it,
 * because a quick one would otherwise be missed.
 */
import type { Page, Route } from '@playwright/test'
import { ask, expect, logIn, tap, test, visit } from './app'

/**
 * Rows of screens that aren't shown are left out. The text may be just a part of the row's, so
 * '参加投标' also finds '参加投标和开标', and an empty name finds every visible row.
 */
const row = (page: Page, name: string) => page.locator('article:visible').filter({ hasText: name })
const reason = (page: Page) => page.getByRole('textbox', { name: '事由' }).first()

/** Lets the server answer the next request of this kind, but loses the reply. */
async function loseReply(page: Page, path: RegExp, method = 'POST') {
  let isLost = false
  await page.route(path, async route => {
    // The path may match other requests too, such as the GET for a list, so the method decides. A
    // limit of one use on the route would be spent by whichever request came first. The fallback
    // passes the request on to routes set up earlier, and in the end to the server.
    if (isLost || route.request().method() !== method) return route.fallback()
    // Set before the wait, so that a second request arriving meanwhile keeps its reply.
    isLost = true
    // The fetch makes the server store the document. The abort after it looks to the page like a
    // broken connection, so the page can't know that the save worked.
    await route.fetch()
    await route.abort()
  })
}

async function openAndFillBorrowing(page: Page, text: string) {
  await visit(page, 'pages/licenseBorrow/add')
  await fillBorrowing(page, text)
}
async function fillBorrowing(page: Page, text: string) {
  await reason(page).fill(text)
  await page.getByLabel('证照类别').fill('营业执照副本')
  await page.getByLabel('借用期限').fill('3')
  await page.getByPlaceholder('请详细描述使用内容和用途').fill('投标现场核验')
}

test('after a lost reply the document is there once, also if an equal older one exists', async ({ app }) => {
  const page = await app.as('林晓')
  // The phone's clock is an hour fast. The app must not need it to find the new document.
  await page.clock.setSystemTime(Date.now() + 3_600_000)
  // The first round tries again by a tap, the second by a reload. In the second round an equal
  // document from the first is already stored, so the app must not take that one for the new one.
  // The list must show 1 row and then 2.
  for (const count of [1, 2]) {
    await openAndFillBorrowing(page, '参加投标')
    await loseReply(page, /license-borrow/)
    await tap(page, '提交申请')
    await expect(page.getByText('系统繁忙')).toBeVisible()
    await expect(page.getByText('系统繁忙')).toBeHidden()
    if (count === 2) await page.reload()
    else await tap(page, '提交申请')
    await expect(page.getByText(count === 2 ? '上次提交的内容已经保存' : '提交成功')).toBeVisible()
    await visit(page, 'pages/licenseBorrow/index')
    await expect(row(page, '参加投标')).toHaveCount(count)
    for (const card of await row(page, '参加投标').all()) await expect(card).toContainText('待周明审核')
  }
})

test('a document whose reply was empty is there once, also after tries that can’t succeed', async ({
  app,
}) => {
  const page = await app.as('林晓')
  await openAndFillBorrowing(page, '参加投标')
  // The server stores the document, but the page gets a success without a body, so it learns
  // neither a result nor an error message.
  const answerEmpty = async (route: Route) => {
    await route.fetch()
    await route.fulfill({ body: '' })
  }
  await page.route(/license-borrow\/submit/, answerEmpty, { times: 1 })
  await tap(page, '提交申请')
  await expect(page.getByText('系统繁忙')).toBeVisible()
  // The notice has to be gone first, or the check after the next try could be met by the old one.
  await expect(page.getByText('系统繁忙')).toBeHidden()
  await page.context().setOffline(true)
  await tap(page, '提交申请')
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await expect(page.getByText('系统繁忙')).toBeHidden()
  await page.context().setOffline(false)
  // The session ends without the form being told, so the next tap leads to the login and not to a
  // save.
  await ask(page, 'POST logout')
  await tap(page, '提交申请')
  await logIn(page, '林晓')
  await tap(page, '提交申请')
  await expect(page.getByText('提交成功')).toBeVisible()
  // Four taps were made on the submit button, yet the first had already stored the document, so
  // one row is right.
  await expect(row(page, '参加投标')).toHaveCount(1)
})

test('a save doesn’t wait for the list of the user’s documents', async ({ app }) => {
  const page = await app.as('林晓')
  await page.route(/license-borrow\/list/, () => {}) // the reply never comes
  await openAndFillBorrowing(page, '银行开户')
  // The submission must go out within 2000 ms while the list is still unanswered. A save that
  // waited for the list would run into this limit.
  const submission = page.waitForRequest(/license-borrow\/submit/, { timeout: 2000 })
  await tap(page, '提交申请')
  await submission
  await expect(page.getByText('提交成功')).toBeVisible()
})

const attach = async (page: Page, name: string) => {
  // Not awaited here, because the chooser opens only with the tap on the next line.
  const chooser = page.waitForEvent('filechooser')
  await tap(page, '上传附件')
  await (await chooser).setFiles({ name, mimeType: 'application/pdf', buffer: Buffer.from('书') })
}

test('after a reload the app asks for the files that were still on their way', async ({ app }) => {
  const page = await app.as('林晓')
  await openAndFillBorrowing(page, '参加投标')
  await attach(page, '授权书.pdf')
  // The first upload must have ended before the route below blocks the uploads, so that one file
  // is stored and one is not.
  await expect(page.getByRole('button', { name: '删除授权书.pdf' })).toBeVisible()
  await page.route(/common\/.*upload/i, () => {}) // the upload never ends
  await attach(page, '招标书.pdf')
  await page.reload()
  await expect(page.getByText('“招标书.pdf”没有上传完，请重新选择')).toBeVisible()
  await tap(page, '知道了')
  // After the message was confirmed, a further reload must keep the finished file and not bring
  // the message back.
  await page.reload()
  await expect(page.getByRole('button', { name: '删除授权书.pdf' })).toBeVisible()
  await expect(page.getByText('没有上传完')).toBeHidden()
})

test('leaving the screen during an upload stops the save, so no document lacks its file', async ({ app }) => {
  const page = await app.as('林晓')
  await page.route(/common\/.*upload/i, () => {}) // the upload never ends
  // The form is reached through the list, so that going back later has a screen to return to.
  await visit(page, 'pages/licenseBorrow/index')
  await tap(page, '新增')
  await fillBorrowing(page, '参加投标')
  await attach(page, '招标书.pdf')
  await tap(page, '提交申请')
  await expect(page.getByText('正在上传文件')).toBeVisible()
  await page.goBack()
  await tap(page, '确定')
  await expect(page.getByText('离开将中断上传')).toBeHidden()
  await page.waitForLoadState('networkidle')
  await page.reload()
  // A list that hasn't loaded yet has no matching row either. Waiting for some row first gives the
  // count of 0 below its meaning.
  await expect(page.locator('article').first()).toBeVisible()
  await expect(row(page, '参加投标')).toHaveCount(0)
})

test('a claim that saves drafts by itself stays one document', async ({ app }) => {
  const page = await app.as('林晓')
  const title = page.getByRole('textbox', { name: '报销事由' })
  // Installed before the form opens, so that the form's timers follow this clock and half a minute
  // can pass in one call.
  await page.clock.install()
  await visit(page, 'pages/mycost/add')
  const anew = page.getByRole('button', { name: '重新填写' })
  // The list must have been answered completely after both events, the first text and the reload,
  // before the time is moved on.
  for (const begin of [() => title.fill('购买文具'), () => page.reload()]) {
    const listReply = page.waitForResponse(/reimbursement\/list/)
    await begin()
    await (await listReply).finished()
  }
  await expect(anew).toBeVisible()
  const saveReply = page.waitForResponse(reply => reply.request().method() === 'POST')
  await page.clock.runFor(31_000)
  await (await saveReply).finished()
  // The id in the address ties the form to the stored draft, so later saves can go to the same
  // record.
  await expect(page).toHaveURL(/id=\d+/)
  await expect(anew).toHaveCount(0) // the next claim would be written into this one
  // No save is awaited after this text. The form is left at once, and a later step must still find
  // the text in the draft.
  await title.fill('购买文具和纸')

  await test.step('the form of another claim is empty', async () => {
    await visit(page, 'pages/mycost/add')
    await expect(title).toHaveValue('')
  })
  await test.step('the draft has the last text', async () => {
    await visit(page, 'pages/mycost/index')
    // '购买文具' is the beginning of both texts, so the row is found whichever of them it shows.
    await row(page, '购买文具').click()
    await tap(page, '编 辑')
    await expect(title).toHaveValue('购买文具和纸')
  })
  await test.step('after a lost reply and a reload the form still belongs to the stored draft', async () => {
    await visit(page, 'pages/mycost/add')
    await loseReply(page, /temporaryStorage/)
    const listReply = page.waitForResponse(/reimbursement\/list/)
    await title.fill('打印标书')
    await (await listReply).finished()
    // The aborted reply is seen as a failed request. By then the server has answered, so the
    // reload can't come before the draft is stored.
    const lostReply = page.waitForEvent('requestfailed')
    await page.clock.runFor(31_000)
    await lostReply
    await page.reload()
    await expect(title).toHaveValue('打印标书')
    // The reply to the save never reached the page, so the app has to find the id of the stored
    // draft in another way.
    await expect(page).toHaveURL(/id=\d+/)
  })
  await test.step('a claim that was submitted on another phone can’t be overwritten', async () => {
    // The route of the app stands behind the # of the address, so the id is looked for in the hash
    // and not among the usual search parameters.
    const id = new URL(page.url()).hash.match(/id=(\d+)/)![1]
    const { data } = (await ask(page, `GET datamanager/reimbursement/${id}`)) as { data: object }
    await title.fill('打印标书两份')
    // Sends the stored fields back with another status while the form still holds unsaved text, so
    // the form's idea of the record is out of date.
    await ask(page, 'POST datamanager/reimbursement/temporaryStorage/commit', { ...data, status: '1' })
    await tap(page, '暂存')
    await expect(page.getByRole('status').filter({ hasText: '现在不能修改' }).first()).toBeVisible()
    await expect(page.getByRole('button', { name: '暂存' })).toHaveCount(0)
  })
})

test('after a lost reply, a refusal and a reload the draft is still one document', async ({ app }) => {
  const page = await app.as('林晓')
  await openAndFillBorrowing(page, '参加投标')
  await loseReply(page, /temporaryStorage/)
  await tap(page, '暂存')
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await expect(page.getByText('系统繁忙')).toBeHidden()
  await reason(page).fill('参加投标和开标')
  const refusal = { json: { code: 500, msg: '借用期限过长' } }
  // The newest route runs first, so this refusal never reaches the server. The stored draft still
  // has the first text while the form has the second.
  await page.route(/temporaryStorage/, route => route.fulfill(refusal), { times: 1 })
  await tap(page, '暂存')
  await expect(page.getByText('借用期限过长')).toBeVisible()
  await page.reload()
  await expect(reason(page)).toHaveValue('参加投标和开标')
  await tap(page, '暂存')
  await expect(page.getByText('暂存成功')).toBeVisible()
  await visit(page, 'pages/licenseBorrow/index')
  // Both texts contain '参加投标', so a second draft left over from either of them would be counted.
  await expect(row(page, '参加投标')).toHaveCount(1)
})

test('a late reply doesn’t replace text that was typed and saved since', async ({ app }) => {
  const page = await app.as('林晓')
  const title = page.getByRole('textbox', { name: '报销事由' })
  await page.clock.install()
  await visit(page, 'pages/mycost/index')
  await row(page, '办公室打印耗材').click()
  await tap(page, '编 辑')
  await expect(title).toHaveValue('办公室打印耗材')
  let letReplyCome = () => {}
  const isSaved = new Promise<void>(resolve => (letReplyCome = resolve))
  await page.route(
    /reimbursement\/\d+/,
    async route => {
      // Fetches the record before the new text is saved, and holds it back. With times set to 1,
      // later requests for the record pass freely.
      const response = await route.fetch()
      await isSaved
      await route.fulfill({ response })
    },
    { times: 1 },
  )
  const lateReply = page.waitForResponse(/reimbursement\/\d+/)
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))) // back from the camera
  await title.fill('办公室打印耗材和墨盒')
  const saveReply = page.waitForResponse(/temporaryStorage/)
  await page.clock.runFor(31_000)
  await (await saveReply).finished()
  letReplyCome()
  await (await lateReply).finished()
  // Gives timers of the page the chance to put the old text into the field, which the check below
  // would then notice.
  await page.clock.runFor(500)
  await expect(title).toHaveValue('办公室打印耗材和墨盒')
})

test('the app asks before it overwrites a change from another phone', async ({ app }) => {
  const page = await app.as('林晓')
  await visit(page, 'pages/licenseBorrow/index')
  await row(page, '办理年检').click()
  await page.getByLabel('借用期限').fill('9')
  const id = new URL(page.url()).hash.match(/id=(\d+)/)![1]
  const { data } = (await ask(page, `GET datamanager/license-borrow/${id}`)) as { data: object }
  // Only the reason changes here, while the form has only changed the days. The two changes don't
  // touch the same field, so both can be kept in the end.
  await ask(page, 'POST datamanager/license-borrow/temporaryStorage', { ...data, reason: '办理年检和变更' })
  await tap(page, '提交申请')
  await expect(page.getByText(/刚刚被修改过（事由）/)).toBeVisible()
  await tap(page, '再看看')
  await expect(reason(page)).toHaveValue('办理年检和变更')
  await expect(page.getByLabel('借用期限')).toHaveValue('9')
})

test('a remark within a detail asks too before it overwrites a change from another phone', async ({
  app,
}) => {
  const page = await app.as('王伟')
  const { rows } = await ask(page, 'GET datamanager/salesorder/appOrderList?pageNum=1&pageSize=50')
  const trucks = rows.flatMap(({ orderDvoList }: { orderDvoList: object[] }) => orderDvoList)
  // Takes the first truck in this state from all orders of the page. The test needs at least one:
  // without it find gives undefined and the line throws.
  const { id } = trucks.find(({ orderStatus }: { orderStatus: number }) => orderStatus === 105)
  await visit(page, `pages/send/orderDetail?id=${id}`)
  const remark = page.getByRole('textbox', { name: '客户备注' })
  await remark.fill('上午到厂')
  await ask(page, 'POST datamanager/salesorder/updateMessage', { id, message: '从北门进厂' })
  await tap(page, '修改备注')
  await expect(page.getByText(/刚刚被修改过/)).toBeVisible()
  await tap(page, '仍然保存')
  await expect(page.getByText('修改成功')).toBeVisible()
  await page.reload()
  await expect(remark).toHaveValue('上午到厂')
})

test('entries aren’t lost when their record has changed, is gone or was submitted without them', async ({
  app,
}) => {
  const page = await app.as('林晓')
  const days = page.getByLabel('借用期限')
  await visit(page, 'pages/licenseBorrow/index')
  await row(page, '办理年检').click()
  await days.fill('9')
  const id = new URL(page.url()).hash.match(/id=(\d+)/)![1]
  const { data } = (await ask(page, `GET datamanager/license-borrow/${id}`)) as { data: object }
  // The stored record now says 5 and the unsaved entry says 9. Restoring must bring back the 9.
  await ask(page, 'POST datamanager/license-borrow/temporaryStorage', { ...data, borrowedDays: '5' })
  await page.reload()
  await tap(page, '恢复')
  await expect(days).toHaveValue('9')

  // The record is gone while its form is open, so the submission has nothing to update and must
  // offer to store a new one.
  await ask(page, `DELETE datamanager/license-borrow/${id}`)
  await tap(page, '提交申请')
  await tap(page, '另存为新的')
  await expect(row(page, '办理年检')).toContainText('待周明审核')

  // Submits the first text with a lost reply and then changes it. The stored document lacks the
  // change, so the app offers to submit another, and both must be in the list. The check needs
  // exactly one row for each text, so neither may occur in a second row.
  const resubmit = async (first: string, next: string) => {
    await reason(page).fill(first)
    await loseReply(page, /license-borrow/)
    await tap(page, '提交申请')
    await expect(page.getByText('系统繁忙')).toBeVisible()
    await expect(page.getByText('系统繁忙')).toBeHidden()
    await reason(page).fill(next)
    await tap(page, '提交申请')
    await tap(page, '再提交一份')
    for (const text of [first, next]) await expect(row(page, text)).toContainText('待周明审核')
  }
  await openAndFillBorrowing(page, '参加投标')
  await resubmit('参加投标', '参加开标')
  // Does the same with a record opened from the list, where the lines above began with a new form.
  await row(page, '银行开户').click()
  await resubmit('开立账户', '注销账户')
})

test('after a new login the open form is unchanged', async ({ app }) => {
  const page = await app.as('林晓')
  await visit(page, 'pages/mycost/index')
  await tap(page, '新增')
  const title = page.getByRole('textbox', { name: '报销事由' })
  await title.fill('购买文具')
  // Marks the element itself. If the login made the app build the form anew, the mark would be
  // missing, even with the text restored.
  await title.evaluate(input => input.setAttribute('data-before', ''))
  await ask(page, 'POST logout')
  await tap(page, '暂存')
  await logIn(page, '林晓')
  await expect(page.locator('[data-before]')).toHaveValue('购买文具')
  await expect(page.locator('.screen')).toHaveCount(2)
})

test('a comment that arrives after its writer has left isn’t offered to be sent again', async ({ app }) => {
  const page = await app.as('郑华')
  const comment = page.getByRole('textbox', { name: '请输入意见' })
  await visit(page, 'pages/visit/list')
  await row(page, '').first().click()
  await comment.fill('请同步给采购')
  let letItArrive = () => {}
  const hasLeft = new Promise<void>(resolve => (letItArrive = resolve))
  await page.route(/comment/i, async route => {
    // Here the request is held and not its reply, so the server gets the comment only after the
    // user has left. GET requests pass, or the report couldn't show its comments.
    if (route.request().method() !== 'GET') await hasLeft
    await route.continue()
  })
  await tap(page, '提 交')
  await tap(page, '确定')
  await page.goBack()
  await expect(comment).toBeHidden()
  letItArrive()
  await expect(page.getByText('提交成功')).toBeVisible()
  await row(page, '').first().click()
  await expect(page.getByText('请同步给采购')).toBeVisible()
  // The arrival has to clear the kept text although the screen with the field was already left.
  await expect(comment).toHaveValue('')
})
