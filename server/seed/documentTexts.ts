/*
 * Holds the contents of the sample documents. Small builders make the fields of one form each, and
 * three exported lists use them: documents not sent yet, a year of finished leave, and documents
 * that are waiting or decided. Dates are reckoned from the day on which the module loads, so the
 * samples look recent whenever they are added. Mind the two directions: the first number in
 * `filed` counts days back, while most builders count days ahead.
 */
import dayjs from 'dayjs'
import type { Sample } from './documents'

/**
 * A negative number goes back: `day(-3)` is three days ago. Month and year ends are handled by
 * dayjs.
 */
const day = (ahead: number) => dayjs().add(ahead, 'day').format('YYYY-MM-DD')
/**
 * Gives the start or end of half a working day: 09 and 12 bound the morning, 13 and 17 the
 * afternoon. The type admits no other hour.
 */
const half = (ahead: number, hour: '09' | '12' | '13' | '17') => `${day(ahead)} ${hour}:00:00`

/**
 * Days are calendar days, weekends included, and the first day counts. With `from` 12 and 3 days,
 * leave runs from 09:00 on day 12 to 17:00 on day 14 (12 + 3 - 1). Half a day rounds up to 1, so
 * it ends on the day it starts, and the remainder of 0.5 picks 12:00 as the end. In `pastLeaves`,
 * `from` is 3 minus the days since filing: the entry filed 330 days ago starts at -327, three days
 * after it was filed.
 */
const leave = (type: number, from: number, days: number, reason: string) => ({
  leaveTypeId: String(type),
  otherDesc: '',
  startDate: half(from, '09'),
  endDate: half(from + Math.ceil(days) - 1, days % 1 ? '12' : '17'),
  calculatedDays: String(days),
  reason,
  attachmentIds: '',
  relationIds: '',
  delFlag: '0',
})

/**
 * Overtime is one whole day here, from 09:00 to 17:00, which is why `calculatedDays` is fixed at
 * 1. If you let it span more days, change both together. The department is fixed too, so a sample
 * from another one has to overwrite `deptId` after spreading these fields.
 */
const overtime = (from: number, reason: string) => ({
  signId: 101,
  deptId: 111,
  type: 0,
  otherInstructions: '',
  startDate: half(from, '09'),
  endDate: half(from, '17'),
  calculatedDays: '1',
  reason,
  fileKey: '',
})

/**
 * Makes a journey with a single leg. Expenses are 1800 a day, and the last day is `from + days -
 * 1`: a journey of 2 days from day 9 costs 3600 and ends at 17:00 on day 10. The destination also
 * goes into the route, and the reason is repeated in the leg's details. The traveller's name is
 * fixed, so a sample filed by somebody else has to overwrite `employeeName`.
 */
const travel = (destination: string, from: number, days: number, reason: string, programName = '') => ({
  company: 101,
  companyId: 101,
  reason,
  employeeName: '林晓',
  accompanyingPersonnelName: '刘洋',
  calculatedDays: String(days),
  expenses: 1800 * days,
  details: [
    {
      programId: 0,
      programName,
      destination,
      transport: '火车,汽车',
      startDate: half(from, '09'),
      endDate: half(from + days - 1, '17'),
      route: `北京—${destination}—北京`,
      details: reason,
    },
  ],
})

/**
 * The amount is text, such as '8600.5', and is passed on as written. `receiveUnit` takes a person
 * as well as a firm. The bank details are the same for each loan, whoever receives it.
 */
const loan = (loanType: 1 | 2, purpose: string, loanMoney: string, receiveUnit: string) => ({
  loanType,
  signId: 101,
  purpose,
  payType: 3,
  loanMoney,
  receiveUnit,
  receiveBank: '中国建设银行宜兴支行 6217 0012 3456 7890',
  remark: '',
  fileKey: '',
})

/**
 * Unlike the other builders, this one counts days back. Pass the same number as in the sample's
 * `filed`, as the memos below do with 3, 11 and 25; otherwise the memo is dated on another day
 * than its filing. Author, department and its leader are fixed and belong together: the memo from
 * the sales department overwrites all three.
 */
