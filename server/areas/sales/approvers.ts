/*
 * Declares the two approval flows for contracts, which both run through department, finance,
 * general and archive in that order.
 */
import { nodes, type FlowType } from '../../approvers'

export const flowTypes: Record<string, FlowType> = {
  salesContract: {
    name: '产销合同',
    numbered: true,
    nodes: [nodes.department, nodes.finance, nodes.general, nodes.archive],
  },
  receiveContract: {
    name: '收入合同',
    numbered: true,
    nodes: [nodes.department, nodes.finance, nodes.general, nodes.archive],
  },
}
