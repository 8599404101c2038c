import { figureOf } from '@/common/json'
import type { Id } from '@/common/options'
import { isUnavailable, mainClient, mustExist, quietClient, type Envelope } from '@/common/request'

// Requests as most of the app makes them. A reply without a list gives an empty list, and a reply without a record
// gives an empty record, so that callers need no checks of their own.

type Reply = Envelope & { data?: unknown; rows?: unknown; total?: number }

/** A path with ids in it, each encoded: path`datamanager/customer/${id}`. */
export const path = (parts: TemplateStringsArray, ...ids: (number | string)[]) =>
  String.raw({ raw: parts }, ...ids.map(id => encodeURIComponent(id)))

/** Loads one record. */
export const get = async <T>(path: string, query?: object) =>
  ((await mainClient.get<Reply>(path, query)).data ?? {}) as T
/** Loads a record that has to be there. A `Page` that loads with `get` would show a deleted one as an empty form. */
export const getRecord = async <T extends object>(path: string, query?: object) =>
  mustExist(await get<T>(path, query))
/** The same by the record's id, which not every reply repeats. */
export const getById = async <T extends object>(path: string, id: Id): Promise<T> => ({
  id,
  ...(await getRecord<T>(`${path}/${encodeURIComponent(id)}`)),
})

interface Rows<T> {
  rows: T[]
  total?: number
}

/** Loads one page of a list. */
export const getRows = async <T>(path: string, query?: object) =>
  rowsIn<T>(await mainClient.get<Reply>(path, query))
/** Loads one page of a list from a path that reads the filters from a JSON body. */
export const postForRows = async <T>(path: string, query: object) =>
  rowsIn<T>(await mainClient.postJson<Reply>(path, query))

/** Finds the rows of a reply: the server's paths send them in several forms. */
function rowsIn<T>({ data, ...reply }: Reply): Rows<T> {
  const page = (Array.isArray(data) ? { rows: data } : (data ?? {})) as Record<string, unknown>
  const rows = [page.records, page.rows, page.data, reply.rows].find(Array.isArray) as T[] | undefined
  return { rows: (rows ?? []).filter(Boolean), total: figureOf(page.total ?? reply.total) }
}

/** The part of a list's query that asks for the newest records first. */
export const newestFirst = { orderByColumn: 'id', isAsc: 'desc' }

/** Loads a whole list. Where the query names a page, those after it follow while the server has more. */
export async function getList<T>(path: string, query?: object): Promise<T[]> {
  const { pageSize } = (query ?? {}) as { pageSize?: number }
  if (!pageSize) return (await getRows<T>(path, query)).rows
  return allRows(page => getRows<T>(path, { ...query, ...page }), pageSize)
}
/** Loads a list that the user can do without: a failure shows no notice. */
export const getListQuietly = async <T>(path: string, query?: object) =>
  rowsIn<T>(await quietClient.get<Reply>(path, query)).rows

/**
 * Loads a list page by page. Some paths send fewer rows than a page asks for, and some have no pages: they send the
 * same rows each time.
 */
export async function* pagesOf<T>(
  loadPage: (page: { pageNum: number; pageSize: number }) => Promise<Rows<T>>,
  pageSize: number,
) {
  for (let pageNum = 1, count = 0, lastText = ''; ; pageNum++) {
    const { rows, total } = await loadPage({ pageNum, pageSize })
    const text = JSON.stringify(rows)
    if (!rows.length || text === lastText) return
    yield rows
    count += rows.length
    if (total === undefined ? rows.length < pageSize : count >= total) return
    lastText = text
    pageSize = Math.min(pageSize, rows.length)
  }
}
export async function allRows<T>(...pages: Parameters<typeof pagesOf<T>>): Promise<T[]> {
  const all: T[] = []
  for await (const rows of pagesOf(...pages)) all.push(...rows)
  return all
}

/**
 * Waits for several requests. A refused one gives undefined. If the line breaks or the server refuses all of them, the
 * whole call fails, and the user can try it again.
 */
export async function together<T extends unknown[]>(...requests: { [Place in keyof T]: Promise<T[Place]> }) {
  const results = await Promise.allSettled(requests)
  const failures = results.flatMap(result => (result.status === 'rejected' ? [result.reason as unknown] : []))
  const hasAnswers = failures.length < results.length && failures.every(isUnavailable)
  if (!hasAnswers && failures.length) throw failures[0]
  return results.map(result => (result.status === 'fulfilled' ? result.value : undefined)) as {
    [Place in keyof T]: T[Place] | undefined
  }
}

/** The method and path of a request that changes data, such as "PUT datamanager/address". */
export type Change = `${'POST' | 'PUT' | 'DELETE'} ${string}`

/** Sends a change with a JSON body, and answers the reply's data. */
export async function send<T = unknown>(request: Change, body?: object): Promise<T> {
  return (await exchange(request, body, 'Json')).data as T
}
/** Sends a change with form fields, for paths that don't read JSON. */
export async function sendForm<T = unknown>(request: Change, form?: object): Promise<T> {
  return (await exchange(request, form, 'Form')).data as T
}

function exchange(request: Change, body: object | undefined, format: 'Json' | 'Form'): Promise<Reply> {
  const [method, path = ''] = request.split(' ')
  if (method === 'DELETE') return mainClient.del<Reply>(path, body)
  const isForm = format === 'Form' || !body
  if (method === 'PUT')
    return isForm ? mainClient.putForm<Reply>(path, body) : mainClient.putJson<Reply>(path, body)
  return isForm ? mainClient.postForm<Reply>(path, body) : mainClient.postJson<Reply>(path, body)
}
