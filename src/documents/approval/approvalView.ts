import type { FlowRecord } from '@/api/workflow'
import { flowTypeOf, type Area, type FlowTypeIn } from '../flowTypes'
import { loadDocument, type AnyKind } from '../kind'
import type { AnyView } from '../rows'
import type { DocumentKind, Section } from '../shapes'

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
  return String(
    (idIn === 'variables' && inVariables) || businessId || inVariables || inNewestStep || variables.id || '',
  )
}

/** The applicant and their department, from the task's variables or the task itself. */
interface Applicant {
  name?: string
  department?: string
}
export function applicantOf({ variables, flowProcessList, ...task }: FlowRecord): Applicant {
  const submitter = flowProcessList.at(-1)?.nickName
  const names = [variables.submitAuditUser, task.submitAuditUser, task.submitUser, submitter]
  return {
    name: String(names.find(Boolean) ?? '') || undefined,
    department: String(variables.deptName || task.deptName || '') || undefined,
  }
}

/** What the approvers of an area see: for each of its flow types a view, or the kind that its applicants file. */
export type Approvals<Name extends Area> = Record<FlowTypeIn<Name>, () => Promise<AnyView | AnyKind>>

interface Own<Doc> {
  sections?: Section<Doc>[]
  fills?: (applicant: Applicant, doc: Doc) => Partial<Doc>
}
/**
 * The approvers' view of a kind of document: by default what its applicant reads. `sections` replace those of the
 * applicant, and `fills` puts the applicant from the task into the document.
 */
export function approvalView<Doc>(
  kind: DocumentKind<Doc>,
  { fills, sections = kind.detail ?? kind.form.sections }: Own<Doc> = {},
): AnyView {
  return {
    async load(task, id) {
      const doc = await loadDocument(kind, id)
      return { ...doc, ...fills?.(applicantOf(task), doc as Doc) }
    },
    heading: kind.heading ?? kind.list.heading,
    sections,
  }
}
