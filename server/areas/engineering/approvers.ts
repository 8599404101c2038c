/*
 * Gives weekly reports one approval step, decided by whomever projectManager returns.
 */
import { node, type FlowType } from '../../approvers'
import { projectManager } from './reportRecords'

export const flowTypes: Record<string, FlowType> = {
  weeklyReport: { name: '工程周报', nodes: [node('项目经理', projectManager)] },
}