const memo = (daysAgo: number, title: string, content: string) => ({
  signId: 101,
  deptId: 111,
  sendDate: day(-daysAgo),
  sendTo: '赵磊',
  author: '林晓',
  deptLeader: '周明',
  auditUsers: '',
  title,
  content,
})

/**
 * A course lasts two days, `from` and the day after, given as dates without a time: 20 means days
 * 20 and 21. The reason is made from the course name, so the two can't drift apart. Cost and
 * number of participants are numbers here, while the loan's amount is text.
 */
const training = (trainName: string, from: number, cost: number, participantCount: number) => ({
  signId: 101,
  reason: `${trainName}报名`,
  trainName,
  trainerOrAgency: '市环境保护产业协会',
  startTime: day(from),
  endTime: day(from + 1),
  location: '协会培训中心三层',
  cost,
  targetAudience: '各部门骨干',
  participantCount,
  applicationReason: '新规实施后，相关岗位须持证上岗。',
  content: '法规解读、典型案例分析、现场操作演练。',
  expectedGoal: '参训人员全部取得合格证书，并在部门内完成转训。',
  fileKey: '',
})

/**
 * The quantity is text. The return date is two weeks from today and doesn't depend on when the
 * sample was filed.
 */
const equipment = (reason: string, quantity: string, useNickName: string, demand: string) => ({
  reason,
  quantity,
  useLocation: '宜兴工厂污水处理站',
  useNickName,
  returnDate: day(14),
  demand,
  remark: '',
  fileKey: '',
})

/**
 * The number of days is passed as text, and no dates are worked out from it. The text on usage is
 * the same for every licence, so keep it general enough to fit each reason given below.
 */
const licence = (reason: string, licenseType: string, borrowedDays: string) => ({
  reason,
  licenseType,
  borrowedDays,
  usageContent: '投标现场核验原件，核验后当日带回，由经办人全程保管。',
  remark: '',
  fileKey: '',
})

/**
 * The period is a single date, 365 days from today. Title and company are the same for each
 * agreement; only the reason and the other party vary.
 */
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
 * A constant, not a builder: both resignations in `filed` share this one object. A sample that
 * needs other words should spread it into a new object, since a change here shows in both.
 */
const resignation = {
  subject: '因个人发展申请离职',
  proposedDate: day(30),
  reason: '因家庭原因需回原籍工作，感谢公司两年来的培养。',
  remark: '离职前将完成手头项目的交接。',
  fileKey: '',
}

/**
 * The dates fit together: the handover on day 25 comes before the last working day, day 28, which
 * in turn lies before the leaving date of day 30 in `resignation`. Keep this order when you move
 * one of them. The list of tasks and the remark are HTML, unlike the plain remarks of the other
 * forms.
 */
const handover = {
  lastWorkDate: day(28),
  receiver: '周明',
  handoverDate: day(25),
  toDoList: '<p>1. 唐山项目调试报告待客户签字</p><p>2. 二季度巡检计划待确认</p>',
  remark: '<p>项目资料已存入部门共享盘；客户联系人名单见交接附件。</p>',
  fileKey: '',
}

/**
 * Each goal becomes one item of a numbered HTML list, in the order given, so three goals are
 * numbered 1 to 3. The goals are inserted as they stand. The year is the current one, as a number.
 * A sample can add fields by spreading the result, as the adjusted targets do with `targetAdjust`.
 */
const targets = (title: string, ...goals: string[]) => ({
  title,
  pbcYear: dayjs().year(),
  pbcType: '3',
  content: `<ol>${goals.map(goal => `<li>${goal}</li>`).join('')}</ol>`,
})

