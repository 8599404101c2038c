/*
 * Checks when `locate` reuses the phone's last answer and when it asks again, by counting the
 * calls of a mocked `position`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { position } from '@/device/position'

vi.mock('@/device/position')
const here = { longitude: 119.8, latitude: 31.3 }

beforeEach(() => {
  // The last answer and its time live in the module, so each test imports a fresh copy that hasn't
  // asked yet.
  vi.resetModules()
  vi.mocked(position).mockReset()
})

test.each([
  ['a place is known from then on', here, 1],
  ['nobody waits twice for a phone without a fix', undefined, 1],
  ['what was forbidden may be allowed by now', 'forbidden' as const, 2],
])('%s', async (_, told, asked) => {
  vi.mocked(position).mockResolvedValue(told)
  const { locate } = await import('./place')
  expect([await locate(), await locate()]).toEqual([told, told])
  expect(position).toHaveBeenCalledTimes(asked)
})

test('after a drive the phone is asked again', async () => {
  vi.mocked(position).mockResolvedValue(here)
  const { locate } = await import('./place')
  const clock = vi.spyOn(performance, 'now').mockReturnValue(0)
  await locate(10)
  // Exactly ten minutes are 600,000 ms, which is no longer less than the limit, so the answer
  // counts as old.
  clock.mockReturnValue(10 * 60_000)
  await locate(10)
  expect(position).toHaveBeenCalledTimes(2)
})
