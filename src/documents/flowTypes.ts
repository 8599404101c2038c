import type { FlowRecord } from '@/api/workflow'
import { label, type Codes } from '@/common/codes'
import { isSame } from '@/common/options'
import type { Decision } from '@/composables/useDecision'
import type { Approvals } from './approval/approvalView'
import type { AnyKind } from './kind'
import type { AnyShown, AnyView } from './rows'

/** The folders of areas whose documents are approved. */
export type Area =
  | 'office'
  | 'personnel'
  | 'claims'
  | 'performance'
  | 'finance'
  | 'customers'
  | 'sales'
  | 'purchasing'
  | 'engineering'

/** The app's knowledge of a type of approval document. */
export interface FlowType {
  name: string
  /** The area whose `approvals.ts` has the view for approvers. */
  area: Area
  /** Only for older types whose tasks have another id in `businessId`: where they have the document's id. */
  idIn?: 'variables' | 'newestStep'
  /** A line in the card's head. By default the project; false: no such line. */
  project?: AnyShown | false
  /** The buttons for its approver, in their order. */
  decisions?: Decision[]
  /** The card doesn't show the last approver. */
  withoutReviewers?: boolean
  /** No flow runs for this type: the app makes the task of the document alone. */
  withoutTask?: boolean
}

const usual: Decision[] = ['pass', 'reject', 'copy', 'entrust']
/** Performance targets are passed with a signature. */
const signed: Decision[] = ['sign', 'reject', 'copy']

const projectName: AnyShown = { label: '项目名称', value: 'programName' }
const salesTypes: Codes = { 1: '非工程类/框架合同', 2: '工程类/总价合同' }
const contractProject: AnyShown = {
  label: '项目类型',
  value: ({ salesType }) => label(salesTypes, String(salesType)) || '工程类/订单合同',
}
const programTypes: Codes = { 0: '工程类', 1: '非工程类', 2: '框架合同' }
const paymentProject: AnyShown = {
  label: '请款类型',
  value: ({ programType }) => label(programTypes, String(programType)),
  when: ({ settlementList }) => Number(settlementList?.[0]?.contractTypeId) === 1,
}

