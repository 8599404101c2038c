import { computed, ref, shallowRef, watch, type Ref } from 'vue'
import { allRows } from '@/api/requests'
import { latest } from '@/common/latest'
import { report } from '@/common/request'
import { onPullDown, onShow } from '@/host'

export interface PageQuery {
  pageNum: number
  pageSize: number
}

interface Options<Row, Filters> {
  /** Asks for one page. Without a `total`, a full page means that more may follow. */
  request: (page: PageQuery, filters: Filters) => Promise<{ rows?: Row[] | null; total?: number }>
  /** The filters in force: a change starts the list anew. */
  filters?: Ref<Filters>
  pageSize?: number
  /** What tells one row from another: its `id` by default, and the place of a row that has none. */
  rowKey?: (row: Row) => unknown
  /** Of several lists on one screen, only the one in use answers to showing and pulling. */
  active?: () => boolean
}

export type PagedList<Row> = ReturnType<typeof usePagedList<Row>>

type ListState = 'new' | 'loading' | 'refreshing' | 'idle' | 'failed' | 'done'

/**
 * A list that loads page by page. It shows only what its filters say: the newest question wins, and no row stands
 * twice or is skipped when others come or go meanwhile. It is brought up to date whenever its screen is shown,
 * without losing the user's place.
 */
export function usePagedList<Row, Filters = undefined>(options: Options<Row, Filters>) {
  const {
    request,
    filters,
    pageSize = 12,
    rowKey = (row: Row) => (row as { id?: unknown }).id,
    active = () => true,
  } = options

  const rows = shallowRef<Row[]>([])
  const total = ref(0)
  const state = ref<ListState>('new')
  const ask = latest((page: PageQuery) => request(page, filters?.value as Filters))

  /** Rows without anything that tells them apart are known by their places. */
  const places = new WeakMap<object, string>()
  const keyOf = (row: Row) => String(rowKey(row) ?? places.get(row as object))
  function placed(given: Row[], from = 0): Row[] {
    given.forEach((row, place) => rowKey(row) ?? places.set(row as object, `#${from + place}`))
    return given
  }
  /** A text that is the same for two replies with the same rows. */
  const fingerprintOf = (page: Row[]) => JSON.stringify(page.map(row => rowKey(row) ?? row))

  /**
   * Loads a page and adds its new rows to those in `held`. `knownPage` is the fingerprint of the page before, if that
   * one brought no new rows.
   */
  async function load(
    page: PageQuery,
    held: Row[],
    stateAfterFailure: ListState = 'failed',
    knownPage = '',
  ): Promise<void> {
    try {
      const reply = await ask(page)
      if (!reply) return // a newer question is under way
      const received = placed(reply.rows ?? [], (page.pageNum - 1) * page.pageSize)
      const fingerprint = fingerprintOf(received)
      const isRepeated = held.length > 0 && fingerprint === fingerprintOf(held.slice(-received.length))
      const known = new Set(held.map(keyOf))
      const fresh = isRepeated ? [] : received.filter(row => !known.has(keyOf(row)))
      // A refresh asks for many rows at once, of which a server may answer fewer.
      const isFull =
        received.length >= page.pageSize ||
        (received.length >= pageSize && received.length < rows.value.length)

      rows.value = placed([...held, ...fresh])
      total.value = reply.total ?? rows.value.length
      // A server that knows no pages gives the same one each time.
      const isOver = !received.length || fingerprint === knownPage
      const more = !isOver && (reply.total === undefined ? isFull : rows.value.length < reply.total)
      // New records have moved the known ones down onto this page: those still unknown are on the next one.
      if (more && !fresh.length)
        await load({ ...page, pageNum: page.pageNum + 1 }, held, stateAfterFailure, fingerprint)
      else state.value = more ? 'idle' : 'done'
    } catch (failure) {
      report(failure)
      state.value = stateAfterFailure
    }
  }

  /** Forgets the rows and begins with the first page. */
  async function restart(): Promise<void> {
    rows.value = []
    state.value = 'loading'
    await load({ pageNum: 1, pageSize }, [])
  }

  /** Loads again what is held, in one request and in place. */
  async function refresh(): Promise<void> {
    if (!rows.value.length) return restart()
    const pages = Math.ceil(rows.value.length / pageSize)
    const before = state.value === 'done' ? 'done' : 'idle'
    state.value = 'refreshing'
    await load({ pageNum: 1, pageSize: pages * pageSize }, [], before)
  }

  /** The next page follows from the rows held, so that one that failed is asked for again. */
  async function more(): Promise<void> {
    if (state.value !== 'idle' && state.value !== 'failed') return
    state.value = 'loading'
    await load({ pageNum: Math.floor(rows.value.length / pageSize) + 1, pageSize }, rows.value)
  }

  if (filters) watch(filters, restart, { deep: true })
  const update = () => active() && refresh()
  onShow(update)
  onPullDown(update)
  watch(active, isActive => isActive && state.value === 'new' && restart())

  return {
    rows,
    total,
    state,
    keyOf,
    isEmpty: computed(() => state.value === 'done' && !rows.value.length),
    restart,
    refresh,
    more,
    /** Takes a deleted row out. */
    remove(row: Row) {
      rows.value = placed(rows.value.filter(held => keyOf(held) !== keyOf(row)))
      total.value--
    },
    /** Shows a changed row in place. */
    change(row: Row, fields: Partial<Row>) {
      rows.value = placed(
        rows.value.map(held => (keyOf(held) === keyOf(row) ? { ...held, ...fields } : held)),
      )
      // What is on its way may be from before the change.
      if (state.value === 'loading' || state.value === 'refreshing') void refresh()
    },
  }
}

/**
 * A list that the server doesn't filter: the device holds all of it. The first page shows at once while the rest
 * follows; another filter looks through what is held, and only showing the list again asks the server anew.
 */
export function pagedOnDevice<Row, Filters>(
  request: (page: PageQuery) => Promise<{ rows: Row[]; total?: number }>,
  fits: (row: Row, filters: Filters) => boolean = () => true,
) {
  let held: Promise<Row[]> | undefined
  let size = 0
  let former: string | undefined
  function hold(rows: Promise<Row[]>): Promise<Row[]> {
    held = rows
    rows.catch(() => held === rows && (held = undefined)) // whoever waits for them is told
    return rows
  }
  const askAll = () => allRows(request, Math.min(size, 1000))

  return async (page: PageQuery, filters: Filters) => {
    const { pageNum, pageSize } = page
    const wanted = JSON.stringify(filters)
    const isAgain = pageNum === 1 && (!held || wanted === former)
    former = wanted
    if (isAgain) {
      const first = request(page)
      // Held from now on, so that another filter never looks through rows from before a change.
      void hold(
        first.then(({ rows, total }) => {
          // More rows than asked for: the server knows no pages, and these are all.
          size = total ?? (rows.length === pageSize ? Infinity : rows.length)
          return rows.length >= size ? rows : askAll()
        }),
      )
      const { rows, total } = await first
      const isFiltered = Object.values(filters ?? {}).some(value => value !== undefined && value !== '')
      if (!isFiltered && rows.length < size) return { rows: rows.slice(0, pageSize), total }
    }
    const fitting = (await (held ?? hold(askAll()))).filter(row => fits(row, filters))
    return { rows: fitting.slice((pageNum - 1) * pageSize, pageNum * pageSize), total: fitting.length }
  }
}
