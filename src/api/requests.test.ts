import { expect, test, vi } from 'vitest'
import { get } from './requests'

const data = vi.hoisted(() => ({ current: undefined as unknown }))
vi.mock('@/common/request', () => ({ mainClient: { get: async () => ({ data: data.current }) } }))

test.each([
  [
    { id: 0, details: null, remark: '' },
    { id: 0, remark: '' },
  ],
  [null, {}],
  [
    [1, null],
    [1, null],
  ],
  ['2026001', '2026001'],
])('what a record has no value for is missing, so that defaults hold (%#)', async (answer, expected) => {
  data.current = answer
  expect(await get('anything')).toStrictEqual(expected)
})
