import { computed, shallowReactive, shallowRef } from 'vue'
import { formatAddress, parseAddress, type HostSettings, type Page } from './pages'

export type Params = Record<string, string | number | boolean | null | undefined>
type Listener<T = void> = (value: T) => unknown

/** One opened screen. It lives until it leaves the stack. */
export interface Screen {
  key: number
  path: string
  page: Page
  params: Record<string, string>
  /** What the opener handed over in memory: values that must not stand in an address. */
  handed: unknown
  title: string
  /** Opened on top of another one: it slides in, and out again. */
  slides: boolean
  left: boolean
  listeners: {
    show: Set<Listener>
    hide: Set<Listener>
    pullDown: Set<Listener>
    scroll: Set<Listener<number>>
    leave: Set<Listener>
  }
  /** What lies open over the screen, by how it is closed: the back key closes the newest of them first. */
  overlays: Set<() => void>
  /** Asked, the newest first, before the screen closes: each calls `go` once the user agrees to lose what it guards. */
  leaveGuards: Set<(go: () => void) => void>
}

/** From the bottom to the front. */
const stack = shallowRef<Screen[]>([])
/** Tabs keep their state while another tab is in front. */
const parked = shallowRef<Screen[]>([])
/** The place of the stack's first screen in the browser's history: not 0 after a reload on a deeper screen. */
let base = 0
/** The screens that an ended session interrupted, from the bottom to the front. */
let aside: Screen[] = []
let lastKey = 0
let settings: HostSettings

export const front = computed(() => stack.value.at(-1))
/** In the order of their opening, so that no living screen is ever moved in the document. */
export const living = computed(() => [...parked.value, ...stack.value].sort((a, b) => a.key - b.key))

export function startStack(given: HostSettings): void {
  settings = given
  addEventListener('popstate', onPopState)
  document.addEventListener('visibilitychange', () => emit(document.hidden ? 'hide' : 'show'))
  const address = location.hash.slice(1)
  base = Math.floor(historyPlace() ?? 0)
  const screen = create(address) ?? create(settings.entry)!
  showScreens([screen])
  // A panel that lay open before a reload is gone, and so is its place.
  void inTurn(async () => {
    if (historyPlace() !== undefined && historyPlace() !== base) await go(-1)
    writeHistory('replaceState')
  })
}

export const loaderOf = (path: string) => settings.load(path)

export function open(path: string, params?: Params, handed?: unknown): Promise<void> {
  const from = front.value
  return inTurn(() => {
    const screen = create(path, params, handed)
    if (!screen) return
    if (screen.page.tab) return toTab(screen)
    // Tapped twice before the first tap had its turn.
    if (front.value !== from && addressOf(front.value!) === addressOf(screen)) return
    screen.slides = true
    showScreens([...stack.value, screen])
    writeHistory('pushState')
  })
}

export function replace(path: string, params?: Params, handed?: unknown): Promise<void> {
  return inTurn(() => {
    const screen = create(path, params, handed)
    if (!screen) return
    showScreens([...stack.value.slice(0, -1), screen])
    writeHistory('replaceState')
  })
}

/**
 * Back to the newest screen of that path if it lies beneath, which learns what the address says; else on to it in the
 * place of the one in front.
 */
export async function leaveTo(address: string): Promise<void> {
  const { path, params } = parseAddress(address)
  const beneath = stack.value.slice(0, -1).findLast(screen => screen.path === path)
  if (beneath && Object.keys(params).length) readdress(beneath, params)
  if (!beneath || !(await backTo(beneath))) await replace(address)
}

/** Closes every screen and starts again on this one. */
export function relaunch(path: string, params?: Params, handed?: unknown): Promise<void> {
  return inTurn(async () => {
    const screen = create(path, params, handed)
    if (!screen) return
    await toHistoryStart()
    living.value.forEach(one => (one.slides = false))
    parked.value.forEach(leave)
    parked.value = aside = []
    showScreens([screen])
    writeHistory('replaceState')
  })
}

/**
 * Hides every screen under a new one, which alone can be seen and left: the way back doesn't lead to them. They
 * keep living until `resume` or the next `relaunch`.
 */
