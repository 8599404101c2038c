/*
 * Stores salespeople's visit reports and serves them to their authors and to those who lead the
 * authors. Reading goes through readable or visitFor, which apply the same permission rule, while
 * changing and deleting go through ownVisit, which also demands authorship. Opening a report
 * creates a reading record, the app later confirms it through visitorReadLog, and the
 * salesDailyCount counter falls accordingly. Follows are kept by company name and serve only as a
 * filter of the main list.
 */
import { now } from '../../clock'
import { counters } from '../../counters'
import { addressOf, filesOf, saveFile } from '../../files'
import { page, refuse, route, type Fields } from '../../http'
import { customers, isParty, unitChoices } from '../../ledger/tables'
import { users, type User } from '../../people'
import { comments } from '../../routes/comments'
import { textIn } from '../../input'
import { table, type Row } from '../../store'
import { areaOf, leads } from './team'

/** A salesperson's report about a visit to a customer. */
interface Visit extends Row {
  userId: number
  visitorName: string
  /**
   * Handled as text in the form YYYY-MM-DD: sorting, the month filter and the check against today
   * all rely on text order being date order.
   */
  visitTime: string
  subjectMatter: string
  visitingObjects: string
  objectsPosition: string
  eventDescription: string
  visitResults: string
  solution: string
  /**
   * The one text field of the form that may stay empty.
   */
  fileKeys: string
  createTime: string
}
/** Says that a report was shown to a person. The app then marks it as read. */
interface Reading extends Row {
  userId: number
  visitId: number
  isRead: boolean
}
/** A customer whose reports a person follows. */
interface Follow extends Row {
  userId: number
  companyName: string
}
export const visits = table<Visit>('visits')
export const readings = table<Reading>('readings')
const follows = table<Follow>('follows')

/**
 * The colon keeps pairs apart: user 1 with visit 23 gives "1:23", user 12 with visit 3 gives
 * "12:3".
 */
const readingsOf = readings.indexBy(({ userId, visitId }) => `${userId}:${visitId}`)
const readingOf = (user: User, { id }: Visit) => readingsOf(`${user.id}:${id}`)[0]

const authorOf = ({ userId }: Visit) => users.get(userId)
const isOwn = (visit: Visit, user: User) => visit.userId === user.id
/**
 * If the author's account is not found, nobody but the author can read the report, since
 * leadership is judged from that account.
 */
const mayRead = (user: User, visit: Visit) => {
  const author = authorOf(visit)
  return isOwn(visit, user) || (!!author && leads(user, author))
}
/**
 * A reading record alone is not enough, because it is created as unread when a report is first
 * opened. Authors count as having read their own reports.
 */
const isRead = (visit: Visit, user: User) => isOwn(visit, user) || !!readingOf(user, visit)?.isRead

/** The reports that a person may read, the latest visit first. */
const readable = (user: User) =>
  visits
    .filter(visit => mayRead(user, visit))
    .sort((a, b) => b.visitTime.localeCompare(a.visitTime) || b.id - a.id)

function visitFor(id: unknown, user: User): Visit {
  const visit = visits.get(id) ?? refuse('日报不存在')
  return mayRead(user, visit) ? visit : refuse('您无权查看该日报')
}
/**
 * Permission to read is checked first, so a leader gets as far as the second refusal and a
 * stranger gets the first.
 */
function ownVisit(id: unknown, user: User): Visit {
  const visit = visitFor(id, user)
  return isOwn(visit, user) ? visit : refuse('只能修改本人的日报')
}

// Goes through the same readable list as the routes, so the figure counts no report that the user
// could not open.
counters.salesDailyCount = user => readable(user).filter(visit => !isRead(visit, user)).length

const viewVisit = (visit: Visit, user: User) => ({
  ...visit,
  createBy: authorOf(visit)?.nickName,
  readFlag: isRead(visit, user) ? 1 : 0,
})

const path = 'datamanager/salesVisitor'

