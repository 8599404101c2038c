import { asView, type Approvals } from '@/documents/approval/approvalView'

const views = () => import('./approvalViews')

export const approvals: Approvals<'purchasing'> = {
  apply: async () => asView((await import('./requisitionView')).requisitionView),
  execution: async () => asView((await views()).executionView),
  inviteResult: async () => asView((await views()).inviteResultView),
  purchaseContract: async () => asView((await views()).purchaseContractView),
  indirectPurchaseContract: async () => asView((await views()).indirectContractView),
  contractChange: async () => asView((await views()).contractChangeView),
}
