import { day, laySamples, type Sample } from '../../samples'

// Papers that the personnel department starts: no form of the app files them.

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
  // Covered with the phrase that the personnel department gives to its readers; here it is "工资-phrase_2024".
  probationSalary: 'U2FsdGVkX19abmzYwxR2HnwPUuySmD28TfP+ym5k6pg=',
  formalSalary: 14000,
  unit: '月',
  laborContract: '三年固定期限',
  socialInsurance: '入职当月缴纳',
  hrOtherInformation: '',
  fileKeys: '',
})

const samples: Sample[] = [
  {
    flowType: 'onboardingApplication',
    by: '陈静',
    filed: [2, '11:20'],
    fields: onboarding('许知远', '综合管理部', '行政专员'),
  },
  {
    flowType: 'onboardingApplication',
    by: '陈静',
    filed: [4, '09:50'],
    fields: onboarding('叶文清', '销售部', '销售专员'),
    moves: [['周明', 'pass', '同意']],
  },
  {
    flowType: 'employeeConfirmation',
    by: '陈静',
    filed: [3, '14:15'],
    fields: {
      nickName: '白志远',
      deptName: '销售部',
      postName: '销售专员',
      joinDate: day(-92),
      confirmDate: day(4),
      supervisor: '王伟',
      fileKey: '',
    },
  },
  {
    flowType: 'contractRenewal',
    by: '陈静',
    filed: [5, '10:05'],
    fields: {
      nickName: '林晓',
      deptName: '综合管理部',
      postName: '行政专员',
      joinDate: day(-1060),
      contratDate: day(30),
      description: '该员工上一合同期内考核均为良好以上。',
      fileKey: '',
    },
  },
  {
    flowType: 'employeeContractStop',
    by: '陈静',
    filed: [6, '16:40'],
    fields: {
      employeeName: '曹建国',
      deptName: '销售部',
      postName: '销售专员',
      reason: '合同到期，双方协商不再续签',
      leafDate: day(24),
      fileKey: '',
    },
  },
  {
    flowType: 'publicArticle',
    by: '周明',
    filed: [1, '09:30'],
    fields: {
      signName: 'Veltora环保科技有限公司',
      deptName: '综合管理部',
      reason: '发布新版考勤管理办法',
      content: '自下月一日起执行新版考勤管理办法。\n外勤人员以工作台打卡记录为准。',
      fileKey: '',
    },
  },
  {
    flowType: 'extraHeadcountApplication',
    by: '刘洋',
    filed: [2, '17:10'],
    fields: {
      signId: 101,
      postId: 5,
      workLocation: '唐山工厂',
      currentHeadcount: 3,
      plannedAddHeadcount: 1,
      selectionMethod: 0,
      recruitReason: '扩建项目进入安装阶段，现场人手不足',
      jobContent: '设备安装与调试的现场管理',
      genderRequirement: 2,
      ageRequirement: '22至45岁',
      majorRequirement: '环境工程或机械',
      educationLevel: '本科',
      arrivalDate: day(30),
      otherRequirements: '能适应长期出差',
      workExperienceRequirement: '三年以上同类项目经验',
      remark: '',
      fileKeys: '',
    },
  },
]

export const layPapers = () => laySamples(samples)
