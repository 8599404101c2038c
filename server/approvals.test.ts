// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import type { Fields } from './http'
import './routes/approvals'
import './routes/documents'
import './routes/messages'
import { ask, openCompany, type Answer } from './testCompany'

// The tests expect exact totals, and the last one expects its first document to have the id 1, so
// no test may see what another has filed.
beforeEach(openCompany)

const submit = async (reason = '周五全员大扫除') =>
  (await ask<number>('林晓', 'POST datamanager/license-borrow/submit', { reason })).data
/**
 * The tests below show the codes: '0' is a draft, '1' in review, '2' passed, '3' sent back to the
 * applicant and '4' withdrawn.
 */
const status = async (id: number) => (await ask('林晓', `GET datamanager/license-borrow/${id}`)).data.status
const toDo = (person: string) => ask(person, 'GET datamanager/homePage/needToDealtWith')
/**
 * The steps come newest first, so these are the waiting step and the decision just before it. It
 * throws if nothing waits for the person.
 */
const lastSteps = async (person: string) =>
  ((await toDo(person)).rows[0]!.flowProcessList as Fields[]).slice(0, 2)
/**
 * Takes the first waiting task, and gives undefined if there is none. Tests that need a certain
 * document keep only one waiting for that person.
 */
const taskOf = async (person: string) => (await toDo(person)).rows[0]?.id
const handled = async (person: string) =>
  (await ask<{ data: Fields[] }>(person, 'GET elasticSearch/global/workflowList')).data.data
const counts = async (person: string) => (await ask(person, 'GET app/sysUser/getSubscriptNum')).data
const documentKey = (relationCode: number) => ({ flowType: 'licenseBorrowApplication', relationCode })
/**
 * Joins the name and the code of each step, newest first: 0 is submitted, 1 passed, 2 sent back, 3
 * still waiting and 4 handed to somebody else. '周明3' therefore means that 周明 has yet to decide.
 */
const steps = async (id: number) =>
  (await ask('林晓', 'GET camunda/flowProcess/list', documentKey(id))).rows.map(
    step => `${step.nickName}${step.operateType}`,
  )

/**
 * Everything travels in the address here, while `reject` sends a body. `more` is appended as it
 * is, so it must begin with & and be encoded already.
 */
const pass = (person: string, taskId: unknown, more = '') =>
  ask(
    person,
    `PUT camunda/task/documentReview?token=&taskId=${taskId}&type=1&reason=%E5%90%8C%E6%84%8F${more}`,
  )
/**
 * The target is 'start' for the applicant, or else the name of a node.
 */
const reject = (person: string, taskId: unknown, targetNodeId: string) =>
  ask(person, 'PUT camunda/task/rejectWithOptions', {
    taskId,
    type: 2,
    reason: '预算不足',
    rejectType: 'TO_NODE',
    targetNodeId,
  })

test('a draft is submitted, and both approvers pass it', async () => {
  const { data: draft } = await ask<number>('林晓', 'POST datamanager/license-borrow/temporaryStorage', {
    reason: '领打印纸',
  })
  // A draft waits for nobody yet.
  expect([await status(draft), (await toDo('周明')).total]).toEqual(['0', 0])

  // Submitting with the draft's id moves the same document on, and the new reason replaces the
  // stored one. Without an id, a new document would come into being, as in `submit`.
  await ask('林晓', 'POST datamanager/license-borrow/submit', { id: draft, reason: '领打印纸两箱' })
  expect(await status(draft)).toBe('1')
  expect(await counts('周明')).toMatchObject({ unapprovedCount: 1, initQueClarCount: 1 })
  const [task] = (await toDo('周明')).rows
  expect(task).toMatchObject({
    name: '部门经理',
    assignee: '周明',
    businessId: draft,
    variables: { reason: '领打印纸两箱', flowType: 'licenseBorrowApplication', relationCode: draft },
  })

  // 周明 has to pass first, because the task of 赵磊 only exists after that.
  await pass('周明', task!.id)
  expect([(await toDo('周明')).total, (await handled('周明')).length]).toEqual([0, 1])
  await pass('赵磊', await taskOf('赵磊'))
  expect(await status(draft)).toBe('2')
  expect(await steps(draft)).toEqual(['赵磊1', '周明1', '林晓0'])
  expect((await ask('林晓', 'GET message/detail/list')).rows[0]!.msgContent).toContain('已通过：领打印纸两箱')
})

