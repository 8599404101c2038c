/*
 * Names the four approval flows for customers, keyed by their flow type.
 */
import type { FlowType } from '../../approvers'

export const flowTypes: Record<string, FlowType> = {
  performanceDispute: { name: '履约争议' },
  userCollectionPlan: { name: '催款方案' },
  userAccountExpand: { name: '信用量申请' },
  adjustBasic: { name: '月使用量调整' },
}
