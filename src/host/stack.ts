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
  /** Values from the opening screen that must not stand in an address. */
  handed: unknown
  title: string
  /** The screen was opened on top of another one, and slides in and out. */
  slides: boolean
  left: boolean
  listeners: {
    show: Set<Listener>
    hide: Set<Listener>
    pullDown: Set<Listener>
    scroll: Set<Listener<number>>
    leave: Set<Listener>
  }
  /** A function for each open overlay that closes it. The back key closes the newest one first. */
  overlays: Set<() => void>
  /**
   * Asked, the newest first, before the screen closes: each calls `go` once the user agrees to lose what it guards.
   */
  leaveGuards: Set<(go: () => void) => void>
}

/** From the bottom to the front. */
const stack = shallowRef<Screen[]>([])
/** Hidden screens that keep their state: the other tabs, and those in `interrupted`. */
const parked = shallowRef<Screen[]>([])
/** The place of the stack's first screen in the browser's history. After a reload on a deeper screen it isn't 0. */
let base = 0
/** The screens that an ended session interrupted, from the bottom to the front. */
let interrupted: Screen[] = []
let lastKey = 0
let settings: HostSettings

export const front = computed(() => stack.value.at(-1))
/** In the order of their opening: moving a screen within the page would reset it. */
export const living = computed(() => [...parked.value, ...stack.value].sort((a, b) => a.key - b.key))

export function startStack(given: HostSettings): void {
  settings = given
  addEventListener('popstate', onPopState)
  document.addEventListener('visibilitychange', () => emit(document.hidden ? 'hide' : 'show'))
  const address = location.hash.slice(1)
  base = Math.floor(historyPlace() ?? 0)
  const screen = create(address) ?? create(settings.entry)!
  showScreens([screen])
  // A panel that was open before a reload is closed now: its step in the history goes too.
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
    // The second tap of a double tap.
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
 * Goes back to the newest screen with this path, and gives it the address's parameters. Without such a screen the
 * address opens in the place of the front screen.
 */
export async function leaveTo(address: string): Promise<void> {
  const { path, params } = parseAddress(address)
  const beneath = stack.value.slice(0, -1).findLast(screen => screen.path === path)
  if (!beneath && (await backToHistory(path))) return readdress(front.value!, params)
  if (beneath && Object.keys(params).length) readdress(beneath, params)
  if (!beneath || !(await backTo(beneath))) await replace(address)
}

/** After a reload only the browser's history knows the screen beneath. Goes back to it if it has this path. */
async function backToHistory(path: string): Promise<boolean> {
  let found = false
  await inTurn(async () => {
    if (stack.value.length > 1 || base === 0) return
    await stepBackTo(base - 1)
    found = parseAddress(location.hash.slice(1)).path === path
    await (found ? followHistory() : go(1))
  })
  return found
}

/** Closes every screen and starts again on this one. */
export function relaunch(path: string, params?: Params, handed?: unknown): Promise<void> {
  return inTurn(async () => {
    const screen = create(path, params, handed)
    if (!screen) return
    await toHistoryStart()
    living.value.forEach(one => (one.slides = false))
    parked.value.forEach(leave)
    parked.value = interrupted = []
    showScreens([screen])
    writeHistory('replaceState')
  })
}

/**
 * Hides all screens under a new one, from which no way leads back to them. They stay alive until `resume` or the next
 * `relaunch`.
 */
export function interrupt(path: string): Promise<void> {
  return inTurn(async () => {
    const screen = create(path)
    if (!screen) return
    await toHistoryStart()
    // Only after the steps back: a screen in both lists would be drawn twice, and so reset.
    interrupted = interrupted.length ? interrupted : stack.value
    parked.value = [...parked.value, ...stack.value]
    showScreens([screen])
    writeHistory('replaceState')
  })
}

/** Brings the interrupted screens back. Answers false if there are none. */
export async function resume(): Promise<boolean> {
  const back = interrupted
  interrupted = []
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

/** Adds parameters to a screen's address, such as the id of a record that has just been stored. */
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

/** Goes back by some screens; from the only screen to the home screen. */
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

/** Goes back to a screen further down; false if it is closed. */
export async function backTo(screen: Screen): Promise<boolean> {
  let found = false
  await inTurn(async () => {
    const at = stack.value.indexOf(screen)
    found = at >= 0
    if (found) await returnTo(base + at)
  })
  return found
}

/** Shows the screen at once, then takes the history back to it. */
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
  // A new screen has no listeners yet: `onShow` calls them when the screen is drawn.
  if (before !== front.value) emit('show')
}

function leave(screen: Screen): void {
  screen.left = true
  screen.listeners.leave.forEach(tell => tell())
}

function emit(event: 'show' | 'hide'): void {
  front.value?.listeners[event].forEach(tell => tell())
}

/** Waits for what a tap is to open. Answers nothing if the user has gone to another screen meanwhile. */
export async function unlessLeft<T>(work: Promise<T>): Promise<T | undefined> {
  const screen = front.value
  const result = await work
  return front.value === screen ? result : undefined
}

/** Call it after a change on the server: the front screen loads again. Other screens do when they are next shown. */
export const refreshFront = () => emit('show')

// The browser's history follows the stack. The browser answers steps in it later, so moves wait for each other.

let idle: Promise<void> = Promise.resolve()
let stepped: (() => void) | undefined

/** Resolves when all moves so far have ended. */
export const movesEnded = () => inTurn(() => {})

function inTurn(move: () => void | Promise<void>): Promise<void> {
  return (idle = idle.then(move).catch(failure => console.error(failure)))
}

/** The front screen's place in the history, and the place where the history is now. */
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
 * A web page within a screen adds its own steps to the same history when the user follows links. Steps back through
 * those change nothing here and send no event, so this goes on until the place is reached. After ten tries it gives
 * up: the browser may have forgotten the place.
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

/** Call it when an overlay opens: from now on the back key closes the overlay and not the screen. */
export function cover(screen: Screen, close: () => void): void {
  screen.overlays.add(close)
  void inTurn(matchOverlays)
}

export function uncover(screen: Screen, close: () => void): void {
  if (screen.overlays.delete(close)) void inTurn(matchOverlays)
}

/** Open overlays have one step of their own in the history, half a place after their screen. */
async function matchOverlays(): Promise<void> {
  const isOpen = !!front.value?.overlays.size
  if (isOpen && historyPlace() === frontPlace()) history.pushState({ at: frontPlace() + 0.5 }, '')
  else if (!isOpen && historyPlace() === frontPlace() + 0.5) await go(-1)
}

/** Makes the stack follow a step that the user has made in the history. */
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
    // The user has typed an address or gone forward.
    showScreens([...stack.value, screen])
  } else {
    // The screen beneath a reloaded one: it is built again from its address.
    base = at
    showScreens([screen])
  }
  writeHistory('replaceState')
}