/** Not sent yet. */
export const drafts: Sample[] = [
  {
    flowType: 'leaveApplication',
    by: '林晓',
    filed: [1, '17:20'],
    fields: leave(3, 12, 3, '年假，回老家看望父母'),
  },
  { flowType: 'overtimeApplication', by: '林晓', filed: [2, '18:05'], fields: overtime(5, '档案室搬迁整理') },
  {
    flowType: 'officialTravelApplication',
    by: '林晓',
    filed: [1, '10:12'],
    fields: travel('唐山', 9, 2, '工厂行政检查'),
  },
  {
    flowType: 'trainApplication',
    by: '林晓',
    filed: [3, '15:40'],
    fields: training('档案管理实务', 20, 1600, 2),
  },
  {
    flowType: 'licenseBorrowApplication',
    by: '林晓',
    filed: [2, '11:02'],
    fields: licence('办理年检', '营业执照副本', '3'),
  },
  {
    flowType: 'personLoan',
    by: '林晓',
    filed: [4, '09:48'],
    fields: loan(1, '年会场地定金', '12000', '林晓'),
  },
]

/** A year of leave, so that the list has pages. */
export const pastLeaves: Sample[] = [
  [330, 3, 2, '年假，家中装修'],
  [296, 2, 1, '感冒发烧，去医院就诊'],
  [262, 1, 0.5, '办理居住证'],
  [241, 3, 3, '年假，外出旅行'],
  [205, 8, 1, '国庆值班调休'],
  [177, 1, 1, '参加孩子家长会'],
  [148, 2, 2, '牙科手术后休息'],
  [119, 3, 1, '年假，处理家事'],
  [92, 8, 0.5, '周末加班调休'],
  [63, 1, 1, '车辆年检'],
  [35, 2, 1, '体检复查'],
].map(([ago, type, days, reason]) => ({
  flowType: 'leaveApplication',
  by: '林晓',
  filed: [Number(ago), '09:15'],
  fields: leave(Number(type), 3 - Number(ago), Number(days), String(reason)),
  moves: [
    ['周明', 'pass'],
    ['陈静', 'pass', '同意，已登记考勤'],
  ],
}))

/**
 * The samples are grouped by the person whose decision is awaited, with the decided ones last, and
 * not by time. The group follows from `moves`: without any, a document still waits for its first
 * approver, and each pass hands it on, so a sample whose moves change may belong under another
 * heading. A move names the person, the action, the text and, where needed, a target. Waiting
 * documents use days ahead for their dates. Decided ones mostly use negative days a little later
 * than the filing: overtime filed 20 days ago with `from` -18 took place two days after it was
 * filed.
 */
