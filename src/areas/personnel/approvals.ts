import { approvalView, asView, type Approvals } from '@/documents/approvalView'

export const approvals: Approvals = {
  trainApplication: async () => approvalView((await import('./training')).training, 'relation'),
  confidentialApplication: async () =>
    approvalView((await import('./confidentialAgreement')).confidentialAgreement, 'relation'),
  resignApplication: async () => approvalView((await import('./resignation')).resignation),
  handoverApplication: async () => approvalView((await import('./departure')).departure),
  postChange: async () => asView((await import('./postChange')).postChange),
}
