import { getDocument, sendDocument } from '@/api/documents'
import type { Row, Section, Tone } from '@/components/docRows'
import type { Check, Submission } from '@/composables/useSubmit'
import type { Option, OptionSource } from './options'

export * from './options'

/**
 * What a stranger writes to add a document type: one record of this shape. The list, the form, the applicant's
 * detail and the approver's view are drawn from it.
 */
export interface DocumentKind<Doc extends object = Record<string, unknown>> {
  /** 请假申请 */
  name: string
  flowType: string
  screens: { list: string; form: string; detail: string }
  /** Method and path; {id} stands for the document's id. */
  requests: {
    list: string
    detail: string
    /** A new document, sent for approval. */
    submit: string
    /** An edited one; as a new one unless told. */
    update?: string
    draft: string
    remove: string
    withdraw: string
  }
  status?: Partial<StatusRules<Doc>>
  list: ListPart<Doc>
  form: FormPart<Doc>
  /** The document's rows, for the applicant and the approver alike unless a row says `only`. */
  detail: Section<Doc>[]
  /** Completes a loaded document with what its rows need from elsewhere, such as names for ids. */
  complete?: (doc: Doc) => Promise<Doc>
}

export type State = 'draft' | 'review' | 'approved' | 'rejected' | 'withdrawn'

export interface StatusRules<Doc> {
  field: keyof Doc & string
  codes: Record<State, string>
  names: Partial<Record<State, string>>
}

export interface ListPart<Doc> {
  /** The document's name unless another is given. */
  title?: string
  heading: Row<Doc>['value']
  lines: ListLine<Doc>[]
  /** A text that the server searches by. */
  search?: { key: string; title: string; placeholder: string }
  /** The states that the filter offers; all unless told. */
  states?: State[]
  /** The server doesn't filter: the device holds every document and makes the pages. */
  whole?: boolean
  deleteQuestion?: string
  withdrawQuestion?: string
}

export interface ListLine<Doc> extends Pick<Row<Doc>, 'label' | 'value' | 'kind' | 'unit'> {
  /** A long text may be unfolded. */
  expandable?: boolean
}

export interface FormPart<Doc> {
  sections: FormSection<Doc>[]
  /** 新增 or 编辑 and the document's name unless others are given. */
  titles?: { add: string; edit: string }
  submitText?: string
  /** Checked in order, each with its own notice. Without them every required field is marked at once. */
  checks?: (values: Doc) => Check[]
  /** What a new document starts with, beyond what its fields say. */
  initial?: () => Partial<Doc>
  /** From a stored document to what the form edits. */
  read?: (doc: Doc) => Doc | Promise<Doc>
  /** From what the form holds to what is sent. */
  write?: (values: Doc, sending: { draft: boolean }) => object
  done?: { submit?: string; update?: string; draft?: string }
}

export interface FormSection<Doc> {
  title?: string
  fields: FormField<Doc>[]
  /** Fixed lines to read. */
  notes?: string[]
}

export interface FormField<Doc> {
  key: keyof Doc & string
  /** Named in a row of its own; the section's title names the field when there is none. */
  label?: string
  kind: FieldKind
  required?: boolean
  /** 请输入 or 请选择 and the label unless another is given. */
  placeholder?: string
  /** A word of help below, or what follows from the values so far. */
  hint?: string | ((values: Doc) => string)
  when?: (values: Doc) => unknown
  /** Written after a number. */
  unit?: string
  /** Of text: how many characters fit; of a number: the highest. */
  max?: number
  /** What there is to choose: for tags a few, for names a list that loads when it is opened. */
  options?: Option[] | OptionSource<Doc>
  /** Where the chosen option's label is kept. */
  nameKey?: keyof Doc & string
  /** A name that isn't among the options may be typed. */
  allowAdd?: boolean
  /** A new document starts with the user's own company. */
  ownCompany?: boolean
  /** Of a range: where its end is kept; `key` keeps the start. */
  endKey?: keyof Doc & string
  /** Of a half day: the first or the last of a period, and the earliest day. */
  edge?: 'start' | 'end'
  min?: (values: Doc) => string | undefined
  /** What must be chosen first, with the sentence that says so. */
  after?: [key: keyof Doc & string, sentence: string]
  /** Of files: the extensions accepted. */
  accept?: string[]
  /** Of entries: the fields of each, the name that they are numbered by, and what adds one. */
  fields?: FormField<Record<string, unknown>>[]
  addText?: string
}

export type FieldKind =
  | 'text'
  | 'area'
  | 'number'
  | 'integer'
  | 'money'
  | 'choice'
  | 'tags'
  | 'names'
  | 'date'
  | 'range'
  | 'halfDay'
  | 'files'
  | 'approvals'
  | 'rich'
  | 'entries'

const commonCodes: Record<State, string> = {
  draft: '0',
  review: '1',
  approved: '2',
  rejected: '3',
  withdrawn: '4',
}
const commonNames: Record<State, string> = {
  draft: '暂存',
  review: '待审核',
  approved: '已通过',
  rejected: '已驳回',
  withdrawn: '已撤回',
}
export const tones: Record<State, Tone> = {
  draft: 'plain',
  review: 'wait',
  approved: 'good',
  rejected: 'bad',
  withdrawn: 'plain',
}

export const statusField = (kind: Pick<DocumentKind, 'status'>) => kind.status?.field ?? 'status'
export const codesOf = (kind: Pick<DocumentKind, 'status'>) => kind.status?.codes ?? commonCodes
export const stateName = (kind: Pick<DocumentKind, 'status'>, state: State) =>
  kind.status?.names?.[state] ?? commonNames[state]

/** What a document's status means, whatever code its type writes for it. */
export function stateOf<Doc extends object>(kind: DocumentKind<Doc>, doc: Doc): State | undefined {
  const code = String((doc as Record<string, unknown>)[statusField(kind)])
  const codes = codesOf(kind)
  return (Object.keys(codes) as State[]).find(state => codes[state] === code)
}

export const canEdit = (state?: State) => state === 'draft' || state === 'rejected' || state === 'withdrawn'
export const canWithdraw = (state?: State) => state === 'review'

/** A whole document, with what its rows need from elsewhere. */
export async function loadDocument<Doc extends object>(
  kind: DocumentKind<Doc>,
  id: number | string,
): Promise<Doc> {
  if (!id) throw new Error('A document is asked for by its id')
  const { data } = await getDocument<Doc | undefined>(kind.requests.detail, id)
  if (!data) throw new Error(`The server has no ${kind.flowType} ${id}`)
  return (await kind.complete?.(data)) ?? data
}

/** Taking a document back from its approvers, as `useSubmit` carries it out. */
export const withdrawal = <Doc extends object>(kind: DocumentKind<Doc>, id: number | string): Submission => ({
  question: kind.list.withdrawQuestion ?? '确定要撤回申请吗？',
  request: () => sendDocument(kind.requests.withdraw, { id }),
  waiting: '处理中...',
  done: '撤回成功',
})
