/*
 * Maps two kinds of sales approval to their views, importing them only when asked.
 */
import { type Approvals } from '@/documents/approval/approvalView'

export const approvals: Approvals<'sales'> = {
  salesContract: async () => (await import('./contractViews')).salesContractView,
  receiveContract: async () => (await import('./contractViews')).receiveContractView,
}
