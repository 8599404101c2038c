import { companies } from './company'
import { now } from './clock'
import { decidesOn, flowOf, forget, openTaskOf, reopen, start, withdraw, type State } from './flows'
import { page, refuse, route, type Call, type Fields, type Reply } from './http'
import { users, type User } from './people'
import { table, type Row } from './store'

/** One row for each kind of document. */
export interface DocumentKind {
  flowType: string
  /** Below "datamanager/"; its requests stand under it. */
  path: string
  /** Method and path of each request, where it isn't the usual one. */
  requests?: Partial<typeof usualRequests> & {
    /** An edited document, where it doesn't go the way of a new one. */
    resubmit?: string
  }
  /** The field that names a document to people. */
  title: string
  /** The field that the list can be searched by. */
  search?: string
  /** What the server adds, under the names that this kind has for it. */
  adds?: Record<string, keyof typeof facts>
  /** The codes of its states, where they aren't the usual ones. */
  codes?: Partial<Record<State, string>>
  list?: {
    /** rows and total | the same inside data, as records and total | all rows at once, as data */
    answer?: 'rows' | 'records' | 'whole'
    /** The list's own name for the status, in rows and filter. */
    status?: string
  }
  /** Last changes to what is answered. */
  view?: (fields: Fields, document: Document) => Fields
}

export interface Document extends Row {
  applicant: number
  state: State
  createTime: string
  /** As the app has sent them. */
  fields: Fields
}

const usualRequests = {
  list: 'GET list',
  detail: 'GET :id',
  submit: 'POST submit',
  draft: 'POST temporaryStorage',
  withdraw: 'PUT withdraw/:id',
  remove: 'DELETE :id',
}

const usualCodes: Record<State, string> = {
  draft: '0',
  review: '1',
  approved: '2',
  rejected: '3',
  withdrawn: '4',
}

const facts = {
  number: ({ id, createTime }: Document) => `${createTime.slice(0, 10).replaceAll('-', '')}${id}`,
  time: ({ createTime }: Document) => createTime,
  applicant: (_: Document, user?: User) => user?.nickName,
  applicantId: (_: Document, user?: User) => user?.userId,
  department: (_: Document, user?: User) => user?.deptName,
  post: (_: Document, user?: User) => user?.postList.map(post => post.postName).join('、'),
  phone: (_: Document, user?: User) => user?.phonenumber,
}

const named = (list: { id: number; name: string }[]) => (id: unknown) =>
  list.find(each => String(each.id) === String(id))?.name

/** An id that was sent is answered with its name. */
const namesOfIds: Record<string, [nameKey: string, nameOf: (id: unknown) => string | undefined]> = {
  signId: ['signName', named(companies)],
  companyId: ['companyName', named(companies)],
  deptId: ['deptName', named(companies.flatMap(company => company.departments))],
}

export const documentsOf = (kind: Pick<DocumentKind, 'flowType'>) => table<Document>(kind.flowType)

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
    reopen(kind.flowType, id)
  } else {
    document = documents.add({ applicant: user.id, state: 'draft', createTime: now(), fields })
  }
  if (submitted) start(kind.flowType, document.id, user)
  return document
}

export function remove(kind: DocumentKind, id: unknown, user: User): void {
  if (!editable.includes(ownDocument(kind, id, user).state)) refuse('单据已提交审批，不能删除')
  documentsOf(kind).remove(id)
  forget(kind.flowType, id)
}

function ownDocument(kind: DocumentKind, id: unknown, user: User): Document {
  const document = documentsOf(kind).get(id) ?? refuse('单据不存在')
  if (document.applicant !== user.id) refuse('只能操作本人的单据')
  return document
}

/** A document as it is answered. */
export function read(kind: DocumentKind, document: Document): Fields {
  const { id, fields, state, createTime } = document
  const applicant = users.get(document.applicant)
  const flow = flowOf(kind.flowType, id)
  const added = Object.entries(kind.adds ?? {}).map(([key, fact]) => [key, facts[fact](document, applicant)])
  const names = Object.entries(namesOfIds).flatMap(([key, [nameKey, nameOf]]) =>
    fields[key] ? [[nameKey, nameOf(fields[key])]] : [],
  )
  const answer = {
    ...fields,
    ...Object.fromEntries([...added, ...names]),
    id,
    createTime,
    status: { ...usualCodes, ...kind.codes }[state],
    auditUser: (flow && openTaskOf(flow)?.assignee) ?? '',
  }
  return kind.view?.(answer, document) ?? answer
}

function list(kind: DocumentKind, { user, query }: Call): Reply {
  const statusKey = kind.list?.status ?? 'status'
  const wanted = kind.search && query[kind.search]
  const rows = documentsOf(kind)
    .filter(document => document.applicant === user.id)
    .reverse()
    .map(document => {
      const { status, ...fields } = read(kind, document)
      return { ...fields, [statusKey]: status } as Fields
    })
    .filter(row => !query[statusKey] || row[statusKey] === query[statusKey])
    .filter(row => !wanted || String(row[kind.search as string] ?? '').includes(wanted))
  if (kind.list?.answer === 'whole') return { data: rows }
  const { rows: records, total } = page(rows, query)
  return kind.list?.answer === 'records' ? { data: { records, total } } : { rows: records, total }
}

/** Registers a kind's requests and lets its flow decide on its documents. */
export function serveDocuments(kind: DocumentKind): void {
  const { resubmit, ...requests } = { ...usualRequests, ...kind.requests }
  const documents = documentsOf(kind)
  const on = (request: string, handler: (call: Call) => Reply) => {
    const [method, path] = request.split(' ')
    // Only numbers are ids, so other requests may stand beside these in any order.
    const below = path ? `/${path.replace(':id', ':id{[0-9]+}')}` : ''
    route(method as 'GET', `datamanager/${kind.path}${below}`, handler)
  }

  on(requests.list, call => list(kind, call))
  on(requests.detail, ({ params }) => ({
    data: read(kind, documents.get(params.id) ?? refuse('单据不存在')),
  }))
  on(requests.draft, ({ user, body }) => ({ data: write(kind, user, body, false).id }))
  on(requests.submit, ({ user, body }) => {
    if (resubmit && body.id) refuse('单据已存在')
    return { data: write(kind, user, body, true).id }
  })
  if (resubmit) {
    on(resubmit, ({ user, body }) => {
      if (!body.id) refuse('缺少单据编号')
      return { data: write(kind, user, body, true).id }
    })
  }
  on(requests.withdraw, ({ user, params }) => withdraw(flowOf(kind.flowType, params.id), user))
  on(requests.remove, ({ user, params }) => remove(kind, params.id, user))

  decidesOn(kind.flowType, {
    read: id => {
      const document = documents.get(id)
      return document && read(kind, document)
    },
    title: id => String(documents.get(id)?.fields[kind.title] ?? ''),
    settle: (id, state) => void documents.change(id, { state }),
  })
}
