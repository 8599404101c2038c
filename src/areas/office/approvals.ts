import { approvalView, type Approvals } from '@/documents/approval/approvalView'

const rows = () => import('./approvalViews')

export const approvals: Approvals<'office'> = {
  sealApplication: async () => approvalView((await import('./seal')).seal, undefined, (await rows()).seal),
  drawingSealApplication: async () => (await import('./seal')).drawingSeal,
  assetsApplication: async () =>
    approvalView(
      (await import('./assets')).assets,
      ({ name }, doc) => ({ userName: doc.userName || name }),
      (await rows()).assets,
    ),
  laborFeeApplication: async () =>
    approvalView((await import('./laborFee')).laborFee, undefined, (await rows()).laborFee),
  leaveApplication: async () =>
    approvalView(
      (await import('./leave')).leave,
      ({ department }, doc) => ({ deptName: department ?? doc.deptName }),
      (await rows()).leave,
    ),
  overtimeApplication: async () =>
    approvalView((await import('./overtime')).overtime, undefined, (await rows()).overtime),
  officialTravelApplication: async () =>
    approvalView((await import('./officialTravel')).officialTravel, undefined, (await rows()).officialTravel),
  signatureApplication: async () => (await import('./requestReport')).requestReport,
  licenseBorrowApplication: async () =>
    approvalView((await import('./licenseBorrow')).licenseBorrow, undefined, (await rows()).licenseBorrow),
  equipmentUsageApplication: async () =>
    approvalView((await import('./equipmentUse')).equipmentUse, undefined, (await rows()).equipmentUse),
}
