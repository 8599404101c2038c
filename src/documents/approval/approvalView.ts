import type { FlowRecord } from '@/api/workflow'
import type { AnyDoc } from '@/components/fields/fields'
import type { Area, FlowTypeIn } from '../flowTypes'
import { asAny, loadDocument } from '../kind'
import type { ApprovalView, DocumentKind } from '../shapes'

/** Where a task keeps the id of its document: the first that is there counts. */
const idOrders = {
  business: ({ businessId, variables, flowProcessList: [newest] }: FlowRecord) =>
    businessId || variables.relationCode || newest?.relationCode,
  relation: ({ businessId, variables }: FlowRecord) => variables.relationCode || businessId,
  application: ({ businessId, variables, flowProcessList: [newest] }: FlowRecord) =>
    businessId || variables.applicationId || newest?.relationCode,
}
export type IdOrder = keyof typeof idOrders
export const businessIdOf = (task: FlowRecord, ids: IdOrder = 'business') => String(idOrders[ids](task) ?? '')

/** Who asks, and for which department: it stands among the task's variables, or on the task itself. */
export interface Applicant {
  name?: string
  department?: string
}
export const applicantOf = ({ variables, submitAuditUser, deptName }: FlowRecord): Applicant => ({
  name: String(variables.submitAuditUser || submitAuditUser || '') || undefined,
  department: String(variables.deptName || deptName || '') || undefined,
})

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
  ids: IdOrder = 'business',
  fills?: (applicant: Applicant, doc: Doc) => Partial<Doc>,
): ApprovalView<AnyDoc> {
  const kind = asAny(given)
  return {
    ids,
    async load(task) {
      const doc = await loadDocument(kind, businessIdOf(task, ids))
      return { ...doc, ...fills?.(applicantOf(task), doc as Doc) }
    },
    heading: kind.list.heading,
    sections: kind.detail ?? kind.form.sections,
    ...kind.approval,
  }
}
