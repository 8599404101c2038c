import {
  inject,
  onActivated,
  onBeforeUnmount,
  onDeactivated,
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
 * The screen around this component. Its moves, dialogs and timers work only while the screen is in front: a late
 * reply never moves a user who has gone to another screen.
 */
export function useScreen<Handed = unknown>() {
  const screen = current()
  const inFront = () => front.value === screen
  const timers = new Set<ReturnType<typeof setTimeout>>()
  onBeforeUnmount(() => timers.forEach(clearTimeout))
  return {
    /** Different for every open screen, also for two with the same path. */
    key: screen.key,
    path: screen.path,
    get params() {
      return screen.params
    },
    /** The path with its parameters. */
    get address() {
      return formatAddress(screen.path, screen.params)
    },
    handed: screen.handed as Handed | undefined,
    /** The app began with this screen: the user was here when the app was reloaded. */
    isFirst: screen.key === 1,
    /** Closes the newest overlay as the back key does: it asks first if the user would lose something in it. */
    closeOverlay: () => [...screen.overlays].at(-1)?.(),
    /** Adds parameters to the address, so that a reload opens the same record. */
    readdress: (params: Params) => readdress(screen, params),
    title: () => screen.title,
    setTitle: (text: string) => void (screen.title = text),
    /** The screen's element. Popups belong into it: they hide and close with the screen. */
    element: inject(elementKey, ref()),
    /** False once the screen was closed. */
    isAlive: () => !screen.left,
    inFront,
    open: (path: string, params?: Params, handed?: unknown) => void (inFront() && open(path, params, handed)),
    replace: (path: string, params?: Params, handed?: unknown) =>
      void (inFront() && replace(path, params, handed)),
    relaunch: (path: string, params?: Params) => void (inFront() && relaunch(path, params)),
    back: (steps?: number) => void (inFront() && back(steps)),
    leaveTo: (address: string) => void (inFront() && leaveTo(address)),
    /** Asks the user. Answers false also if the screen is closed first. */
    confirm: (question: Question | string) => confirm(screen, question),
    /** Lets the user choose one entry of a sheet. Answers nothing if the user chooses none. */
    choose: <T>(choices: Choice<T>[], title?: string) => choose(screen, choices, title),
    /** Asks with a component; see `askWith`. */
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

/** Before the user leaves the screen, this question is asked, as long as it isn't empty. */
export function useLeaveQuestion(question: Ref<string>): void {
  const screen = current()
  async function guard(go: () => void) {
    if (!(await confirm(screen, question.value))) return
    release()
    go()
  }
  // The back key meets this question first. If the user agrees, it closes the newest overlay or the screen.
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
    () => !!question.value,
    isAsked => {
      if (!isAsked) return release()
      screen.leaveGuards.add(guard)
      cover(screen, onKey)
    },
    { immediate: true },
  )
  onBeforeUnmount(release)
}

/** Registers an overlay, such as a panel: while it is open, the back key closes it and not the screen. */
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

/** Called each time the user comes to the screen, from another screen or app, or back to a part that was kept aside. */
export function onShow(tell: () => unknown): void {
  const screen = current()
  const { show } = screen.listeners
  // Listening begins when mounted, so that the first show is told once.
  function begin() {
    if (show.has(tell)) return
    show.add(tell)
    if (front.value === screen) tell()
  }
  const end = () => show.delete(tell)
  onMounted(begin)
  onActivated(begin)
  onDeactivated(end)
  onBeforeUnmount(end)
}

export const onHide = listen('hide')
/** Called when the user pulls the screen down; the indicator turns until the promise settles. */
export const onPullDown = listen('pullDown')
export const onPageScroll = listen('scroll')
