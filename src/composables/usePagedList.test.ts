/*
 * Drives the paged list and its on-device variant against servers that live in memory. The host
 * module is replaced, so the callbacks that a list registers land in `screen`, and a test plays
 * the user by calling them. A list has to be created before `screen.show` is called, because
 * creating it fills in that callback. The shared server holds each reply back until the test lets
 * it go, so the order of replies and failures is part of the scenario.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { pagedOnDevice, usePagedList, type PageQuery } from './usePagedList'

const screen: Record<string, () => unknown> = {}
vi.mock('@/host', () => ({
  onShow: (tell: () => unknown) => (screen.show = tell),
  onPullDown: (tell: () => unknown) => (screen.pull = tell),
  showToast: vi.fn(),
}))

interface Row {
  id: number
  kind: string
}

/** A server whose replies wait until they are let go, in any order. */
function server(stored: Row[]) {
  const waiting: { settle: (works: boolean) => void; page: PageQuery }[] = []
  const request = (page: PageQuery, kind?: string) =>
    new Promise<{ rows: Row[]; total: number }>((resolve, reject) => {
      // The reply is put together when the question arrives, not when it is let go: rows added or
      // removed in between don't show in it.
      const fitting = stored.filter(row => !kind || row.kind === kind)
      const from = (page.pageNum - 1) * page.pageSize
      const reply = { rows: fitting.slice(from, from + page.pageSize), total: fitting.length }
      waiting.push({ page, settle: works => (works ? resolve(reply) : reject(new Error('lost'))) })
    })
  async function answer(place = 0, works = true) {
    waiting.splice(place, 1)[0]!.settle(works)
    await flushPromises()
  }
  return { request, answer, waiting, stored }
}

const rows = (count: number): Row[] =>
  Array.from({ length: count }, (_, id) => ({ id, kind: id % 2 ? 'odd' : 'even' }))
const nameless = (count: number) => rows(count).map(({ id }) => ({ title: `第${id}条` }))
const pageOf =
  (all: object[]) =>
  ({ pageNum, pageSize }: PageQuery) => ({
    rows: all.slice((pageNum - 1) * pageSize, pageNum * pageSize),
    total: all.length,
  })
const ids = (list: { rows: { value: Row[] } }) => list.rows.value.map(row => row.id)

let company: ReturnType<typeof server>
beforeEach(() => (company = server(rows(25))))

test('pages follow each other to the end', async () => {
  const list = usePagedList({ request: company.request, pageSize: 10 })
  screen.show!()
  await company.answer()
  expect(ids(list)).toHaveLength(10)
  void list.more()
  void list.more() // the end is reached again before the reply
  await company.answer()
  expect(company.waiting).toHaveLength(0)
  void list.more()
  await company.answer()
  expect(ids(list)).toEqual(rows(25).map(row => row.id))
  expect(list.state.value).toBe('done')
  void list.more()
  expect(company.waiting).toHaveLength(0)
})

test('only rows of the newest filter show, whichever reply comes last', async () => {
  const filters = ref('odd')
  const list = usePagedList<Row, string>({ request: company.request, filters, pageSize: 5 })
  screen.show!()
  filters.value = 'even'
  // The watcher on the filters runs only during this wait, so before it there is no second request
  // to answer.
  await flushPromises()
  // Place 1 is the newer question, for 'even'. The one for 'odd' then stands at place 0, and its
  // late reply must change nothing.
  await company.answer(1)
  await company.answer(0)
  expect(ids(list)).toEqual([0, 2, 4, 6, 8])
})

test('a page that failed is asked for again', async () => {
  const list = usePagedList({ request: company.request, pageSize: 10 })
  screen.show!()
  await company.answer()
  void list.more()
  await company.answer(0, false)
  expect(list.state.value).toBe('failed')
  void list.more()
  // Ten rows are still held, so the next page is floor(10 / 10) + 1 = 2, the one that was lost.
  expect(company.waiting[0]!.page.pageNum).toBe(2)
  await company.answer()
  expect(ids(list)).toEqual(rows(20).map(row => row.id))
})

test('rows that go or come meanwhile cost no row and double none', async () => {
  const list = usePagedList({ request: company.request, pageSize: 10 })
  screen.show!()
  await company.answer()
  const [first] = company.stored.splice(0, 1)
  list.remove(first!)
  // With 9 rows held the first turn asks for page 1 again, which now has ids 1 to 10 and adds only
  // 10. The second asks for page 2 and adds 11 to 20.
  for (let page = 0; page < 2; page++) {
    void list.more()
    await company.answer()
  }
  expect(ids(list)).toEqual(
    rows(21)
      .slice(1)
      .map(row => row.id),
  )

  company.stored.unshift(...Array.from({ length: 10 }, (_, place) => ({ id: 100 + place, kind: 'new' })))
  void list.more()
  // One call brings two requests here. The ten new records have pushed ids 11 to 20, all held
  // already, onto page 3, so the list goes on to page 4 by itself and finds 21 to 24.
  while (company.waiting.length) await company.answer()
  expect(ids(list)).toEqual(
    rows(25)
      .slice(1)
      .map(row => row.id),
  )
})

test('showing the screen again loads what was held, and keeps it when that fails', async () => {
  const list = usePagedList({ request: company.request, pageSize: 10 })
  screen.show!()
  await company.answer()
  void list.more()
  await company.answer()
  company.stored[3]!.kind = 'changed'
  screen.show!()
  expect(ids(list)).toHaveLength(20)
  expect(company.waiting[0]!.page).toEqual({ pageNum: 1, pageSize: 20 })
  await company.answer()
  expect(list.rows.value[3]!.kind).toBe('changed')
  screen.show!()
  await company.answer(0, false)
  expect(ids(list)).toHaveLength(20)
  void list.more()
  // The failed refresh put the state back to 'idle' and kept the 20 rows, so scrolling goes on
  // with page 3 in the usual size.
  expect(company.waiting[0]!.page).toEqual({ pageNum: 3, pageSize: 10 })
})

