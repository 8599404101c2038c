/*
 * Names the weekly report flow, without setting any approval steps.
 */
import type { FlowType } from '../../flowTypes'

export const flowTypes: Record<string, FlowType> = {
  weeklyReport: { name: '工程周报' },
}