const known = {
  apply: { name: '请购单', area: 'purchasing', idIn: 'newestStep' },
  execution: { name: '采办方案', area: 'purchasing' },
  inviteResult: { name: '定标', area: 'purchasing' },
  purchaseContract: { name: '采购合同', area: 'purchasing', idIn: 'newestStep', project: contractProject },
  payment: { name: '采购付款', area: 'finance', idIn: 'newestStep', project: paymentProject },
  contractChange: { name: '合同变更', area: 'purchasing', project: contractProject },
  leaveApplication: { name: '请假申请', area: 'office', project: false },
  overtimeApplication: { name: '加班申请', area: 'office', project: false },
  sealApplication: { name: '印章申请', area: 'office', project: false },
  officialTravelApplication: { name: '出差申请', area: 'office', project: false },
  officePayment: { name: '差旅费报销', area: 'claims' },
  externalInvoice: { name: '剂种开票', area: 'finance' },
  salesContract: { name: '产销合同', area: 'sales', idIn: 'newestStep', project: false },
  nonSaleOrder: { name: '非售订单', area: 'finance' },
  performanceDispute: { name: '履约争议', area: 'customers' },
  weeklyReport: { name: '工程周报', area: 'engineering', project: false, withoutReviewers: true },
  reimbursement: { name: '报销申请', area: 'claims', project: false },
  assetsApplication: { name: '固定资产', area: 'office', idIn: 'variables', project: false },
  indirectPurchaseContract: { name: '间接采办合同', area: 'purchasing' },
  personLoan: { name: '借款审批单', area: 'finance' },
  factoryLoan: { name: '生产厂借款', area: 'finance' },
  receptionApplication: { name: '招待费申请', area: 'claims', idIn: 'variables' },
  laborFeeApplication: { name: '劳务费申请', area: 'office', idIn: 'variables', project: false },
  signatureApplication: { name: '请示报签', area: 'office', idIn: 'variables', project: false },
  licenseBorrowApplication: { name: '证照外借', area: 'office', idIn: 'variables', project: false },
  equipmentUsageApplication: { name: '设备领用', area: 'office', idIn: 'variables', project: false },
  confidentialApplication: { name: '保密协议申请', area: 'personnel', idIn: 'variables', project: false },
  trainApplication: { name: '培训申请', area: 'personnel', idIn: 'variables', project: false },
  resignApplication: { name: '辞职申请', area: 'personnel', project: false },
  handoverApplication: {
    name: '离职交接申请',
    area: 'personnel',
  },
  userCollectionPlan: { name: '催款方案', area: 'customers' },
  drawingSealApplication: { name: '项目出图盖章', area: 'office' },
  userAccountExpand: { name: '信用量申请', area: 'customers' },
  adjustBasic: { name: '月使用量调整', area: 'customers' },
  companyReceive: { name: '收款单', area: 'finance' },
  pbctargetAdjust: { name: '个人PBC绩效目标调整', area: 'performance', project: false, decisions: signed },
  pbctargetReview: { name: '个人PBC绩效目标', area: 'performance', project: false, decisions: signed },
  examineSumup: {
    name: '个人PBC绩效目标结果',
    area: 'performance',
    project: false,
    decisions: ['pass', 'reject', 'copy'],
  },
  contractRenewal: { name: '合同续签', area: 'personnel', idIn: 'variables' },
  employeeContractStop: { name: '合同终止', area: 'personnel', idIn: 'variables' },
  employeeConfirmation: { name: '新员工转正申请表', area: 'personnel', idIn: 'variables' },
  onboardingApplication: { name: '新员工入职审批单', area: 'personnel', idIn: 'variables', project: false },
  otherInvoice: { name: '开票申请', area: 'finance' },
  pbcTask: { name: '发展潜力评估', area: 'performance', decisions: [] },
  publicArticle: { name: '发文审批单', area: 'personnel', idIn: 'variables' },
  postChange: { name: '人员岗位变动审批表', area: 'personnel', idIn: 'variables' },
  receiveContract: { name: '收入合同', area: 'sales', idIn: 'newestStep' },
  unionFee: { name: '工会会费缴纳', area: 'finance', decisions: ['pay'], withoutTask: true },
  refundApply: { name: '收款退款申请', area: 'finance', idIn: 'variables' },
  unionReimbursement: { name: '工会报销', area: 'claims' },
  extraHeadcountApplication: { name: '计划外增员', area: 'personnel' },
} satisfies Record<string, FlowType>
/** The keys of all types, so that the compiler finds unknown ones. */
export type FlowTypeKey = keyof typeof known
export type FlowTypeIn<Name extends Area> = {
  [Key in FlowTypeKey]: (typeof known)[Key]['area'] extends Name ? Key : never
}[FlowTypeKey]
export const flowTypes: Partial<Record<string, FlowType>> = known

/** The name of a document's type; an unknown one has none. */
export function flowTypeName(flowType: string, variables?: { pbcType?: unknown } | null): string {
  // One type serves persons and departments.
  if (flowType === 'pbctargetReview' && isSame(variables?.pbcType, 2)) return '部门经营管理目标'
  return flowTypes[flowType]?.name ?? ''
}

/** The type of a task's document. An unknown type gets the usual buttons. */
export function flowTypeOf({ flowType, variables }: Pick<FlowRecord, 'flowType' | 'variables'>) {
  const key = String(variables.flowType || flowType || '')
  const type = { decisions: usual, project: projectName, ...flowTypes[key] }
  return { ...type, key, name: flowTypeName(key, variables), view: () => viewOf(key) }
}

/** Loads the approvers' views of an area with the first card that needs one. Only this table may import areas. */
const areas: { [Name in Area]: () => Promise<{ approvals: Approvals<Name> }> } = {
  office: () => import('../areas/office/approvals'),
  personnel: () => import('../areas/personnel/approvals'),
  claims: () => import('../areas/claims/approvals'),
  performance: () => import('../areas/performance/approvals'),
  finance: () => import('../areas/finance/approvals'),
  customers: () => import('../areas/customers/approvals'),
  sales: () => import('../areas/sales/approvals'),
  purchasing: () => import('../areas/purchasing/approvals'),
  engineering: () => import('../areas/engineering/approvals'),
}
/** The view of a type, or the kind that its applicants file. An unknown type shows the task's variables. */
async function viewOf(flowType: string): Promise<AnyView | AnyKind> {
  const area = flowTypes[flowType]?.area
  if (!area) return (await import('./approval/unknownTypeView')).unknownTypeView
  const { approvals }: { approvals: Partial<Approvals<Area>> } = await areas[area]()
  return approvals[flowType as FlowTypeKey]!()
}

/** The key of the type that a link names. Some links use another key than the tasks. */
export const flowTypeInLink = (named: string) => (named === 'unionFeeApplication' ? 'unionFee' : named)
