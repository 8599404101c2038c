import { asView, type Approvals } from '@/documents/approval/approvalView'

const views = () => import('./approvalViews')

export const approvals: Approvals<'customers'> = {
  userAccountExpand: async () => asView((await views()).moreCredit),
  adjustBasic: async () => asView((await views()).otherUsage),
  userCollectionPlan: async () => asView((await views()).collectionLetter),
  performanceDispute: async () => asView((await views()).dispute),
}
