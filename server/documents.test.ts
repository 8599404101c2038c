// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import type { Fields } from './http'
import './routes/approvals'
import './routes/documents'
import { ask, openCompany } from './testCompany'

beforeEach(openCompany)

const data = async (request: string, sent?: Fields) => (await ask('林晓', request, sent)).data
/** Decides on the first task of a person: 'pass', or another request with its fields. */
const decide = async (person: string, request: string, fields: Fields = {}) => {
  // Takes the first open task, so a test must leave the person with the intended task on top.
  // Without a task this throws.
  const taskId = (await ask(person, 'GET datamanager/homePage/needToDealtWith')).rows[0]!.id
  // A pass carries its data in the address, while other decisions rely on the body.
  const pass = `PUT camunda/task/documentReview?taskId=${taskId}&type=1`
  return ask(person, request === 'pass' ? pass : request, { taskId, ...fields })
}
/**
 * Sends the document back to its start, from where the applicant can submit it again.
 */
const reject = {
  type: 2,
  reason: '请补充说明',
  rejectType: 'TO_NODE',
  targetNodeId: 'start',
}

// The requests that store a draft, submit it, withdraw it, submit a new document, and delete the first one.
test.each([
  [
    'leave/application',
    'PUT temporaryStorage/submit',
    'PUT temporaryStorage/resubmit',
    'PUT cancel/{id}',
    'POST',
    'PUT delete/{id}',
  ],
  ['overtime/application', 'POST save', 'PUT submit', 'PUT cancel/{id}', 'PUT submit', 'DELETE {id}'],
  [
    'official-travel',
    'POST temporaryStorage',
    'POST temporaryStorage/commit',
    'PUT withdraw/{id}',
    'POST',
    'DELETE {id}',
  ],
  [
    'confidential',
    'POST temporaryStorage',
    'POST commitAfterTemporaryStorage',
    'POST withdraw/{id}',
    'POST add',
    'DELETE {id}',
  ],
  [
    'train',
    'POST temporaryStorage',
    'POST temporaryStorage/commit',
    'POST withdraw/{id}',
    'POST add',
    'DELETE {id}',
  ],
  ['resign', 'POST temporaryStorage', 'POST submit', 'PUT withdraw/{id}', 'POST submit', 'DELETE {id}'],
])('%s has its own requests', async (path, draft, resubmit, withdraw, submit, remove) => {
  // Fills in the id and puts the kind's path between the method and the rest: "PUT cancel/{id}"
  // with id 5 ends in "/cancel/5", and a bare "POST" goes to the path itself.
  const line = (request: string, id: unknown) => {
    const [method, end] = request.replace('{id}', String(id)).split(' ')
    return `${method} datamanager/${path}${end ? `/${end}` : ''}`
  }
  // Asks the server anew each time, so the test sees the stored state: 0 is a draft, 1 is in
  // review and 4 is withdrawn.
  const status = async (id: unknown) => (await data(`GET datamanager/${path}/${id}`)).status

  const { data: id } = await ask('林晓', line(draft, ''), { reason: '回乡探亲' })
  expect(await status(id)).toBe('0')
  // The draft is submitted under its own id, with a changed reason.
  await ask('林晓', line(resubmit, id), { id, reason: '回乡探亲三天' })
  expect(await status(id)).toBe('1')
  await ask('林晓', line(withdraw, id))
  expect(await status(id)).toBe('4')
  // Deleting works here because the document was withdrawn first; while in review it would be
  // refused.
  expect((await ask('林晓', line(remove, id))).code).toBe(200)
  // Without an id the same kind of request creates a new document and submits it at once.
  const { data: secondId } = await ask('林晓', line(submit, ''), { reason: '看病' })
  expect(await status(secondId)).toBe('1')
})

