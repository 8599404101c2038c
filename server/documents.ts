import { now } from './clock'
import { companies, type Department } from './company'
import {
  decidesOn,
  flowOf,
  forget,
  openTaskOf,
  reopen,
  start,
  withdraw as withdrawFlow,
  type Flow,
  type State,
} from './flows'
import { fileOf } from './files'
import { refuse, type Fields } from './http'
import { users, type User } from './people'
import { table, type Row } from './store'

/** All that is particular to a kind of document: one row in the tables of kinds/. */
export interface DocumentKind {
  flowType: string
  /** Where several kinds share one path: the field whose value leads to another flow. */
  otherFlows?: { field: string; flowTypes: Record<string, string> }
  /** Its requests stand under it, below "datamanager/". */
  path: string
  /** Method and path of the requests that differ from the usual ones. */
  requests?: Partial<Requests>
  /** Where one request carries drafts and submissions alike: how a draft is known. */
  isDraft?: (sent: Fields) => boolean
  /** The field that names a document to people. */
  title?: string
  /** What the server adds to the document's own fields, under the names that this kind has for it. */
  adds?: Record<string, keyof typeof facts>
  /** Answered files, and the field that holds their keys. */
  files?: Record<string, string>
  /** The status under its own name or codes. */
  status?: { key?: string; codes?: Partial<Codes> }
  list?: {
    /** A field that contains what is searched for. */
    search?: string
    /** A field that equals what is asked for. */
    filter?: string
    /** rows and total; the same inside data, as records and total; or all rows at once, as data. */
    answer?: 'rows' | 'records' | 'whole'
    /** The list's own name for the status. */
    status?: string
  }
  /** The last touch to what is answered. */
  view?: (answer: Fields, document: Document) => Fields
}

export interface Requests {
  list: string
  detail: string
  draft: string
  submit: string
  /** An edited document; the way of a new one unless told. */
  resubmit?: string
  withdraw: string
  remove: string
}

type Codes = Record<State, string | number>

export interface Document extends Row {
  applicant: number
  state: State
  createTime: string
  /** As they were sent. */
  fields: Fields
}

const usualCodes: Codes = { draft: '0', review: '1', approved: '2', rejected: '3', withdrawn: '4' }
const stateNames = {
  draft: '暂存',
  review: '待审核',
  approved: '已通过',
  rejected: '已驳回',
  withdrawn: '已撤回',
}

interface Sources {
  document: Document
  applicant?: User
  flow?: Flow
}

const facts = {
  number: ({ document }: Sources) => document.createTime.slice(0, 10).replaceAll('-', '') + document.id,
  time: ({ document }: Sources) => document.createTime,
  stateName: ({ document }: Sources) => stateNames[document.state],
  applicant: ({ applicant }: Sources) => applicant?.nickName,
  applicantId: ({ applicant }: Sources) => applicant?.userId,
  department: ({ applicant }: Sources) => applicant?.deptName,
  post: ({ applicant }: Sources) => applicant?.postList.map(post => post.postName).join('、'),
  phone: ({ applicant }: Sources) => applicant?.phonenumber,
  flowId: ({ flow }: Sources) => flow?.id,
}

const departments = companies.flatMap(company => company.departments)

/** An id that was sent is answered with its name. */
const namesOfIds: Record<string, [nameKey: string, list: Department[]]> = {
  signId: ['signName', companies],
  companyId: ['companyName', companies],
  deptId: ['deptName', departments],
}

/** Names and keys; whoever needs an address asks for it by key. */
const fileReferences = (keys: string) =>
  keys.split(',').flatMap(key => {
    const file = fileOf(key.trim())
    return file ? [{ fileKey: file.fileKey, fileName: file.fileName }] : []
  })

export const documentsOf = (kind: DocumentKind) => table<Document>(kind.path)

const flowTypeOf = ({ flowType, otherFlows }: DocumentKind, { fields }: Document) =>
  otherFlows?.flowTypes[String(fields[otherFlows.field])] ?? flowType

/** Lets a kind's flows decide on its documents. */
export function register(kind: DocumentKind): void {
  const documents = documentsOf(kind)
  const subject = {
    read: (id: unknown) => {
      const document = documents.get(id)
      return document && read(kind, document)
    },
    title: (id: unknown) => String(documents.get(id)?.fields[kind.title ?? ''] ?? ''),
    settle: (id: unknown, state: State) => void documents.change(id, { state }),
  }
  for (const flowType of [kind.flowType, ...Object.values(kind.otherFlows?.flowTypes ?? {})]) {
    decidesOn(flowType, subject)
  }
}

const editable: State[] = ['draft', 'rejected', 'withdrawn']

/** Keeps what was written, as a draft or on its way into approval. */
export function write(kind: DocumentKind, user: User, sent: Fields, submitted: boolean): Document {
  const { id, ...fields } = sent
  const documents = documentsOf(kind)
  let document: Document
  if (id) {
    document = ownDocument(kind, id, user)
    if (!editable.includes(document.state)) refuse('单据已提交审批，不能修改')
    documents.change(id, { state: 'draft', fields: { ...document.fields, ...fields } })
    reopen(flowTypeOf(kind, document), id)
  } else {
    document = documents.add({ applicant: user.id, state: 'draft', createTime: now(), fields })
  }
  if (submitted) start(flowTypeOf(kind, document), document.id, user)
  return document
}

export function withdraw(kind: DocumentKind, id: unknown, user: User): void {
  withdrawFlow(flowOf(flowTypeOf(kind, ownDocument(kind, id, user)), id), user)
}

export function remove(kind: DocumentKind, id: unknown, user: User): void {
  const document = ownDocument(kind, id, user)
  if (!editable.includes(document.state)) refuse('单据已提交审批，不能删除')
  documentsOf(kind).remove(id)
  forget(flowTypeOf(kind, document), id)
}

function ownDocument(kind: DocumentKind, id: unknown, user: User): Document {
  const document = documentsOf(kind).get(id) ?? refuse('单据不存在')
  if (document.applicant !== user.id) refuse('只能操作本人的单据')
  return document
}

/** A document as it is answered: what was sent, and what follows from it. */
export function read(kind: DocumentKind, document: Document): Fields {
  const { id, fields, state, createTime } = document
  const flow = flowOf(flowTypeOf(kind, document), id)
  const sources = { document, applicant: users.get(document.applicant), flow }
  const answer: Fields = { ...fields, id, createTime }
  for (const [key, fact] of Object.entries(kind.adds ?? {})) answer[key] = facts[fact](sources)
  for (const [key, [nameKey, list]] of Object.entries(namesOfIds)) {
    if (fields[key]) answer[nameKey] = list.find(each => String(each.id) === String(fields[key]))?.name
  }
  for (const [key, keys] of Object.entries(kind.files ?? {})) {
    answer[key] = fileReferences(String(fields[keys] ?? ''))
  }
  answer[kind.status?.key ?? 'status'] = { ...usualCodes, ...kind.status?.codes }[state]
  answer.auditUser = (flow && openTaskOf(flow)?.assignee) ?? ''
  return kind.view?.(answer, document) ?? answer
}
