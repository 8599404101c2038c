/*
 * Builds example office documents as plain data and hands them over in one list. Small functions
 * make the fields of each form, and every sample adds who filed it, when, and which moves
 * followed. Two ways of counting days meet here: `filed` counts back from today, while the start
 * of a leave, overtime or journey counts forward, so a past start is negative.
 */
import { day, hourOn } from '../../clock'
import { addSamples, type Sample } from '../../sampleDocuments'

/**
 * The first day counts as a day of leave, hence the minus one: three days from day 12 end on day
 * 14 at 17:00. Part of a day is rounded up to find the last day and then ends at noon, so half a
 * day starts and ends on the same date, from 09 to 12.
 */
const leave = (type: number, start: number, days: number, reason: string) => ({
  leaveTypeId: String(type),
  otherDesc: '',
  startDate: hourOn(start, '09'),
  endDate: hourOn(start + Math.ceil(days) - 1, days % 1 ? '12' : '17'),
  calculatedDays: String(days),
  reason,
  attachmentIds: '',
  relationIds: '',
  delFlag: '0',
})

/**
 * Covers a single day from 09 to 17, which is why `calculatedDays` is fixed. The department is
 * that of the usual applicant, so samples of other people replace `deptId` after spreading these
 * fields.
 */
const overtime = (daysFromNow: number, reason: string) => ({
  signId: 101,
  deptId: 111,
  type: 0,
  otherInstructions: '',
  startDate: hourOn(daysFromNow, '09'),
  endDate: hourOn(daysFromNow, '17'),
  calculatedDays: '1',
  reason,
  fileKey: '',
})

/**
 * `days` must be a whole number here, as the end is the start plus days minus one: three days from
 * day 6 end on day 8. The expenses grow with the length, so those three days cost 5400. The
 * employee's name is fixed, and a sample filed by someone else has to override it.
 */
const travel = (destination: string, start: number, days: number, reason: string, programName = '') => ({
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
      startDate: hourOn(start, '09'),
      endDate: hourOn(start + days - 1, '17'),
      route: `北京—${destination}—北京`,
      details: reason,
    },
  ],
})

/**
 * Unlike the other forms, this one counts days back. Pass the same number as in `filed`, so that
 * the memo is dated on the day it was filed.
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
 * The return date lies 14 days after today, whatever day the sample was filed on, so an older
 * request also shows a future date.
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
 * The number of days is passed as text, the way the form holds it.
 */
const licence = (reason: string, licenseType: string, borrowedDays: string) => ({
  reason,
  licenseType,
  borrowedDays,
  usageContent: '投标现场核验原件，核验后当日带回，由经办人全程保管。',
  remark: '',
  fileKey: '',
})

/** Leaves of the last year: enough for several pages of the list. */
const pastLeaves: Sample[] = [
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
].map(([daysAgo, type, days, reason]) => ({
  flowType: 'leaveApplication',
  by: '林晓',
  filed: [Number(daysAgo), '09:15'],
  fields: leave(Number(type), 3 - Number(daysAgo), Number(days), String(reason)),
  moves: [
    ['周明', 'pass'],
    ['陈静', 'pass', '同意，已登记考勤'],
  ],
}))

/**
 * The past leaves come first. Each starts three days after it was filed: one filed 330 days ago
 * starts at 3 - 330, day -327. Their rows mix numbers and texts, which is why every value is
 * converted. In `moves` an entry holds the person, the action and, where given, a remark and the
 * next person. They run in the order written and must fit the steps in `approvers.ts`: a leave
 * needs the department's pass before that of personnel. A signature request names the chosen
 * approver in the fourth place, and that person makes the next move. Samples without moves still
 * wait for their first approval, unless they are drafts.
 */
const samples: Sample[] = [
  ...pastLeaves,
  {
    isDraft: true,
    flowType: 'leaveApplication',
    by: '林晓',
    filed: [1, '17:20'],
    fields: leave(3, 12, 3, '年假，回老家看望父母'),
  },
  {
    isDraft: true,
    flowType: 'overtimeApplication',
    by: '林晓',
    filed: [2, '18:05'],
    fields: overtime(5, '档案室搬迁整理'),
  },
  {
    isDraft: true,
    flowType: 'officialTravelApplication',
    by: '林晓',
    filed: [1, '10:12'],
    fields: travel('唐山', 9, 2, '工厂行政检查'),
  },
  {
    isDraft: true,
    flowType: 'licenseBorrowApplication',
    by: '林晓',
    filed: [2, '11:02'],
    fields: licence('办理年检', '营业执照副本', '3'),
  },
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
    flowType: 'licenseBorrowApplication',
    by: '林晓',
    filed: [9, '10:40'],
    fields: licence('银行开户', '营业执照正本', '1'),
    moves: [['林晓', 'withdraw']],
  },
]

/**
 * The list is built when the module loads, so the dates inside the forms are counted from that
 * moment and not from this call.
 */
export const addSampleOfficeDocuments = () => addSamples(samples)
