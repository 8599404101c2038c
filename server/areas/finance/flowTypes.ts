/*
 * Maps finance flow types to their names and, where a type has them, to the list of nodes it
 * passes. Types such as `refundApply` carry just a name.
 */
import { node, nodes, type FlowType } from '../../flowTypes'

export const flowTypes: Record<string, FlowType> = {
  payment: { name: '采购付款', nodes: [nodes.department, nodes.finance, nodes.general, nodes.receipt] },
  externalInvoice: { name: '剂种开票', nodes: [nodes.department, nodes.finance] },
  nonSaleOrder: { name: '非售订单' },
  personLoan: { name: '借款审批单', nodes: [nodes.department, nodes.finance, nodes.general] },
  factoryLoan: { name: '生产厂借款', nodes: [nodes.department, nodes.finance, nodes.general] },
  companyReceive: { name: '收款单', nodes: [nodes.finance, node('业务人员', 'chosen')] },
  otherInvoice: { name: '开票申请', nodes: [nodes.department, nodes.finance] },
  unionFee: { name: '工会会费缴纳' },
  refundApply: { name: '收款退款申请' },
}
