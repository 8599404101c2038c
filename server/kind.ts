import type { Document } from './documents'
import type { State } from './flows'
import type { Fields, Method } from './http'
import type { User } from './people'
import type { FieldTypes } from './input'

/**
 * How the server handles one kind of document. What a kind leaves out is done in the usual way. `fields` are
 * a document's own fields, as its applicant sent them; a reply has further ones, which the server adds.
 */
export interface ServedKind {
  /** Names the approval. The area's approvers.ts says who approves it. */
  flowType: string
  /** Some documents of this kind have another approval: the value of `field` decides which. */
  otherFlows?: { field: string; flowTypes: Record<string, string> }
  /** The start of the path of all requests, below "datamanager/". */
  path: string
  /** Requests that differ from `usualRequests`. 'read': the app only lists and reads these documents. */
  requests?: Partial<Requests> | 'read'
  /** Says which bodies are drafts, if drafts and submissions have the same request. */
  isDraft?: (body: Fields) => boolean
  /** Finds the document's fields and its `id` in a body. By default the body holds nothing else. */
  fieldsIn?: (body: Fields) => Fields
  /** The fields whose type is checked: lists, and numbers that the server calculates with. */
  fieldTypes?: FieldTypes
  /** The field that people recognise a document by, in messages and in lists of tasks. */
  title?: string
  /** Fields that the server adds to a reply, and what each of them tells. */
  adds?: Record<string, Fact>
  /** Lists of files that the server adds to a reply, each with the field that holds the files' keys. */
  files?: Record<string, string>
  /** The field for the state, if not `status`, and codes that differ from `usualCodes`. */
  status?: { key?: string; codes?: Partial<Codes> }
  list?: {
    /** Whose documents the list shows. By default the user's own. */
    shows?: 'all' | ((query: Record<string, string>, user: User) => 'all' | 'own')
    /** The field that is searched for a part of its text. By default the title; "" if `matches` does it. */
    search?: string
    /** The field that is filtered by its whole value. */
    filter?: string
    /** Any other filter. */
    matches?: (row: Fields, query: Record<string, string>) => boolean
    /** One page as `rows` with a `total`, the same as `records` within `data`, or all documents as `data`. */
    format?: 'rows' | 'records' | 'whole'
    /** The field for the state in this list, if it has another name there. */
    status?: string
  }
  /**
   * Fields of the reply that hold what approvers wrote. For each node of the approval: the name of the field,
   * and the part of the opinion that it holds. "" is the whole text, "signer" the approver's name.
   */
  opinions?: Record<string, Record<string, string>>
  /** The field of the reply that lists all opinions. By default `flowDetails`. */
  opinionsIn?: 'flowDetails' | 'signFlowDetails'
  /** Runs after the approval has changed a document's state. It may create the next document, for example. */
  onStateChange?: (document: Document, state: State) => void
  /** Makes the last changes to a reply. */
  view?: (reply: Fields) => Fields
  /** Makes the fields that an approver's task has, from the reply. By default all of them. */
  taskFields?: (reply: Fields) => Fields
}

/** A method, and the end of the path after the kind's own. */
export type RequestLine = Method | `${Method} ${string}`
interface Requests {
  list: RequestLine
  detail: RequestLine
  draft: RequestLine
  submit: RequestLine
  /** Submits a document that was stored before. By default `submit` does this too. */
  resubmit?: RequestLine
  withdraw: RequestLine
  remove: RequestLine
}

export const usualRequests: Requests = {
  list: 'GET list',
  detail: 'GET :id',
  draft: 'POST temporaryStorage',
  submit: 'POST submit',
  withdraw: 'PUT withdraw/:id',
  remove: 'DELETE :id',
}

type Codes = Record<State, string | number>

export const usualCodes: Codes = { draft: '0', review: '1', approved: '2', rejected: '3', withdrawn: '4' }

/** What the server can tell about a document of any kind; documents.ts says how. */
export type Fact =
  | 'number'
  | 'time'
  | 'approvedTime'
  | 'stateName'
  | 'applicant'
  | 'applicantId'
  | 'department'
  | 'post'
  | 'phone'
  | 'flowId'
