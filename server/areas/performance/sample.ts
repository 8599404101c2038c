import { readFileSync } from 'node:fs'
import dayjs from 'dayjs'
import { atTime } from '../../clock'
import { saveFile } from '../../files'
import { flowOf, openTaskOf, pass, startFlow } from '../../flows'
import { saveOpinion } from '../../opinions'
import { staff } from '../../people'
import { addSampleFlow, timeAgo, personNamed, type Sample } from '../../samples'
import { evaluations } from './evaluation'
import { results } from './routes'
import { deptSheetOf, deptSheets, sheetOf, sheets, type TargetRow } from './sheets'
import { capacitiesOf, departmentTargets, targetsOf, words } from './targets'

const year = dayjs().year()

const rowsOf = (targets: (typeof targetsOf)[string], past: boolean): TargetRow[] =>
  targets.map(([pbcTarget, targetDescribe, assistantDept, completeTime], place) => ({
    id: place + 1,
    pbcFlag: 0,
    pbcTarget,
    targetDescribe,
    assistantDept,
    completeTime,
    sortValue: (place + 1) * 10,
    ...(past && {
      completeStatus: place % 3 ? '已按计划完成' : '提前完成，结果好于计划',
      selfEvaluate: place % 3 ? 4 : 5,
    }),
  }))

/** Everyone has targets; levels come from the leaders' meeting, so scores don't tell them. */
function addSheets(): void {
  for (const pbcYear of [year - 1, year]) {
    for (const [deptName, targets] of Object.entries(departmentTargets)) {
      const rows = targets.map(([pbcTarget, targetDescribe]) => ({ pbcTarget, targetDescribe }))
      deptSheets.add({ deptName, pbcYear, targets: rows })
    }
    staff().forEach((user, place) => {
      const post = user.postList[0]?.postName ?? ''
      if (!targetsOf[post]) return
      const isPast = pbcYear < year
      const capacities = rowsOf(capacitiesOf(post), isPast)
      sheets.add({ userId: user.id, pbcYear, targets: rowsOf(targetsOf[post], isPast), capacities })
      const level = [3, 4, 3, 5, 3, 2, 4, 3, 3, 4, 1, 3][(place * 5 + (isPast ? 11 : 8)) % 12]!
      const [selfAssessment, comment] = words[level - 1]!
      results.add({
        userId: user.id,
        pbcYear,
        level,
        selfLevel: Math.min(5, level + (place % 2)),
        selfAssessment,
        comment,
      })
    })
  }
}

type Filed = Sample['filed']
const minutesAfter = ([days, time]: Filed, minutes: number) =>
  dayjs(timeAgo(days, time)).add(minutes, 'minute').format('YYYY-MM-DD HH:mm:ss')

function signatureOf(name: string): string {
  const drawing = readFileSync(`server/areas/performance/signatures/${name}.png`)
  return saveFile(`${name}.png`, 'image/png', drawing).fileKey
}

/** Signed and filed by one, then signed and passed by the leaders who are named. */
function addSignedTargets(
  flowType: string,
  businessId: number,
  by: string,
  filed: Filed,
  leaders: string[] = [],
) {
  const sign = (signName: string, auditPointName: string, node: string) => {
    const fileKey = signatureOf(signName)
    saveOpinion({ businessId, flowType, auditPointName, signName, fileKey, plateFlag: 1, node })
  }
  atTime(minutesAfter(filed, 0), () => {
    sign(by, '个人承诺', '')
    startFlow(flowType, businessId, personNamed(by))
  })
  leaders.forEach((leader, turn) =>
    atTime(minutesAfter(filed, 67 * (turn + 1)), () => {
      const task = openTaskOf(flowOf(flowType, businessId)!)!
      sign(leader, task.node, task.node)
      pass(task.id, personNamed(leader), '同意')
    }),
  )
}

/** Changes to the targets of a person's sheet: removed, with new values, or new. */
function adjust(who: string, changes: (Partial<TargetRow> & Pick<TargetRow, 'pbcFlag'>)[]): number {
  const sheet = sheetOf(personNamed(who), year)!
  const rows = changes.map((change, place) => {
    const row = sheet.targets.find(({ id }) => id === change.pid) ?? sheet.targets.at(-1)!
    return { ...row, sortValue: row.sortValue + (change.pid ? 0 : 10), ...change, id: 100 + place }
  })
  sheets.change(sheet.id, { targets: [...sheet.targets, ...rows] })
  return sheet.id
}

export function addSamplePerformance(): void {
  addSheets()
  const idOf = (who: string) => sheetOf(personNamed(who), year)!.id

  addSignedTargets('pbctargetReview', idOf('周明'), '周明', [70, '09:20'], ['赵磊'])
  addSignedTargets('pbctargetReview', idOf('孙悦'), '孙悦', [69, '10:05'], ['赵磊'])
  addSignedTargets('pbctargetReview', idOf('王伟'), '王伟', [68, '14:30'], ['郑华', '赵磊'])
  const moreSales = { pbcFlag: 2, pid: 1, targetDescribe: '区域全年销量三万五千吨' } as const
  addSignedTargets('pbctargetAdjust', adjust('王伟', [moreSales]), '王伟', [30, '09:10'], ['郑华', '赵磊'])

  const changes = adjust('孙悦', [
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
  addSignedTargets('pbctargetAdjust', changes, '孙悦', [2, '11:47'])
  addSignedTargets('pbctargetReview', idOf('郑华'), '郑华', [1, '17:02'])
  addSignedTargets('pbctargetReview', deptSheetOf('综合管理部', year)!.id, '周明', [9, '15:40'])

  const judged = results.find(
    ({ userId, pbcYear }) => userId === personNamed('林晓').id && pbcYear === year - 1,
  )!
  addSampleFlow('examineSumup', judged.id, '周明', [8, '16:12'], [])

  const people = staff()
    .filter(({ deptName, nickName }) => deptName === '综合管理部' && nickName !== '周明')
    .slice(0, 3)
    .map(({ id }) => id)
  const evaluation = evaluations.add({ pbcYear: year, evaluator: '周明', people })
  addSampleFlow('pbcTask', evaluation.id, '陈静', [9, '09:00'], [])
}