route('GET', `${path}/visitorList`, ({ user, query }) => {
  const { salesArea, userId, visitorName, visitTime, follow } = query
  // The inner userId belongs to the follow record and hides the one from the query. The set is
  // built once, before the filter asks it about each visit.
  const followedCompanies = new Set(
    follows.filter(({ userId }) => userId === user.id).map(({ companyName }) => companyName),
  )
  // An empty or absent filter lets all reports through; filters that are set must all match.
  const rows = readable(user).filter(
    visit =>
      (!salesArea || areaOf(authorOf(visit)) === salesArea) &&
      (!userId || String(visit.userId) === userId) &&
      (!visitorName || visit.visitorName === visitorName) &&
      (!visitTime || visit.visitTime === visitTime) &&
      (!follow || followedCompanies.has(visit.visitorName)),
  )
  return page(rows, query, visit => viewVisit(visit, user))
})

/** The reports of one day. The app goes through them one by one. */
route('GET', `${path}/getVisitorList`, ({ user, query }) => ({
  data: readable(user)
    .filter(({ visitTime }) => visitTime === query.visitorDate)
    .map(visit => ({ id: visit.id, name: `${authorOf(visit)?.nickName} · ${visit.visitorName}` })),
}))

route('GET', `${path}/allCustomerDropDown`, ({ user, query }) => {
  const names = readable(user)
    .filter(visit => !query.salesArea || areaOf(authorOf(visit)) === query.salesArea)
    .map(({ visitorName }) => visitorName)
  // A set keeps the first place of each name, so customers stand in the order of their latest
  // visit: A, B, A gives A, B.
  return { data: [...new Set(names)].map(visitorName => ({ visitorName })) }
})

route('GET', `${path}/getVroUserByName`, () => ({
  data: customers
    .filter(isParty)
    .map(party => ({ id: party.id, companyname: party.companyname, subUsers: unitChoices(party) })),
}))

// Without uId the user's own days are shown. A month such as "2025-03" matches by prefix, and a
// missing one matches all days.
route('GET', `${path}/getDayReportStatusByMonth`, ({ user, query }) => ({
  data: readable(user)
    .filter(({ userId }) => String(userId) === (query.uId || String(user.id)))
    .filter(({ visitTime }) => visitTime.startsWith(query.month ?? ''))
    .map(({ id, visitTime }) => ({ id, visit_time: visitTime })),
}))

/**
 * Unlike in visitorList, a missing parameter matches no report here, because the comparison is
 * made in any case.
 */
const serveList = (name: string, matches: (visit: Visit, query: Record<string, string>) => boolean) =>
  route('GET', `${path}/${name}`, ({ user, query }) => {
    const rows = readable(user).filter(visit => matches(visit, query))
    return page(rows, query, visit => viewVisit(visit, user))
  })
serveList('getDetailListByUserId', (visit, { userId }) => String(visit.userId) === userId)
serveList('getDetailListByName', (visit, { name }) => visit.visitorName === name)

// The digits pattern keeps this route from catching named paths such as visitorList.
route('GET', `${path}/:id{[0-9]+}`, ({ user, params }) => {
  const visit = visitFor(params.id, user)
  // This GET writes: the first opening adds a reading, later ones find it again. For another
  // person's report it starts as unread, and the app sends its id, given out as readFlagId, to
  // visitorReadLog.
  const reading =
    readingOf(user, visit) ?? readings.add({ userId: user.id, visitId: visit.id, isRead: isOwn(visit, user) })
  const like = comments.find(
    ({ subject, commentType, userId }) =>
      subject === `visit:${visit.id}` && commentType === 2 && userId === user.id,
  )
  return {
    data: {
      ...viewVisit(visit, user),
      readFlagId: reading.id,
      commentId: like?.id,
      files: filesOf(visit.fileKeys).map(({ id, fileKey, fileName }) => ({ id, fileKey, fileName })),
    },
  }
})

/**
 * The order matters: the first empty field decides which sentence the user sees.
 */
