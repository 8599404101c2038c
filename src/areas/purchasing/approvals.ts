/*
 * Gives for each purchasing flow the way to get its approval view. The modules are imported only
 * when one of these functions is called, and five of them share `approvalViews`.
 */
import { type Approvals } from '@/documents/approval/approvalView'

const views = () => import('./approvalViews')

export const approvals: Approvals<'purchasing'> = {
  apply: async () => (await import('./requisitionView')).requisitionView,
  execution: async () => (await views()).executionView,
  inviteResult: async () => (await views()).inviteResultView,
  purchaseContract: async () => (await views()).purchaseContractView,
  indirectPurchaseContract: async () => (await views()).indirectContractView,
  contractChange: async () => (await views()).contractChangeView,
}