test('for equipment use, 2 is rejected and 3 is approved', async () => {
  const { data: id } = await ask('林晓', 'POST datamanager/equipment-use/submit', { reason: '外出检测' })
  await decide('周明', 'PUT camunda/task/rejectWithOptions', reject)
  expect((await data(`GET datamanager/equipment-use/${id}`)).status).toBe('2')
  // Only the id is sent: saving merges it with the stored fields, so the reason is kept. A
  // rejected document may be submitted again.
  await ask('林晓', 'POST datamanager/equipment-use/submit', { id })
  await decide('周明', 'pass')
  // Approval takes two steps, and the state becomes 3 only after the second person has passed it.
  await decide('赵磊', 'pass')
  expect((await data(`GET datamanager/equipment-use/${id}`)).status).toBe('3')
  expect((await ask('林晓', 'GET datamanager/equipment-use/list', { status: '3' })).total).toBe(1)
})

test('each kind has its own form of lists', async () => {
  await ask('林晓', 'POST datamanager/handover/add', { receiver: '赵磊磊' })
  // The key is spelled "staus" for this kind, in the query as well as in the reply, and the usual
  // "status" must be absent.
  const { rows } = await ask('林晓', 'GET datamanager/handover/list', { staus: '1' })
  expect(rows).toMatchObject([{ staus: '1', employeeName: '林晓', auditUser: '周明' }])
  expect(rows[0]).not.toHaveProperty('status')

  await ask('林晓', 'POST datamanager/license-borrow/submit', { reason: '投标' })
  // The reason matches by a part of its text. This kind puts the total inside data, where the
  // handover list has rows at the top.
  expect(await data('GET datamanager/license-borrow/list', { reason: '标' })).toMatchObject({ total: 1 })

  await ask('林晓', 'PUT datamanager/overtime/application/submit', { signId: 101, deptId: 111 })
  // An empty status does not filter. The names were not sent; the server derives them from the ids
  // 101 and 111.
  expect(await data('GET datamanager/overtime/application/getRecordsByStatus', { status: '' })).toMatchObject(
    [{ signName: expect.stringContaining('公司'), deptName: '综合管理部' }],
  )
  // 周明 is the approver of the handover, but the list holds only a person's own documents.
  expect((await ask('周明', 'GET datamanager/handover/list')).total).toBe(0)
})

test('both kinds of loans have the same requests and different approvals', async () => {
  // For loans auditStatus decides what saving does: 0 keeps a draft, 1 submits it.
  const loan = { loanType: 2, purpose: '设备检修', loanMoney: '8000', auditStatus: 0 }
  const { data: id } = await ask('林晓', 'POST datamanager/loan', loan)
  expect(await data(`GET datamanager/loan/${id}`)).toMatchObject({ auditStatus: 0, statusStr: '暂存' })
  await ask('林晓', 'PUT datamanager/loan', { ...loan, id, auditStatus: 1 })
  const [task] = (await ask('周明', 'GET datamanager/homePage/needToDealtWith')).rows
  // Loan type 2 leads to a flow type of its own, and the task shows fields made for the approver.
  expect(task).toMatchObject({ flowType: 'factoryLoan', variables: { loanBy: '林晓', loanMoney: '8000' } })
  expect((await ask('林晓', 'GET datamanager/loan/list', { loanType: 1 })).total).toBe(0)
})

test('an approver’s text stands in a field of the document', async () => {
  const { data: businessId } = await ask('林晓', 'POST datamanager/resign/submit', { subject: '个人发展' })
  // The remark is JSON text. Its parts come back as separate fields of the document, with opinion
  // turned into deptOpinion, and the signature is listed in flowDetails.
  await ask('周明', 'POST datamanager/signdetail', {
    businessId,
    flowType: 'resignApplication',
    auditPointName: '部门',
    auditRemark: '{"lastWorkingDate":"2025-04-30","handoverPerson":"赵磊磊","opinion":"同意"}',
  })
  expect(await data(`GET datamanager/resign/${businessId}`)).toMatchObject({
    lastWorkingDate: '2025-04-30',
    deptOpinion: '同意',
    flowDetails: [{ signName: '周明' }],
  })
})
