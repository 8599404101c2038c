import type { Component } from 'vue'
import type { FlowRecord } from '@/api/workflow'
import type { Section } from '@/components/docRows'
import type { DecisionHooks } from '@/composables/useDecision'
import { loadDocument, type DocumentKind } from './document'

/** How an approver reads a document: its rows as data, or a component where the document is more than rows. */
export type DocumentView = RowsView<never> | { component: Component<ViewProps> }

export interface RowsView<Doc> {
  /** The document's own record. What it lacks is taken from the task, which shows meanwhile. */
  load?: (task: FlowRecord) => Promise<object>
  sections: Section<Doc>[]
}

/** What the card gives such a component. It may emit `pass` once all that it asks for has been filled in. */
export interface ViewProps {
  /** Replaced whenever it has been asked for again: whatever may have changed with it is loaded anew. */
  task: FlowRecord
  /** The task doesn't wait for this user: nothing can be filled in or saved. */
  readonly: boolean
}

/** What such a component may tell the card: `defineExpose<ViewParts>({ … })`. */
export interface ViewParts extends DecisionHooks {
  /** In place of the type's name; an empty one for a document with a heading of its own. */
  title?: string
  /** There is nothing left to decide. */
  isSettled?: boolean
}

/** Where a task keeps the id of its document: the first that is there counts. */
const idOrders = {
  business: ({ businessId, variables, flowProcessList: [newest] }: FlowRecord) =>
    businessId || variables.relationCode || newest?.relationCode,
  relation: ({ businessId, variables }: FlowRecord) => variables.relationCode || businessId,
  application: ({ businessId, variables, flowProcessList: [newest] }: FlowRecord) =>
    businessId || variables.applicationId || newest?.relationCode,
}

/** The approver's view of a described document. */
export const describedView = <Doc extends object>(
  kind: DocumentKind<Doc>,
  ids: keyof typeof idOrders = 'business',
): DocumentView => ({
  load: task => loadDocument(kind, String(idOrders[ids](task) ?? '')),
  sections: kind.detail,
})
