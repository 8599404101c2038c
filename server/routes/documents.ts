import { documentsOf, read, register, remove, withdraw, write } from '../documents'
import { page, refuse, route, type Call, type Fields, type Reply } from '../http'
import { kinds } from '../kinds'
import { usualRequests, type DocumentKind } from '../kinds/kind'

kinds.forEach(serveDocuments)

function serveDocuments(kind: DocumentKind): void {
  register(kind)
  const { resubmit, ...requests } = { ...usualRequests, ...kind.requests }
  const on = (request: string, handler: (call: Call) => Reply) => {
    const [method, path] = request.split(' ')
    // Only numbers are ids, so that a kind's other requests may stand beside these in any order.
    const below = path ? `/${path.replace(':id', ':id{[0-9]+}')}` : ''
    route(method as 'GET', `datamanager/${kind.path}${below}`, handler)
  }
  const save = ({ user, body }: Call, submitted: boolean) => ({ data: write(kind, user, body, submitted).id })
  const submit = (call: Call) => save(call, !kind.isDraft?.(call.body))

  on(requests.list, call => list(kind, call))
  on(requests.detail, ({ params }) => ({
    data: read(kind, documentsOf(kind).get(params.id) ?? refuse('单据不存在')),
  }))
  if (!kind.isDraft) on(requests.draft, call => save(call, false))
  if (resubmit) {
    on(requests.submit, call => (call.body.id ? refuse('单据已存在，请使用修改接口') : submit(call)))
    on(resubmit, call => (call.body.id ? submit(call) : refuse('缺少单据编号')))
  } else on(requests.submit, submit)
  on(requests.withdraw, ({ user, params }) => withdraw(kind, params.id, user))
  on(requests.remove, ({ user, params }) => remove(kind, params.id, user))
}

/** The applicant's own documents, newest first. */
function list(kind: DocumentKind, { user, query }: Call): Reply {
  const { search, filter, answer } = kind.list ?? {}
  const given = kind.status?.key ?? 'status'
  const status = kind.list?.status ?? given
  const suits = (row: Fields) =>
    [status, filter].every(key => !key || !query[key] || String(row[key]) === query[key]) &&
    (!search || !query[search] || String(row[search] ?? '').includes(query[search]))
  const rows = documentsOf(kind)
    .filter(document => document.applicant === user.id)
    .reverse()
    .map(document => {
      const { [given]: code, ...row } = read(kind, document)
      return { ...row, [status]: code } as Fields
    })
    .filter(suits)

  if (answer === 'whole') return { data: rows }
  const { rows: records, total } = page(rows, query)
  return answer === 'records' ? { data: { records, total } } : { rows: records, total }
}
