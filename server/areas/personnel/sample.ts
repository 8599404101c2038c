/*
 * Supplies sample documents of the kinds that employees file themselves: training, confidentiality
 * agreements, resignation and handover. Helpers and shared objects hold the form fields, and the
 * samples add who filed a document and which approvals it already has. Dates are worked out once,
 * when the module loads, relative to that day.
 */
import { day } from '../../clock'
import { addSamples, type Sample } from '../../sampleDocuments'

/**
 * `start` is an offset in days and may be negative: -45 gives a training that ran from 45 to 44
 * days ago. The reason is derived from the name, as in 公文写作报名.
 */
const training = (trainName: string, start: number, cost: number, participantCount: number) => ({
  signId: 101,
  reason: `${trainName}报名`,
  trainName,
  trainerOrAgency: '市环境保护产业协会',
  startTime: day(start),
  endTime: day(start + 1),
  location: '协会培训中心三层',
  cost,
  targetAudience: '各部门骨干',
  participantCount,
  applicationReason: '新规实施后，相关岗位须持证上岗。',
  content: '法规解读、典型案例分析、现场操作演练。',
  expectedGoal: '参训人员全部取得合格证书，并在部门内完成转训。',
  fileKey: '',
})

const agreement = (reason: string, contractParty: string) => ({
  signId: 101,
  reason,
  contractParty,
  contractPeriod: day(365),
  contractTitle: '《技术合作保密协议》，约定双方在药剂配方与工艺参数方面的保密义务。',
  remarks: '',
  fileKey: '',
})

/**
 * Two samples below use this same object, and papers.ts spreads it to replace the subject. Copy it
 * before changing a field for one document.
 */
export const resignation = {
  subject: '因个人发展申请离职',
  proposedDate: day(30),
  reason: '因家庭原因需回原籍工作，感谢公司两年来的培养。',
  remark: '离职前将完成手头项目的交接。',
  fileKey: '',
}

/**
 * The to-do list and the remark hold HTML, so replacements need markup too. papers.ts spreads this
 * object and sets its own receiver and list.
 */
export const handover = {
  lastWorkDate: day(28),
  receiver: '周明',
  handoverDate: day(25),
  toDoList: '<p>1. 唐山项目调试报告待客户签字</p><p>2. 二季度巡检计划待确认</p>',
  remark: '<p>项目资料已存入部门共享盘；客户联系人名单见交接附件。</p>',
  fileKey: '',
}

/**
 * Together these show a draft, waiting documents, finished ones and a rejected one. Moves must
 * follow the order of the route: 公文写作 passes the department, personnel and the general manager,
 * which are all three nodes of trainApplication.
 */
const samples: Sample[] = [
  {
    isDraft: true,
    flowType: 'trainApplication',
    by: '林晓',
    filed: [3, '15:40'],
    fields: training('档案管理实务', 20, 1600, 2),
  },
  {
    flowType: 'trainApplication',
    by: '林晓',
    filed: [1, '14:10'],
    fields: training('危险废物管理实务', 15, 4800, 6),
  },
  {
    flowType: 'confidentialApplication',
    by: '林晓',
    filed: [2, '15:33'],
    fields: agreement('与高校联合研发新型絮凝剂', '江南环境工程学院'),
  },
  {
    flowType: 'trainApplication',
    by: '王伟',
    filed: [2, '10:44'],
    fields: training('大客户谈判技巧', 12, 9800, 4),
    moves: [['郑华', 'pass', '建议王伟明一同参加']],
  },
  {
    flowType: 'resignApplication',
    by: '刘洋',
    filed: [1, '17:55'],
    fields: resignation,
  },
  { flowType: 'handoverApplication', by: '刘洋', filed: [0, '08:50'], fields: handover },
  {
    flowType: 'confidentialApplication',
    by: '郑华',
    filed: [4, '11:11'],
    fields: agreement('重点客户技术交流', '华北管网集团'),
  },
  {
    flowType: 'trainApplication',
    by: '林晓',
    filed: [52, '11:20'],
    fields: training('公文写作', -45, 2400, 8),
    moves: [
      ['周明', 'pass'],
      ['陈静', 'pass'],
      ['赵磊', 'pass', '同意'],
    ],
  },
  {
    flowType: 'confidentialApplication',
    by: '林晓',
    filed: [29, '15:00'],
    fields: agreement('信息系统运维外包', '京诚信息技术有限公司'),
    moves: [
      ['周明', 'pass'],
      ['赵磊', 'pass', '同意'],
    ],
  },
  {
    flowType: 'resignApplication',
    by: '林晓',
    filed: [70, '18:00'],
    fields: resignation,
    moves: [['周明', 'reject', '已当面沟通，希望你留下来继续发展']],
  },
]

export const addSamplePersonnelDocuments = () => addSamples(samples)
