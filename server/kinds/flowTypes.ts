/*
 * Maps the key of an approval to its displayed name and to the ordered nodes that a document
 * passes. A node finds its approvers by a function from the applicant to nicknames, which looks
 * people up when it is called, not when the table is built; 'chosen' stands where there is no such
 * function. A type without its own nodes and a key that isn't in the table both get the two usual
 * nodes, and an unknown key serves as its own name.
 */
import { staff, withPost, type User } from '../people'

/** Who decides at a node, by nickname; a node without anyone is passed over. */
type Approvers = (applicant: User) => string[]

interface FlowNode {
  name: string
  /** 'chosen' = named by whoever passes the document to this node. */
  approvers: Approvers | 'chosen'
}

interface FlowType {
  name: string
  /**
   * Only a missing list falls back to the usual nodes; an empty one would stay empty.
   */
  nodes?: FlowNode[]
}

/**
 * A post must match one of these names as a whole, and one such post is enough for a user who has
 * several.
 */
const leadingPosts = ['总经理', '部门经理', '人事经理', '财务主管', '销售总监', '厂长']
const leads = (user: User) => user.postList.some(post => leadingPosts.includes(post.postName))

/**
 * Finds the leading staff of the applicant's own department, all of them if there are several. An
 * applicant who leads gets an empty list: a 财务主管 who files an `apply` document skips this node and
 * goes on to 总经理.
 */
const departmentManager: Approvers = applicant =>
  leads(applicant)
    ? []
    : staff()
        .filter(user => user.deptId === applicant.deptId && leads(user))
        .map(user => user.nickName)

/**
 * The first call only keeps the name; `withPost` runs when the approvers are asked for. The
 * applicant has no influence on the result.
 */
const post =
  (name: string): Approvers =>
  () =>
    withPost(name).map(user => user.nickName)

const node = (name: string, approvers: FlowNode['approvers']): FlowNode => ({ name, approvers })

/**
 * Many types share these node objects, so a change to one reaches each type that lists it.
 * `finance`, `archive` and `receipt` ask for the same post and differ only in name.
 */
const department = node('部门经理', departmentManager)
const personnel = node('人事审核', post('人事经理'))
const finance = node('财务审核', post('财务主管'))
const general = node('总经理', post('总经理'))
const archive = node('归档', post('财务主管'))
const receipt = node('上传回单', post('财务主管'))

const usualNodes = [department, general]

/** Every type of approval document; one without nodes of its own takes the usual way. */
const flowTypes: Record<string, FlowType> = {
  apply: { name: '请购单', nodes: [department, general, archive] },
  execution: { name: '采办方案' },
  inviteResult: { name: '定标' },
  purchaseContract: { name: '采购合同', nodes: [department, finance, general, archive] },
  payment: { name: '采购付款', nodes: [department, finance, general, receipt] },
  contractChange: { name: '合同变更' },
  leaveApplication: { name: '请假申请', nodes: [department, personnel] },
  overtimeApplication: { name: '加班申请', nodes: [department, personnel] },
  sealApplication: { name: '印章申请' },
  officialTravelApplication: { name: '出差申请' },
  officePayment: { name: '差旅费报销', nodes: [department, finance, general, receipt] },
  externalInvoice: { name: '剂种开票', nodes: [department, finance] },
  salesContract: { name: '产销合同', nodes: [department, finance, general, archive] },
  nonSaleOrder: { name: '非售订单' },
  performanceDispute: { name: '履约争议' },
  weeklyReport: { name: '工程周报' },
  reimbursement: { name: '报销申请', nodes: [department, finance, general, receipt] },
  assetsApplication: { name: '固定资产', nodes: [department, finance, general] },
  indirectPurchaseContract: { name: '间接采办合同', nodes: [department, finance, general, archive] },
  personLoan: { name: '借款审批单', nodes: [department, finance, general] },
  factoryLoan: { name: '生产厂借款', nodes: [department, finance, general] },
  receptionApplication: { name: '招待费申请' },
  laborFeeApplication: { name: '劳务费申请', nodes: [department, finance, general] },
  signatureApplication: { name: '请示报签', nodes: [department, node('会签', 'chosen'), general] },
  licenseBorrowApplication: { name: '证照外借' },
  equipmentUsageApplication: { name: '设备领用' },
  confidentialApplication: { name: '保密协议申请' },
  trainApplication: { name: '培训申请', nodes: [department, personnel, general] },
  resignApplication: {
    name: '辞职申请',
    nodes: [
      node('部门', departmentManager),
      node('综合管理部', post('人事经理')),
      node('公司领导', post('总经理')),
    ],
  },
  handoverApplication: {
    name: '离职交接申请',
    nodes: [
      node('部门部长', departmentManager),
      node('财务经办人', post('财务主管')),
      node('薪酬人员', post('人事经理')),
    ],
  },
  userCollectionPlan: { name: '催款方案' },
  drawingSealApplication: { name: '项目出图盖章' },
  userAccountExpand: { name: '信用量申请' },
  adjustBasic: { name: '月使用量调整' },
  companyReceive: { name: '收款单', nodes: [finance, node('业务人员', 'chosen')] },
  pbctargetAdjust: { name: '个人PBC绩效目标调整' },
  pbctargetReview: { name: '个人PBC绩效目标' },
  examineSumup: { name: '个人PBC绩效目标结果' },
  contractRenewal: { name: '合同续签' },
  employeeContractStop: { name: '合同终止' },
  employeeConfirmation: { name: '新员工转正申请表' },
  onboardingApplication: {
    name: '新员工入职审批单',
    nodes: [personnel, node('试用部门负责人', departmentManager), node('督导员', 'chosen'), general],
  },
  otherInvoice: { name: '开票申请', nodes: [department, finance] },
  pbcTask: { name: '发展潜力评估' },
  publicArticle: { name: '发文审批单' },
  postChange: { name: '人员岗位变动审批表' },
  receiveContract: { name: '收入合同', nodes: [department, finance, general, archive] },
  unionFee: { name: '工会会费缴纳' },
  refundApply: { name: '收款退款申请' },
  unionReimbursement: { name: '工会报销', nodes: [department, finance, receipt] },
  extraHeadcountApplication: { name: '计划外增员' },
}

export const flowTypeName = (flowType: string) => flowTypes[flowType]?.name ?? flowType
/**
 * The demo kind's `testDocument` isn't in the table, so it gets `department` and `general`. The
 * result is the shared list, not a copy.
 */
export const nodesOf = (flowType: string) => flowTypes[flowType]?.nodes ?? usualNodes
