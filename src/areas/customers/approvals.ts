/*
 * Ties four kinds of customer approval to their views, which share one module that is loaded when
 * a view is first requested.
 */
import { type Approvals } from '@/documents/approval/approvalView'

const views = () => import('./approvalViews')

export const approvals: Approvals<'customers'> = {
  userAccountExpand: async () => (await views()).creditRaise,
  adjustBasic: async () => (await views()).usageChange,
  userCollectionPlan: async () => (await views()).collectionLetter,
  performanceDispute: async () => (await views()).dispute,
}
