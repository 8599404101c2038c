import dayjs from 'dayjs'
import { at, now } from '../../clock'
import { flowOf, openTaskOf, pass } from '../../flows'
import { byNickName, type User } from '../../people'
import { comments } from '../../routes/comments'
import { reports, writeLine } from './reportRecords'
import { projects } from './reports'

const time = (daysAgo: number, hour: string) =>
  `${dayjs().subtract(daysAgo, 'day').format('YYYY-MM-DD')} ${hour}`
const person = (name: string): User => byNickName(name)!
const ids = (...names: string[]) => names.map(name => person(name).id).join(',')

/** An engineer reports on two projects each week, and each day on a trial at a plant. */
export function layReports(): void {
  const author = person('刘洋')
  const found = { status: '0', founder: author.id, createTime: time(40, '09:00:00') }
  const [first, second] = projects.slice(0, 2).map(({ programId, programName, programManagerName }, place) =>
    reports.add({
      ...found,
      reportType: '3',
      programId,
      reportName: programName,
      auditUser: programManagerName,
      description: place
        ? '新建一条年产六万吨的生产线，含料仓、窑尾除尘和成品库。土建已完成，设备正在安装。'
        : '改造两台磨机和一套除尘系统，更换输送皮带，改造期间保持半数产能。项目分三期实施，第一期为磨机基础加固，第二期为除尘系统更换，第三期为控制系统联调和试生产，计划年底前全部投入使用。',
      constructionUnits: [{ unit: '江南建设', director: '钱建国' }],
      userIds: ids('刘洋', '周明', '赵磊'),
    }),
  )
  const owner = reports.add({
    ...found,
    reportType: '2',
    reportName: '锡东垃圾焚烧厂',
    auditUser: '刘洋',
    description: '三台五百吨炉排炉，本次在二号炉试验高效脱酸剂。',
    constructionUnits: [],
    userIds: ids('刘洋', '周明', '赵磊'),
  })

  const week = (reportId: number, daysAgo: number, progressDescription: string, mainWorkContent: string) =>
    at(time(daysAgo, '16:30:00'), () =>
      writeLine(
        author,
        {
          reportId,
          progressDescription,
          mainWorkContent,
          programDynamics: '业主现场检查一次，对进度表示满意。',
          equipmentMaterialStatus: '除尘布袋已到货，减速机下周到。',
          problemsAndSolutions: '雨天影响室外焊接，已搭设防雨棚。',
          constructionManager: '钱建国',
          memberCount: 18,
          constructionUnits: [{ unit: '江南建设', director: '钱建国' }],
          attachments: [],
        },
        false,
      ),
    )
  const approved = week(first!.id, 12, '磨机基础加固完成', '完成两台磨机的基础加固和二次灌浆。')
  at(time(11, '09:20:00'), () =>
    pass(openTaskOf(flowOf('weeklyReport', approved.id)!)!.id, person(first!.auditUser), '同意'),
  )
  week(first!.id, 5, '除尘系统安装过半', '除尘器壳体吊装就位，风管安装完成六成。')
  week(second!.id, 4, '窑尾设备开始安装', '完成窑尾框架三层以下的安装和校正。')
  at(time(11, '10:00:00'), () =>
    comments.add({
      subject: `3:${approved.id}`,
      userId: person('赵磊').id,
      content: '注意灌浆的养护时间，不要赶工。',
      commentType: 1,
      createTime: now(),
    }),
  )

  const days = [
    ['投加量由每吨八公斤调到七公斤', '出口氯化氢稳定在限值的一半以下', '继续降低投加量'],
    ['检查喷射系统，开始连续投加', '系统运行平稳，没有堵料', '调整投加量'],
  ]
  days.forEach(([progressDescription, mainWorkContent, programDynamics], place) =>
    at(time(place + 1, '17:40:00'), () =>
      writeLine(
        author,
        { reportId: owner.id, progressDescription, mainWorkContent, programDynamics, attachments: [] },
        false,
      ),
    ),
  )
}
