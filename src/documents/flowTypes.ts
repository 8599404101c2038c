/** What the app knows about a type of approval document. */
export interface FlowType {
  name: string
}

export const flowTypes: Partial<Record<string, FlowType>> = {
  apply: { name: '请购单' },
  execution: { name: '采办方案' },
  inviteResult: { name: '定标' },
  purchaseContract: { name: '采购合同' },
  payment: { name: '采购付款' },
  contractChange: { name: '合同变更' },
  leaveApplication: { name: '请假申请' },
  overtimeApplication: { name: '加班申请' },
  sealApplication: { name: '印章申请' },
  officialTravelApplication: { name: '出差申请' },
  officePayment: { name: '差旅费报销' },
  externalInvoice: { name: '剂种开票' },
  salesContract: { name: '产销合同' },
  nonSaleOrder: { name: '非售订单' },
  performanceDispute: { name: '履约争议' },
  weeklyReport: { name: '工程周报' },
  reimbursement: { name: '报销申请' },
  assetsApplication: { name: '固定资产' },
  indirectPurchaseContract: { name: '间接采办合同' },
  personLoan: { name: '借款审批单' },
  factoryLoan: { name: '生产厂借款' },
  receptionApplication: { name: '招待费申请' },
  laborFeeApplication: { name: '劳务费申请' },
  signatureApplication: { name: '请示报签' },
  licenseBorrowApplication: { name: '证照外借' },
  equipmentUsageApplication: { name: '设备领用' },
  confidentialApplication: { name: '保密协议申请' },
  trainApplication: { name: '培训申请' },
  resignApplication: { name: '辞职申请' },
  handoverApplication: { name: '离职交接申请' },
  userCollectionPlan: { name: '催款方案' },
  drawingSealApplication: { name: '项目出图盖章' },
  userAccountExpand: { name: '信用量申请' },
  adjustBasic: { name: '月使用量调整' },
  companyReceive: { name: '收款单' },
  pbctargetAdjust: { name: '个人PBC绩效目标调整' },
  pbctargetReview: { name: '个人PBC绩效目标' },
  examineSumup: { name: '个人PBC绩效目标结果' },
  contractRenewal: { name: '合同续签' },
  employeeContractStop: { name: '合同终止' },
  employeeConfirmation: { name: '新员工转正申请表' },
  onboardingApplication: { name: '新员工入职审批单' },
  otherInvoice: { name: '开票申请' },
  pbcTask: { name: '发展潜力评估' },
  publicArticle: { name: '发文审批单' },
  postChange: { name: '人员岗位变动审批表' },
  receiveContract: { name: '收入合同' },
  unionFee: { name: '工会会费缴纳' },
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
