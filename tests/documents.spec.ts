/*
 * Runs every kind of approval document through the same life: draft, change, submission,
 * rejection, correction and approval by everyone in turn. The table describes each kind as data,
 * and a loop turns each entry into one test, whose answers name the action that fills in a field.
 * The applicant's page and the approvers' pages are used alternately, so the helpers reload lists
 * before they read a state. The tests after the loop cover single risks such as lost connections,
 * late replies and filtered lists.
 */
import type { Page } from '@playwright/test'
import { ask, expect, openTile, swipe, test, visit, writeOpinion, type Opinion } from './app'
import type { Person } from './people'

/** Taps the first button whose name contains this text. */
const tap = (page: Page, name: string) => page.getByRole('button', { name }).first().click()

/** How the test fills in a field of each kind. */
const actions = {
  write: (page: Page, field: string, text = '') =>
    page.getByRole('textbox', { name: field }).first().fill(text),
  async choose(page: Page, field: string, option = '') {
    const choice = page.getByRole('option', { name: option, exact: true })
    // Repeats both steps until the option is taken. The limits of one second end a failed attempt
    // early, so that the next one can look again whether the sheet is open.
    await expect(async () => {
      // The sheet may already be open when it comes late: then it covers the field.
      if (!(await choice.isVisible())) {
        await page.getByRole('button', { name: field }).first().click({ timeout: 1000 })
      }
      await choice.click({ timeout: 1000 })
    }).toPass()
  },
  async chooseNames(page: Page, field: string, names = '') {
    await tap(page, field)
    // Turns 陈静、孙悦 into two options. Each must be marked as selected before the next is tapped.
    for (const name of names.split('、')) {
      const option = page.getByRole('option', { name, exact: true })
      await option.click()
      await expect(option).toHaveAttribute('aria-selected', 'true')
    }
    await tap(page, '确定')
    // The field must show the names joined by the same sign and in the same order as in the table.
    await expect(page.getByRole('button', { name: field }).first()).toContainText(names)
  },
  tick: tap,
  async day(page: Page, field: string) {
    await tap(page, field)
    // Every month has a 15th, so this works in whichever month the calendar opens.
    await page.getByRole('gridcell', { name: '15', exact: true }).click()
    await expect(page.getByRole('gridcell')).toHaveCount(0)
  },
  async days(page: Page, field: string) {
    await tap(page, field)
    await page.getByRole('gridcell', { name: '15', exact: true }).click()
    // The calendar must stay open after the first day, since this one completes the range.
    await page.getByRole('gridcell', { name: '16', exact: true }).click()
    await expect(page.getByRole('gridcell')).toHaveCount(0)
  },
  // Accepts the time that the sheet offers, so it needs no value.
  async halfDay(page: Page, field: string) {
    await tap(page, field)
    await tap(page, '确定')
    await expect(page.getByRole('listbox')).toHaveCount(0)
  },
  moment: (page: Page, field: string, time = '') => page.getByLabel(field).first().fill(time),
  async attach(page: Page, button: string, name = '') {
    // Must be waiting before the tap that opens the file chooser.
    const chooser = page.waitForEvent('filechooser')
    await tap(page, button)
    await (await chooser).setFiles({ name, mimeType: 'application/msword', buffer: Buffer.from('正文') })
    await expect(page.getByRole('button', { name: `删除${name}` })).toBeVisible()
    // A file already has its delete button while it is being sent. Going on before the upload ends
    // could save the document without it.
    await expect(page.locator('li.waiting, li.sending')).toHaveCount(0)
  },
}
/**
 * For tick, the second item is the label of the choice itself. Dates and half days leave out the
 * value, so the approver's step doesn't look for them.
 */
type Answer = [action: keyof typeof actions, field: string, value?: string]

/**
 * The data for one test. Titles are found as parts of a card's text, so they should not occur in
 * other documents on the same list.
 */
interface Kind {
  tile: string
  /** The field with the document's title, and the title. */
  subject: [field: string, text: string]
  /** The title in the document's list, if it is another one. */
  listTitle?: string
  /**
   * Filled in from top to bottom, after the title, and looked for again on the first approver's
   * card.
   */
  answers: Answer[]
  /**
   * In the order of their tasks; someone may appear more than once. The type demands at least one
   * person, and the test expects the first to be the one named in the state after submission.
   */
  approvers: [first: Person, ...next: Person[]]
  /** The person whom the first approver chooses as the next one. */
  chosenApprover?: Person
  /** What approvers write into the document. The applicant can read it. */
  opinions?: Partial<Record<Person, Opinion>>
}

