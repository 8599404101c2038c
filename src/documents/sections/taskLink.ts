import { inject, onBeforeUnmount, type InjectionKey } from 'vue'
import type { FlowRecord } from '@/api/workflow'
import type { AnyDoc } from '@/components/fields/fields'
import type { DecisionHooks } from '../shapes'

/** The approval task, for those parts of its document that take part in the decision. */
interface TaskLink {
  task: FlowRecord
  /** The document's own id. */
  businessId: string
  /** The task doesn't wait for this user, who can only read. */
  readonly: boolean
  /** The task is shown because another document refers to it: everything in it is only read. */
  related: boolean
  /** What the approver has written into the document and not filed yet. The phone keeps it. */
  readonly written?: AnyDoc
  /** Adds work that has to be done before or with a decision. */
  join: (hooks: DecisionHooks) => () => void
  /** Passes the task without further questions. */
  finish: () => void
}
export const taskKey: InjectionKey<TaskLink> = Symbol('task')

/** The task around this part, or nothing outside an approval. */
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
