/*
 * Maps each kind of office approval to a function that loads what is needed to show it. Most
 * entries import the document's module and its section list, then join them with `approvalView`;
 * two return an export of their module as it is. Nothing is imported until an entry is called.
 */
import { approvalView, type Approvals } from '@/documents/approval/approvalView'

/**
 * Repeated calls are cheap, since a module is evaluated once and then reused.
 */
const views = () => import('./approvalViews')

export const approvals: Approvals<'office'> = {
  sealApplication: async () =>
    approvalView((await import('./seal')).seal, { sections: (await views()).sealSections }),
  // Shares its module with the entry above but takes another export, without sections.
  drawingSealApplication: async () => (await import('./seal')).drawingSeal,
  assetsApplication: async () =>
    approvalView((await import('./assets')).assets, { sections: (await views()).assetsSections }),
  laborFeeApplication: async () =>
    approvalView((await import('./laborFee')).laborFee, { sections: (await views()).laborFeeSections }),
  leaveApplication: async () =>
    approvalView((await import('./leave')).leave, {
      sections: (await views()).leaveSections,
      // `??` falls back on the document only if `department` is null or undefined; an empty string
      // would be kept.
      fills: ({ department }, doc) => ({ deptName: department ?? doc.deptName }),
    }),
  overtimeApplication: async () =>
    approvalView((await import('./overtime')).overtime, { sections: (await views()).overtimeSections }),
  officialTravelApplication: async () =>
    approvalView((await import('./officialTravel')).officialTravel, {
      sections: (await views()).officialTravelSections,
    }),
  signatureApplication: async () => (await import('./requestReport')).requestReport,
  licenseBorrowApplication: async () =>
    approvalView((await import('./licenseBorrow')).licenseBorrow, {
      sections: (await views()).licenseBorrowSections,
    }),
  equipmentUsageApplication: async () =>
    approvalView((await import('./equipmentUse')).equipmentUse, {
      sections: (await views()).equipmentUseSections,
    }),
}
