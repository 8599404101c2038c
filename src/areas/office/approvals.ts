import { approvalView, type Approvals } from '@/documents/approvalView'

export const approvals: Approvals = {
  leaveApplication: async () => approvalView((await import('./leave')).leave),
  overtimeApplication: async () => approvalView((await import('./overtime')).overtime),
  officialTravelApplication: async () =>
    approvalView((await import('./officialTravel')).officialTravel, 'application'),
  signatureApplication: async () => approvalView((await import('./requestReport')).requestReport, 'relation'),
  licenseBorrowApplication: async () =>
    approvalView((await import('./licenseBorrow')).licenseBorrow, 'relation'),
  equipmentUsageApplication: async () =>
    approvalView((await import('./equipmentUse')).equipmentUse, 'relation'),
}
