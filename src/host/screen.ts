import {
  inject,
  onBeforeUnmount,
  onMounted,
  ref,
  watch,
  type Component,
  type InjectionKey,
  type Ref,
} from 'vue'
import { askWith, choose, confirm, type Choice, type Question } from './dialogs'
import { formatAddress } from './pages'
import {
  back,
  cover,
  front,
  leaveTo,
  askToLeave,
  open,
  readdress,
  relaunch,
  replace,
  uncover,
  type Params,
  type Screen,
} from './stack'

export const screenKey: InjectionKey<Screen> = Symbol('screen')
export const elementKey: InjectionKey<Ref<HTMLElement | undefined>> = Symbol('element')

function current(): Screen {
  const screen = inject(screenKey)
  if (!screen) throw new Error('Only a screen and its parts can ask for their screen')
  return screen
}

/**
 * The screen that this part belongs to. Its moves, dialogs and timers count only while the screen is in front:
 * a late reply never moves a user who has gone elsewhere.
 */
export function useScreen<Handed = unknown>() {
  const screen = current()
  const inFront = () => front.value === screen
  const timers = new Set<ReturnType<typeof setTimeout>>()
  onBeforeUnmount(() => timers.forEach(clearTimeout))
  return {
    /** Tells this screen from every other, also of the same path. */
    key: screen.key,
    path: screen.path,
    get params() {
      return screen.params
    },
    /** Names this screen and what it shows. */
    get address() {
      return formatAddress(screen.path, screen.params)
    },
    handed: screen.handed as Handed | undefined,
    /** The app began with it: the user was here when it was reloaded. */
    isFirst: screen.key === 1,
    /** Closes something, unless that would lose what the user wants to keep. */
    askToLeave: (go: () => void) => askToLeave(screen, go),
    /** It shows a stored record from now on, and opens with it after a reload. */
    readdress: (params: Params) => readdress(screen, params),
    title: () => screen.title,
    setTitle: (text: string) => void (screen.title = text),
    /** Where a popup belongs: it hides and goes with the screen. */
    element: inject(elementKey, ref()),
    /** False once the screen was left: what arrives now has nobody to read it. */
    isAlive: () => !screen.left,
    inFront,
    open: (path: string, params?: Params, handed?: unknown) => void (inFront() && open(path, params, handed)),
    replace: (path: string, params?: Params, handed?: unknown) =>
      void (inFront() && replace(path, params, handed)),
    relaunch: (path: string, params?: Params) => void (inFront() && relaunch(path, params)),
    back: (steps?: number) => void (inFront() && back(steps)),
    leaveTo: (address: string) => void (inFront() && leaveTo(address)),
    /** Asks the user; false also when the screen is left before an answer. */
    confirm: (question: Question | string) => confirm(screen, question),
    /** Lets the user choose one entry of a sheet; nothing when dismissed. */
    choose: <T>(choices: Choice<T>[], title?: string) => choose(screen, choices, title),
    /** Asks with a part of its own; see `askWith`. */
    ask: <Answer>(load: () => Promise<{ default: Component }>, given?: object) =>
      askWith<Answer>(screen, load, given),
    later(ms: number, action: () => void) {
      const timer = setTimeout(() => {
        timers.delete(timer)
        action()
      }, ms)
      timers.add(timer)
      return () => clearTimeout(timer)
    },
  }
}

/** While there is a sentence, leaving would lose something, so that sentence is asked first. */
export function useHold(sentence: Ref<string>): void {
  const screen = current()
  async function guard(go: () => void) {
    if (!(await confirm(screen, sentence.value))) return
    release()
    go()
  }
  // The phone's back key meets it as if it lay over the screen, and closes what is beneath it.
  const onKey = () =>
    void guard(() => {
      const close = [...screen.overlays].at(-1)
      if (close) close()
      else void back()
    })
  function release() {
    screen.leaveGuards.delete(guard)
    uncover(screen, onKey)
  }
  watch(
    () => !!sentence.value,
    isHeld => {
      if (!isHeld) return release()
      screen.leaveGuards.add(guard)
      cover(screen, onKey)
    },
    { immediate: true },
  )
  onBeforeUnmount(release)
}

/** Something that lies over the screen while it is open: the phone's back key closes it, and not the screen. */
export function useOverlay(isOpen: Ref<boolean | undefined>): void {
  const screen = current()
  const close = () => (isOpen.value = false)
  watch(isOpen, open => (open ? cover : uncover)(screen, close), { immediate: true })
  onBeforeUnmount(() => uncover(screen, close))
}

function listen<Event extends keyof Screen['listeners']>(event: Event) {
  return (tell: Screen['listeners'][Event] extends Set<infer Listener> ? Listener : never) => {
    const listeners = current().listeners[event] as Set<typeof tell>
    listeners.add(tell)
    onBeforeUnmount(() => listeners.delete(tell))
  }
}

/** Called whenever the screen comes to the front, the first time and the app's return included. */
export function onShow(tell: () => unknown): void {
  const screen = current()
  // Listening begins when mounted, so that the first show is told once.
  onMounted(() => {
    screen.listeners.show.add(tell)
    if (front.value === screen) tell()
  })
  onBeforeUnmount(() => screen.listeners.show.delete(tell))
}

export const onHide = listen('hide')
/** Called when the user pulls the screen down; the indicator turns until the promise settles. */
export const onPullDown = listen('pullDown')
export const onPageScroll = listen('scroll')
