import { now } from '../../clock'
import {
  connectFlow,
  flowOf,
  isAssigned,
  openTaskFor,
  removeFlow,
  reopen,
  startFlow,
  tasksOf,
  withdraw,
} from '../../flows'
import type { Approvers } from '../../approvers'
import { refuse, type Fields } from '../../http'
import { byNickName, type User } from '../../people'
import { comments } from '../../routes/comments'
import { withTypes } from '../../input'
import { table, type Row } from '../../store'

/** "3": a project with weekly reports. "2": a trial at a customer's plant, with daily reports. */
export type ReportType = '2' | '3'

/** The project or trial that people report on. */
export interface Report extends Row {
  reportType: ReportType
  programId?: number
  reportName: string
  /** The name of the person who approves weekly reports. */
  auditUser: string
  description: string
  status: string
  constructionUnits: Fields[]
  /** The ids of the people who may read it, joined by ",". */
  userIds: string
  /** The id of the person who added it. */
  founder: number
  createTime: string
}
/** The report of one week or one day. */
export interface ReportLine extends Row {
  reportId: number
  reportType: ReportType
  userId: number
  /** 0: draft, 1: in review, 2: approved, 3: rejected. Daily reports have no status. */
  status?: string
  auditUser: string
  createTime: string
  fields: Fields
}
/** Says that a person has read all that is new. */
interface Reading extends Row {
  reportId: number
  userId: number
}

export const reports = table<Report>('reports')
export const lines = table<ReportLine>('reportLines')
const readings = table<Reading>('reportReadings')

const flowType = 'weeklyReport'
const isWorking = (name: string) => byNickName(name)?.status === 0
export const projectManager: Approvers = (_, { auditUser }) =>
  isWorking(String(auditUser)) ? [String(auditUser)] : []

// --- Who may read and write

const mayRead = (user: User, { userIds, founder, auditUser }: Report) =>
  founder === user.id || auditUser === user.nickName || userIds.split(',').includes(String(user.id))
export const readable = (user: User, reportType?: string) =>
  reports
    .filter(report => (!reportType || report.reportType === reportType) && mayRead(user, report))
    .sort((a, b) => b.id - a.id)
export function reportFor(id: unknown, user: User): Report {
  const report = reports.get(id) ?? refuse('项目不存在')
  return mayRead(user, report) ? report : refuse('您无权查看该项目的报告')
}

const isTaskOf = (line: ReportLine, user: User) => {
  const flow = flowOf(flowType, line.id)
  return !!flow && tasksOf(flow).some(task => isAssigned(task, user.nickName))
}
/** Only its author can read a draft. */
const isVisible = ({ status, userId }: ReportLine, user: User) => status !== '0' || userId === user.id
export function lineFor(id: unknown, user: User): ReportLine {
  const line = lines.get(id) ?? refuse('报告不存在')
  if (!isVisible(line, user)) refuse('报告不存在')
  if (line.userId !== user.id && !isTaskOf(line, user)) reportFor(line.reportId, user)
  return line
}
export const linesOf = ({ id }: Report, user: User) =>
  lines.filter(line => line.reportId === id && isVisible(line, user))

function ownLine(id: unknown, user: User): ReportLine {
  const line = lineFor(id, user)
  if (line.userId !== user.id) refuse('只能修改本人的报告')
  if (line.status === '2') refuse('报告已审核通过，不能修改')
  return line
}

// --- Reading marks

export const isRead = (report: Report, user: User) =>
  !!readings.find(({ reportId, userId }) => reportId === report.id && userId === user.id)
export function markRead(report: Report, user: User): void {
  if (!isRead(report, user)) readings.add({ reportId: report.id, userId: user.id })
}
/** A new report makes the project unread for everybody except the report's author. */
function markNews(report: Report, author: User): void {
  for (const { id } of readings.filter(({ reportId }) => reportId === report.id)) readings.remove(id)
  markRead(report, author)
}

// --- Writing

