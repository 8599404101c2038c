/*
 * Replaces the main client's `get` with a mock server of five records and checks that `getList`
 * joins its pages without gaps or duplicates.
 */
import { expect, test, vi } from 'vitest'
import { mainClient } from '@/common/request'
import { getList } from './requests'

const all = Array.from({ length: 5 }, (_, id) => ({ id }))

test.each([
  ['tells how many there are', true, true],
  ['tells no total', true, false],
  ['knows no pages', false, false],
])(
  'a list is whole, also with more records than its first page has, if the server %s',
  async (_, paged, counted) => {
    vi.spyOn(mainClient, 'get').mockImplementation((_path, query) => {
      const { pageNum, pageSize } = query as { pageNum: number; pageSize: number }
      const rows = paged ? all.slice((pageNum - 1) * pageSize, pageNum * pageSize) : all
      return Promise.resolve({ code: 200, rows, ...(counted && { total: all.length }) }) as never
    })
    // Pages hold 2, 2 and 1 rows; the total or the short page ends the loop. Without pages, the
    // repeated reply does.
    expect(await getList('customers', { pageNum: 1, pageSize: 2 })).toEqual(all)
  },
)
