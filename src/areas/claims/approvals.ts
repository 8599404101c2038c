import { approvalView, type Approvals } from '@/documents/approvalView'

export const approvals: Approvals = {
  officePayment: async () => approvalView((await import('./travelClaim')).travelClaim),
}