export function interrupt(path: string): Promise<void> {
  return inTurn(async () => {
    const screen = create(path)
    if (!screen) return
    await toHistoryStart()
    // Only now: screens that stood in both places would be drawn twice, and so built anew.
    aside = aside.length ? aside : stack.value
    parked.value = [...parked.value, ...stack.value]
    showScreens([screen])
    writeHistory('replaceState')
  })
}

/** Brings back what was interrupted; false when there is nothing. */
export async function resume(): Promise<boolean> {
  const back = aside
  aside = []
  if (!back.length) return false
  await inTurn(async () => {
    await toHistoryStart()
    parked.value = parked.value.filter(screen => !back.includes(screen))
    back.forEach((_, place) => {
      showScreens(back.slice(0, place + 1))
      writeHistory(place ? 'pushState' : 'replaceState')
    })
    await matchOverlays()
  })
  return true
}

export function switchTab(path: string): Promise<void> {
  return inTurn(() => {
    const screen = create(path)
    if (screen?.page.tab) return toTab(screen)
  })
}

/** What a screen shows has got an address of its own, as a new record does once it is stored. */
export function readdress(screen: Screen, params: Params): void {
  screen.params = { ...screen.params, ...texts(params) }
  if (screen === front.value) history.replaceState(history.state, '', `#/${addressOf(screen)}`)
}

/** Leaves a screen, or what lies open over it, unless the user would lose something and stays. */
export function askToLeave(screen: Screen, go: () => void): void {
  const guard = [...screen.leaveGuards].at(-1)
  if (guard) guard(go)
  else go()
}
export const goBack = () => askToLeave(front.value!, () => void back())

/** Back by some screens; from the only screen, home. */
export function back(steps = 1): Promise<void> {
  return inTurn(async () => {
    if (frontPlace() === 0) {
      if (front.value?.path !== parseAddress(settings.home()).path) void relaunch(settings.home())
      return
    }
    const to = Math.max(0, frontPlace() - steps)
    if (to < base) {
      await stepBackTo(to)
      return followHistory()
    }
    await returnTo(to)
  })
}

/** Back to a screen that lies further down; false when it is no longer there. */
export async function backTo(screen: Screen): Promise<boolean> {
  let found = false
  await inTurn(async () => {
    const at = stack.value.indexOf(screen)
    found = at >= 0
    if (found) await returnTo(base + at)
  })
  return found
}

/** What lies beneath shows at once, and the history follows. */
async function returnTo(to: number): Promise<void> {
  showScreens(stack.value.slice(0, to - base + 1))
  await stepBackTo(to)
  writeHistory('replaceState')
}

async function toTab(screen: Screen): Promise<void> {
  const kept = living.value.find(one => one.path === screen.path)
  await toHistoryStart()
  const tabs = living.value.filter(one => one.page.tab)
  const next = kept ?? screen
  parked.value = tabs.filter(one => one !== next)
  showScreens([next])
  writeHistory('replaceState')
}

const texts = (params: Params): Record<string, string> =>
  Object.fromEntries(
    Object.entries(params).flatMap(([name, value]) =>
      value === undefined || value === null ? [] : [[name, String(value)]],
    ),
  )

function create(address: string, params: Params = {}, handed?: unknown): Screen | undefined {
  const given = parseAddress(address)
  const page = Object.hasOwn(settings.pages, given.path) && settings.pages[given.path]
  if (!page) {
    if (given.path) console.warn(`No screen is registered at "${given.path}" in pages.ts`)
    return
  }
  const listeners = {
    show: new Set<Listener>(),
    hide: new Set<Listener>(),
    pullDown: new Set<Listener>(),
    scroll: new Set<Listener<number>>(),
    leave: new Set<Listener>(),
  }
  return shallowReactive({
    path: given.path,
    params: { ...given.params, ...texts(params) },
    key: ++lastKey,
    page,
    handed,
    title: page.title,
    slides: false,
    left: false,
    listeners,
    overlays: new Set<() => void>(),
    leaveGuards: new Set<(go: () => void) => void>(),
  })
}

