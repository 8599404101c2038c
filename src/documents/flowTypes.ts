import type { FlowRecord } from '@/api/workflow'
import type { Row } from '@/components/docRows'
import { label, type Codes } from '@/common/codes'
import type { Decision } from '@/composables/useDecision'
import { describedView, type DocumentView } from './view'

type Fields = Record<string, unknown>

/** What the app knows about a type of approval document, and where types differ in their approval. */
export interface FlowType {
  name: string
  /** How an approver reads it, loaded with the first card that shows one; by default, what the task carries. */
  view?: () => Promise<DocumentView>
  /** The line that says what the document belongs to: its project, unless another row is given, or none. */
  project?: Row<Fields> | false
  /** What its approver can do, in the order of the buttons. */
  decisions?: Decision[]
  /** The card doesn't tell who has reviewed it. */
  withoutReviewers?: boolean
  /** No flow runs for it: its document alone makes the task. */
  withoutTask?: boolean
}

const carried = async () => (await import('./views/carried')).carriedView
const usual: Decision[] = ['pass', 'reject', 'copy', 'entrust']
/** A performance plan is passed by signing it. */
const signed: Decision[] = ['sign', 'reject', 'copy']

const projectName: Row<Fields> = { label: '项目名称', value: 'programName' }
const salesTypes: Codes = { 1: '非工程类/框架合同', 2: '工程类/总价合同' }
const contractProject: Row<Fields> = {
  label: '项目类型',
  value: ({ salesType }) => label(salesTypes, String(salesType)) || '工程类/订单合同',
}
const programTypes: Codes = { 0: '工程类', 1: '非工程类', 2: '框架合同' }
const paymentProject: Row<Fields> = {
  label: '请款类型',
  value: ({ programType }) => label(programTypes, String(programType)),
  when: ({ settlementList: [first] = [] }: { settlementList?: { contractTypeId?: unknown }[] }) =>
    Number(first?.contractTypeId) === 1,
}

export const flowTypes: Partial<Record<string, FlowType>> = {
  apply: { name: '请购单' },
  execution: { name: '采办方案' },
  inviteResult: { name: '定标' },
  purchaseContract: { name: '采购合同', project: contractProject },
  payment: { name: '采购付款', project: paymentProject },
  contractChange: { name: '合同变更', project: contractProject },
  leaveApplication: {
    name: '请假申请',
    project: false,
    view: async () => describedView((await import('./leave')).leave),
  },
  overtimeApplication: {
    name: '加班申请',
    project: false,
    view: async () => describedView((await import('./overtime')).overtime),
  },
  sealApplication: { name: '印章申请', project: false },
  officialTravelApplication: {
    name: '出差申请',
    project: false,
    view: async () => describedView((await import('./officialTravel')).officialTravel, 'application'),
  },
  officePayment: { name: '差旅费报销' },
  externalInvoice: { name: '剂种开票' },
  salesContract: { name: '产销合同', project: false },
  nonSaleOrder: { name: '非售订单' },
  performanceDispute: { name: '履约争议' },
  weeklyReport: { name: '工程周报', project: false, withoutReviewers: true },
  reimbursement: { name: '报销申请', project: false },
  assetsApplication: { name: '固定资产', project: false },
  indirectPurchaseContract: { name: '间接采办合同' },
  personLoan: { name: '借款审批单', view: async () => (await import('./views/loan')).loanView },
  factoryLoan: { name: '生产厂借款', view: async () => (await import('./views/loan')).loanView },
  receptionApplication: { name: '招待费申请' },
  laborFeeApplication: { name: '劳务费申请', project: false },
  signatureApplication: {
    name: '请示报签',
    project: false,
    view: async () => describedView((await import('./requestReport')).requestReport, 'relation'),
  },
  licenseBorrowApplication: {
    name: '证照外借',
    project: false,
    view: async () => describedView((await import('./licenseBorrow')).licenseBorrow, 'relation'),
  },
  equipmentUsageApplication: {
    name: '设备领用',
    project: false,
    view: async () => describedView((await import('./equipmentUse')).equipmentUse, 'relation'),
  },
  confidentialApplication: {
    name: '保密协议申请',
    project: false,
    view: async () =>
      describedView((await import('./confidentialAgreement')).confidentialAgreement, 'relation'),
  },
  trainApplication: {
    name: '培训申请',
    project: false,
    view: async () => describedView((await import('./training')).training, 'relation'),
  },
  resignApplication: {
    name: '辞职申请',
    project: false,
    view: async () => describedView((await import('./resignation')).resignation),
  },
  handoverApplication: {
    name: '离职交接申请',
    view: async () => describedView((await import('./departure')).departure),
  },
  userCollectionPlan: { name: '催款方案' },
  drawingSealApplication: { name: '项目出图盖章' },
  userAccountExpand: { name: '信用量申请' },
  adjustBasic: { name: '月使用量调整' },
  companyReceive: { name: '收款单' },
  pbctargetAdjust: { name: '个人PBC绩效目标调整', project: false, decisions: signed },
  pbctargetReview: { name: '个人PBC绩效目标', project: false, decisions: signed },
  examineSumup: { name: '个人PBC绩效目标结果', project: false, decisions: ['pass', 'reject', 'copy'] },
  contractRenewal: { name: '合同续签' },
  employeeContractStop: { name: '合同终止' },
  employeeConfirmation: { name: '新员工转正申请表' },
  onboardingApplication: { name: '新员工入职审批单', project: false },
  otherInvoice: { name: '开票申请' },
  pbcTask: { name: '发展潜力评估', decisions: [] },
  publicArticle: { name: '发文审批单' },
  postChange: { name: '人员岗位变动审批表' },
  receiveContract: { name: '收入合同' },
  unionFee: { name: '工会会费缴纳', decisions: ['pay'], withoutTask: true },
  refundApply: { name: '收款退款申请' },
  unionReimbursement: { name: '工会报销' },
  extraHeadcountApplication: { name: '计划外增员' },
}

/** The name of a document's type; an unknown one has none. */
export function getFlowTypeDesc(flowType: string, variables?: { pbcType?: unknown } | null): string {
  // One type serves persons and departments.
  if (flowType === 'pbctargetReview' && String(variables?.pbcType) === '2') return '部门经营管理目标'
  return flowTypes[flowType]?.name ?? ''
}

/** What is known of a task's document type; of an unheard-of one, what holds for most. */
export function flowTypeOf({ flowType, variables }: Pick<FlowRecord, 'flowType' | 'variables'>) {
  const key = String(variables.flowType || flowType || '')
  const known = { view: carried, decisions: usual, project: projectName, ...flowTypes[key] }
  return { ...known, key, name: getFlowTypeDesc(key, variables) }
}

/** Links name some types otherwise. */
export const flowTypeKey = (named: string) => (named === 'unionFeeApplication' ? 'unionFee' : named)
