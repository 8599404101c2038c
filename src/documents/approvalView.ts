import type { FlowRecord } from '@/api/workflow'
import type { AnyDoc } from '@/components/fields/fields'
import type { Area, FlowTypeIn } from './flowTypes'
import { asAny, loadDocument } from './kind'
import type { ApprovalView, DocumentKind } from './shapes'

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

/** How approvers read the documents of an area: all its flow types, each loaded with the first card. */
export type Approvals<Name extends Area> = Record<FlowTypeIn<Name>, () => Promise<ApprovalView<AnyDoc>>>

/** Views are written for their own documents; the card reads them by name. */
export const asView = <Doc>(view: ApprovalView<Doc>) => view as unknown as ApprovalView<AnyDoc>

/** How approvers read a kind of document: as its definition says, else as its applicant does. */
export function approvalView<Doc>(given: DocumentKind<Doc>, ids?: IdOrder): ApprovalView<AnyDoc> {
  const kind = asAny(given)
  return {
    load: task => loadDocument(kind, businessIdOf(task, ids)),
    heading: kind.list.heading,
    sections: kind.detail ?? kind.form.sections,
    ...kind.approval,
  }
}
