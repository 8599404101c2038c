/*
 * Runs the real session store, sign-in and screen stack against a stubbed fetch, to see which
 * screen is in front after the server has refused a token. Before each test a signed-in user is at
 * work on the seal screen, and the tests then vary who logs in next and whether by the login
 * screen or with one tap. The screen object saved at the start tells by `left` whether that work
 * was kept.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { mainClient } from '@/common/request'
import { oneTapLogin } from '@/device/oneTap'
import { setStorage } from '@/device/storage'
import { front, open, relaunch, startStack } from '@/host'
import { useSession } from './session'
import { connectClients, enter, home } from './signIn'

vi.mock('@/device/oneTap')

const paths = ['pages/index/index', 'pages/login/index', 'pages/agreement/agreement', 'pages/seal/add-seal']
/**
 * Only the first path is a tab. Work on a tab isn't kept when a session ends, so the tests start
 * on the seal screen, which isn't one.
 */
const pages = Object.fromEntries(paths.map(path => [path, { title: path, tab: path === paths[0] }]))
startStack({ pages, load: async () => undefined, home, entry: 'pages/index/index' })
/** The path of the screen in front, after all moves have ended. */
const frontPath = async () => {
  await new Promise(resolve => setTimeout(resolve)) // a refusal is told a moment after it came
  await open('')
  return front.value!.path
}

beforeEach(async () => {
  // connectClients takes the store that is active when it is called, so the new store must be set
  // first. Otherwise the requests would go on with the session of the test before.
  setActivePinia(createPinia())
  connectClients()
  Object.assign(useSession(), { token: 'old', userInfo: { userId: 1 } })
  await relaunch('pages/seal/add-seal')
})

test('several refused requests lead to the login once, also if a refusal comes late', async () => {
  const answers: (() => void)[] = []
  const refusal = () => Response.json({ code: 401, msg: '登录已失效，请重新登录' })
  // Each request stays open until its entry in answers is called, so refusals can arrive one by
  // one, even after the new login.
  vi.stubGlobal('fetch', () => new Promise(resolve => answers.push(() => resolve(refusal()))))
  const refused = Array.from({ length: 4 }, () => mainClient.get('some/list').catch(() => {}))
  const answer = (number: number) => (answers[number]!(), refused[number])

  await Promise.all([answer(0), answer(1)])
  expect(await frontPath()).toBe('pages/login/index')
  await open('pages/agreement/agreement')
  await answer(2)
  expect(await frontPath()).toBe('pages/agreement/agreement')
  useSession().token = 'new'
  await enter()
  await answer(3)
  expect(await frontPath()).toBe('pages/seal/add-seal')
})

const refuse = () => mainClient.get('some/list').catch(() => {})

test.each([
  { who: 'the same user', userId: 1, path: 'pages/seal/add-seal' },
  { who: 'another user', userId: 2, path: 'pages/index/index' },
])('after $who has logged in again, $path is in front', async ({ userId, path }) => {
  const signedIn = { code: 200, token: 'new', user: { userId }, menus: [] }
  vi.stubGlobal('fetch', async (address: string) =>
    Response.json(address.endsWith('some/list') ? { code: 401 } : signedIn),
  )
  const work = front.value

  setStorage('provider', false)
  await refuse()
  expect(await frontPath()).toBe('pages/login/index')
  await useSession().login({ checkingType: 0, phoneNumber: '13800000001', code: '1234' })
  await enter()
  expect(await frontPath()).toBe(path)
  expect(work!.left).toBe(userId === 2)
})

test.each([
  { who: 'the same user', before: 1, path: 'pages/seal/add-seal' },
  { who: 'another user', before: 2, path: 'pages/index/index' },
  { who: 'a user who had signed out', before: undefined, path: 'pages/index/index' },
])('after $who has logged in with one tap, $path is in front', async ({ before, path }) => {
  useSession().userInfo = { userId: before }
  const work = front.value
  vi.stubGlobal('fetch', async (address: string) =>
    Response.json(
      address.endsWith('some/list')
        ? { code: 401 }
        : { code: 200, token: 'new', user: { userId: 1 }, menus: [] },
    ),
  )
  setStorage('provider', true)
  vi.mocked(oneTapLogin).mockResolvedValue('13800000001')
  await refuse()
  // The refusal starts the login without waiting for it, so the test waits for the new token.
  await vi.waitFor(() => expect(useSession().token).toBe('new'))
  expect(await frontPath()).toBe(path)
  expect(work!.left).toBe(before !== 1)
})

test('after signing out, no screen is kept beneath the login', async () => {
  // Without a user id there is nobody to keep the work for, so the login replaces the stack and
  // isn't laid over it.
  useSession().userInfo = {}
  const work = front.value
  setStorage('provider', false)
  vi.stubGlobal('fetch', async () => Response.json({ code: 401 }))
  await refuse()
  expect(await frontPath()).toBe('pages/login/index')
  expect(work!.left).toBe(true)
})
