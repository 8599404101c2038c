import { asView, type Approvals } from '@/documents/approval/approvalView'

const views = () => import('./approvalViews')

export const approvals: Approvals<'customers'> = {
  userAccountExpand: async () => asView((await views()).creditRaise),
  adjustBasic: async () => asView((await views()).usageChange),
  userCollectionPlan: async () => asView((await views()).collectionLetter),
  performanceDispute: async () => asView((await views()).dispute),
}