/**
 * A new entry is enough to get a new test. Values are compared as parts of the displayed text, so
 * 850.5 also matches 850.50.
 */
const kinds: Kind[] = [
  {
    tile: '请假',
    subject: ['请输入请假事由', '回乡探亲'],
    answers: [
      ['choose', '请假类型', '年假'],
      ['halfDay', '开始时间'],
      ['halfDay', '结束时间'],
      ['write', '时长（天）', '0.5'],
    ],
    approvers: ['周明', '陈静'],
  },
  {
    tile: '加班',
    subject: ['请输入加班事由', '搬迁机房'],
    answers: [
      ['choose', '所属部门', '综合管理部'],
      ['choose', '加班类别', '其他'],
      ['write', '类别说明', '夜间施工'],
      ['halfDay', '开始时间'],
      ['halfDay', '结束时间'],
      ['write', '天数', '0.125'],
    ],
    approvers: ['周明', '陈静'],
  },
  {
    tile: '出差',
    subject: ['出差事由', '验收二期设备'],
    answers: [
      ['write', '同行人员', '刘洋'],
      ['write', '预计出差天数', '2'],
      ['write', '预计费用', '960'],
      ['choose', '关联项目', '唐山工厂扩建项目'],
      ['write', '目的地', '唐山'],
      ['tick', '火车'],
      ['tick', '自驾'],
      ['halfDay', '开始时间'],
      ['halfDay', '结束时间'],
      ['write', '出差路线', '北京—唐山'],
      ['write', '出差任务', '核对清单并试运行'],
    ],
    approvers: ['周明', '赵磊'],
  },
  {
    tile: '请示报签',
    subject: ['请示内容标题', '更换会议设备'],
    answers: [
      ['choose', '部门', '综合管理部'],
      ['day', '报签日期'],
      ['write', '呈送', '赵总'],
      ['write', '拟稿', '小林'],
      ['write', '部门/组织负责人', '周经理'],
      ['chooseNames', '选择会签人员', '陈静、孙悦'],
      ['write', '请输入请示内容', '现有设备已用满八年。'],
    ],
    approvers: ['周明', '陈静', '赵磊'],
    chosenApprover: '陈静',
  },
  {
    tile: '证照外借',
    subject: ['事由', '城西项目投标'],
    answers: [
      ['write', '证照类别', '营业执照正本'],
      ['write', '借用期限', '3'],
      ['write', '请详细描述使用内容和用途', '现场核验原件'],
    ],
    approvers: ['周明', '赵磊'],
  },
  {
    tile: '设备领用',
    subject: ['申请事由', '拍摄宣传片'],
    answers: [
      ['write', '设备数量', '2'],
      ['write', '使用地点', '宜兴工厂'],
      ['write', '使用人', '摄影小组'],
      ['day', '归还时间'],
      ['write', '请详细描述设备需求', '相机两台'],
    ],
    approvers: ['周明', '赵磊'],
  },
  {
    tile: '印章',
    subject: ['请输入用印场景', '城南项目投标文件'],
    answers: [
      ['tick', '合同章'],
      ['tick', '公司印章'],
      ['attach', '上传附件', '投标书.doc'],
    ],
    approvers: ['周明', '赵磊'],
  },
  {
    tile: '固定资产',
    subject: ['请输入申请原因', '更换会议室投影'],
    answers: [
      ['write', '预算总额', '900'],
      ['write', '请输入推荐供应商', '宏远办公设备'],
      ['write', '资产名称', '投影仪'],
      ['write', '单价', '850.5'],
      ['write', '拟使用人', '行政组'],
    ],
    approvers: ['周明', '孙悦', '赵磊'],
  },
  {
    tile: '劳务费用',
    subject: ['申请事由', '聘请安全讲师'],
    answers: [
      ['write', '姓名', '李桂芳'],
      ['write', '劳务名称', '授课'],
      ['write', '应付金额', '960'],
      ['write', '身份证号', '110101199001011230'],
      ['write', '联系电话', '13712345670'],
      ['attach', '上传附件', '讲师简历.doc'],
    ],
    approvers: ['周明', '孙悦', '赵磊'],
  },
  {
    tile: '培训申请',
    subject: ['培训名称', '安全员取证'],
    answers: [
      ['write', '申请事由', '新规要求持证'],
      ['write', '培训机构/讲师', '安全协会'],
      ['days', '起止时间'],
      ['write', '培训地点', '协会礼堂'],
      ['write', '培训费用', '960'],
      ['write', '培训对象', '班组长'],
      ['write', '培训人数', '12'],
      ['write', '申请原因', '证书将到期'],
      ['write', '请输入培训内容', '法规与案例'],
      ['write', '请输入培训预期目标', '全部通过考试'],
    ],
    approvers: ['周明', '陈静', '赵磊'],
  },
  {
    tile: '保密协议',
    subject: ['申请事由', '联合开发新药剂'],
    answers: [
      ['write', '签约单位', '滨海研究院'],
      ['day', '合同期限'],
      ['write', '请输入合同名称及内容', '技术合作保密协议'],
      ['attach', '上传附件', '协议草案.doc'],
    ],
    approvers: ['周明', '赵磊'],
  },
  {
    tile: '辞职申请',
    subject: ['事由', '因搬迁申请离职'],
    answers: [
      ['day', '拟离职日期'],
      ['write', '请输入辞职原因', '全家迁往外地'],
      ['attach', '上传附件', '辞职信.docx'],
    ],
    approvers: ['周明', '陈静', '赵磊'],
    opinions: {
      周明: { 指定交接人: '小高', 部门审批意见: '做完月结再走' },
      赵磊: { 最终审批意见: '欢迎回来' },
    },
  },
  {
    tile: '离职交接',
    subject: ['请输入待办事项', '移交客户档案'],
    listTitle: '林晓',
    answers: [
      ['day', '最后工作日'],
      ['write', '交接人', '小王'],
      ['day', '交接日期'],
      ['write', '请输入部门内部文件资料', '共享盘目录已整理'],
    ],
    approvers: ['周明', '刘洋', '孙悦', '周明', '孙悦', '孙悦', '陈静', '周明', '林晓'],
  },
]

