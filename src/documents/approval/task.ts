import type { FlowRecord } from '@/api/workflow'
import { isSame, type Id } from '@/common/options'
import { forgetKept } from '@/composables/useKept'

/** Whether the newest step is a refusal: then nobody can decide now. */
export const isRejected = ({ flowProcessList: [newest] }: FlowRecord) => isSame(newest?.operateType, 2)

/** Whether the task waits for this person. Whole names are compared: 王伟 isn't 王伟明. */
export const isAssignedTo = ({ assignee }: FlowRecord, nickName: string | undefined) =>
  !!nickName &&
  (assignee ?? '')
    .split(/[,，、;；]/)
    .map(name => name.trim())
    .includes(nickName)

const kept = '审批:'
/** The name under which the phone keeps what an approver writes for a task. */
export const keptName = (taskId: Id) => `${kept}${taskId}`
/** Others have decided on the remaining tasks, or their applicants have taken them back. */
export function forgetAllBut(waiting: FlowRecord[]): void {
  const names = new Set(waiting.map(({ id }) => keptName(id)))
  forgetKept(name => name.startsWith(kept) && !names.has(name))
}
