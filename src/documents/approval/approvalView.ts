import type { FlowRecord } from '@/api/workflow'
import type { AnyDoc } from '@/components/fields/fields'
import { flowTypeOf, type Area, type FlowTypeIn } from '../flowTypes'
import { asAny, loadDocument } from '../kind'
import type { ApprovalView, DocumentKind } from '../shapes'

/**
 * The id of a task's document: in `businessId`, or where the type's `idIn` says. Tasks of the types whose newest step
 * has it hold the flow's own number in `businessId`, which may be the id of another document.
 */
export function documentIdOf(task: FlowRecord): string {
  const { businessId, variables, flowProcessList } = task
  const inVariables = variables.relationCode || variables.applicationId
  const inNewestStep = flowProcessList[0]?.relationCode
  const { idIn } = flowTypeOf(task)
  if (idIn === 'newestStep') return String(inNewestStep ?? '')
  return String((idIn === 'variables' && inVariables) || businessId || inVariables || inNewestStep || '')
}

/** Who asks, and for which department: it stands among the task's variables, or on the task itself. */
interface Applicant {
  name?: string
  department?: string
}
export function applicantOf({ variables, flowProcessList, ...task }: FlowRecord): Applicant {
  const submission = flowProcessList.at(-1)
  const names = [variables.submitAuditUser, task.submitAuditUser, task.submitUser, submission?.nickName]
  return {
    name: String(names.find(Boolean) ?? '') || undefined,
    department: String(variables.deptName || task.deptName || '') || undefined,
  }
}

/** How approvers read the documents of an area: all its flow types, each loaded with the first card. */
export type Approvals<Name extends Area> = Record<FlowTypeIn<Name>, () => Promise<ApprovalView<AnyDoc>>>

/** Views are written for their own documents; the card reads them by name. */
export const asView = <Doc>(view: ApprovalView<Doc>) => view as unknown as ApprovalView<AnyDoc>

/**
 * How approvers read a kind of document: as its definition says, else as its applicant does. `fills` says where the
 * document shows its applicant, and whether its own word or the task's comes first.
 */
export function approvalView<Doc>(
  given: DocumentKind<Doc>,
  fills?: (applicant: Applicant, doc: Doc) => Partial<Doc>,
): ApprovalView<AnyDoc> {
  const kind = asAny(given)
  return {
    async load(task, id) {
      const doc = await loadDocument(kind, id)
      return { ...doc, ...fills?.(applicantOf(task), doc as Doc) }
    },
    heading: kind.list.heading,
    sections: kind.detail ?? kind.form.sections,
    ...kind.approval,
  }
}
