/*
 * Fills the performance tables with sample data for last year and this year, and takes some of the
 * records through approvals. addSheets must run first, because the later steps look up its sheets
 * and results by person and year. adjust appends changed rows to a sheet, and addSignedTargets
 * then plays the signing, submitting and passing at set moments in the past. Where no leaders are
 * given, nothing passes the flow after its start.
 */
import { readFileSync } from 'node:fs'
import dayjs from 'dayjs'
import { atTime, timeAgo } from '../../clock'
import { saveFile } from '../../files'
import { flowOf, openTaskOf, pass, startFlow } from '../../flows'
import { saveOpinion } from '../../opinions'
import { staff } from '../../people'
import { addFlow, personNamed, type Sample } from '../../sampleDocuments'
import { evaluations } from './evaluation'
import { results } from './routes'
import { deptSheetOf, deptSheets, sheetOf, sheets, type TargetRow } from './sheets'
import { capacitiesOf, departmentTargets, resultTexts, targetsOf } from './targets'

const year = dayjs().year()

/**
 * Ids count from 1, and sortValue goes 10, 20, 30. Only past years get a status and the person's
 * own score: positions 0 and 3 are finished early with 5, positions 1 and 2 as planned with 4.
 */
const rowsOf = (targets: (typeof targetsOf)[string], isPast: boolean): TargetRow[] =>
  targets.map(([pbcTarget, targetDescribe, assistantDept, completeTime], index) => ({
    id: index + 1,
    pbcFlag: 0,
    pbcTarget,
    targetDescribe,
    assistantDept,
    completeTime,
    sortValue: (index + 1) * 10,
    ...(isPast && {
      completeStatus: index % 3 ? '已按计划完成' : '提前完成，结果好于计划',
      selfEvaluate: index % 3 ? 4 : 5,
    }),
  }))

/** Adds targets and results for two years. The levels don't follow from scores: a meeting decides them. */
function addSheets(): void {
  for (const pbcYear of [year - 1, year]) {
    for (const [deptName, targets] of Object.entries(departmentTargets)) {
      const rows = targets.map(([pbcTarget, targetDescribe]) => ({ pbcTarget, targetDescribe }))
      deptSheets.add({ deptName, pbcYear, targets: rows })
    }
    staff().forEach((user, index) => {
      const post = user.postList[0]?.postName ?? ''
      // A post without targets gets neither a sheet nor a result, so lookups for such a person
      // find nothing.
      if (!targetsOf[post]) return
      const isPast = pbcYear < year
      const capacities = rowsOf(capacitiesOf(post), isPast)
      sheets.add({ userId: user.id, pbcYear, targets: rowsOf(targetsOf[post], isPast), capacities })
      // Steps of 5 through a list of 12 reach every place before they repeat, so neighbours differ
      // in place but the outcome is the same on each start. Position 1 gives (5 + 11) % 12 = 4 and
      // so level 3 for last year, and (5 + 8) % 12 = 1 and so level 4 for this year.
      const level = [3, 4, 3, 5, 3, 2, 4, 3, 3, 4, 1, 3][(index * 5 + (isPast ? 11 : 8)) % 12]!
      // Levels start at 1 and the texts at 0.
      const [selfAssessment, comment] = resultTexts[level - 1]!
      results.add({
        userId: user.id,
        pbcYear,
        level,
        selfLevel: Math.min(5, level + (index % 2)),
        selfAssessment,
        comment,
      })
    })
  }
}

type SampleTime = Sample['filed']
const minutesAfter = ([days, time]: SampleTime, minutes: number) =>
  dayjs(timeAgo(days, time)).add(minutes, 'minute').format('YYYY-MM-DD HH:mm:ss')

function signatureOf(name: string): string {
  // The path is relative to the working directory, so the server has to start from the project's
  // root. A person without a drawing makes this throw.
  const drawing = readFileSync(`server/areas/performance/signatures/${name}.png`)
  return saveFile(`${name}.png`, 'image/png', drawing).fileKey
}