/** The newest card with this text. */
const row = (page: Page, name: string) => page.locator('article').filter({ hasText: name }).first()

/** Opens a document and shows the progress of its approval. */
async function openProgress(page: Page, name: string) {
  await row(page, name).click()
  // isVisible below doesn't wait, so the document has to be loaded before it is asked about the
  // tab.
  await expect(page.getByText('审批流程').first()).toBeVisible()
  const tab = page.getByRole('tab', { name: '审批流程' })
  // Some documents show the progress directly and have no tab for it.
  if (await tab.isVisible()) await tab.click()
  await expect(page.getByRole('heading', { name: '审批流程' })).toBeVisible()
}

/** Edits a document that is open: some can only be edited from their list. */
async function edit(page: Page, name: string) {
  const button = page.getByRole('button', { name: /^编 辑$|^编辑申请$/ })
  // Expects a document that has finished loading, because this looks only once. A button that came
  // later would send the test back to the list.
  if (await button.isVisible()) return button.click()
  await page.goBack()
  // The buttons of a card are uncovered by a swipe.
  await swipe(page, row(page, name))
  await page.getByRole('button', { name: '编辑', exact: true }).first().click()
}

/** Opens a document and goes back, which loads the list again. Then checks the state in the list. */
async function expectState(page: Page, name: string, state: string) {
  // Must be called while the list is showing, and leaves the list showing again.
  await openProgress(page, name)
  await page.goBack()
  await expect(row(page, name)).toContainText(state)
}

/** Opens the to-do list and finds a task. */
async function taskOf(page: Page, subject: string) {
  // Visiting the page again is what brings in tasks that arrived since the last look. The result
  // is only a locator, so the caller's first action waits for the card.
  await visit(page, 'pages/process/process')
  return page.locator('article').filter({ hasText: subject }).first()
}

