/*
 * Stores documents that need approval and keeps them in step with their approval flows. A kind
 * describes where its documents are stored, which flow they take and how a reply looks.
 * registerKind gives the flows callbacks to read a document and to write its state back, so it has
 * to run before a flow deals with that kind. Saving stores a draft and, if submitted, starts the
 * flow; viewDocument joins the stored fields with the applicant, flow and opinions for each reply.
 */
import { now } from './clock'
import { companies, type Department } from './company'
import {
  connectFlow,
  flowOf,
  openTaskOf,
  removeFlow,
  reopen,
  startFlow,
  withdraw as withdrawFlow,
  type Flow,
  type State,
} from './flows'
import { filesOf } from './files'
import { mustHaveFlowType } from './approvers'
import { refuse, type Fields } from './http'
import { usualCodes, type Fact, type ServedKind } from './kind'
import { opinionsOf } from './opinions'
import { users, type User } from './people'
import { withTypes } from './input'
import { table, type Row } from './store'

export interface Document extends Row {
  /**
   * The user's id, not the userId that replies give out as applicantId.
   */
  applicant: number
  state: State
  createTime: string
  /** When the approval last changed the state. */
  settleTime?: string
  /** The fields that the applicant sent. */
  fields: Fields
}

const stateNames = {
  draft: '暂存',
  review: '待审核',
  approved: '已通过',
  rejected: '已驳回',
  withdrawn: '已撤回',
}

/** Where facts about a document come from. */
interface Sources {
  document: Document
  applicant?: User
  flow?: Flow
}

const facts: Record<Fact, (sources: Sources) => unknown> = {
  // A document made on 2025-03-04 with the id 17 gets the number 2025030417.
  number: ({ document }) => document.createTime.slice(0, 10).replaceAll('-', '') + document.id,
  time: ({ document }) => document.createTime,
  // settleTime is set at other changes of state too, so it counts as the approval time only while
  // the state is approved.
  approvedTime: ({ document }) => (document.state === 'approved' ? document.settleTime : undefined),
  stateName: ({ document }) => stateNames[document.state],
  applicant: ({ applicant }) => applicant?.nickName,
  applicantId: ({ applicant }) => applicant?.userId,
  // Facts about the applicant are read from the account at each reply, so a later change of
  // department shows in old documents as well.
  department: ({ applicant }) => applicant?.deptName,
  post: ({ applicant }) => applicant?.postList.map(post => post.postName).join('、'),
  phone: ({ applicant }) => applicant?.phonenumber,
  flowId: ({ flow }) => flow?.id,
}

const departments = companies.flatMap(company => company.departments)

/** Fields with an id. The reply also has the name that belongs to it. */
const idFields: Record<string, [nameKey: string, list: Department[]]> = {
  signId: ['signName', companies],
  companyId: ['companyName', companies],
  deptId: ['deptName', departments],
}

/** Replies name files by their keys. The app asks for a file's address when it needs one. */
const filesFor = (keys: string) => filesOf(keys).map(({ fileKey, fileName }) => ({ fileKey, fileName }))

/**
 * The path doubles as the table's name, so changing it would point the kind to another table.
 */
export const documentsOf = (kind: Pick<ServedKind, 'path'>) => table<Document>(kind.path)

/**
 * A field of the document can choose another flow, as the loan type does. A missing or unlisted
 * value leads to the kind's own flowType.
 */
export const flowTypeOf = ({ flowType, otherFlows }: ServedKind, { fields }: Document) =>
  otherFlows?.flowTypes[String(fields[otherFlows.field])] ?? flowType

const kinds = new Map<string, ServedKind>()
/**
 * Knows a kind only by its main flowType; the types in otherFlows are not keys of this map.
 */
export function kindOf(flowType: string): ServedKind {
  const kind = kinds.get(flowType)
  if (!kind) throw new Error(`No kinds.ts has a row for ${flowType}`)
  return kind
}

/** Connects a kind with the approvals of its documents. */
export function registerKind(kind: ServedKind): void {
  kinds.set(kind.flowType, kind)
  const documents = documentsOf(kind)
  const flowDocuments = {
    // Gives the task's fields, cut down by taskFields if the kind has it, or undefined if the
    // document is gone.
    fieldsOf: (id: unknown) => {
      const document = documents.get(id)
      const reply = document && viewDocument(kind, document)
      return reply && (kind.taskFields?.(reply) ?? reply)
    },
    // Prefers the stored field and falls back on the full reply, since the title may be something
    // the server adds. Without a document or a title key it is empty.
    titleOf(id: unknown) {
      const document = documents.get(id)
      if (!document || !kind.title) return ''
      return String(document.fields[kind.title] ?? viewDocument(kind, document)[kind.title] ?? '')
    },
    // The hook runs only if the document still exists.
    setState(id: unknown, state: State) {
      const document = documents.change(id, { state, settleTime: now() })
      if (document) kind.onStateChange?.(document, state)
    },
  }
  // All flow types of a kind share the same callbacks, because their documents lie in one table.
  for (const flowType of [kind.flowType, ...Object.values(kind.otherFlows?.flowTypes ?? {})]) {
    mustHaveFlowType(flowType)
    connectFlow(flowType, flowDocuments)
  }
}

