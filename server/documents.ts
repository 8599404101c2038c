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
import { filesOf } from './files'
import { mustBeKnown } from './flowTypes'
import { refuse, type Fields } from './http'
import { usualCodes, type DocumentKind, type Fact } from './kind'
import { opinionsOn } from './opinions'
import { users, type User } from './people'
import { shaped } from './sent'
import { table, type Row } from './store'

export interface Document extends Row {
  applicant: number
  state: State
  createTime: string
  /** When it was last approved or sent back. */
  settleTime?: string
  /** As they were sent. */
  fields: Fields
}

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

const facts: Record<Fact, (sources: Sources) => unknown> = {
  number: ({ document }) => document.createTime.slice(0, 10).replaceAll('-', '') + document.id,
  time: ({ document }) => document.createTime,
  approvedTime: ({ document }) => (document.state === 'approved' ? document.settleTime : undefined),
  stateName: ({ document }) => stateNames[document.state],
  applicant: ({ applicant }) => applicant?.nickName,
  applicantId: ({ applicant }) => applicant?.userId,
  department: ({ applicant }) => applicant?.deptName,
  post: ({ applicant }) => applicant?.postList.map(post => post.postName).join('、'),
  phone: ({ applicant }) => applicant?.phonenumber,
  flowId: ({ flow }) => flow?.id,
}

const departments = companies.flatMap(company => company.departments)

/** An id that was sent is answered with its name. */
const namesOfIds: Record<string, [nameKey: string, list: Department[]]> = {
  signId: ['signName', companies],
  companyId: ['companyName', companies],
  deptId: ['deptName', departments],
}

/** Names and keys; whoever needs an address asks for it by key. */
const fileReferences = (keys: string) => filesOf(keys).map(({ fileKey, fileName }) => ({ fileKey, fileName }))

export const documentsOf = (kind: Pick<DocumentKind, 'path'>) => table<Document>(kind.path)

export const flowTypeOf = ({ flowType, otherFlows }: DocumentKind, { fields }: Document) =>
  otherFlows?.flowTypes[String(fields[otherFlows.field])] ?? flowType

const kinds = new Map<string, DocumentKind>()
export function kindOf(flowType: string): DocumentKind {
  const kind = kinds.get(flowType)
  if (!kind) throw new Error(`No kinds.ts has a row for ${flowType}`)
  return kind
}

/** Lets a kind's flows decide on its documents. */
export function register(kind: DocumentKind): void {
  kinds.set(kind.flowType, kind)
  const documents = documentsOf(kind)
  const subject = {
    read: (id: unknown) => {
      const document = documents.get(id)
      const answer = document && read(kind, document)
      return answer && (kind.carries?.(answer) ?? answer)
    },
    title(id: unknown) {
      const document = documents.get(id)
      if (!document || !kind.title) return ''
      return String(document.fields[kind.title] ?? read(kind, document)[kind.title] ?? '')
    },
    settle(id: unknown, state: State) {
      const document = documents.change(id, { state, settleTime: now() })
      if (document) kind.settled?.(document, state)
    },
  }
  for (const flowType of [kind.flowType, ...Object.values(kind.otherFlows?.flowTypes ?? {})]) {
    mustBeKnown(flowType)
    decidesOn(flowType, subject)
  }
}

/** The app knows a document's flow by the usual type of its kind. */
export function flowOfDocument(flowType: unknown, id: unknown) {
  const kind = kinds.get(String(flowType))
  const document = kind && documentsOf(kind).get(id)
  return flowOf(document ? flowTypeOf(kind, document) : flowType, id)
}

const editable: State[] = ['draft', 'rejected', 'withdrawn']

/** Keeps what was written, as a draft or on its way into approval. */
export function write(kind: DocumentKind, user: User, sent: Fields, submitted: boolean): Document {
  const { id, ...given } = kind.take?.(sent) ?? sent
  const documents = documentsOf(kind)
  const former = id ? ownDocument(kind, id, user) : undefined
  if (former && !editable.includes(former.state)) refuse('单据已提交审批，不能修改')
  const fields = shaped({ ...former?.fields, ...given }, kind.holds)
  if (former) reopen(flowTypeOf(kind, former), id)
  const document = former
    ? documents.change(id, { state: 'draft', fields })!
    : documents.add({ applicant: user.id, state: 'draft', createTime: now(), fields })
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

/** Records of the past, decided long ago: no flow tells how. */
export function layApproved(kind: DocumentKind, applicant: User, day: string, fields: Fields): Document {
  const time = `${day} 10:00:00`
  return documentsOf(kind).add({
    applicant: applicant.id,
    state: 'approved',
    createTime: time,
    settleTime: time,
    fields,
  })
}

/** A document as it is answered: what was sent, and what follows from it. */
export function read(kind: DocumentKind, document: Document): Fields {
  const { id, fields, state, createTime } = document
  const flowType = flowTypeOf(kind, document)
  const flow = flowOf(flowType, id)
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
  const { flowDetails, ...written } = opinionsOn(flowType, id, kind.opinions)
  Object.assign(answer, { [kind.opinionsIn ?? 'flowDetails']: flowDetails }, written)
  return kind.view?.(answer) ?? answer
}
