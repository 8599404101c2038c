// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import '../../routes'
import { addPerson } from '../../people'
import { ask, openCompany } from '../../testCompany'

interface Task {
  id: number
  flowType: string
}
/**
 * Builds the body of the applicant's form. A distributeStatus of 1 files it for approval where 0
 * would save a draft, and recommendSupplierIds is empty, as the form has no suppliers.
 */
const submit = (id?: number) => ({
  apply: {
    id,
    programId: 301,
    deptId: 102,
    productCategoryId: '417',
    applyContent: '脱酸剂',
    applyCategoryId: 12,
    planMoney: 9000,
    recommendSupplierIds: '',
    distributeStatus: 1,
  },
  files: [],
  details: [{ productName: '消石灰', amount: 10, unit: '吨' }],
  processType: 'apply',
})
/**
 * The list is served in reverse order, so the first row is the latest requisition.
 */
const row = async (person = '林晓') => (await ask(person, 'GET datamanager/execution/applyListNew')).rows[0]!

async function pass(person: string, flowType: string) {
  const { rows } = await ask(person, 'GET datamanager/homePage/needToDealtWith')
  // A person can have tasks of several flows open at once, so the task is picked by flow type.
  const task = (rows as unknown as Task[]).find(entry => entry.flowType === flowType)
  expect(task, `${person}: ${flowType}`).toBeDefined()
  expect(
    await ask(person, `PUT camunda/task/documentReview?type=1&taskId=${task!.id}&reason=同意`),
  ).toMatchObject({
    code: 200,
  })
}

beforeEach(() => {
  openCompany()
  // purchaserFor looks for this post first and would otherwise fall back to the applicant.
  addPerson({
    nickName: '钱雅琴',
    post: '采购专员',
    department: '采购部',
    phonenumber: '',
    letter: '',
    work: ['purchasing'],
  })
})

test('a changed requisition starts approval and tender again, and keeps the recommended suppliers', async () => {
  const { data: id } = await ask<number>('林晓', 'POST datamanager/apply', submit())
  const change = { id, planMoney: 8000, recommendSupplierIds: '603', applyRemark: '' }
  // The applicant has no open task in the flow and is refused, while the first approver has one.
  expect((await ask('林晓', 'POST datamanager/apply/updateApply', change)).code).not.toBe(200)
  expect((await ask('周明', 'POST datamanager/apply/updateApply', change)).code).toBe(200)
  for (const person of ['周明', '赵磊', '孙悦']) await pass(person, 'apply')
  // The last approval files the plan at once, so the status is already '4', plan in review, and
  // not '2'.
  expect(await row()).toMatchObject({ status: '4', planMoney: 8000 })

  // Filing again removes the plan together with its flow, and the new approval waits for its first
  // approver. That leaves this later approver without a task.
  await ask('林晓', 'PUT datamanager/apply', submit(id))
  expect(await row()).toMatchObject({ status: '1', planMoney: 9000 })
  const { rows } = await ask('赵磊', 'GET datamanager/homePage/needToDealtWith')
  expect(rows).toEqual([])
  const { data } = await ask('林晓', `GET datamanager/apply/${id}`)
  // The form sent an empty supplier field, which fieldsIn leaves out, so 603 survives.
  expect(data.recommendSuppliers).toMatchObject([{ supplierId: 603 }])

  // An approver's change is written as it comes, so here the empty text does clear the suppliers.
  await ask('周明', 'POST datamanager/apply/updateApply', { ...change, recommendSupplierIds: '' })
  expect((await ask('林晓', `GET datamanager/apply/${id}`)).data.recommendSuppliers).toEqual([])
})

test('people of the project answer the suppliers, and then the tender is decided', async () => {
  await ask('林晓', 'POST datamanager/apply', submit())
  for (const person of ['周明', '赵磊', '孙悦']) await pass(person, 'apply')
  await pass('赵磊', 'execution')
  const { applyNo, status } = await row()
  expect(status).toBe('8')
  const { rows } = await ask('林晓', 'GET datamanager/qa/list', { applyNo })
  const answer = { applyNo, id: rows[0]!.id, supplierIds: [rows[0]!.supplierId], answer: '可以' }
  expect((await ask('陈静', 'POST datamanager/qa', answer)).code).not.toBe(200)
  expect((await ask('林晓', 'POST datamanager/qa', answer)).code).toBe(200)
  // Answering the only open question files the award, which moves the stage from 8 to 13.
  expect((await row()).status).toBe('13')
  await pass('赵磊', 'inviteResult')
  expect((await row()).status).toBe('16')
  // Stage 16 is past the limit of 14, so the requisition can no longer be changed.
  expect((await ask('林晓', 'PUT datamanager/apply', submit(Number((await row()).applyId)))).code).not.toBe(
    200,
  )
})
