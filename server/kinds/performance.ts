/*
 * Describes one kind of document, whose approval becomes `pbctargetAdjust` when `targetAdjust` is
 * 2.
 */
import type { DocumentKind } from './kind'

export const performance: DocumentKind[] = [
  {
    flowType: 'pbctargetReview',
    otherFlows: { field: 'targetAdjust', flowTypes: { 2: 'pbctargetAdjust' } },
    path: 'pbcTarget',
    requests: { submit: 'POST pbcTargetStartProcess' },
    title: 'title',
  },
]