/** Adds the approval of targets: their owner signs and submits them, then the leaders sign and pass them. */
function addSignedTargets(
  flowType: string,
  businessId: number,
  by: string,
  filed: SampleTime,
  leaders: string[] = [],
) {
  const sign = (signName: string, auditPointName: string, node: string) => {
    const fileKey = signatureOf(signName)
    saveOpinion({ businessId, flowType, auditPointName, signName, fileKey, plateFlag: 1, node })
  }
  // The owner signs before the flow starts, in the same order that the route for submitting
  // demands.
  atTime(minutesAfter(filed, 0), () => {
    sign(by, '个人承诺', '')
    startFlow(flowType, businessId, personNamed(by))
  })
  // The leaders follow 67 minutes apart: for targets filed at 14:30, the first signs at 15:37 and
  // the second at 16:44. They must be in the order of the flow's steps, and there can't be more of
  // them than steps, because each one needs an open task.
  leaders.forEach((leader, index) =>
    atTime(minutesAfter(filed, 67 * (index + 1)), () => {
      const task = openTaskOf(flowOf(flowType, businessId)!)!
      // The opinion is saved under the node of the open task, so it has to come before pass, which
      // completes that task.
      sign(leader, task.node, task.node)
      pass(task.id, personNamed(leader), '同意')
    }),
  )
}

/** Adds changes to a person's targets, and returns the sheet's id. */
function adjust(name: string, changes: (Partial<TargetRow> & Pick<TargetRow, 'pbcFlag'>)[]): number {
  const sheet = sheetOf(personNamed(name), year)!
  const rows = changes.map((change, index) => {
    // A change with a pid starts from the target that it refers to. One without starts from the
    // last target, and inherits whatever it doesn't set itself.
    const row = sheet.targets.find(({ id }) => id === change.pid) ?? sheet.targets.at(-1)!
    // The order of the spreads matters: the change overrides the copied row, and the id comes last
    // so that the copy can't keep the old one. A changed row keeps its place in the sorting, while
    // a new one lands 10 after the last. Ids from 100 stay clear of the first rows, which count
    // from 1.
    return { ...row, sortValue: row.sortValue + (change.pid ? 0 : 10), ...change, id: 100 + index }
  })
  // The first rows stay as they are, and the changes are added behind them.
  sheets.change(sheet.id, { targets: [...sheet.targets, ...rows] })
  return sheet.id
}

export function addSamplePerformance(): void {
  addSheets()
  const sheetIdOf = (name: string) => sheetOf(personNamed(name), year)!.id

  addSignedTargets('pbctargetReview', sheetIdOf('周明'), '周明', [70, '09:20'], ['赵磊'])
  addSignedTargets('pbctargetReview', sheetIdOf('孙悦'), '孙悦', [69, '10:05'], ['赵磊'])
  addSignedTargets('pbctargetReview', sheetIdOf('王伟'), '王伟', [68, '14:30'], ['郑华', '赵磊'])
  const moreSales = { pbcFlag: 2, pid: 1, targetDescribe: '区域全年销量三万五千吨' } as const
  // adjust runs while the arguments are worked out, so the changed rows are stored before this
  // approval starts.
  addSignedTargets('pbctargetAdjust', adjust('王伟', [moreSales]), '王伟', [30, '09:10'], ['郑华', '赵磊'])

  const changedSheetId = adjust('孙悦', [
    { pbcFlag: 2, pid: 1, targetDescribe: '月度结账由八个工作日缩短为三个工作日', completeTime: '9月30日前' },
    { pbcFlag: 1, pid: 3 },
    {
      pbcFlag: 3,
      pbcTarget: '上线电子发票',
      targetDescribe: '销售发票全部电子化，客户当日收到',
      assistantDept: '销售部',
      completeTime: '11月30日前',
    },
  ])
  addSignedTargets('pbctargetAdjust', changedSheetId, '孙悦', [2, '11:47'])
  addSignedTargets('pbctargetReview', sheetIdOf('郑华'), '郑华', [1, '17:02'])
  // A department's sheet uses the same flow type as a person's, so its id is enough here.
  addSignedTargets('pbctargetReview', deptSheetOf('综合管理部', year)!.id, '周明', [9, '15:40'])

  const result = results.find(
    ({ userId, pbcYear }) => userId === personNamed('林晓').id && pbcYear === year - 1,
  )!
  addFlow('examineSumup', result.id, '周明', [8, '16:12'], [])

  // The evaluator belongs to this department too, and is left out so as not to score themselves.
  const people = staff()
    .filter(({ deptName, nickName }) => deptName === '综合管理部' && nickName !== '周明')
    .slice(0, 3)
    .map(({ id }) => id)
  const evaluation = evaluations.add({ pbcYear: year, evaluator: '周明', people })
  addFlow('pbcTask', evaluation.id, '陈静', [9, '09:00'], [])
}
