import { shallowRef, type ShallowRef } from 'vue'
import { cover, uncover, type Screen } from './stack'

export interface Question {
  title?: string
  message?: string
  confirmText?: string
  /** An empty text leaves only the button that agrees. */
  cancelText?: string
}

export interface Choice<T = string> {
  text: string
  value: T
  hint?: string
  danger?: boolean
}

/** A dialog waits on its own screen: it hides and goes with it. */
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

/** One dialog at a time: a newer one dismisses the older, and leaving the screen dismisses it too. */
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

function dismiss(dialog?: Dialog): void {
  if (dialog?.kind === 'question') dialog.answer(false)
  else dialog?.answer()
}
