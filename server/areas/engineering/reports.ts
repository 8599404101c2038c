/*
 * Answers the requests for engineering reports: projects (type '3') and trials (type '2'),
 * together with their weekly and daily lines. The routes read and check the input, then pass the
 * user along to reportRecords, which looks up, stores and removes reports and lines. Importing the
 * module has effects: it registers the routes and sets two unread counters. Read marks belong to a
 * user and a report, so lists and counters work them out for whoever asks.
 */
import { now } from '../../clock'
import { programs } from '../../company'
import { counters } from '../../counters'
import { addressOf, saveUpload } from '../../files'
import { page, refuse, route, type Call, type Fields } from '../../http'
import { permissionsOf, users, type User } from '../../people'
import { rowsIn, textIn } from '../../input'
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

/**
 * Takes the type first and returns a function of the user, which is the form the counters need,
 * since the number differs for each person.
 */
const countUnread = (reportType: ReportType) => (user: User) =>
  readable(user, reportType).filter(report => !isRead(report, user)).length
counters.unreadEngineeringReports = countUnread('3')
counters.unreadTestReports = countUnread('2')

// --- Projects and trials

const projects = programs.map(({ id, programName, managerName }) => ({
  programId: id,
  programName,
  programManagerName: managerName,
}))
route('GET', `${path}/programs`, ({ query }) => page(projects, query))

// The flag is added to a copy of the report while answering and isn't stored, so one report can be
// '1' for its founder and '0' for a reader.
route('GET', `${path}/list`, ({ user, query }) => {
  const withMark = (report: Report) => ({ ...report, readFlag: isRead(report, user) ? '1' : '0' })
  return page(readable(user, query.reportType), query, withMark)
})
route('GET', `${path}/list/vo`, ({ user, query }) => ({
  data: readable(user, query.reportType).map(({ id, reportName }) => ({ id, reportName })),
}))
// The digits in the pattern keep paths such as /list and /programs from being taken for an id.
route('GET', `${path}/:id{[0-9]+}`, ({ user, params }) => ({ data: reportFor(params.id, user) }))

function mustBeAllowed(user: User, permission: 'add' | 'edit'): void {
  if (!permissionsOf(user).includes(`datamanager:report:${permission}`)) refuse('您没有该操作的权限')
}
/** Reads the sent fields. Those that are missing keep their former values. */
function fieldsIn(sent: Fields, former?: Report): Omit<Report, 'id' | 'founder' | 'createTime'> {
  // The type is fixed at creation: an update keeps the former one whatever is sent. For a new
  // report, anything but '3' becomes '2'.
  const reportType = former?.reportType ?? (textIn(sent.reportType) === '3' ? '3' : '2')
  // Later spreads win: defaults, then the former values, then the sent ones. An update that sends
  // just a description therefore keeps its former programId and userIds.
  const fields = { status: '0', description: '', constructionUnits: [], userIds: '', ...former, ...sent }
  // Ids are compared as text, so 301 and '301' find the same project. A project that is found
  // supplies both name and manager, which override any sent texts.
  const project = projects.find(({ programId }) => String(programId) === textIn(fields.programId))
  if (reportType === '3' && !project) refuse('请选择项目名称')
  const reportName = project?.programName ?? textIn(fields.reportName)
  const auditUser = project?.programManagerName ?? textIn(fields.auditUser)
  if (!reportName) refuse('请输入业主名称')
  if (!auditUser) refuse('请输入项目负责人')
  // Lists the fields by name, so an id, founder or createTime in the body or in the former report
  // doesn't pass through.
  return {
    reportType,
    programId: project?.programId,
    reportName,
    auditUser,
    description: textIn(fields.description),
    status: textIn(fields.status) === '1' ? '1' : '0',
    constructionUnits: rowsIn(fields.constructionUnits),
    userIds: textIn(fields.userIds),
  }
}
route('POST', path, ({ user, body }) => {
  mustBeAllowed(user, 'add')
  const fields = fieldsIn(body)
  // A new report without readers gets its creator as the one reader. An update with an empty list
  // is refused instead.
  const userIds = fields.userIds || String(user.id)
  const report = reports.add({ ...fields, userIds, founder: user.id, createTime: now() })
  markRead(report, user)
  return { data: { id: report.id } }
})
route('PUT', path, ({ user, body }) => {
  mustBeAllowed(user, 'edit')
  // Must come before fieldsIn, which needs the stored report for the values that weren't sent.
  const report = reportFor(body.id, user)
  const fields = fieldsIn(body, report)
  if (!fields.userIds) refuse('请选择至少一个人员')
  reports.change(report.id, fields)
})
route('DELETE', `${path}/:id{[0-9]+}`, ({ user, params }) => removeReport(params.id, user))

/** The app sends the report's id as `reportDetailId`. */
route('POST', `${path}/read`, ({ user, body }) => markRead(reportFor(body.reportDetailId, user), user))

// --- Weekly and daily reports

const viewLine = (call: Call, { fields, ...line }: ReportLine) => ({
  ...fields,
  ...line,
  createBy: users.get(line.userId)?.nickName,
  attachments: (fields.attachments as Fields[]).map(attachment => ({
    ...attachment,
    attachmentUrl: addressOf(call, String(attachment.attachmentKey)),
  })),
})

route('GET', `${path}/detail/list/:id{[0-9]+}`, call => {
  const rows = linesOf(reportFor(call.params.id, call.user), call.user)
  return { rows: rows.map(line => viewLine(call, line)), total: rows.length }
})
route('GET', `${path}/detail/:id{[0-9]+}`, call => ({
  data: viewLine(call, lineFor(call.params.id, call.user)),
}))
route('POST', `${path}/detail`, ({ user, body }) => ({ data: { id: writeLine(user, body, false).id } }))
// Same writing as above, but true keeps the line as a draft. Its id goes back to the app, which
// can later send that same line.
route('POST', `${path}/detail/temporaryStorage`, ({ user, body }) => ({
  data: { id: writeLine(user, body, true).id },
}))
route('PUT', `${path}/detail`, ({ user, body }) => correctLine(user, body))
route('DELETE', `${path}/detail/:id{[0-9]+}`, ({ user, params }) => removeLine(params.id, user))

// Promise.all keeps the order of the uploads, so the answers match the files one to one. If one
// file fails to save, the whole request fails.
route('POST', `${path}/detail/upload`, async call => {
  const uploads = call.files('files')
  if (!uploads.length) refuse('请选择图片')
  const data = (await Promise.all(uploads.map(saveUpload))).map(({ fileKey, fileName }) => ({
    fileKey,
    fileName,
    originalName: fileName,
    url: addressOf(call, fileKey),
  }))
  return { data }
})
