import { asView, type Approvals } from '@/documents/approval/approvalView'

export const approvals: Approvals<'engineering'> = {
  weeklyReport: async () => asView((await import('./reportForms')).weeklyReview),
}
