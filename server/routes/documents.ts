/*
 * Turns each document kind into HTTP routes as the module loads. The flow types of the areas are
 * registered first, then the kinds of the areas and the ledger are joined into one list, and each
 * kind gets its own set of addresses under `datamanager/`. Reading goes from the stored document
 * through `viewDocument`, with a check of the reader for single documents and a filter for lists;
 * writing is handed to the functions of `../documents`.
 */
import { areas } from '../areas'
import {
  documentsOf,
  flowTypeOf,
  registerKind,
  removeDocument,
  saveDocument,
  viewDocument,
  withdrawDocument,
} from '../documents'
import { mayRead } from '../flowRecords'
import { flowOf } from '../flows'
import { registerFlowTypes } from '../approvers'
import { page, refuse, route, type Call, type Fields, type Method, type Reply } from '../http'
import { usualRequests, type RequestLine, type ServedKind } from '../kind'
import { creditRequests } from '../ledger/credit'
import { receipts, receiveContracts, salesContracts, salesInvoices } from '../ledger/kinds'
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
// This can stand above the functions it uses because function declarations are hoisted; `kinds` is
// a constant and has to be filled first.
kinds.forEach(serveDocuments)

/** Reads a document. If the list doesn't show it to everybody, only people who take part may read it. */
function readDocument(kind: ServedKind, id: unknown, user: User): Fields {
  const document = documentsOf(kind).get(id) ?? refuse('单据不存在')
  const flow = flowOf(flowTypeOf(kind, document), id)
  // A `shows` that is a function isn't called here, so such a kind counts as not shared: anybody
  // but the applicant goes through `mayRead`.
  const isShared = kind.list?.shows === 'all' || document.applicant === user.id
  if (!isShared && flow && !mayRead(flow, user)) refuse('您无权查看该单据')
  return viewDocument(kind, document)
}

function serveDocuments(kind: ServedKind): void {
  registerKind(kind)
  // A kind's own request lines replace the usual ones of the same name. `resubmit` is taken out
  // because its presence decides below how submitting is split.
  const { resubmit, ...requests } = { ...usualRequests, ...(kind.requests === 'read' ? {} : kind.requests) }
  const serve = (request: RequestLine, handler: (call: Call) => Reply) => {
    // A request line is a method and an optional path. 'GET :id' becomes GET on the kind's path
    // followed by a numeric id; a lone 'POST' answers at the kind's path itself.
    const [method, path] = request.split(' ') as [Method, string?]
    // An id is a number, so this path can't be taken for that of another request.
    const end = path ? `/${path.replace(':id', ':id{[0-9]+}')}` : ''
    route(method, `datamanager/${kind.path}${end}`, handler)
  }
  const save = ({ user, body }: Call, isSubmitted: boolean) => ({
    data: saveDocument(kind, user, body, isSubmitted).id,
  })
  // With `isDraft` the body itself tells whether it is a draft, so one request serves both cases.
  // Without it this always submits, and drafts get the separate request below.
  const submit = (call: Call) => save(call, !kind.isDraft?.(call.body))

  serve(requests.list, call => list(kind, call))
  serve(requests.detail, ({ user, params }) => ({ data: readDocument(kind, params.id, user) }))
  if (kind.requests === 'read') return
  if (!kind.isDraft) serve(requests.draft, call => save(call, false))
  // Some kinds wrap the document's fields inside the body; `fieldsIn` unwraps them, and otherwise
  // the body itself is searched for the id.
  const idIn = ({ body }: Call) => (kind.fieldsIn?.(body) ?? body).id
  // With `resubmit`, new and existing documents have separate requests, and each refuses the
  // other's case. An id of 0 or an empty one counts as absent.
  if (resubmit) {
    serve(requests.submit, call => (idIn(call) ? refuse('单据已存在，请使用修改接口') : submit(call)))
    serve(resubmit, call => (idIn(call) ? submit(call) : refuse('缺少单据编号')))
  } else serve(requests.submit, submit)
  serve(requests.withdraw, ({ user, params }) => withdrawDocument(kind, params.id, user))
  serve(requests.remove, ({ user, params }) => removeDocument(kind, params.id, user))
}

/** Lists a kind's documents, the newest first. */
function list(kind: ServedKind, { user, query }: Call): Reply {
  const { search = kind.title, filter, format, shows = 'own' } = kind.list ?? {}
  const showsOwn = (typeof shows === 'function' ? shows(query, user) : shows) === 'own'
  const detailStatus = kind.status?.key ?? 'status'
  const status = kind.list?.status ?? detailStatus
  // A condition counts only if the query has a value for it. Status and `filter` must be equal as
  // text, while `search` needs only a part of the field.
  const matches = (row: Fields) =>
    [status, filter].every(key => !key || !query[key] || String(row[key]) === query[key]) &&
    (!search || !query[search] || String(row[search] ?? '').includes(query[search])) &&
    (!kind.list?.matches || kind.list.matches(row, query))
  const rows = documentsOf(kind)
    .filter(document => !showsOwn || document.applicant === user.id)
    .reverse()
    .map(document => {
      // The status moves from its name in the detail view to its name in the list. This has to
      // happen before `matches`, which looks for the list's name.
      const { [detailStatus]: code, ...row } = viewDocument(kind, document)
      return { ...row, [status]: code } as Fields
    })
    .filter(matches)

  if (format === 'whole') return { data: rows }
  const { rows: records, total } = page(rows, query)
  return format === 'records' ? { data: { records, total } } : { rows: records, total }
}
