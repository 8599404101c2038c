/*
 * Serves yearly targets and results, and links them to approvals. The registerFlowDocuments calls
 * supply a record's fields and title by its id, while the state stays with the flow. An owner
 * signs a sheet first, then pbcTargetStartProcess stores the chosen reviewer and starts the flow.
 * The search routes narrow people down by department, team and person, then look up their sheets
 * or results for the year. Importing evaluation also registers the routes for scores.
 */
import { flowOf, registerFlowDocuments, startFlow, type State } from '../../flows'
import { saveUpload } from '../../files'
import { page, refuse, route, type Fields } from '../../http'
import { opinionsOf } from '../../opinions'
import { byNickName, staff, users, type User } from '../../people'
import { table, type Row } from '../../store'
import './evaluation'
import { evaluations } from './evaluation'
import { identityOf, leaderOf, leaders, membersOf, teamNameOf } from './organisation'
import {
  deptSheetOf,
  deptSheets,
  deptViewOf,
  isAdjusted,
  sheetOf,
  sheets,
  viewOf,
  withChanges,
} from './sheets'

/** A person's result for a year. */
interface Result extends Row {
  userId: number
  pbcYear: number
  /** From 1 to 5, the best. */
  level: number
  /**
   * The level that people give themselves, on the same scale as level.
   */
  selfLevel: number
  selfAssessment: string
  comment: string
}
export const results = table<Result>('pbcResults')
/**
 * Ids are compared as text, because they can come from a query. The year is compared strictly, so
 * callers must turn it into a number first.
 */
const resultOf = (userId: unknown, year: number) =>
  results.find(result => String(result.userId) === String(userId) && result.pbcYear === year)

// --- Approvals of targets, results and evaluations

// These records store no state: it is read from the approval.
const setState = (_id: unknown, _state: State) => {}
/**
 * The id appears twice because readers use either name for it. Without a user the keys remain,
 * with undefined as their values.
 */
const personFields = (user: User | undefined): Fields => ({
  userId: user?.id,
  employeeId: user?.id,
  nickName: user?.nickName,
  companyName: user?.companyName,
  deptName: user?.deptName,
  postName: user?.postList[0]?.postName,
})

/**
 * Sheets of departments and of people go through the same flow types, so an id alone must tell
 * which kind it is. Departments are looked up first, which means that the two tables must not
 * share an id. pbcType is "2" for a department and "3" for a person.
 */
function readSheet(id: unknown): Fields | undefined {
  const dept = deptSheets.get(id)
  if (dept) {
    // A department has no single owner, so its first member in the staff list stands in as the
    // employee.
    const employeeId = staff().find(({ deptName }) => deptName === dept.deptName)?.id
    return { pbcType: '2', pbcYear: dept.pbcYear, employeeId }
  }
  const sheet = sheets.get(id)
  if (!sheet) return
  const { pbcYear, selfReviewer } = sheet
  return { pbcType: '3', pbcYear, selfReviewer, ...personFields(users.get(sheet.userId)) }
}
/**
 * The word goes at the end of a person's title and tells an adjustment from the first approval.
 * Titles of departments leave it out. An unknown id gives an empty title.
 */
function titleOfSheet(id: unknown, word: string): string {
  const dept = deptSheets.get(id)
  if (dept) return `${dept.deptName}${dept.pbcYear}年度经营管理目标`
  const sheet = sheets.get(id)
  return sheet ? `${users.get(sheet.userId)?.nickName}${sheet.pbcYear}年度绩效目标${word}` : ''
}
registerFlowDocuments('pbctargetReview', {
  fieldsOf: readSheet,
  titleOf: id => titleOfSheet(id, ''),
  setState,
})
registerFlowDocuments('pbctargetAdjust', {
  fieldsOf: readSheet,
  titleOf: id => titleOfSheet(id, '调整'),
  setState,
})
registerFlowDocuments('examineSumup', {
  fieldsOf: id =>
    results.get(id) && {
      pbcYear: results.get(id)!.pbcYear,
      ...personFields(users.get(results.get(id)!.userId)),
    },
  titleOf: id => `${users.get(results.get(id)?.userId)?.nickName}${results.get(id)?.pbcYear}年度绩效结果`,
  setState,
})
// evaluator has to be among the fields, because the flow type pbcTask takes its signer from there.
registerFlowDocuments('pbcTask', {
  fieldsOf(id) {
    const task = evaluations.get(id)
    return task && { id: task.id, pbcYear: task.pbcYear, evaluator: task.evaluator }
  },
  titleOf: id => `${evaluations.get(id)?.pbcYear}年度发展潜力评估`,
  setState,
})

