/*
 * Maps four keys to functions that import the matching approval view's module when called, not
 * when this table loads.
 */
import { type Approvals } from '@/documents/approval/approvalView'

export const approvals: Approvals<'performance'> = {
  pbctargetReview: async () => (await import('./targetViews')).targetReview,
  pbctargetAdjust: async () => (await import('./targetViews')).targetAdjustment,
  examineSumup: async () => (await import('./result')).resultReview,
  pbcTask: async () => (await import('./evaluationView')).evaluation,
}
