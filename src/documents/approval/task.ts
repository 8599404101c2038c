import type { FlowRecord } from '@/api/workflow'
import { isSame } from '@/common/options'

/** Whether the newest step is a refusal: then nobody can decide now. */
export const isRejected = ({ flowProcessList: [newest] }: FlowRecord) => isSame(newest?.operateType, 2)

/** Whether the task waits for this person. Whole names are compared: 王伟 isn't 王伟明. */
export const isAssignedTo = ({ assignee }: FlowRecord, nickName: string | undefined) =>
  !!nickName &&
  (assignee ?? '')
    .split(/[,，、;；]/)
    .map(name => name.trim())
    .includes(nickName)