// --- Targets

const yearsWithTargets = () => [...new Set(sheets.all().map(({ pbcYear }) => pbcYear))].sort((a, b) => b - a)

route('GET', 'datamanager/pbcSet/list', () => ({ rows: yearsWithTargets().map(pbcYear => ({ pbcYear })) }))

// A year without any person's sheet gets an empty object, so the picture appears only for years
// that have targets.
route('GET', 'datamanager/pbcTarget/getCompanyPbcTarget', ({ query }) => ({
  data: yearsWithTargets().includes(Number(query.pbcYear))
    ? { companyPbc: { targetDescribePic: { url: '/targets.svg' } } }
    : {},
}))

// Shows the department of the person in the query, or the caller's own if that id is missing or
// unknown.
route('GET', 'datamanager/pbcTarget/getDeptPbcTarget', call => {
  const { user, query } = call
  const { deptName } = users.get(query.userId) ?? user
  return { data: deptViewOf(call, deptSheetOf(deptName, query.pbcYear)) }
})

route('GET', 'datamanager/pbcTarget/getTeamPbcTarget', call => ({
  data: viewOf(call, sheetOf(leaderOf(call.user), call.query.pbcYear)),
}))

route('GET', 'datamanager/pbcTarget/getPerSonPbcTarget', call => {
  const { user, query } = call
  // Unlike the department's route, an unknown id doesn't fall back to the caller: the owner is
  // then undefined, and nobody else's sheet is shown in its place.
  const owner = query.userIdParam ? users.get(query.userIdParam) : user
  return { data: viewOf(call, sheetOf(owner, query.pbcYear), query.targetAdjust === '2') }
})

// The checks run before anything changes, so a refused request leaves the sheet and its reviewer
// as they were.
route('POST', 'datamanager/pbcTarget/pbcTargetStartProcess', ({ user, body }) => {
  const sheet = sheets.get(body.id) ?? refuse('绩效目标不存在')
  if (sheet.userId !== user.id) refuse('只能提交本人的绩效目标')
  const { flowDetails } = opinionsOf('pbctargetReview', sheet.id)
  // The signature must carry the caller's own nickname. After a rejection it is gone, so the owner
  // has to sign again before this passes.
  if (!flowDetails.some(({ signName }) => signName === user.nickName)) refuse('请您先签名')
  if (flowOf('pbctargetReview', sheet.id)?.state === 'approved') refuse('绩效目标已通过审批')
  // The reviewer can be sent as an id or as a nickname. If neither finds a person, undefined is
  // stored, which clears an earlier choice and leaves the usual leaders to sign.
  const reviewer = users.get(body.selfReviewer) ?? byNickName(String(body.selfReviewer ?? ''))
  // Must come before startFlow: readSheet passes the reviewer on from the sheet, and the approver
  // functions look for it in the fields.
  sheets.change(sheet.id, { selfReviewer: reviewer?.nickName })
  startFlow('pbctargetReview', sheet.id, user)
})

route('POST', 'system/user/updateSign', async ({ user, files }) => {
  const [image] = files('file')
  // A missing file is refused here too, since the optional chain then gives undefined.
  if (!image?.type.startsWith('image/')) refuse('请上传签名图片')
  users.change(user.id, { signFileKey: (await saveUpload(image)).fileKey })
})

// --- Search for other people's targets and results

/** Finds people by department, team and person. Without a filter it finds everybody. */
function findPeople({ deptNames, teamLeaders, userIds }: Record<string, string>): User[] {
  // An unknown or missing leader widens the search to the whole staff. Otherwise the leader comes
  // first, followed by the members. In spite of their plural names, deptNames and userIds are each
  // compared as one single value.
  const leader = users.get(teamLeaders)
  const people = leader ? [leader, ...membersOf(leader)] : staff()
  return people.filter(
    ({ id, deptName }) => (!deptNames || deptName === deptNames) && (!userIds || String(id) === userIds),
  )
}

