/*
 * Builds sample documents that stand at different points of their approval. Helper functions fill
 * the fields of a form, and atEachNode turns one list of opinions and one list of titles into a
 * series in which each document has one more approval than the one before. The results are
 * collected in two arrays, which addSamplePapers hands over together. The signers must fit the
 * routes in approvers.ts, both in order and in person.
 */
import type { Fields } from '../../http'
import { day } from '../../clock'
import { addSamples, type Move, type Sample } from '../../sampleDocuments'
import { handover, resignation } from './sample'

// Sample documents that the app can't submit: the personnel department does this in another program.

const onboarding = (employeeName: string, deptName: string, postName: string) => ({
  signName: 'Veltora环保科技有限公司',
  deptName,
  postName,
  applyReason: '业务增长，岗位空缺',
  employeeName,
  gender: '0',
  age: 27,
  hasProbation: '1',
  totalWorkYears: 4,
  relatedWorkYears: 3,
  selectionMethod: 0,
  firstInterviewers: '陈静',
  secondInterviewers: '周明、赵磊',
  probationPeriod: '三个月',
  // Encrypted with the pass phrase "工资-phrase_2024", which approvers get from the personnel department.
  probationSalary: 'U2FsdGVkX19abmzYwxR2HnwPUuySmD28TfP+ym5k6pg=',
  formalSalary: 14000,
  unit: '月',
  laborContract: '三年固定期限',
  socialInsurance: '入职当月缴纳',
  hrOtherInformation: '',
  fileKeys: '',
})

/**
 * The dates are offsets from the current day, so the contract date stays 30 days ahead each time
 * the program starts.
 */
const renewal = (nickName: string, deptName: string, postName: string) => ({
  nickName,
  deptName,
  postName,
  joinDate: day(-1060),
  contratDate: day(30),
  description: '该员工上一合同期内考核均为良好以上。',
  fileKey: '',
})

/**
 * The fields in `change` come last and win over the defaults. The sample for 刘洋 replaces postType
 * 3 with 7 this way and adds typeDesc, which the defaults don't have.
 */
const postChange = (employeeName: string, change: object = {}) => ({
  employeeName,
  actualDate: day(20),
  postType: 3,
  sourceDeptName: '综合管理部',
  sourcePostName: '行政专员',
  sourceSalary: 7200,
  sourceConditions: '总部办公',
  sourceHandover: '档案与印章台账已列清单',
  changeDeptName: '销售部',
  changePostName: '合同专员',
  changeSalary: 8600.5,
  changeConditions: '总部办公，每月驻厂一周',
  changeHandover: '接手销售合同归档',
  postRemark: '销售部合同量增长，需要熟悉档案管理的同事支援。',
  fileKey: '',
  ...change,
})

/**
 * `next` names the signer of a following node that is marked 'chosen'. In the onboarding series 郑华
 * passes with next 王伟, and 王伟 signs after that.
 */
type Opinion = [approver: string, text: string, next?: string]
/**
 * Puts the text in the fifth place of the move and leaves the third undefined. The moves in
 * sample.ts use that third place for their short remarks.
 */
const passWith = ([approver, text, next]: Opinion): Move => [approver, 'pass', undefined, next, text]

/** Makes one document for each node of an approval: the first waits at the first node, and so on. */
const atEachNode = (
  flowType: string,
  by: string,
  opinions: Opinion[],
  titles: string[],
  fields: (title: string) => Fields,
): Sample[] =>
  titles.map((title, passedNodes) => ({
    flowType,
    by,
    filed: [passedNodes + 1, '10:20'],
    fields: fields(title),
    moves: opinions.slice(0, passedNodes).map(passWith),
  }))

/**
 * Each series has one more title than opinions, which equals the number of nodes in its route. For
 * onboarding, 顾一鸣 at index 0 has no moves and waits at the first node; 秦朗 at index 3 has three
 * approvals; 方以宁 at index 5 has all five and waits for 公司领导. A further title would only repeat
 * that last state, because slice stops at the end of the opinions. 吴刚 signs in these series
 * because their department is 销售部; another department can have no leader at that node. The last
 * renewal is for 王伟, who must then confirm it himself. In the onboarding text, the supervisor
 * after [督导员] has to agree with `next`: kinds.ts reads the first, the approval uses the second.
 */
