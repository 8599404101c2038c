import { ref } from 'vue'
import { report } from '@/common/request'
import { from, type AnyDoc } from '@/components/fields/fields'
import { useSubmit, type Submission } from '@/composables/useSubmit'
import { refreshFront, useScreen, type Question } from '@/host'
import type { AnyAction } from '../rows'

/** What a page or a list adds to the work of its buttons. */
interface Place {
  /** Answers the further settings of a save, or false if it can't be made, which the user has been told. */
  prepare?: (action: AnyAction, target: AnyDoc) => Promise<Partial<Submission> | false>
  /** The target as it is sent. */
  toSend?: (target: AnyDoc) => AnyDoc
  /** Takes the new values that an action has answered. */
  answered?: (fields: AnyDoc, target: AnyDoc, isSaved: boolean) => void
  /** Closes the sheet before an action opens something else. */
  closeSheet?: () => void
}

/** What is asked before an action. */
function questionOf(action: AnyAction, target: AnyDoc): Question | '' | undefined {
  const message = from(action.question, target)
  const { danger, agree: confirmText, questionTitle: title } = action
  return message && { title, message, danger, confirmText }
}

/**
 * Runs the buttons of definitions: one at a time, after their question. A save is checked first, sent once, and
 * followed by a notice. Then the screen loads again.
 */
export function useActions({ prepare, toSend = target => target, answered, closeSheet }: Place = {}) {
  const screen = useScreen()
  const { submit, isBusy } = useSubmit()
  const isActing = ref(false)

  /** Answers true if the action was carried out. */
  async function act(action: AnyAction, target: AnyDoc): Promise<boolean> {
    if (isActing.value || isBusy.value) return false
    isActing.value = true
    try {
      if (action.closesSheet) closeSheet?.()
      return await (action.done ? save(action, target) : run(action, target))
    } catch (failure) {
      report(failure) // everything stays as it was
      return false
    } finally {
      isActing.value = false
    }
  }

  async function run(action: AnyAction, target: AnyDoc): Promise<boolean> {
    const question = questionOf(action, target)
    if (question && !(await screen.confirm(question))) return false
    answer(await action.run(target), target, false)
    if (question) refreshFront()
    return true
  }

  async function save(action: AnyAction, target: AnyDoc): Promise<boolean> {
    const added = await prepare?.(action, target)
    if (added === false) return false
    return submit({
      name: `${from(action.label, target)}:${target.id ?? ''}`,
      question: questionOf(action, target),
      request: async () => answer(await action.run(toSend(target)), target, true),
      waiting: from(action.waiting, target) ?? '处理中...',
      done: from(action.done, target),
      ...added,
    })
  }

  function answer(given: unknown, target: AnyDoc, isSaved: boolean) {
    if (given && typeof given === 'object') answered?.(given as AnyDoc, target, isSaved)
  }

  return { act, isBusy }
}
