import type { Document } from './documents'
import type { State } from './flows'
import type { Fields, Method } from './http'
import type { User } from './people'
import type { FieldTypes } from './sent'

/** All that is particular to a kind of document. Whatever a row leaves out goes the usual way. */
export interface ServedKind {
  /** Who approves it is told by the row of this name in its area's flowTypes.ts. */
  flowType: string
  /** Where several kinds share one path: the field whose value leads to another flow. */
  otherFlows?: { field: string; flowTypes: Record<string, string> }
  /** Its requests stand under it, below "datamanager/". */
  path: string
  /** The requests that differ from `usualRequests`; 'read' where no screen files such documents. */
  requests?: Partial<Requests> | 'read'
  /** Where one request carries drafts and submissions alike: how a draft is known. */
  isDraft?: (sent: Fields) => boolean
  /** The document's own fields within what is sent, where they lie deeper; `id` among them. */
  fieldsIn?: (sent: Fields) => Fields
  /** Its lists of rows, and what is reckoned with. */
  fieldTypes?: FieldTypes
  /** The field that names a document to people. */
  title?: string
  /** What the server adds to the document's own fields, under the names that this kind has for it. */
  adds?: Record<string, Fact>
  /** Answered files, and the field that holds their keys. */
  files?: Record<string, string>
  /** The status under its own name or codes. */
  status?: { key?: string; codes?: Partial<Codes> }
  list?: {
    /** Everybody's documents, or those that this says; the applicant's own unless told. */
    shows?: 'all' | ((query: Record<string, string>, user: User) => 'all' | 'own')
    /** A field that contains what is searched for; the title unless told. */
    search?: string
    /** A field that equals what is asked for. */
    filter?: string
    /** Whatever else a list can be asked for. */
    matches?: (row: Fields, query: Record<string, string>) => boolean
    /** rows and total; the same inside data, as records and total; or all rows at once, as data. */
    format?: 'rows' | 'records' | 'whole'
    /** The list's own name for the status. */
    status?: string
  }
  /**
   * Fields that are read from what its approvers wrote: for each node the field and the part of the opinion;
   * "" is the whole text, "signer" who wrote it.
   */
  opinions?: Record<string, Record<string, string>>
  /** What its record calls them. */
  opinionsIn?: 'flowDetails' | 'signFlowDetails'
  /** What else happens when a document comes to a new state, such as the next document that follows from it. */
  onStateChange?: (document: Document, state: State) => void
  /** The last touch to what is answered. */
  view?: (answer: Fields) => Fields
  /** What its tasks carry of it, where that isn't what is answered. */
  taskFields?: (answer: Fields) => Fields
}

/** Method and path below the kind's own. */
export type RequestLine = Method | `${Method} ${string}`
interface Requests {
  list: RequestLine
  detail: RequestLine
  draft: RequestLine
  submit: RequestLine
  /** An edited document; the way of a new one unless told. */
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

/** What the server knows of every document. */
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
