import { approvalView, asView, type Approvals } from '@/documents/approval/approvalView'

export const approvals: Approvals<'office'> = {
  sealApplication: async () => approvalView((await import('./seal')).seal),
  drawingSealApplication: async () => asView((await import('./seal')).drawingSeal),
  assetsApplication: async () =>
    approvalView((await import('./assets')).assets, 'relation', ({ name }, doc) => ({
      userName: doc.userName || name,
    })),
  laborFeeApplication: async () => approvalView((await import('./laborFee')).laborFee, 'relation'),
  leaveApplication: async () =>
    approvalView((await import('./leave')).leave, 'business', ({ department }, doc) => ({
      deptName: department ?? doc.deptName,
    })),
  overtimeApplication: async () => approvalView((await import('./overtime')).overtime),
  officialTravelApplication: async () =>
    approvalView((await import('./officialTravel')).officialTravel, 'application'),
  signatureApplication: async () => approvalView((await import('./requestReport')).requestReport, 'relation'),
  licenseBorrowApplication: async () =>
    approvalView((await import('./licenseBorrow')).licenseBorrow, 'relation'),
  equipmentUsageApplication: async () =>
    approvalView((await import('./equipmentUse')).equipmentUse, 'relation'),
}
