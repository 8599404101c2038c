// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import type { Fields } from '../../http'
import '../../routes'
import { byNickName } from '../../people'
import { ask, openCompany } from '../../testCompany'
import { toDoOf } from '../../flowRecords'
import { reports } from './reportRecords'

const writer = '林晓'
const manager = '周明'
/**
 * A complete week that passes the checks. Tests spread their own fields over it, so each failing
 * case differs from a valid one in just the field it names.
 */
const week = {
  progressDescription: '基础完成',
  constructionManager: '钱建国',
  memberCount: 3,
  attachments: [{ attachmentName: '现场', attachmentKey: 'k' }],
}
let reportId: number
/**
 * Writes straight to the table and so skips the checks of the POST route. That lets a test store
 * an approver who doesn't exist. 陈静 is the one reader listed in userIds.
 */
const addReport = (fields: object = {}) =>
  reports.add({
    reportType: '3',
    reportName: '改造',
    auditUser: manager,
    description: '',
    status: '0',
    constructionUnits: [],
    userIds: `${byNickName('陈静')!.id}`,
    founder: byNickName(writer)!.id,
    createTime: '',
    ...fields,
  }).id

// The report is added after openCompany, which leaves fresh tables: the readers' test expects
// exactly one row, although earlier tests have added reports too.
beforeEach(() => {
  openCompany()
  reportId = addReport()
})

/**
 * Fields override both the current reportId and the week, so passing reportId as undefined removes
 * the project. The request suffix turns the sending into the saving of a draft.
 */
const send = (fields: object, request = '') =>
  ask<{ id: number }>(writer, `POST datamanager/report/detail${request}`, { reportId, ...week, ...fields })
const tasks = () => toDoOf(byNickName(manager)!)
const stored = async (id: number) => (await ask<Fields>(writer, `GET datamanager/report/detail/${id}`)).data

test('a weekly report has one task however often it is sent, and none as a draft or after its deletion', async () => {
  const { id } = (await send({}, '/temporaryStorage')).data
  expect(tasks()).toHaveLength(0)
  await send({ id })
  // Sending the same id again must update the line and keep its one task, not open a second.
  await send({ id, memberCount: 4 })
  expect(tasks()).toHaveLength(1)
  expect(await stored(id)).toMatchObject({ status: '1', memberCount: 4, auditUser: manager })
  // Saving a sent line as a draft withdraws its task and sets the status back to '0'.
  await send({ id }, '/temporaryStorage')
  expect(tasks()).toHaveLength(0)
  expect(await stored(id)).toMatchObject({ status: '0' })
  await send({ id })
  expect(tasks()).toHaveLength(1)
  await ask(writer, `DELETE datamanager/report/detail/${id}`)
  expect(tasks()).toHaveLength(0)
})

test('only the approver can change somebody else’s report', async () => {
  const { id } = (await send({})).data
  // 陈静 may read the report but isn't its approver, so the same body is refused for her and
  // accepted from the manager. The correction leaves the status at '1'.
  const correct = (person: string) =>
    ask(person, 'PUT datamanager/report/detail', { id, ...week, memberCount: 9 })
  expect((await correct('陈静')).code).toBe(500)
  expect((await correct(manager)).code).toBe(200)
  expect(await stored(id)).toMatchObject({ status: '1', memberCount: 9 })
})

// Each row holds a title, the fields to override, the request suffix and the expected message. A
// draft needs a project as well, and a progress text of blanks counts as empty.
test.each([
  ['no project', { reportId: undefined }, '', '请选择项目'],
  ['a draft without a project', { reportId: undefined }, '/temporaryStorage', '请选择项目'],
  ['nobody on site', { memberCount: 0 }, '', '请输入正确的人员数量'],
  ['blank progress', { progressDescription: ' ' }, '', '请输入进度简述'],
])('refuses %s', async (_, fields, request, msg) => {
  expect(await send(fields, request)).toMatchObject({ code: 500, msg })
})

test('a weekly report is refused if its approver doesn’t exist', async () => {
  expect((await send({ reportId: addReport({ auditUser: '无此人' }) })).code).toBe(500)
  expect((await send({ reportId: addReport({ auditUser: '' }) })).code).toBe(500)
})

// 孙悦 is neither founder, approver nor reader, so the list is empty for her. A draft must neither
// reset the read mark nor be open to a reader; sending a new line resets it for 陈静, while its
// author still sees the report as read.
test('readers see a project, and each new report makes it unread again', async () => {
  const seen = async (person: string) =>
    (await ask(person, 'GET datamanager/report/list', { reportType: '3' })).rows.map(row => row.readFlag)
  expect(await seen('孙悦')).toEqual([])
  expect(await seen('陈静')).toEqual(['0'])
  await ask('陈静', 'POST datamanager/report/read', { reportDetailId: reportId, reportType: 3 })
  expect(await seen('陈静')).toEqual(['1'])
  const { id } = (await send({}, '/temporaryStorage')).data
  expect(await seen('陈静')).toEqual(['1'])
  expect((await ask('陈静', `GET datamanager/report/detail/${id}`)).code).toBe(500)
  await send({})
  expect(await seen('陈静')).toEqual(['0'])
  expect(await seen(writer)).toEqual(['1'])
})
