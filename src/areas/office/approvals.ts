import { approvalView, type Approvals } from '@/documents/approval/approvalView'

export const approvals: Approvals<'office'> = {
  sealApplication: async () => approvalView((await import('./seal')).seal),
  drawingSealApplication: async () => (await import('./seal')).drawingSeal,
  assetsApplication: async () =>
    approvalView((await import('./assets')).assets, ({ name }, doc) => ({
      userName: doc.userName || name,
    })),
  laborFeeApplication: async () => approvalView((await import('./laborFee')).laborFee),
  leaveApplication: async () =>
    approvalView((await import('./leave')).leave, ({ department }, doc) => ({
      deptName: department ?? doc.deptName,
    })),
  overtimeApplication: async () => approvalView((await import('./overtime')).overtime),
  officialTravelApplication: async () => approvalView((await import('./officialTravel')).officialTravel),
  signatureApplication: async () => approvalView((await import('./requestReport')).requestReport),
  licenseBorrowApplication: async () => approvalView((await import('./licenseBorrow')).licenseBorrow),
  equipmentUsageApplication: async () => approvalView((await import('./equipmentUse')).equipmentUse),
}
