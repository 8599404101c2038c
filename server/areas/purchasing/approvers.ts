/*
 * Names the purchasing flow types and, for three of them, sets the order of signing. Both kinds of
 * contract add finance between the department and the general manager.
 */
import { nodes, type FlowType } from '../../approvers'

export const flowTypes: Record<string, FlowType> = {
  apply: { name: '请购单', numbered: true, nodes: [nodes.department, nodes.general, nodes.archive] },
  execution: { name: '采办方案' },
  inviteResult: { name: '定标' },
  purchaseContract: {
    name: '采购合同',
    numbered: true,
    nodes: [nodes.department, nodes.finance, nodes.general, nodes.archive],
  },
  contractChange: { name: '合同变更' },
  indirectPurchaseContract: {
    name: '间接采办合同',
    namesApplicant: true,
    nodes: [nodes.department, nodes.finance, nodes.general, nodes.archive],
  },
}