export const filed: Sample[] = [
  // Waiting for 周明
  {
    flowType: 'leaveApplication',
    by: '林晓',
    filed: [0, '08:21'],
    fields: leave(1, 2, 1, '到银行办理房贷手续，需本人到场'),
  },
  {
    flowType: 'overtimeApplication',
    by: '林晓',
    filed: [0, '08:35'],
    fields: overtime(4, '配合消防检查，准备迎检资料'),
  },
  {
    flowType: 'officialTravelApplication',
    by: '林晓',
    filed: [1, '16:48'],
    fields: travel('宜兴', 6, 3, '宜兴工厂年度安全检查及固定资产盘点', '宜兴工厂改造项目'),
  },
  {
    flowType: 'trainApplication',
    by: '林晓',
    filed: [1, '14:10'],
    fields: training('危险废物管理实务', 15, 4800, 6),
  },
  {
    flowType: 'licenseBorrowApplication',
    by: '林晓',
    filed: [1, '11:26'],
    fields: licence('城东污水处理厂提标改造项目投标', '环保工程专业承包资质证书', '5'),
  },
  {
    flowType: 'equipmentUsageApplication',
    by: '林晓',
    filed: [2, '09:50'],
    fields: equipment('迎检期间使用', '2', '林晓', '便携式打印机两台，需支持无线连接。'),
  },
  {
    flowType: 'confidentialApplication',
    by: '林晓',
    filed: [2, '15:33'],
    fields: agreement('与高校联合研发新型絮凝剂', '江南环境工程学院'),
  },
  {
    flowType: 'personLoan',
    by: '林晓',
    filed: [3, '10:05'],
    fields: loan(1, '春季团建活动备用金', '8600.5', '林晓'),
  },
  {
    flowType: 'signatureApplication',
    by: '王伟',
    filed: [3, '13:15'],
    fields: {
      ...memo(
        3,
        '更换销售部办公电脑',
        '销售部现有办公电脑使用已满六年，运行缓慢，经常影响报价与合同制作。现申请更换电脑八台，预算四万元以内，请领导批示。',
      ),
      deptId: 114,
      author: '王伟',
      deptLeader: '郑华',
    },
    moves: [['郑华', 'pass', '情况属实，请综合管理部会签', '周明']],
  },
  {
    flowType: 'leaveApplication',
    by: '综合管理部',
    filed: [0, '08:02'],
    fields: leave(6, 7, 15, '妻子预产期临近，申请陪产假'),
  },
  {
    flowType: 'equipmentUsageApplication',
    by: '综合管理部',
    filed: [1, '13:30'],
    fields: equipment('新员工入职培训', '1', '培训讲师', '无线扩音器一台，需支持两支话筒。'),
  },
  // Waiting for 陈静
  {
    flowType: 'leaveApplication',
    by: '王伟明',
    filed: [1, '09:02'],
    fields: leave(4, 10, 10, '婚假，婚礼定于下月初在老家举行'),
    moves: [['郑华', 'pass', '恭喜！工作已交接给王伟']],
  },
  {
    flowType: 'overtimeApplication',
    by: '刘洋',
    filed: [0, '08:12'],
    fields: { ...overtime(3, '唐山项目设备联调，客户要求本周内完成'), deptId: 116 },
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
  // Waiting for 孙悦
  {
    flowType: 'personLoan',
    by: '王伟',
    filed: [2, '14:20'],
    fields: loan(1, '华北区客户拜访差旅备用金', '15000', '王伟'),
    moves: [['郑华', 'pass', '同意，行程已确认']],
  },
  {
    flowType: 'personLoan',
    by: '吴刚',
    filed: [3, '08:40'],
    fields: { ...loan(2, '三号反应釜紧急维修', '48000', '宜兴恒力机械厂'), signId: 102 },
  },
  { flowType: 'handoverApplication', by: '刘洋', filed: [0, '08:50'], fields: handover },
  // Waiting for 赵磊
  {
    flowType: 'officialTravelApplication',
    by: '王伟明',
    filed: [1, '15:18'],
    fields: { ...travel('成都', 5, 4, '眉山工厂新客户考察与合同谈判'), employeeName: '王伟明' },
    moves: [['郑华', 'pass', '重点客户，请提前准备样品']],
  },
  {
    flowType: 'equipmentUsageApplication',
    by: '刘洋',
    filed: [2, '16:30'],
    fields: equipment('现场水质检测', '3', '刘洋', '便携式多参数水质分析仪三台，附校准液与备用电池。'),
  },
  {
    flowType: 'personLoan',
    by: '林晓',
    filed: [5, '09:30'],
    fields: loan(1, '办公区绿植更换预付款', '3200', '绿源园艺'),
    moves: [
      ['周明', 'pass'],
      ['孙悦', 'pass', '已核对报价，同意'],
    ],
  },
  {
    flowType: 'confidentialApplication',
    by: '郑华',
    filed: [4, '11:11'],
    fields: agreement('重点客户技术交流', '华北管网集团'),
  },
  {
    flowType: 'licenseBorrowApplication',
    by: '王伟',
    filed: [3, '16:05'],
    fields: licence('管网集团供应商入围审核', '安全生产许可证', '2'),
    moves: [
      ['郑华', 'entrust', '我在外地出差，请代为审核', '周明'],
      ['周明', 'pass', '同意，注意按时归还'],
    ],
  },
  {
    flowType: 'pbctargetReview',
    by: '郑华',
    filed: [1, '17:02'],
    fields: targets(
      '年度绩效目标',
      '全年签约金额六千万元，回款率不低于百分之九十',
      '新增华北区工业客户十二家',
      '重点客户每季度走访一次，满意度九十分以上',
    ),
  },
  {
    flowType: 'pbctargetReview',
    by: '孙悦',
    filed: [2, '11:47'],
    fields: {
      ...targets('年度绩效目标调整', '月度结账由五个工作日缩短为三个工作日', '全年组织费用报销培训两次'),
      targetAdjust: 2,
    },
  },
  // Decided
  {
    flowType: 'leaveApplication',
    by: '林晓',
    filed: [8, '09:06'],
    fields: leave(9, -5, 1, '参加街道组织的无偿献血'),
    moves: [['周明', 'reject', '请在其他说明中写明事项并附证明']],
  },
  {
    flowType: 'leaveApplication',
    by: '林晓',
    filed: [6, '13:40'],
    fields: leave(8, 1, 1, '上月迎检加班调休'),
    moves: [['林晓', 'withdraw']],
  },
  {
    flowType: 'overtimeApplication',
    by: '林晓',
    filed: [20, '17:30'],
    fields: overtime(-18, '季度盘点'),
    moves: [
      ['周明', 'pass'],
      ['陈静', 'pass', '同意，按调休处理'],
    ],
  },
  {
    flowType: 'overtimeApplication',
    by: '林晓',
    filed: [13, '17:10'],
    fields: overtime(-11, '整理会议纪要'),
    moves: [['周明', 'reject', '工作日内可以完成，不必安排加班']],
  },
  {
    flowType: 'officialTravelApplication',
    by: '林晓',
    filed: [40, '10:00'],
    fields: travel('唐山', -37, 2, '唐山工厂消防验收', '唐山工厂扩建项目'),
    moves: [
      ['周明', 'copy', '孙悦'],
      ['周明', 'pass'],
      ['赵磊', 'pass', '同意，注意安全'],
    ],
  },
  {
    flowType: 'equipmentUsageApplication',
    by: '林晓',
    filed: [31, '09:25'],
    fields: equipment('季度会议使用', '1', '林晓', '投影仪一台。'),
    moves: [
      ['周明', 'pass'],
      ['赵磊', 'pass'],
    ],
  },
  {
    flowType: 'equipmentUsageApplication',
    by: '林晓',
    filed: [17, '14:45'],
    fields: equipment('外出拍摄', '1', '林晓', '单反相机一台，含两个镜头。'),
    moves: [['周明', 'reject', '相机正在维修，请改用手机拍摄']],
  },
  {
    flowType: 'signatureApplication',
    by: '林晓',
    filed: [25, '10:30'],
    fields: memo(
      25,
      '增设员工休息区',
      '三层东侧闲置办公室拟改为员工休息区，配置沙发、书架与饮水设备，预算两万元，请领导批示。',
    ),
    moves: [
      ['周明', 'pass', '员工呼声较高，建议尽快实施', '陈静'],
      ['陈静', 'pass'],
      ['赵磊', 'pass', '同意，节约为主'],
    ],
  },
  {
    flowType: 'signatureApplication',
    by: '林晓',
    filed: [11, '09:55'],
    fields: memo(11, '采购按摩椅', '休息区拟增加按摩椅两台，预算一万六千元，请领导批示。'),
    moves: [
      ['周明', 'pass', '请人力资源部会签', '陈静'],
      ['陈静', 'reject', '超出本年度福利预算，建议明年再议'],
    ],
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
    flowType: 'licenseBorrowApplication',
    by: '林晓',
    filed: [9, '10:40'],
    fields: licence('银行开户', '营业执照正本', '1'),
    moves: [['林晓', 'withdraw']],
  },
  {
    flowType: 'resignApplication',
    by: '林晓',
    filed: [70, '18:00'],
    fields: resignation,
    moves: [['周明', 'reject', '已当面沟通，希望你留下来继续发展']],
  },
  {
    flowType: 'personLoan',
    by: '林晓',
    filed: [45, '09:20'],
    fields: loan(1, '会议物料采购', '2350.8', '林晓'),
    moves: [
      ['周明', 'pass'],
      ['孙悦', 'pass'],
      ['赵磊', 'pass'],
    ],
  },
]
