import { figureOf } from '@/common/json'
import { isMissing, mainClient, quietClient, type Envelope } from '@/common/request'

// What most requests need. Here replies are made whole: a missing list is an empty one, a missing record too, so
// that nobody behind has to ask.

type Reply = Envelope & { data?: unknown; rows?: unknown; total?: number }

/** A path with ids in it, each encoded: path`datamanager/customer/${id}`. */
export const path = (parts: TemplateStringsArray, ...ids: (number | string)[]) =>
  String.raw({ raw: parts }, ...ids.map(id => encodeURIComponent(id)))

/** The record that a path answers. */
export const get = async <T>(path: string, query?: object) =>
  ((await mainClient.get<Reply>(path, query)).data ?? {}) as T

interface Rows<T> {
  rows: T[]
  total?: number
}

/** One page of rows. */
export const getRows = async <T>(path: string, query?: object) =>
  rowsIn<T>(await mainClient.get<Reply>(path, query))
/** The same from a path that takes its question as a JSON body. */
export const postForRows = async <T>(path: string, query: object) =>
  rowsIn<T>(await mainClient.postJson<Reply>(path, query))

/** Rows come in several forms. */
function rowsIn<T>({ data, ...reply }: Reply): Rows<T> {
  const page = (Array.isArray(data) ? { rows: data } : (data ?? {})) as Record<string, unknown>
  const found = [page.records, page.rows, page.data, reply.rows].find(Array.isArray) as T[] | undefined
  return { rows: (found ?? []).filter(Boolean), total: figureOf(page.total ?? reply.total) }
}

/** A whole list. */
export const getList = async <T>(path: string, query?: object) => (await getRows<T>(path, query)).rows
/** One that the user can do without: when it fails nobody is told. */
export const getListQuietly = async <T>(path: string, query?: object) =>
  rowsIn<T>(await quietClient.get<Reply>(path, query)).rows

/** The pages of a list, one after the other. Some servers give only so many rows at once, some know no pages. */
export async function* pagesOf<T>(
  ask: (page: { pageNum: number; pageSize: number }) => Promise<Rows<T>>,
  pageSize: number,
) {
  for (let pageNum = 1, count = 0, former = ''; ; pageNum++) {
    const { rows, total } = await ask({ pageNum, pageSize })
    const text = JSON.stringify(rows)
    if (!rows.length || text === former) return
    yield rows
    count += rows.length
    if (total === undefined ? rows.length < pageSize : count >= total) return
    former = text
    pageSize = Math.min(pageSize, rows.length)
  }
}
export async function allRows<T>(...how: Parameters<typeof pagesOf<T>>): Promise<T[]> {
  const all: T[] = []
  for await (const rows of pagesOf(...how)) all.push(...rows)
  return all
}

/** What several requests bring. What the server refuses to tell is missing alone; a broken line is tried again for all. */
export async function together<T extends unknown[]>(...requests: { [Place in keyof T]: Promise<T[Place]> }) {
  const ends = await Promise.allSettled(requests)
  const failures = ends.flatMap(end => (end.status === 'rejected' ? [end.reason as unknown] : []))
  const isTold = failures.length < ends.length && failures.every(isMissing)
  if (!isTold && failures.length) throw failures[0]
  return ends.map(end => (end.status === 'fulfilled' ? end.value : undefined)) as {
    [Place in keyof T]: T[Place] | undefined
  }
}

/** Method and path of what changes something: "PUT datamanager/address". */
export type Change = `${'POST' | 'PUT' | 'DELETE'} ${string}`

/** Sends it with a JSON body; answers the data too. */
export async function send<T = unknown>(request: Change, body?: object): Promise<T> {
  return (await exchange(request, body, 'Json')).data as T
}
/** The same with the fields of a form, for the paths that read nothing else. */
export async function sendForm<T = unknown>(request: Change, form?: object): Promise<T> {
  return (await exchange(request, form, 'Form')).data as T
}

function exchange(request: Change, body: object | undefined, how: 'Json' | 'Form'): Promise<Reply> {
  const [method, path = ''] = request.split(' ')
  if (method === 'DELETE') return mainClient.del<Reply>(path, body)
  const form = how === 'Form' || !body
  if (method === 'PUT')
    return form ? mainClient.putForm<Reply>(path, body) : mainClient.putJson<Reply>(path, body)
  return form ? mainClient.postForm<Reply>(path, body) : mainClient.postJson<Reply>(path, body)
}
