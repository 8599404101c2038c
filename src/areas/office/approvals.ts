import { approvalView, type Approvals } from '@/documents/approval/approvalView'

export const approvals: Approvals<'office'> = {
  sealApplication: async () => (await import('./seal')).seal,
  drawingSealApplication: async () => (await import('./seal')).drawingSeal,
  assetsApplication: async () =>
    approvalView((await import('./assets')).assets, ({ name }, doc) => ({
      userName: doc.userName || name,
    })),
  laborFeeApplication: async () => (await import('./laborFee')).laborFee,
  leaveApplication: async () =>
    approvalView((await import('./leave')).leave, ({ department }, doc) => ({
      deptName: department ?? doc.deptName,
    })),
  overtimeApplication: async () => (await import('./overtime')).overtime,
  officialTravelApplication: async () => (await import('./officialTravel')).officialTravel,
  signatureApplication: async () => (await import('./requestReport')).requestReport,
  licenseBorrowApplication: async () => (await import('./licenseBorrow')).licenseBorrow,
  equipmentUsageApplication: async () => (await import('./equipmentUse')).equipmentUse,
}
