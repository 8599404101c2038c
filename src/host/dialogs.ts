import { shallowReactive, shallowRef, type Component, type ShallowRef } from 'vue'
import { showToast } from './notices'
import { loadPart } from './parts'
import { cover, uncover, type Screen } from './stack'

export interface Question {
  title?: string
  message?: string
  confirmText?: string
  /** Empty: the dialog has only the button to agree. */
  cancelText?: string
  /** Something is lost if the user agrees: that button is red. */
  danger?: boolean
}

export interface Choice<T = string> {
  text: string
  value: T
  hint?: string
  danger?: boolean
}

/** A dialog belongs to its screen: it hides and closes with it. */
export type Dialog =
  | { kind: 'question'; question: Question; answer: (agreed: boolean) => void }
  | { kind: 'choice'; title?: string; choices: Choice<unknown>[]; answer: (choice?: unknown) => void }

const dialogs = new WeakMap<Screen, ShallowRef<Dialog | undefined>>()

export function dialogOf(screen: Screen): ShallowRef<Dialog | undefined> {
  const dialog = dialogs.get(screen) ?? shallowRef<Dialog>()
  dialogs.set(screen, dialog)
  return dialog
}

export function confirm(screen: Screen, question: Question | string): Promise<boolean> {
  const asked = typeof question === 'string' ? { message: question } : question
  return ask<boolean>(screen, false, answer => ({ kind: 'question', question: asked, answer }))
}

export function choose<T>(screen: Screen, choices: Choice<T>[], title?: string): Promise<T | undefined> {
  return ask<T | undefined>(screen, undefined, answer => ({
    kind: 'choice',
    title,
    choices,
    answer: choice => answer(choice as T | undefined),
  }))
}

/** Shows one dialog at a time: a newer one closes the older one, and so does leaving the screen. */
function ask<T>(screen: Screen, dismissed: T, build: (answer: (value: T) => void) => Dialog): Promise<T> {
  const shown = dialogOf(screen)
  return new Promise(resolve => {
    if (screen.left) return resolve(dismissed)
    dismiss(shown.value)
    const leave = () => answer(dismissed)
    const answer = (value: T) => {
      screen.listeners.leave.delete(leave)
      uncover(screen, leave)
      if (shown.value === dialog) shown.value = undefined
      resolve(value)
    }
    const dialog = build(answer)
    screen.listeners.leave.add(leave)
    cover(screen, leave)
    shown.value = dialog
  })
}

export function dismiss(dialog?: Dialog): void {
  if (dialog?.kind === 'question') dialog.answer(false)
  else dialog?.answer()
}

/** A component over a screen that asks the user something. */
export interface Asked {
  key: symbol
  part: Component
  given: object
  answer: (value?: unknown) => void
}

const asked = new WeakMap<Screen, Asked[]>()
export function askedOn(screen: Screen): Asked[] {
  const parts = asked.get(screen) ?? shallowReactive<Asked[]>([])
  asked.set(screen, parts)
  return parts
}

/**
 * Opens a component that asks the user something, such as a panel. It emits `answer`, without a value if the user
 * gives up, and closes itself. It is removed a little later, so that it can fade out.
 */
export async function askWith<Answer>(
  screen: Screen,
  load: () => Promise<{ default: Component }>,
  given: object = {},
): Promise<Answer | undefined> {
  let part: Component
  try {
    part = await loadPart(load)
  } catch (failure) {
    console.error(failure)
    showToast('加载失败，请检查网络后重试')
    return
  }
  if (screen.left) return
  const parts = askedOn(screen)
  return new Promise(resolve => {
    const answer = (value?: unknown) => {
      screen.listeners.leave.delete(leave)
      resolve(value as Answer | undefined)
      setTimeout(() => parts.includes(entry) && parts.splice(parts.indexOf(entry), 1), 400)
    }
    const leave = () => answer()
    const entry: Asked = { key: Symbol(), part, given, answer }
    screen.listeners.leave.add(leave)
    parts.push(entry)
  })
}
