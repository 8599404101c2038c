/*
 * Checks which notice the user is left with after a refused request, using the real client over a
 * stubbed fetch.
 */
import { expect, test, vi } from 'vitest'
import { notice, showToast } from '@/host'
import { mainClient, quietly } from './request'

const ask = () => mainClient.get('some/list')
/**
 * Starts the request a step later, when the surrounding work is already being waited for.
 */
const after = async (request: () => Promise<unknown>) => (await Promise.resolve(), request())

test.each([
  { failing: 'a request', work: ask, told: '没有权限' },
  { failing: 'work that nobody waits for', work: () => quietly(ask()), told: undefined },
  { failing: 'a later request of such work', work: () => quietly(after(ask)), told: undefined },
  {
    failing: 'a request whose caller knows more',
    work: () => ask().catch(() => showToast('该货源已不能抢')),
    told: '该货源已不能抢',
  },
])('the notice after the failure of $failing', async ({ work, told }) => {
  vi.stubGlobal('fetch', async () => Response.json({ code: 500, msg: '没有权限' }))
  // The notice is shared by all rows, so it is cleared before each.
  notice.value = undefined
  await work().catch(() => {})
  // The client shows its notice from a timer, after the caller has had the failure, so the check
  // has to wait for it.
  await new Promise(resolve => setTimeout(resolve, 5))
  expect((notice.value as { text: string } | undefined)?.text).toBe(told)
})
