import { approvalView, type Approvals } from '@/documents/approval/approvalView'

const views = () => import('./approvalViews')

export const approvals: Approvals<'office'> = {
  sealApplication: async () =>
    approvalView((await import('./seal')).seal, { sections: (await views()).seal }),
  drawingSealApplication: async () => (await import('./seal')).drawingSeal,
  assetsApplication: async () =>
    approvalView((await import('./assets')).assets, {
      sections: (await views()).assets,
      fills: ({ name }, doc) => ({ userName: doc.userName || name }),
    }),
  laborFeeApplication: async () =>
    approvalView((await import('./laborFee')).laborFee, { sections: (await views()).laborFee }),
  leaveApplication: async () =>
    approvalView((await import('./leave')).leave, {
      sections: (await views()).leave,
      fills: ({ department }, doc) => ({ deptName: department ?? doc.deptName }),
    }),
  overtimeApplication: async () =>
    approvalView((await import('./overtime')).overtime, { sections: (await views()).overtime }),
  officialTravelApplication: async () =>
    approvalView((await import('./officialTravel')).officialTravel, {
      sections: (await views()).officialTravel,
    }),
  signatureApplication: async () => (await import('./requestReport')).requestReport,
  licenseBorrowApplication: async () =>
    approvalView((await import('./licenseBorrow')).licenseBorrow, {
      sections: (await views()).licenseBorrow,
    }),
  equipmentUsageApplication: async () =>
    approvalView((await import('./equipmentUse')).equipmentUse, { sections: (await views()).equipmentUse }),
}
