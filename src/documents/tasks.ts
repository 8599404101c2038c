import type { FlowRecord } from '@/api/workflow'
import { isSame } from '@/common/options'

/** The newest step sent the document back: there is nothing to decide here. */
export const isRejected = ({ flowProcessList: [newest] }: FlowRecord) => isSame(newest?.operateType, 2)

/** Whole names count: 王伟 doesn't decide for 王伟明. */
export const isAssignedTo = ({ assignee }: FlowRecord, nickName: string | undefined) =>
  !!nickName &&
  (assignee ?? '')
    .split(/[,，、;；]/)
    .map(name => name.trim())
    .includes(nickName)
