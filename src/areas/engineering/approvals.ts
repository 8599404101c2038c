/*
 * Loads the view for weekly reports only when it is asked for.
 */
import { type Approvals } from '@/documents/approval/approvalView'

export const approvals: Approvals<'engineering'> = {
  weeklyReport: async () => (await import('./reportForms')).weeklyReview,
}
