import { areas } from '../areas'
import {
  documentsOf,
  flowTypeOf,
  viewDocument,
  registerKind,
  removeDocument,
  withdrawDocument,
  saveDocument,
} from '../documents'
import { mayRead } from '../flowRecords'
import { flowOf } from '../flows'
import { registerFlowTypes } from '../flowTypes'
import { page, refuse, route, type Call, type Fields, type Method, type Reply } from '../http'
import { usualRequests, type ServedKind, type RequestLine } from '../kind'
import { creditRequests } from '../ledger/credit'
import { receiveContracts, receipts, salesContracts, salesInvoices } from '../ledger/kinds'
import type { User } from '../people'

areas.forEach(area => registerFlowTypes(area.flowTypes ?? {}))
export const kinds: ServedKind[] = [
  ...areas.flatMap(area => area.kinds ?? []),
  salesContracts,
  receiveContracts,
  salesInvoices,
  receipts,
  creditRequests,
]
kinds.forEach(serveDocuments)

/** One document, for those whom it concerns; what is listed for everybody can be read by everybody. */
function one(kind: ServedKind, id: unknown, user: User): Fields {
  const document = documentsOf(kind).get(id) ?? refuse('单据不存在')
  const flow = flowOf(flowTypeOf(kind, document), id)
  const isShared = kind.list?.shows === 'all' || document.applicant === user.id
  if (!isShared && flow && !mayRead(flow, user)) refuse('您无权查看该单据')
  return viewDocument(kind, document)
}

function serveDocuments(kind: ServedKind): void {
  registerKind(kind)
  const { resubmit, ...requests } = { ...usualRequests, ...(kind.requests === 'read' ? {} : kind.requests) }
  const on = (request: RequestLine, handler: (call: Call) => Reply) => {
    const [method, path] = request.split(' ') as [Method, string?]
    // Only numbers are ids, so that a kind's other requests may stand beside these in any order.
    const below = path ? `/${path.replace(':id', ':id{[0-9]+}')}` : ''
    route(method, `datamanager/${kind.path}${below}`, handler)
  }
  const save = ({ user, body }: Call, submitted: boolean) => ({
    data: saveDocument(kind, user, body, submitted).id,
  })
  const submit = (call: Call) => save(call, !kind.isDraft?.(call.body))

  on(requests.list, call => list(kind, call))
  on(requests.detail, ({ user, params }) => ({ data: one(kind, params.id, user) }))
  if (kind.requests === 'read') return
  if (!kind.isDraft) on(requests.draft, call => save(call, false))
  const idIn = ({ body }: Call) => (kind.fieldsIn?.(body) ?? body).id
  if (resubmit) {
    on(requests.submit, call => (idIn(call) ? refuse('单据已存在，请使用修改接口') : submit(call)))
    on(resubmit, call => (idIn(call) ? submit(call) : refuse('缺少单据编号')))
  } else on(requests.submit, submit)
  on(requests.withdraw, ({ user, params }) => withdrawDocument(kind, params.id, user))
  on(requests.remove, ({ user, params }) => removeDocument(kind, params.id, user))
}

/** The applicant's own documents or everybody's, newest first. */
function list(kind: ServedKind, { user, query }: Call): Reply {
  const {
    search = kind.title,
    filter,
    format: answer,
    matches: suitsKind,
    shows: of = 'own',
  } = kind.list ?? {}
  const isOwn = (typeof of === 'function' ? of(query, user) : of) === 'own'
  const given = kind.status?.key ?? 'status'
  const status = kind.list?.status ?? given
  const suits = (row: Fields) =>
    [status, filter].every(key => !key || !query[key] || String(row[key]) === query[key]) &&
    (!search || !query[search] || String(row[search] ?? '').includes(query[search])) &&
    (!suitsKind || suitsKind(row, query))
  const rows = documentsOf(kind)
    .filter(document => !isOwn || document.applicant === user.id)
    .reverse()
    .map(document => {
      const { [given]: code, ...row } = viewDocument(kind, document)
      return { ...row, [status]: code } as Fields
    })
    .filter(suits)

  if (answer === 'whole') return { data: rows }
  const { rows: records, total } = page(rows, query)
  return answer === 'records' ? { data: { records, total } } : { rows: records, total }
}
