import { asView, type Approvals } from '@/documents/approval/approvalView'

export const approvals: Approvals<'performance'> = {
  pbctargetReview: async () => asView((await import('./targetViews')).targetReview),
  pbctargetAdjust: async () => asView((await import('./targetViews')).targetAdjustment),
  examineSumup: async () => asView((await import('./result')).resultReview),
  pbcTask: async () => asView((await import('./evaluationView')).evaluation),
}