const isFilled = (value: unknown) => !!String(value ?? '').trim()
const requiredFields: Record<ReportType, [key: string, sentence: string][]> = {
  3: [
    ['progressDescription', '请输入进度简述'],
    ['constructionManager', '请输入施工经理'],
  ],
  2: [
    ['progressDescription', '请输入今日试验工作'],
    ['mainWorkContent', '请输入今日试验结果'],
    ['programDynamics', '请输入明日试验安排'],
  ],
}
function check(reportType: ReportType, fields: Fields): void {
  const missing = requiredFields[reportType].find(([key]) => !isFilled(fields[key]))
  if (missing) refuse(missing[1])
  if (reportType === '3' && !(Number(fields.memberCount) > 0)) refuse('请输入正确的人员数量')
}

/** Reads the sent fields, without those that only the server may set. */
function fieldsIn(sent: Fields, former?: ReportLine): Fields {
  const { id: _, reportId: _1, reportType: _2, status: _3, auditUser: _4, createTime: _5, ...fields } = sent
  return withTypes({ ...former?.fields, ...fields }, { attachments: 'rows', constructionUnits: 'rows' })
}

/** Stores a new or changed report, as a draft or complete. A complete weekly report goes to its approver. */
export function writeLine(user: User, sent: Fields, isDraft: boolean): ReportLine {
  const former = sent.id ? ownLine(sent.id, user) : undefined
  if (!sent.reportId && !former) refuse('请选择项目')
  const report = reportFor(sent.reportId ?? former?.reportId, user)
  const { reportType, auditUser } = report
  const isWeekly = reportType === '3'
  const fields = fieldsIn(sent, former)
  if (!isDraft) check(reportType, fields)
  if (isWeekly && !isDraft && !isWorking(auditUser)) refuse('项目经理不存在或已停用，无法提交')

  const flow = former && flowOf(flowType, former.id)
  const isInReview = flow?.state === 'review'
  // A changed report stays with its approver, unless the project has got another one.
  const staysInReview = isInReview && !isDraft && former?.auditUser === auditUser
  if (isInReview && !staysInReview) withdraw(flow, user)
  else if (flow && isDraft) reopen(flowType, former!.id)

  const lineFields = { reportId: report.id, reportType, auditUser, fields }
  const line = former
    ? lines.change(former.id, lineFields)!
    : lines.add({ ...lineFields, userId: user.id, createTime: now() })
  if (isWeekly && isDraft) lines.change(line.id, { status: '0' })
  if (isWeekly && !isDraft && !staysInReview) startFlow(flowType, line.id, user)
  if (!isDraft) markNews(report, user)
  return line
}

/** Changes a report. Its author can do this, and the approver who has to decide on it. */
export function correctLine(user: User, sent: Fields): void {
  const line = lineFor(sent.id, user)
  if (!openTaskFor(flowOf(flowType, line.id), user)) return void writeLine(user, sent, line.status === '0')
  const fields = fieldsIn(sent, line)
  check(line.reportType, fields)
  lines.change(line.id, { fields })
}

function deleteLine({ id, reportType }: ReportLine): void {
  removeFlow(flowType, id)
  for (const comment of comments.filter(({ subject }) => subject === `${reportType}:${id}`)) {
    comments.remove(comment.id)
  }
  lines.remove(id)
}
export const removeLine = (id: unknown, user: User) => deleteLine(ownLine(id, user))

export function removeReport(id: unknown, user: User): void {
  const report = reportFor(id, user)
  if (report.founder !== user.id && report.auditUser !== user.nickName) refuse('只有创建人或负责人可以删除')
  lines.filter(line => line.reportId === report.id).forEach(deleteLine)
  readings.filter(({ reportId }) => reportId === report.id).forEach(({ id }) => readings.remove(id))
  reports.remove(report.id)
}

// --- Approval

const statusCodes = { draft: '0', review: '1', approved: '2', rejected: '3', withdrawn: '0' }
connectFlow(flowType, {
  fieldsOf(id) {
    const line = lines.get(id)
    return line && { ...line.fields, id: line.id, reportId: line.reportId, auditUser: line.auditUser }
  },
  titleOf: id => `${reports.get(lines.get(id)?.reportId)?.reportName ?? ''}周报`,
  setState: (id, state) => void lines.change(id, { status: statusCodes[state] }),
})
