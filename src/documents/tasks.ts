import type { FlowRecord } from '@/api/workflow'
import type { OfTask } from './shapes'

/** Who has applied: in the document's own fields, or on the task itself. */
export const applicantOf = ({ variables, submitAuditUser, submitUser, deptName }: FlowRecord): OfTask => ({
  taskUser: String(variables.submitAuditUser || submitAuditUser || submitUser || ''),
  taskDept: String(variables.deptName || deptName || ''),
})

/** The newest step sent the document back: there is nothing to decide here. */
export const isRejected = ({ flowProcessList: [newest] }: FlowRecord) => Number(newest?.operateType) === 2

/** Whole names count: 王伟 doesn't decide for 王伟明. */
export const isAssignedTo = ({ assignee }: FlowRecord, nickName: string | undefined) =>
  !!nickName &&
  (assignee ?? '')
    .split(/[,，、;；]/)
    .map(name => name.trim())
    .includes(nickName)