const samples: Sample[] = [
  {
    flowType: 'onboardingApplication',
    by: '陈静',
    filed: [2, '11:20'],
    fields: onboarding('许知远', '综合管理部', '行政专员'),
  },
  ...atEachNode(
    'onboardingApplication',
    '陈静',
    [
      ['周明', '同意'],
      ['郑华', '[督导员]王伟|||[工作计划]熟悉产品与报价\n独立拜访五家客户|||[意见]同意', '王伟'],
      ['王伟', '同意'],
      ['吴刚', '同意'],
      ['陈静', '同意'],
    ],
    ['顾一鸣', '叶文清', '沈佳宁', '秦朗', '陆南乔', '方以宁'],
    name => onboarding(name, '销售部', '销售专员'),
  ),
  ...atEachNode(
    'employeeConfirmation',
    '陈静',
    [
      ['陈静', '出勤情况：迟到1次，早退0次，病假2次，事假0次'],
      ['王伟', '建议聘用'],
      ['郑华', '拟正式聘用'],
      [
        '周明',
        '1、薪酬：9000元；2、劳动合同及保密协议：三年固定期限，另签保密协议；3、五险一金：全额缴纳；4、其他：；拟正式聘用',
      ],
      ['吴刚', '拟正式聘用'],
      ['陈静', '拟正式聘用'],
    ],
    ['白志远', '曹文博', '邓思涵', '高建国', '黄雅琴', '蒋志远', '李文博'],
    nickName => ({
      nickName,
      deptName: '销售部',
      postName: '销售专员',
      joinDate: day(-92),
      confirmDate: day(4),
      supervisor: '王伟',
      fileKey: '',
    }),
  ),
  {
    flowType: 'contractRenewal',
    by: '陈静',
    filed: [5, '10:05'],
    fields: renewal('林晓', '综合管理部', '行政专员'),
  },
  ...atEachNode(
    'contractRenewal',
    '陈静',
    [
      ['郑华', '工作认真，业绩稳定，同意续签三年。'],
      ['吴刚', '同意续签。'],
      ['周明', '同意用人部门意见。'],
      ['陈静', '同意，薪酬按现行标准。'],
      ['赵磊', '同意'],
    ],
    ['梁思涵', '钱建国', '唐雅琴', '徐志远', '杨文博', '王伟'],
    name => renewal(name, '销售部', '销售专员'),
  ),
  ...atEachNode(
    'employeeContractStop',
    '陈静',
    [
      ['郑华', '同意'],
      ['吴刚', '同意，请安排好客户交接。'],
      ['周明', '资产已核对，同意。'],
      ['陈静', '补偿已协商一致，同意。'],
    ],
    ['曹建国', '李建国', '罗雅琴', '潘志远', '宋思涵'],
    employeeName => ({
      employeeName,
      deptName: '销售部',
      postName: '销售专员',
      reason: '合同到期，双方协商不再续签',
      leafDate: day(24),
      fileKey: '',
    }),
  ),
  ...atEachNode(
    'publicArticle',
    '周明',
    [
      ['陈静', '内容已与各部门核对。'],
      ['赵磊', '同意发布'],
      ['周明', '已编号，按正式文件排版。'],
    ],
    ['发布新版考勤管理办法', '发布差旅费标准', '发布印章管理办法', '发布供应商准入规定'],
    reason => ({
      signName: 'Veltora环保科技有限公司',
      deptName: '综合管理部',
      reason,
      content: '自下月一日起执行，原规定同时废止。\n执行中的问题请向综合管理部反映。',
      fileKey: '',
    }),
  ),
  ...atEachNode(
    'extraHeadcountApplication',
    '王伟',
    [
      ['郑华', '现有人员已满负荷，同意增员。'],
      ['周明', '编制可以调剂。'],
      ['陈静', '同意，先从内部选拔。'],
    ],
    ['华东新增三家大客户', '标书编制人手不足', '售后回访需要专人', '唐山办事处即将成立'],
    recruitReason => ({
      signId: 101,
      postId: 10,
      workLocation: '北京总部',
      currentHeadcount: 3,
      plannedAddHeadcount: 1,
      selectionMethod: 0,
      recruitReason,
      jobContent: '客户开发与合同跟进',
      genderRequirement: 2,
      ageRequirement: '22至45岁',
      majorRequirement: '环境工程或市场营销',
      educationLevel: '本科',
      arrivalDate: day(30),
      otherRequirements: '能适应长期出差',
      workExperienceRequirement: '三年以上同类经验',
      remark: '',
      fileKeys: '',
    }),
  ),
  ...atEachNode(
    'postChange',
    '林晓',
    [
      ['周明', '同意支援销售部。'],
      ['郑华', '欢迎，合同归档正缺人手。'],
      ['吴刚', '同意'],
      ['周明', '交接清单已核对。'],
      ['陈静', '同意'],
      ['陈静', '薪酬自生效日起调整。'],
      ['林晓', '已知悉，无异议。'],
    ],
    ['丁思涵', '冯文博', '韩志远', '黄建国', '李思涵', '罗文博', '钱志远', '宋建国'],
    name => postChange(name),
  ),
  {
    flowType: 'postChange',
    by: '刘洋',
    filed: [1, '15:10'],
    fields: postChange('刘洋', {
      postType: 7,
      typeDesc: '借调',
      changeDeptName: '综合管理部',
      changePostName: '项目协调',
    }),
  },
]

/** Two documents that the app can submit. Their first approvers have already passed them. */
const leaving: Sample[] = [
  {
    flowType: 'resignApplication',
    by: '王伟明',
    filed: [4, '09:20'],
    fields: { ...resignation, subject: '因深造申请离职' },
    moves: [
      passWith([
        '郑华',
        JSON.stringify({ lastWorkingDate: day(26), handoverPerson: '王伟', opinion: '已谈话，同意离职。' }),
      ]),
    ],
  },
  {
    flowType: 'handoverApplication',
    by: '王伟明',
    filed: [2, '16:30'],
    fields: { ...handover, receiver: '王伟', toDoList: '<p>京东区域三家客户的对账单待确认</p>' },
    moves: [
      passWith(['郑华', JSON.stringify({ date: day(-2) })]),
      passWith(['刘洋', JSON.stringify({ date: day(-2), content: '电脑已交回' })]),
    ],
  },
]

/**
 * The opinions in `leaving` are JSON text, because kinds.ts copies their keys into reply fields:
 * the content 电脑已交回 from 刘洋 at 系统人员 becomes assetCoa. Keep the key names the same on both sides.
 */
export const addSamplePapers = () => addSamples([...samples, ...leaving])
