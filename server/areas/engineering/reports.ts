import { now } from '../../clock'
import { programs } from '../../company'
import { counters } from '../../counters'
import { addressOf, saveUpload } from '../../files'
import { page, refuse, route, type Call, type Fields } from '../../http'
import { permissionsOf, users, type User } from '../../people'
import { rowsIn, textIn } from '../../sent'
import {
  correctLine,
  isRead,
  lineFor,
  linesOf,
  markRead,
  readable,
  removeLine,
  removeReport,
  reportFor,
  reports,
  writeLine,
  type Report,
  type ReportLine,
  type ReportType,
} from './reportRecords'

const path = 'datamanager/report'

const unread = (reportType: ReportType) => (user: User) =>
  readable(user, reportType).filter(report => !isRead(report, user)).length
counters.unreadEngineeringReports = unread('3')
counters.unreadTestReports = unread('2')

// --- What is reported on

const projects = programs.map(({ id, programName, managerName }) => ({
  programId: id,
  programName,
  programManagerName: managerName,
}))
route('GET', `${path}/programs`, ({ query }) => page(projects, query))

route('GET', `${path}/list`, ({ user, query }) => {
  const withMark = (report: Report) => ({ ...report, readFlag: isRead(report, user) ? '1' : '0' })
  return page(readable(user, query.reportType), query, withMark)
})
route('GET', `${path}/list/vo`, ({ user, query }) => ({
  data: readable(user, query.reportType).map(({ id, reportName }) => ({ id, reportName })),
}))
route('GET', `${path}/:id{[0-9]+}`, ({ user, params }) => ({ data: reportFor(params.id, user) }))

function allow(user: User, permission: 'add' | 'edit'): void {
  if (!permissionsOf(user).includes(`datamanager:report:${permission}`)) refuse('您没有该操作的权限')
}
/** An absent key keeps its value. */
function fieldsOf(sent: Fields, former?: Report): Omit<Report, 'id' | 'founder' | 'createTime'> {
  const reportType = former?.reportType ?? (textIn(sent.reportType) === '3' ? '3' : '2')
  const given = { status: '0', description: '', constructionUnits: [], userIds: '', ...former, ...sent }
  const project = projects.find(({ programId }) => String(programId) === textIn(given.programId))
  if (reportType === '3' && !project) refuse('请选择项目名称')
  const reportName = project?.programName ?? textIn(given.reportName)
  const auditUser = project?.programManagerName ?? textIn(given.auditUser)
  if (!reportName) refuse('请输入业主名称')
  if (!auditUser) refuse('请输入项目负责人')
  return {
    reportType,
    programId: project?.programId,
    reportName,
    auditUser,
    description: textIn(given.description),
    status: textIn(given.status) === '1' ? '1' : '0',
    constructionUnits: rowsIn(given.constructionUnits),
    userIds: textIn(given.userIds),
  }
}
route('POST', path, ({ user, body }) => {
  allow(user, 'add')
  const fields = fieldsOf(body)
  const userIds = fields.userIds || String(user.id)
  const report = reports.add({ ...fields, userIds, founder: user.id, createTime: now() })
  markRead(report, user)
  return { data: { id: report.id } }
})
route('PUT', path, ({ user, body }) => {
  allow(user, 'edit')
  const report = reportFor(body.id, user)
  const fields = fieldsOf(body, report)
  if (!fields.userIds) refuse('请选择至少一个人员')
  reports.change(report.id, fields)
})
route('DELETE', `${path}/:id{[0-9]+}`, ({ user, params }) => removeReport(params.id, user))

/** The id is that of the report, whatever its key is called. */
route('POST', `${path}/read`, ({ user, body }) => markRead(reportFor(body.reportDetailId, user), user))

// --- Its lines

const shown = (call: Call, { fields, ...line }: ReportLine) => ({
  ...fields,
  ...line,
  createBy: users.get(line.userId)?.nickName,
  attachments: (fields.attachments as Fields[]).map(each => ({
    ...each,
    attachmentUrl: addressOf(call, String(each.attachmentKey)),
  })),
})

route('GET', `${path}/detail/list/:id{[0-9]+}`, call => {
  const rows = linesOf(reportFor(call.params.id, call.user), call.user)
  return { rows: rows.map(line => shown(call, line)), total: rows.length }
})
route('GET', `${path}/detail/:id{[0-9]+}`, call => ({
  data: shown(call, lineFor(call.params.id, call.user)),
}))
route('POST', `${path}/detail`, ({ user, body }) => ({ data: { id: writeLine(user, body, false).id } }))
route('POST', `${path}/detail/temporaryStorage`, ({ user, body }) => ({
  data: { id: writeLine(user, body, true).id },
}))
route('PUT', `${path}/detail`, ({ user, body }) => correctLine(user, body))
route('DELETE', `${path}/detail/:id{[0-9]+}`, ({ user, params }) => removeLine(params.id, user))

route('POST', `${path}/detail/upload`, async call => {
  const sent = call.files('files')
  if (!sent.length) refuse('请选择图片')
  const data = (await Promise.all(sent.map(saveUpload))).map(({ fileKey, fileName }) => ({
    fileKey,
    fileName,
    originalName: fileName,
    url: addressOf(call, fileKey),
  }))
  return { data }
})