function showScreens(next: Screen[]): void {
  const before = front.value
  const gone = stack.value.filter(screen => !next.includes(screen) && !parked.value.includes(screen))
  if (before && before !== next.at(-1)) emit('hide')
  stack.value = next
  gone.forEach(leave)
  // A screen that is new has no listeners yet: it is told when it mounts.
  if (before !== front.value) emit('show')
}

function leave(screen: Screen): void {
  screen.left = true
  screen.listeners.leave.forEach(tell => tell())
}

function emit(event: 'show' | 'hide'): void {
  front.value?.listeners[event].forEach(tell => tell())
}

/** Something has changed on the server: what the user sees is loaded again, all else when it is next shown. */
export const refreshFront = () => emit('show')

// The browser's history follows the stack. Steps through it answer later, so moves wait for each other.

let idle: Promise<void> = Promise.resolve()
let stepped: (() => void) | undefined

/** Once all moves that were asked for have been made. */
export const moved = () => inTurn(() => {})

function inTurn(move: () => void | Promise<void>): Promise<void> {
  return (idle = idle.then(move).catch(failure => console.error(failure)))
}

/** Where the front screen belongs in the history, and where the history stands. */
const frontPlace = () => base + stack.value.length - 1
const historyPlace = () => (history.state as { at?: number } | null)?.at

function go(steps: number): Promise<void> {
  return new Promise(resolve => {
    const timer = setTimeout(finish, 400)
    function finish() {
      clearTimeout(timer)
      stepped = undefined
      resolve()
    }
    stepped = finish
    history.go(steps)
  })
}

/**
 * A web page that a screen shows adds the links followed in it to the same history. Steps through those change
 * nothing here, and no event tells of them: so it goes on until the place is reached. It gives up in time, should
 * the browser have forgotten the place.
 */
async function stepBackTo(at: number): Promise<void> {
  for (let tries = 10; tries > 0 && historyPlace()! > at; tries--) {
    await go(Math.floor(at - historyPlace()!))
  }
}

async function toHistoryStart(): Promise<void> {
  await stepBackTo(0)
  base = 0
}

const addressOf = ({ path, params }: Screen) => formatAddress(path, params)

function writeHistory(how: 'pushState' | 'replaceState'): void {
  history[how]({ at: frontPlace() }, '', `#/${addressOf(front.value!)}`)
}

function onPopState(): void {
  if (stepped) return stepped()
  const close = [...(front.value?.overlays ?? [])].at(-1)
  void inTurn(() => (close && historyPlace() === frontPlace() ? close() : followHistory()))
}

/** Something opens over the screen: from now on the back key closes it, and not the screen. */
export function cover(screen: Screen, close: () => void): void {
  screen.overlays.add(close)
  void inTurn(matchOverlays)
}

export function uncover(screen: Screen, close: () => void): void {
  if (screen.overlays.delete(close)) void inTurn(matchOverlays)
}

/** What lies open over the front screen has a place of its own in the history, half a step on. */
async function matchOverlays(): Promise<void> {
  const isOpen = !!front.value?.overlays.size
  if (isOpen && historyPlace() === frontPlace()) history.pushState({ at: frontPlace() + 0.5 }, '')
  else if (!isOpen && historyPlace() === frontPlace() + 0.5) await go(-1)
}

/** Brings the stack to where the history stands now. */
async function followHistory(): Promise<void> {
  const address = location.hash.slice(1)
  const at = historyPlace()
  if (at !== undefined && at >= base && at <= frontPlace() + 0.5) {
    showScreens(stack.value.slice(0, Math.floor(at) - base + 1))
    return matchOverlays()
  }
  const screen = create(address)
  if (!screen) return go(-1)
  if (at === undefined || at === frontPlace() + 1) {
    // An address typed by hand, or forward again.
    showScreens([...stack.value, screen])
  } else {
    // Beneath a screen that was reloaded: what lay there is built again from its address.
    base = at
    showScreens([screen])
  }
  writeHistory('replaceState')
}
