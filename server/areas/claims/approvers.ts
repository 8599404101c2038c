/*
 * Lists the claims' types of documents with their nodes in order; receptionApplication names none,
 * so it gets the usual two, department manager and general manager.
 */
import { nodes, type FlowType } from '../../approvers'

export const flowTypes: Record<string, FlowType> = {
  officePayment: {
    name: '差旅费报销',
    nodes: [nodes.department, nodes.finance, nodes.general, nodes.receipt],
  },
  reimbursement: { name: '报销申请', nodes: [nodes.department, nodes.finance, nodes.general, nodes.receipt] },
  receptionApplication: { name: '招待费申请' },
  unionReimbursement: { name: '工会报销', nodes: [nodes.department, nodes.finance, nodes.receipt] },
}
