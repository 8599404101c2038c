import { approvalView, asView, type Approvals } from '@/documents/approval/approvalView'

const claim = async () => asView((await import('./claimApproval')).claimApproval)

export const approvals: Approvals<'claims'> = {
  officePayment: async () => approvalView((await import('./travelClaim')).travelClaim),
  reimbursement: claim,
  // Its cards keep the name of the flow.
  unionReimbursement: async () => ({ ...(await claim()), title: undefined }),
  receptionApplication: async () =>
    approvalView((await import('./reception')).reception, ({ name }, doc) => ({
      employeeName: doc.employeeName || name,
    })),
}
