import { asView, type Approvals } from '@/documents/approval/approvalView'

export const approvals: Approvals<'sales'> = {
  salesContract: async () => asView((await import('./contractViews')).salesContractView),
  receiveContract: async () => asView((await import('./contractViews')).receiveContractView),
}
