/*
 * Drives the screen stack through its exported moves and the browser's own back, then checks the
 * front screen, the living ones and the address. Each `start` makes a fresh stack while the
 * browser's history carries on, so a second `start` within one test plays a reload.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Page } from './pages'

const pages: Record<string, Page> = {
  home: { title: '首页', tab: true },
  mail: { title: '通讯录', tab: true },
  list: { title: '列表' },
  detail: { title: '详情' },
}

/** The app as it starts at the address that stands in the browser, with a memory of its own. */
async function start() {
  // Empties the module cache, so the import evaluates `./stack` again. Otherwise a second `start`
  // would go on with the old screens.
  vi.resetModules()
  const host = await import('./stack')
  host.startStack({ pages, load: async () => undefined, home: () => '/home', entry: 'home' })
  const shown = () => location.hash.slice(2)
  return { ...host, shown }
}

const browserBack = () =>
  new Promise<void>(resolve => {
    // The stack's own listener was added earlier and runs first. The timeout lets the move it
    // queued begin before the test goes on.
    addEventListener('popstate', () => setTimeout(resolve), { once: true })
    history.back()
  })

beforeEach(() => history.replaceState(null, '', '#/'))

test('screens lie on each other and keep living until they are left', async () => {
  const { open, back, front, living, shown } = await start()
  await open('/list', { text: '50% & 更多', none: undefined })
  const list = front.value!
  expect(list.params).toEqual({ text: '50% & 更多' })
  const left = vi.fn()
  // Both calls note the list as the front before either move runs. The second then finds another
  // front with the same address, `detail?id=5`, and opens nothing: home, list and one detail make
  // three.
  await Promise.all([open('/detail?id=5'), open('/detail', { id: 5 })]) // tapped twice
  front.value!.listeners.leave.add(left)
  expect(shown()).toBe('detail?id=5')
  expect(living.value).toHaveLength(3)
  await back()
  expect(front.value).toBe(list)
  expect(left).toHaveBeenCalledOnce()
  await open('/nowhere')
  expect(front.value).toBe(list)
})

test("the browser's back is the phone's back", async () => {
  const { open, front } = await start()
  await open('/list')
  await open('/detail')
  await browserBack()
  expect(front.value!.path).toBe('list')
})

test.each(['home', 'detail'])('back closes what lies over %s before it leaves it', async path => {
  const { open, back, cover, uncover, front, shown } = await start()
  if (path === 'detail') await open('/detail')
  const screen = front.value!
  const [lower, upper] = ['lower', 'upper'].map(() => {
    const close = vi.fn(() => uncover(screen, close))
    cover(screen, close)
    return close
  })
  // An empty path opens nothing but waits its turn behind the moves that `cover` queued, so the
  // overlays' half step is in the history by now.
  await open('') // every move has ended
  await browserBack()
  await vi.waitFor(() => expect(upper).toHaveBeenCalled())
  expect(lower).not.toHaveBeenCalled()
  await open('')
  await browserBack()
  await vi.waitFor(() => expect(lower).toHaveBeenCalled())
  expect(front.value).toBe(screen)

  // One that is closed by a tap, just as another screen opens, costs no step of the way back.
  cover(screen, lower!)
  await open('/list')
  uncover(screen, lower!)
  // The history holds places n, n + 0.5 and n + 1. Back lands on n + 0.5, and since no overlay is
  // open there, the stack itself steps on to n.
  await browserBack()
  await vi.waitFor(() => expect(shown()).toBe(path))
  await open('/list')
  await back()
  expect(front.value).toBe(screen)
})

test('after a reload the screens beneath come back from their addresses', async () => {
  const first = await start()
  await first.open('/list', { status: 2 })
  await first.open('/detail', { id: 5 })
  const { front, back, living } = await start()
  expect(front.value).toMatchObject({ path: 'detail', params: { id: '5' } })
  expect(living.value).toHaveLength(1)
  // The reloaded stack has base 2 and knows nothing of place 1, so the list is built from its
  // address, where the number 2 has become a text.
  await back()
  expect(front.value).toMatchObject({ path: 'list', params: { status: '2' } })
})

test('after a reload a form is left to the list beneath it, as that was opened', async () => {
  const first = await start()
  await first.open('/list', { status: 2 })
  await first.open('/detail')
  const { front, leaveTo, back } = await start()
  await leaveTo('/list?id=5')
  expect(front.value).toMatchObject({ path: 'list', params: { status: '2', id: '5' } })
  await back()
  expect(front.value!.path).toBe('home')
})

test('relaunching closes everything, and back from the only screen leads home', async () => {
  const { open, relaunch, back, front, living } = await start()
  await open('/list')
  await open('/detail')
  await relaunch('/list')
  expect(living.value.map(screen => screen.path)).toEqual(['list'])
  // At place 0 this only queues a relaunch of home and ends before that has run; the next `back`
  // waits behind it.
  await back()
  await back() // home already: nothing more to leave
  await vi.waitFor(() => expect(front.value!.path).toBe('home'))
})

test('tabs keep their state while another is in front', async () => {
  const { open, switchTab, front, living } = await start()
  const home = front.value!
  await switchTab('/mail')
  await open('/detail')
  await switchTab('/home')
  expect(front.value).toBe(home)
  expect(living.value.map(screen => screen.path)).toEqual(['home', 'mail'])
})