/**
 * Finds a document's approval by the kind's `flowType`, which the app sends for all documents of the kind.
 */
export function flowOfDocument(flowType: unknown, id: unknown) {
  const kind = kinds.get(String(flowType))
  const document = kind && documentsOf(kind).get(id)
  // The app may send the main type although the document took another flow, so the type is worked
  // out again from the document. If the kind or document is unknown, the sent type is used as it
  // is.
  return flowOf(document ? flowTypeOf(kind, document) : flowType, id)
}

const editableStates: State[] = ['draft', 'rejected', 'withdrawn']

/** Stores a new or changed document, as a draft or submitted for approval. */
export function saveDocument(kind: ServedKind, user: User, body: Fields, isSubmitted: boolean): Document {
  // The id is split off so that it does not end up among the stored fields.
  const { id, ...sentFields } = kind.fieldsIn?.(body) ?? body
  const documents = documentsOf(kind)
  const former = id ? ownDocument(kind, id, user) : undefined
  if (former && !editableStates.includes(former.state)) refuse('单据已提交审批，不能修改')
  // Sent fields replace former ones and the rest stay, so a request with only an id submits the
  // draft unchanged.
  const fields = withTypes({ ...former?.fields, ...sentFields }, kind.fieldTypes)
  // Uses the former fields: if the edit changes the field that chooses the flow, the earlier flow
  // is still found under its old type.
  if (former) reopen(flowTypeOf(kind, former), id)
  const document = former
    ? documents.change(id, { state: 'draft', fields })!
    : documents.add({ applicant: user.id, state: 'draft', createTime: now(), fields })
  // The document must be stored by now, because the flow reads it by its id through the callbacks.
  // The type comes from the new fields.
  if (isSubmitted) startFlow(flowTypeOf(kind, document), document.id, user)
  return document
}

export function withdrawDocument(kind: ServedKind, id: unknown, user: User): void {
  // Checks only ownership; whether the state allows a withdrawal is left to the flow.
  withdrawFlow(flowOf(flowTypeOf(kind, ownDocument(kind, id, user)), id), user)
}

export function removeDocument(kind: ServedKind, id: unknown, user: User): void {
  const document = ownDocument(kind, id, user)
  if (!editableStates.includes(document.state)) refuse('单据已提交审批，不能删除')
  documentsOf(kind).remove(id)
  // The document was read before its removal, so its fields can still tell the flow type.
  removeFlow(flowTypeOf(kind, document), id)
}

function ownDocument(kind: ServedKind, id: unknown, user: User): Document {
  const document = documentsOf(kind).get(id) ?? refuse('单据不存在')
  if (document.applicant !== user.id) refuse('只能操作本人的单据')
  return document
}

/** Adds a document that was approved in the past. It has no approval steps. */
export function addApproved(kind: ServedKind, applicant: User, day: string, fields: Fields): Document {
  // Creation and approval get the same time, and no flow is started.
  const time = `${day} 10:00:00`
  return documentsOf(kind).add({
    applicant: applicant.id,
    state: 'approved',
    createTime: time,
    settleTime: time,
    fields,
  })
}

/** Makes the reply for a document: its own fields, and all that the server adds to them. */
export function viewDocument(kind: ServedKind, document: Document): Fields {
  const { id, fields, state, createTime } = document
  const flowType = flowTypeOf(kind, document)
  const flow = flowOf(flowType, id)
  const sources = { document, applicant: users.get(document.applicant), flow }
  // Set after the fields, so a sent field named createTime cannot replace the real one.
  const reply: Fields = { ...fields, id, createTime }
  for (const [key, fact] of Object.entries(kind.adds ?? {})) reply[key] = facts[fact](sources)
  for (const [key, [nameKey, list]] of Object.entries(idFields)) {
    // A deptId of 111 adds deptName 综合管理部. An unknown id gives an undefined name.
    if (fields[key]) reply[nameKey] = list.find(({ id }) => String(id) === String(fields[key]))?.name
  }
  for (const [key, keysField] of Object.entries(kind.files ?? {})) {
    reply[key] = filesFor(String(fields[keysField] ?? ''))
  }
  // The kind's codes replace the usual ones only for the states it lists, and the key itself may
  // differ too.
  reply[kind.status?.key ?? 'status'] = { ...usualCodes, ...kind.status?.codes }[state]
  // Empty if there is no flow or no step is open, for example for documents added as already
  // approved.
  reply.auditUser = (flow && openTaskOf(flow)?.assignee) ?? ''
  const { flowDetails, ...opinionFields } = opinionsOf(flowType, id, kind.opinions)
  Object.assign(reply, { [kind.opinionsIn ?? 'flowDetails']: flowDetails }, opinionFields)
  // Runs last, so the kind can reshape the finished reply.
  return kind.view?.(reply) ?? reply
}
