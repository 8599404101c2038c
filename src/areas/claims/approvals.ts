import { approvalView, type Approvals } from '@/documents/approval/approvalView'

const claim = async () => (await import('./claimView')).claimView

export const approvals: Approvals<'claims'> = {
  officePayment: async () =>
    approvalView((await import('./travelClaim')).travelClaim, {
      sections: (await import('./travelClaimView')).travelClaimSections,
    }),
  reimbursement: claim,
  // Without a title of its own, the card shows the name of the document's type.
  unionReimbursement: async () => ({ ...(await claim()), title: undefined }),
  receptionApplication: async () =>
    approvalView((await import('./reception')).reception, {
      sections: (await import('./receptionView')).receptionSections,
      fills: ({ name }, doc) => ({ employeeName: doc.employeeName || name }),
    }),
}