for (const {
  tile,
  subject,
  listTitle = subject[1],
  answers,
  approvers,
  chosenApprover,
  opinions = {},
} of kinds) {
  test(`${tile}: from the draft to the last approval`, async ({ app }) => {
    // Triples the time limit for long chains. In the table only the handover, with nine approvals,
    // has more than five.
    test.slow(approvers.length > 5)
    const page = await app.as('林晓')
    const [field, text] = subject

    await test.step('the applicant saves a draft', async () => {
      await openTile(page, tile)
      await tap(page, '新增')
      // Makes sure the form has replaced the list, so that the first matching field or button
      // isn't one on the list.
      await expect(page.getByRole('button', { name: '新增' }).first()).toBeHidden()
      await actions.write(page, field, text)
      for (const [action, name, value] of answers) await actions[action](page, name, value)
      await tap(page, '暂存')
      await expect(row(page, listTitle)).toContainText('暂存')
    })

    await test.step('the applicant changes the draft and submits it', async () => {
      await row(page, listTitle).click()
      // Adds to the title instead of replacing it, so the card can still be found by the original
      // text.
      await actions.write(page, field, `${text}（补充）`)
      await tap(page, '提交')
      await expect(row(page, listTitle)).toContainText('待周明审核')
    })

    const manager = await app.as(approvers[0])
    await test.step('the first approver reads everything and sends the document back', async () => {
      const card = await taskOf(manager, `${text}（补充）`)
      const unfold = card.getByRole('button', { name: '展开' })
      for (const [action, name, value] of answers) {
        // Asked again for every answer: the card may still be loading in the first round, and this
        // check doesn't wait.
        if (await unfold.isVisible()) await unfold.click()
        // A tick has no value, so its label is looked for. Chosen names are left out of this
        // check.
        if (action === 'tick') await expect(card).toContainText(name)
        else if (value && action !== 'chooseNames') await expect(card).toContainText(value)
      }
      await card.getByPlaceholder('请填写审核意见').fill('请写明时间')
      await card.getByRole('button', { name: '驳回' }).click()
      await tap(manager, '确定')
      await expect(manager.getByText('驳回成功')).toBeVisible()
      // The applicant's list was loaded before the rejection, so it has to be loaded again to show
      // it.
      await expectState(page, listTitle, '已驳回')
    })

    await test.step('the applicant submits it again, and all approvers pass it', async () => {
      await openProgress(page, listTitle)
      await expect(page.getByText('请写明时间')).toBeVisible()
      await edit(page, listTitle)
      await tap(page, '提交')
      await expect(row(page, listTitle)).toContainText('待周明审核')
      // Keeps one page per person, because some approve several times. The first approver's page
      // is already open.
      const phones = new Map<Person, Page>([[approvers[0], manager]])
      // Strictly one after another, since a task appears only when the approval before it is done.
      for (const [index, person] of approvers.entries()) {
        const phone = phones.get(person) ?? (await app.as(person))
        phones.set(person, phone)
        const card = await taskOf(phone, text)
        // Writes nothing for people without an entry. Those texts are checked in the applicant's
        // view at the end.
        await writeOpinion(card, opinions[person] ?? {})
        await card.getByRole('button', { name: '通过' }).click()
        // Only the first approver picks the next one. That sheet has its own confirm button, so
        // two confirmations follow in this case.
        if (chosenApprover && !index) {
          await phone.getByRole('option', { name: chosenApprover, exact: true }).click()
          await tap(phone, '确定')
        }
        await tap(phone, '确定')
        await expect(phone.getByText('审核成功')).toBeVisible()
        // The same page may pass another task in the next round. An old message still on screen
        // would then be taken for the new success.
        await expect(phone.getByText('审核成功')).toBeHidden()
      }
      await expectState(page, listTitle, '已通过')
      await openProgress(page, listTitle)
      // Joins the entries of all approvers into one list of field and text pairs; the resignation
      // gives three, from two people.
      const opinionTexts = Object.values(opinions).flatMap(Object.entries<string>)
      for (const [field, text] of opinionTexts) {
        // If the text is empty, the field's name is looked for instead.
        await expect(page.getByText(text || field).first()).toBeVisible()
      }
    })
  })
}

