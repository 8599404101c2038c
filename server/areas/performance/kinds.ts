/*
 * Ties target sheets to their approval, where 2 in targetAdjust selects the adjustment flow.
 */
import type { DocumentKind } from '../../kind'

export const kinds: DocumentKind[] = [
  {
    flowType: 'pbctargetReview',
    otherFlows: { field: 'targetAdjust', flowTypes: { 2: 'pbctargetAdjust' } },
    path: 'pbcTarget',
    requests: { submit: 'POST pbcTargetStartProcess' },
    title: 'title',
  },
]
