/*
 * Checks that a reply or failure reaches its caller only while its request is the newest. A
 * hand-driven server lets each test settle the requests in the order that it needs.
 */
import { expect, test } from 'vitest'
import { latest } from './latest'

/** A server whose replies the test sends, in any order. */
function slowServer() {
  // Holds the unsettled promises by their text, so two running requests need different texts.
  const waiting = new Map<string, { resolve: (reply: string) => void; reject: (failure: Error) => void }>()
  const request = (text: string) =>
    new Promise<string>((resolve, reject) => void waiting.set(text, { resolve, reject }))
  return { request, answer: (text: string) => waiting.get(text)!.resolve(`found ${text}`), waiting }
}

test('only the newest request gets its reply, whichever reply comes first', async () => {
  const server = slowServer()
  const ask = latest(server.request)
  const [older, newer] = [ask('王'), ask('王伟')]
  server.answer('王伟')
  // The older reply comes last, when the newest number is already 2, so its own number 1 no longer
  // matches.
  server.answer('王')
  expect(await Promise.all([older, newer])).toEqual([undefined, 'found 王伟'])
})

test('the failure of an old request is dropped, that of the newest is thrown', async () => {
  const server = slowServer()
  const ask = latest(server.request)
  const [older, newer] = [ask('王'), ask('王伟')]
  // The older promise must resolve to undefined here, as a rejection would fail the test at the
  // next await.
  server.waiting.get('王')!.reject(new Error('lost'))
  expect(await older).toBeUndefined()
  server.waiting.get('王伟')!.reject(new Error('lost'))
  await expect(newer).rejects.toThrow('lost')
})

test('a dropped request answers undefined', async () => {
  const server = slowServer()
  const ask = latest(server.request)
  const dropped = ask('王')
  // Dropping raises the newest number from 1 to 2 without a request, so the reply to number 1 is
  // ignored.
  ask.drop()
  server.answer('王')
  expect(await dropped).toBeUndefined()
})
