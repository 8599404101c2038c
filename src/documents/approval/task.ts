import { inject, onBeforeUnmount, type InjectionKey } from 'vue'
import type { FlowRecord } from '@/api/workflow'
import { isSame } from '@/common/options'
import type { AnyDoc } from '@/components/fields/fields'
import type { DecisionHooks } from '../shapes'

/** The newest step sent the document back: there is nothing to decide here. */
export const isRejected = ({ flowProcessList: [newest] }: FlowRecord) => isSame(newest?.operateType, 2)

/** Whole names count: 王伟 doesn't decide for 王伟明. */
export const isAssignedTo = ({ assignee }: FlowRecord, nickName: string | undefined) =>
  !!nickName &&
  (assignee ?? '')
    .split(/[,，、;；]/)
    .map(name => name.trim())
    .includes(nickName)

/** An approval task, for the parts of its document that take part in the decision. */
interface TaskLink {
  task: FlowRecord
  /** The document's own id. */
  businessId: string
  /** The task doesn't wait for this user: nothing can be filled in or saved. */
  readonly: boolean
  /** It is shown because another document refers to it: not even what a decided task leaves open can be entered. */
  related: boolean
  /** What the approver has written into the document and not filed yet. It outlives the card. */
  readonly written?: AnyDoc
  /** Adds to what happens with a decision. */
  join: (hooks: DecisionHooks) => () => void
  /** Passes the task, once all that the document asks for has been filled in. */
  finish: () => void
}
export const taskKey: InjectionKey<TaskLink> = Symbol('task')

/** Nothing where a document is read outside its approval. */
export function useTask() {
  const link = inject(taskKey, undefined)
  if (!link) return
  const joined: (() => void)[] = []
  onBeforeUnmount(() => joined.forEach(leave => leave()))
  return {
    get task() {
      return link.task
    },
    get businessId() {
      return link.businessId
    },
    get readonly() {
      return link.readonly
    },
    get related() {
      return link.related
    },
    get written() {
      return link.written
    },
    join: (hooks: DecisionHooks) => void joined.push(link.join(hooks)),
    finish: link.finish,
  }
}