// Each case gives its title, the server, the rows expected in the end and the most requests
// allowed. The last two servers ignore the page: the list takes the reply for page 2 as a repeat
// and ends when page 3 brings the same again, hence 3 requests.
test.each<[string, (page: PageQuery) => { rows: object[]; total?: number }, number, number]>([
  ['rows without an id are told apart by their places', pageOf(nameless(25)), 25, 3],
  [
    'an empty page ends a list whose total is too large',
    page => ({ ...pageOf(rows(20))(page), total: 30 }),
    20,
    3,
  ],
  ['a server that knows no pages has no more than it gave', () => ({ rows: rows(12), total: 30 }), 12, 3],
  ['so does one whose rows have no id', () => ({ rows: nameless(10) }), 10, 3],
])('%s', async (_, answer, count, most) => {
  const request = vi.fn(async (page: PageQuery) => answer(page))
  const list = usePagedList({ request, pageSize: 10 })
  screen.show!()
  for (let turn = 0; turn < 6; turn++) {
    await flushPromises()
    void list.more()
  }
  expect(list.rows.value).toHaveLength(count)
  expect(new Set(list.rows.value.map(list.keyOf)).size).toBe(count)
  expect(list.state.value).toBe('done')
  expect(request.mock.calls.length).toBeLessThanOrEqual(most)
})

test('a list that comes whole and without a total ends, though somebody waits at its end', async () => {
  const request = vi.fn(
    () => new Promise<{ rows: Row[] }>(reply => setTimeout(reply, 20, { rows: rows(40) })),
  )
  const list = usePagedList({ request, pageSize: 10 })
  screen.show!()
  // 40 turns of 5 ms outlast three replies of 20 ms each; calls made while a reply is awaited do
  // nothing.
  for (let turn = 0; turn < 40; turn++) {
    await new Promise(resolve => setTimeout(resolve, 5))
    void list.more()
  }
  expect(list.state.value).toBe('done')
  expect(request.mock.calls.length).toBeLessThanOrEqual(3)
})

test('a server that gives only so many at once is asked until all are there', async () => {
  const stored = rows(250)
  const capped = ({ pageNum, pageSize }: PageQuery) => {
    const size = Math.min(100, pageSize)
    return Promise.resolve({ rows: stored.slice((pageNum - 1) * size, pageNum * size), total: 250 })
  }
  const list = usePagedList({ request: capped, pageSize: 10 })
  screen.show!()
  for (let turn = 0; turn < 15; turn++) {
    await flushPromises()
    void list.more()
  }
  await flushPromises()
  // The 160 rows held by now are asked for at once, but only 100 come. The list shrinks to these
  // and goes on with page floor(100 / 10) + 1 = 11.
  screen.show!() // asks for more than it is given
  for (let turn = 0; turn < 30; turn++) {
    await flushPromises()
    void list.more()
  }
  expect(ids(list)).toEqual(stored.map(row => row.id))

  const ask = pagedOnDevice<Row, { kind?: string }>(capped, (row, { kind }) => !kind || row.kind === kind)
  expect(await ask({ pageNum: 1, pageSize: 10 }, { kind: 'odd' })).toMatchObject({ total: 125 })
})

test('a list that the device filters shows its first page at once, and asks no more for another filter', async () => {
  const asked: number[] = []
  const ask = pagedOnDevice<Row, { kind?: string }>(
    async ({ pageSize }) => {
      asked.push(pageSize)
      return { rows: rows(25).slice(0, pageSize), total: 25 }
    },
    (row, { kind }) => !kind || row.kind === kind,
  )
  const page = (pageNum: number) => ({ pageNum, pageSize: 10 })
  expect(await ask(page(1), {})).toMatchObject({ rows: { length: 10 }, total: 25 })
  expect((await ask(page(3), {})).rows).toHaveLength(5)
  expect(await ask(page(1), { kind: 'odd' })).toMatchObject({ total: 12 })
  expect((await ask(page(2), { kind: 'odd' })).rows.map(row => row.id)).toEqual([21, 23])
  expect(asked).toEqual([10, 25])
  // Page 1 with an unchanged filter counts as showing the list again, so both requests are
  // repeated.
  await ask(page(1), { kind: 'odd' })
  expect(asked).toEqual([10, 25, 10, 25])
})

test('a server that answers all records at once is asked only once', async () => {
  // 25 rows for a page of 10, without a total, tell the list that these are all.
  const request = vi.fn(() => Promise.resolve({ rows: rows(25) }))
  const ask = pagedOnDevice(request)
  await ask({ pageNum: 1, pageSize: 10 }, {})
  expect(await ask({ pageNum: 3, pageSize: 10 }, {})).toMatchObject({ rows: { length: 5 }, total: 25 })
  expect(request).toHaveBeenCalledTimes(1)
})

test('a filter chosen while the list loads again shows what that brings', async () => {
  const { request, answer, stored } = company
  const ask = pagedOnDevice<Row, { kind?: string }>(
    page => request(page),
    (row, { kind }) => !kind || row.kind === kind,
  )
  const page = { pageNum: 1, pageSize: 50 }
  void ask(page, {})
  await answer()
  stored.splice(1, 1)
  void ask(page, {})
  // The second question has already replaced the held rows with those on their way, so this one
  // waits for them without a request of its own. From the older rows it would begin with id 1.
  const odd = ask(page, { kind: 'odd' })
  await answer()
  expect((await odd).rows[0]).toMatchObject({ id: 3 })
})
