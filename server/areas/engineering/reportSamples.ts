/*
 * Fills the report tables with sample projects, a trial, and the weekly and daily lines that
 * belong to them. addReport creates the parents first, because each line refers to its report by
 * id. Lines then go through writeLine, run under atTime so that they carry a moment in the past,
 * and one week is passed and commented on. Times must increase along that chain: report 40 days
 * ago, week 12 days ago, approval and comment 11 days ago.
 */
import { atTime, timeAgo } from '../../clock'
import { programs } from '../../company'
import { flowOf, openTaskOf, pass } from '../../flows'
import type { Fields } from '../../http'
import type { User } from '../../people'
import { comments } from '../../routes/comments'
import { personNamed } from '../../sampleDocuments'
import { markRead, reports, writeLine } from './reportRecords'

/** The last id belongs to nobody: it stands for a reader who has left the company. */
const readerIds = () => [...['刘洋', '周明', '赵磊'].map(name => personNamed(name).id), 99_999]
const units = [{ unit: '江南建设', director: '钱建国' }]

function addReport(
  founder: User,
  fields: Pick<Fields, 'description'> & { programId?: number; owner?: string },
) {
  // Without a programId nothing is found, so the report becomes a trial of type '2' that takes its
  // name from owner and has the founder as auditUser.
  const program = programs.find(({ id }) => id === fields.programId)
  const report = reports.add({
    reportType: program ? '3' : '2',
    programId: program?.id,
    reportName: program?.programName ?? fields.owner ?? '',
    auditUser: program?.managerName ?? founder.nickName,
    description: String(fields.description),
    status: '0',
    constructionUnits: program ? units : [],
    userIds: readerIds().join(','),
    founder: founder.id,
    createTime: timeAgo(40, '09:00'),
  })
  // Otherwise the founder could find their own new report counted as unread; the POST route for
  // reports does the same.
  markRead(report, founder)
  return report
}

/** Adds two projects with weekly reports, and a trial with daily ones. */
export function addSampleReports(): void {
  const [colleague, engineer] = [personNamed('工程部'), personNamed('刘洋')]
  const renewal = addReport(colleague, {
    programId: 301,
    description:
      '改造两台磨机和一套除尘系统，更换输送皮带，改造期间保持半数产能。项目分三期实施，第一期为磨机基础加固，第二期为除尘系统更换，第三期为控制系统联调和试生产，计划年底前全部投入使用。',
  })
  const extension = addReport(engineer, {
    programId: 302,
    description: '新建一条年产六万吨的生产线，含料仓、窑尾除尘和成品库。土建已完成，设备正在安装。',
  })

  // Returns what writeLine returns, so the caller can use the line's id. The final false sends the
  // week instead of keeping it as a draft.
  const addWeek = (author: User, reportId: number, daysAgo: number, progress: string, work: string) =>
    atTime(timeAgo(daysAgo, '16:30'), () =>
      writeLine(
        author,
        {
          reportId,
          progressDescription: progress,
          mainWorkContent: work,
          programDynamics: '业主现场检查一次，对进度表示满意。',
          equipmentMaterialStatus: '除尘布袋已到货，减速机下周到。',
          problemsAndSolutions: '雨天影响室外焊接，已搭设防雨棚。',
          constructionManager: '钱建国',
          memberCount: 18,
          constructionUnits: units,
          attachments: [],
        },
        false,
      ),
    )
  const approved = addWeek(
    colleague,
    renewal.id,
    12,
    '磨机基础加固完成',
    '完成两台磨机的基础加固和二次灌浆。',
  )
  // Sending the week has opened a task, which is looked up through the line's flow. Passing at
  // 09:20 comes after the sending at 16:30 the day before and ahead of the comment at 10:00.
  atTime(timeAgo(11, '09:20'), () =>
    pass(openTaskOf(flowOf('weeklyReport', approved.id)!)?.id, engineer, '同意'),
  )
  addWeek(colleague, renewal.id, 5, '除尘系统安装过半', '除尘器壳体吊装就位，风管安装完成六成。')
  addWeek(engineer, extension.id, 4, '窑尾设备开始安装', '完成窑尾框架三层以下的安装和校正。')
  comments.add({
    subject: `3:${approved.id}`,
    userId: personNamed('赵磊').id,
    content: '注意灌浆的养护时间，不要赶工。',
    commentType: 1,
    createTime: timeAgo(11, '10:00'),
  })

  // Gives an owner and no programId, which makes addReport choose the trial branch.
  const trial = addReport(engineer, {
    owner: '锡东垃圾焚烧厂',
    description: '三台五百吨炉排炉，本次在二号炉试验高效脱酸剂。',
  })
  const days = [
    ['检查喷射系统，开始连续投加', '系统运行平稳，没有堵料', '调整投加量'],
    ['投加量由每吨八公斤调到七公斤', '出口氯化氢稳定在限值的一半以下', '继续降低投加量'],
  ]
  // Counts back from today: with two entries, index 0 lands two days ago and index 1 yesterday.
  days.forEach(([progressDescription, mainWorkContent, programDynamics], index) =>
    atTime(timeAgo(days.length - index, '17:40'), () =>
      writeLine(
        engineer,
        { reportId: trial.id, progressDescription, mainWorkContent, programDynamics, attachments: [] },
        false,
      ),
    ),
  )
}