route('GET', 'datamanager/pbcTarget/getPbcQueryDeptList', ({ query }) => ({
  data: deptSheets.filter(({ pbcYear }) => String(pbcYear) === query.pbcYear).map(({ deptName }) => deptName),
}))

// Teams are listed through their leaders, so a team whose leader has no sheet for the year is left
// out.
route('GET', 'datamanager/pbcTarget/getPbcQueryTeamList', ({ query }) => ({
  data: leaders()
    .filter(({ deptName }) => !query.deptNames || deptName === query.deptNames)
    .filter(leader => sheetOf(leader, query.pbcYear))
    .map(leader => ({
      teamLeaderId: leader.id,
      teamName: teamNameOf(leader),
      postName: leader.postList[0]?.postName,
    })),
}))

route('GET', 'datamanager/pbcTarget/getPbcQueryPersonList', ({ query }) => ({
  data: findPeople(query)
    .filter(user => sheetOf(user, query.pbcYear))
    .map(({ userId, nickName }) => ({ userId, nickName })),
}))

route('GET', 'datamanager/pbcTarget/getPbcQuery', call => {
  const { query } = call
  // Returns a list with one sheet, or an empty one if the person is unknown or has no sheet for
  // the year. The reply can then use it directly as a section.
  const sheetsOf = (user: User | undefined) => {
    const sheet = user && sheetOf(user, query.pbcYear)
    if (!sheet) return []
    const adjusted = isAdjusted(sheet)
    const [targetList, capacityList] = [sheet.targets, sheet.capacities].map(rows =>
      withChanges(rows, adjusted),
    )
    const isPass = adjusted ? 1 : 2
    // The view is spread first, so that the rows with the changes worked in replace fields of the
    // same name.
    return [{ ...viewOf(call, sheet), isPass, targetList, capacityList, nickName: user.nickName }]
  }
  const leader = users.get(query.teamLeaders)
  const dept = deptViewOf(call, deptSheetOf(query.deptNames, query.pbcYear))
  // The leader is certain inside map: without one, sheetsOf returns an empty list and the function
  // never runs.
  return {
    data: {
      dept: dept ? [{ ...dept, targetList: dept.deptPbc }] : [],
      team: sheetsOf(leader).map(team => ({ ...team, teamName: teamNameOf(leader!) })),
      person: sheetsOf(users.get(query.userIds)),
    },
  }
})

// People without a result for the year drop out, and so do those whose current level differs from
// pbcLevel. The level of the year before doesn't filter: it stays undefined where there was no
// result. Pages are cut last, so they count the matching rows.
route('GET', 'datamanager/result/listForExport', ({ query }) => {
  const year = Number(query.pbcYear)
  const rows = findPeople(query).flatMap(user => {
    const result = resultOf(user.id, year)
    if (!result || (query.pbcLevel && String(result.level) !== query.pbcLevel)) return []
    const { nickName: employeeName, deptName, postName } = personFields(user)
    const prePbcLevel = resultOf(user.id, year - 1)?.level
    return [
      {
        employeeId: user.id,
        employeeName,
        deptName,
        postName,
        currPbcLevel: result.level,
        prePbcLevel,
        currPbcYear: year,
      },
    ]
  })
  return page(rows, query)
})

route('GET', 'datamanager/pbcTarget/getPerSonEvaluate', ({ query }) => {
  const result = resultOf(query.userIdParam, Number(query.pbcYear))
  const user = users.get(query.userIdParam)
  if (!result || !user) return {}
  const { level, selfLevel: selfPbcLevel, selfAssessment, comment: deptComment } = result
  // Members of a team have a score from their leader and one from the department. One level is
  // stored, so it fills both: level 4 gives 4 and 4. For others only the department's score is
  // sent.
  const score = identityOf(user) === 2 ? { teamLeaderScore: level, deptScore: level } : { deptScore: level }
  return { data: { ...personFields(user), selfPbcLevel, selfAssessment, deptComment, ...score } }
})