test('an approver sends a document back to an earlier node, or to the applicant, who submits it again', async () => {
  const id = await submit()
  await pass('周明', await taskOf('周明'))
  // Only nodes before that of 赵磊 are offered, with the applicant as the first.
  const nodes = await ask('赵磊', 'GET camunda/task/getRejectableNodes', { taskId: await taskOf('赵磊') })
  expect(nodes.data).toEqual([
    { nodeId: 'start', assignee: '林晓' },
    { nodeId: '部门经理', assignee: '周明' },
  ])

  // Going back to a node leaves the document in review and adds a new waiting step for 周明. Going
  // back to 'start' gives it the status '3' instead.
  await reject('赵磊', await taskOf('赵磊'), '部门经理')
  expect(await status(id)).toBe('1')
  expect(await steps(id)).toEqual(['周明3', '赵磊2', '周明1', '林晓0'])

  await reject('周明', await taskOf('周明'), 'start')
  expect(await status(id)).toBe('3')
  // The document keeps its id, and its approval begins again with the first approver.
  await ask('林晓', 'POST datamanager/license-borrow/submit', { id, reason: '周五下午大扫除' })
  expect([await status(id), (await toDo('周明')).total]).toEqual(['1', 1])
})

test('an approver takes a decision back, lets somebody else decide, sends a copy and adds to an opinion', async () => {
  const id = await submit()
  const first = await taskOf('周明')
  await pass('周明', first)
  // Taking the decision back removes the task from 赵磊 and gives 周明 a new one. The old task id is
  // refused from then on, which is why the id is fetched again below.
  await ask('周明', 'PUT camunda/task/withdrawReview', documentKey(id))
  expect([(await toDo('周明')).total, (await toDo('赵磊')).total]).toEqual([1, 0])
  expect((await pass('周明', first)).code).toBe(500)

  const again = await taskOf('周明')
  const name = encodeURIComponent('陈静')
  await ask('周明', `PUT camunda/task/documentCopy?taskId=${again}&copyUsers=${encodeURIComponent('赵磊磊')}`)
  await ask(
    '周明',
    `PUT datamanager/homePage/documentEntrust?taskId=${again}&entrustUser=${name}&reason=x%26y`,
  )
  // The reason was sent as x%26y and must arrive as x&y, so an encoded ampersand may not split the
  // query.
  expect(await lastSteps('陈静')).toMatchObject([
    { operateType: 3, nickName: '陈静' },
    { operateType: 4, nickName: '周明', reason: '委托给陈静：x&y' },
  ])
  // The copy lands in the handled list of its receiver but can't be revoked there, while 周明 can
  // still revoke having handed the task over.
  expect(await handled('赵磊磊')).toMatchObject([{ isCopy: true, isRevocable: false, assignee: '陈静' }])
  expect(await handled('周明')).toMatchObject([{ isCopy: false, isRevocable: true }])

  await pass('陈静', await taskOf('陈静'))
  await ask('陈静', 'PUT camunda/task/appendComment', { ...documentKey(id), reason: '请留意时间' })
  expect(await lastSteps('赵磊')).toMatchObject([
    { operateType: 3 },
    { nickName: '陈静', reason: expect.stringContaining('请留意时间') },
  ])
  // Now that 陈静 has decided, 周明 can no longer take the document back.
  expect((await ask('周明', 'PUT camunda/task/withdrawReview', documentKey(id))).code).toBe(500)
})

// The first way names the document by its id, the second the running approval, whose id has to be
// asked for first. Both end in the status '4', from which a document can be submitted again or
// deleted.
test('an applicant withdraws a document in both ways', async () => {
  const id = await submit()
  await ask('林晓', `PUT datamanager/license-borrow/withdraw/${id}`)
  expect([await status(id), (await toDo('周明')).total]).toEqual(['4', 0])

  await ask('林晓', 'POST datamanager/license-borrow/submit', { id })
  const flow = await ask('林晓', 'GET datamanager/gather/getFlowExecutionId', {
    flowType: 'licenseBorrowApplication',
    businessId: id,
  })
  await ask('林晓', 'PUT datamanager/homePage/documentWithdraw', { processExecutionId: flow.data })
  expect(await status(id)).toBe('4')
  expect((await ask('林晓', `DELETE datamanager/license-borrow/${id}`)).code).toBe(200)
})

