import type { FlowType } from '../../flowTypes'

export const flowTypes: Record<string, FlowType> = {
  pbctargetAdjust: { name: '个人PBC绩效目标调整' },
  pbctargetReview: { name: '个人PBC绩效目标' },
  examineSumup: { name: '个人PBC绩效目标结果' },
  pbcTask: { name: '发展潜力评估' },
}
