/*
 * Sets the approval flow of each finance document type: its name and the nodes it passes. Most
 * nodes are shared ones, but some find their people in the document's own fields.
 */
import { node, nodes, post, type Approvers, type FlowType } from '../../approvers'
import { customers } from '../../ledger/tables'
import { users } from '../../people'

/** The sales manager of the customer who has paid. */
const seller: Approvers = (_, { payUserId }) => {
  // A missing customer or user ends in {} and so in an empty list of approvers, not in an error.
  const { nickName } = users.get(customers.get(payUserId)?.salesId) ?? {}
  return nickName ? [nickName] : []
}

/**
 * The keys must match the `flowType` values of the document kinds, or a document finds no flow
 * here.
 */
export const flowTypes: Record<string, FlowType> = {
  payment: {
    name: '采购付款',
    numbered: true,
    nodes: [nodes.department, nodes.finance, nodes.general, nodes.receipt],
  },
  externalInvoice: { name: '剂种开票', nodes: [nodes.department, nodes.finance] },
  nonSaleOrder: { name: '非售订单' },
  personLoan: { name: '借款审批单', nodes: [nodes.department, nodes.finance, nodes.general] },
  factoryLoan: { name: '生产厂借款', nodes: [nodes.department, nodes.finance, nodes.general] },
  companyReceive: {
    name: '收款单',
    nodes: [node('业务人员', seller), node('销售总监', post('销售总监'))],
  },
  otherInvoice: { name: '开票申请', nodes: [nodes.department, nodes.finance] },
  unionFee: {
    name: '工会会费缴纳',
    nodes: [node('缴纳会费', (_, { employeeName }) => [String(employeeName)])],
  },
  refundApply: { name: '收款退款申请' },
}