const requiredFields: [key: keyof Visit, sentence: string][] = [
  ['visitorName', '请选择客户名称'],
  ['visitTime', '请选择拜访时间'],
  ['subjectMatter', '请选事由类型'],
  ['visitingObjects', '请输入拜访对象'],
  ['objectsPosition', '请输入拜访对象职位'],
  ['eventDescription', '请输入事件描述'],
  ['visitResults', '请输入事件结果'],
  ['solution', '请输入解决方案'],
]
function fieldsIn(sent: Fields) {
  const text = (key: string) => textIn(sent[key])
  for (const [key, sentence] of requiredFields) if (!text(key)) refuse(sentence)
  // Compares days as text: on "2025-03-04" a visit on "2025-03-05" is refused and one on the same
  // day passes.
  if (text('visitTime') > now().slice(0, 10)) refuse('拜访时间不能晚于今天')
  // Only the listed keys are picked, so an id, userId or createTime in the request does not reach
  // the stored row.
  const fields = [...requiredFields.map(([key]) => key), 'fileKeys'].map(key => [key, text(key)])
  return Object.fromEntries(fields) as Omit<Visit, 'id' | 'userId' | 'createTime'>
}
route('POST', path, ({ user, body }) => ({
  data: visits.add({ ...fieldsIn(body), userId: user.id, createTime: now() }).id,
}))
// Arguments run from left to right, so ownership is checked before the fields are.
route('PUT', path, ({ user, body }) => void visits.change(ownVisit(body.id, user).id, fieldsIn(body)))
route('DELETE', `${path}/:id{[0-9]+}`, ({ user, params }) => void visits.remove(ownVisit(params.id, user).id))

/**
 * Quotes the cell and doubles the quotes inside, so commas and line breaks stay within it: a "b"
 * becomes "a ""b""". A missing value gives an empty cell.
 */
const cell = (text: unknown) => `"${String(text ?? '').replaceAll('"', '""')}"`
/** Makes a table file with all reports about a customer. */
route('POST', `${path}/export`, ({ user, body, context }) => {
  const rows = readable(user).filter(({ visitorName }) => visitorName === body.visitorName)
  // Without reports no file is saved. The file name below also needs a first row.
  if (!rows.length) return { data: '' }
  const lines = [
    ['拜访时间', '销售人员', '客户名称', '事由类型', '事件描述', '事件结果', '解决方案'],
    ...rows.map(visit => [
      visit.visitTime,
      authorOf(visit)?.nickName,
      visit.visitorName,
      visit.subjectMatter,
      visit.eventDescription,
      visit.visitResults,
      visit.solution,
    ]),
  ]
  // The byte order mark lets spreadsheet programs recognise UTF-8; without it Chinese text may
  // come out garbled.
  const text = `\uFEFF${lines.map(line => line.map(cell).join(',')).join('\r\n')}`
  const { fileKey } = saveFile(`${rows[0]!.visitorName}日报.csv`, 'text/csv', new TextEncoder().encode(text))
  return { data: addressOf({ context }, fileKey) }
})

// --- Marks for read reports and followed customers

route('PUT', 'datamanager/visitorReadLog', ({ user, body }) => {
  const reading = readings.get(body.id)
  // An unknown id gives undefined, which differs from user.id too, so it ends here. Ids are
  // compared as text because the app may send either numbers or strings.
  if (reading?.userId !== user.id || String(reading.visitId) !== String(body.visitorId)) return { data: 0 }
  readings.change(reading.id, { isRead: true })
  return { data: 1 }
})

const followOf = (user: User, companyName: unknown) =>
  follows.find(follow => follow.userId === user.id && follow.companyName === companyName)
route('GET', 'datamanager/visitorFollow/judgeFollow', ({ user, query }) => ({
  data: followOf(user, query.companyName) ? 1 : 0,
}))
route('POST', 'datamanager/visitorFollow', ({ user, body }) => {
  const companyName = String(body.companyName ?? '') || refuse('缺少客户名称')
  // Following twice keeps one record, which lets unfollow remove just one.
  if (!followOf(user, companyName)) follows.add({ userId: user.id, companyName })
})
route('DELETE', 'datamanager/visitorFollow/unfollow', ({ user, body, query }) => {
  // The name may come in the body or in the query; the body has precedence. Unfollowing a customer
  // who is not followed does nothing.
  const follow = followOf(user, body.companyName ?? query.companyName)
  if (follow) follows.remove(follow.id)
})
