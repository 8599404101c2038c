/*
 * Names each kind of office request and, for some, lists the steps of approval in their order. The
 * keys must equal the `flowType` values in `kinds.ts` and in the samples. The signature request
 * has a step whose approver is chosen along the way.
 */
import { node, nodes, type FlowType } from '../../approvers'

export const flowTypes: Record<string, FlowType> = {
  leaveApplication: { name: '请假申请', nodes: [nodes.department, nodes.personnel] },
  overtimeApplication: { name: '加班申请', nodes: [nodes.department, nodes.personnel] },
  sealApplication: { name: '印章申请', namesApplicant: true },
  officialTravelApplication: { name: '出差申请' },
  assetsApplication: { name: '固定资产', nodes: [nodes.department, nodes.finance, nodes.general] },
  signatureApplication: {
    name: '请示报签',
    nodes: [nodes.department, node('会签', 'chosen'), nodes.general],
  },
  licenseBorrowApplication: { name: '证照外借' },
  equipmentUsageApplication: { name: '设备领用' },
  laborFeeApplication: { name: '劳务费申请', nodes: [nodes.department, nodes.finance, nodes.general] },
  drawingSealApplication: { name: '项目出图盖章' },
}
