import type { Codes } from '@/common/codes'

/** What sets a message off. */
export const triggers: Codes = { 1: '实时', 2: '定时任务', 3: '周期任务' }
