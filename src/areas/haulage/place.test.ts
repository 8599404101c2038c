import { beforeEach, expect, test, vi } from 'vitest'
import { position } from '@/device/position'

vi.mock('@/device/position')
const here = { longitude: 119.8, latitude: 31.3 }

beforeEach(() => {
  vi.resetModules()
  vi.mocked(position).mockReset()
})

test.each([
  ['a place is known from then on', here, 1],
  ['nobody waits twice for a phone without a fix', undefined, 1],
  ['what was forbidden may be allowed by now', 'forbidden' as const, 2],
])('%s', async (_, told, asked) => {
  vi.mocked(position).mockResolvedValue(told)
  const { locate, located } = await import('./place')
  expect([await locate(), await located()]).toEqual([told, told])
  expect(position).toHaveBeenCalledTimes(asked)
})