test('a form keeps its texts without a connection, and is submitted only once', async ({ app }) => {
  const page = await app.as('林晓')
  await page.goto(`${app.address}/#/pages/licenseBorrow/add`)
  await actions.write(page, '事由', '办理银行授信')
  await actions.write(page, '借用期限', '2')
  // Two required fields are still empty, so this must end with a message and not with a document.
  await tap(page, '提交申请')
  await expect(page.getByText('请填写必填项')).toBeVisible()

  await actions.write(page, '证照类别', '开户许可证')
  // The line break and the two leading spaces are there for the comparison at the end.
  await actions.write(page, '请详细描述使用内容和用途', '柜台核验：\n  两份原件')
  await page.context().setOffline(true)
  await tap(page, '提交申请')
  await expect(page.getByText('系统繁忙')).toBeVisible()
  // The failed submission must not have cleared the form, which is sent again as it stands.
  await expect(page.getByRole('textbox', { name: '事由' })).toHaveValue('办理银行授信')

  await page.context().setOffline(false)
  await page.getByRole('button', { name: '提交申请' }).dblclick()
  await expect(row(page, '办理银行授信')).toContainText('待周明审核')
  // Counts all matching cards, because row takes the first and would hide a duplicate.
  await expect(page.locator('article', { hasText: '办理银行授信' })).toHaveCount(1)
  await row(page, '办理银行授信').click()
  const contents = page.getByText('柜台核验')
  // Fails if the page folds the line break or the spaces into one blank.
  expect(await contents.innerText()).toBe('柜台核验：\n  两份原件')
})

test('a draft that failed to load can’t be overwritten', async ({ app }) => {
  const page = await app.as('林晓')
  await page.goto(`${app.address}/#/pages/licenseBorrow/index`)
  // Matches only requests that end in a document's number, so the list still loads. Only the first
  // one fails, which lets the reload succeed.
  await page.route(/license-borrow\/\d+$/, route => route.abort(), { times: 1 })
  await row(page, '办理年检').click()
  await expect(page.getByRole('button', { name: '重新加载' })).toBeVisible()
  // Comes after the wait for the reload button, because a page that is still empty would pass this
  // check as well.
  await expect(page.getByRole('button', { name: '暂存' })).toBeHidden()
  await tap(page, '重新加载')
  await expect(page.getByRole('textbox', { name: '事由' })).toHaveValue('办理年检')
})

test('a form waits for a choice whose name is still loading', async ({ app }) => {
  const page = await app.as('林晓')
  const { data } = (await ask(page, 'GET datamanager/seal/company')) as { data: { id: number }[] }
  const title = '续签租约'
  // The draft holds the company only as an id, so the form needs the company list to show its
  // name. It has no attachment either.
  const seal = { reason: title, sealUsageContext: title, sealType: '合同章', companyId: data[0]!.id }
  await ask(page, 'POST datamanager/seal/temporaryStorage', seal)
  // Holds back the company list for a second and a half, long enough to press submit before the
  // name is there.
  await page.route(/seal\/company/, route => setTimeout(() => route.continue(), 1500))
  await page.goto(`${app.address}/#/pages/seal/seal`)
  await row(page, '续签租约').click()
  await tap(page, '提交')
  // Compares the whole text: the missing attachment must be the only complaint, with none about
  // the company.
  await expect(page.getByRole('alert')).toHaveText('请上传附件')
})

test('a new document shows in a list that was filtered', async ({ app }) => {
  const page = await app.as('林晓')
  await page.goto(`${app.address}/#/pages/licenseBorrow/index`)
  await tap(page, '筛选')
  await page.getByRole('dialog').getByText('已驳回').click()
  await tap(page, '确定')
  // Proves that the filter is in force and leaves nothing to show.
  await expect(page.getByText('暂无数据')).toBeVisible()
  await tap(page, '新增')
  for (const field of ['事由', '证照类别', '请详细描述使用内容和用途'])
    await actions.write(page, field, '年检')
  await actions.write(page, '借用期限', '1')
  await tap(page, '提交申请')
  // The new document is waiting for approval and would not pass the filter for rejected ones, so
  // the list must have dropped it.
  await expect(row(page, '年检')).toContainText('待周明审核')
})

test('a withdrawn document shows its new buttons at once', async ({ app }) => {
  const page = await app.as('林晓')
  await page.goto(`${app.address}/#/pages/askforleave/askforleave`)
  const leave = row(page, '到银行办理房贷手续')
  // Uncovers the buttons of the card, which belong to the state before the withdrawal.
  await swipe(page, leave)
  await tap(page, '撤回')
  await tap(page, '确定')
  await expect(leave).toContainText('已撤回')
  // Waits until the message has gone, so that it can't lie over the card during the swipe.
  await expect(page.getByText('撤回成功')).toBeHidden()
  await swipe(page, leave)
  // The whole button must be within the visible area. toBeVisible alone would also accept one
  // outside the screen. The list isn't reloaded by the test in between.
  await expect(page.getByRole('button', { name: '删除' }).first()).toBeInViewport({ ratio: 1 })
})