test('the first approver of a memo chooses countersigners, and one of them is enough', async () => {
  await ask('林晓', 'POST datamanager/signature/submit', { title: '更换打印机' })
  const task = await taskOf('周明')
  const next = await ask('周明', 'GET camunda/task/checkNextNodeNeedAssign', { taskId: task })
  // The server says that the next approvers must be named, and refuses to pass the task without
  // them. The refusal leaves the task open, so the same id works below.
  expect([next.data, (await pass('周明', task)).code]).toEqual([true, 500])

  await pass('周明', task, `&nextAssignUsers=${encodeURIComponent('陈静,孙悦')}`)
  expect([(await toDo('陈静')).total, (await toDo('孙悦')).total]).toEqual([1, 1])
  await pass('孙悦', await taskOf('孙悦'))
  // Once 孙悦 has passed it, the task of 陈静 disappears and the memo moves on to 赵磊.
  expect([(await toDo('陈静')).total, (await toDo('赵磊')).total]).toEqual([0, 1])
})

test('decisions that aren’t allowed are refused and change nothing', async () => {
  const id = await submit()
  const task = await taskOf('周明')
  // All these requests start while the table is being built, and the loop only awaits their
  // answers. No row may therefore rely on the effect of another. The chosen name 赵 is only a part
  // of 赵磊, which isn't enough.
  const refused: [string, Promise<Answer>][] = [
    ['another person passes', pass('陈静', task)],
    ['an unknown person is chosen', pass('周明', task, `&nextAssignUsers=${encodeURIComponent('赵')}`)],
    ['a node ahead is named', reject('周明', task, '总经理')],
    ['edited in review', ask('林晓', 'POST datamanager/license-borrow/temporaryStorage', { id })],
    ['submitted in review', ask('林晓', 'POST datamanager/license-borrow/submit', { id })],
    ['deleted in review', ask('林晓', `DELETE datamanager/license-borrow/${id}`)],
    ['withdrawn by another', ask('陈静', `PUT datamanager/license-borrow/withdraw/${id}`)],
    [
      'somebody who hasn’t decided adds an opinion',
      ask('赵磊', 'PUT camunda/task/appendComment', documentKey(id)),
    ],
  ]
  for (const [move, answer] of refused) expect((await answer).code, move).toBe(500)
  // Still only the submission and the first waiting step: no refused move has left a trace.
  expect(await steps(id)).toEqual(['周明3', '林晓0'])

  // Two equal decisions at the same time: the first counts, and the second finds the task already
  // decided.
  const twice = await Promise.all([pass('周明', task), pass('周明', task)])
  expect(twice.map(answer => answer.code)).toEqual([200, 500])
  await pass('赵磊', await taskOf('赵磊'))
  // A document that has passed every node can be neither withdrawn nor deleted.
  expect((await ask('林晓', `PUT datamanager/license-borrow/withdraw/${id}`)).code).toBe(500)
  expect((await ask('林晓', `DELETE datamanager/license-borrow/${id}`)).code).toBe(500)
})

test('the total of the handled list counts one page, and that of a single task the whole to-do list', async () => {
  for (let n = 0; n < 8; n++) {
    await submit(`第${n + 1}次`)
    await pass('周明', await taskOf('周明'))
  }
  // With eight handled documents and six to a page, the totals are 6 and 2 rather than 8 twice.
  const totals = [1, 2].map(async pageNum => {
    const { data } = await ask('周明', 'GET elasticSearch/global/workflowList', { pageNum, pageSize: 6 })
    return (data as { total: number }).total
  })
  expect(await Promise.all(totals)).toEqual([6, 2])
  // The question names one document, yet the total is 8, as all eight wait for 赵磊.
  expect(await ask('赵磊', 'GET datamanager/homePage/getFlowData', documentKey(1))).toMatchObject({
    total: 8,
  })
})
