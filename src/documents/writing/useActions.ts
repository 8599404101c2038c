import { ref } from 'vue'
import { report } from '@/common/request'
import { from, type AnyDoc } from '@/components/fields/fields'
import { useSubmit, type Submission } from '@/composables/useSubmit'
import { refreshFront, useScreen } from '@/host'
import type { AnyAction } from '../rows'

/** What a page, or a list of cards, adds to the actions that stand on it. */
interface Place {
  /** What a save needs there beside its request; false, with the user told, when it can't be made. */
  saving?: (action: AnyAction, target: AnyDoc) => Promise<Partial<Submission> | false>
  /** The target as it is sent. */
  sent?: (target: AnyDoc) => AnyDoc
  /** An action may answer new fields of its target. */
  answered?: (fields: AnyDoc, target: AnyDoc, isSaved: boolean) => void
  /** Makes room for what an action opens. */
  close?: () => void
}

/**
 * The one way in which buttons act, wherever they stand: one at a time, after their question; a save after its
 * checks, once, and with a notice. Whatever shows the target loads it again afterwards.
 */
export function useActions({ saving, sent = target => target, answered, close }: Place = {}) {
  const screen = useScreen()
  const { submit, isBusy } = useSubmit()
  const isActing = ref(false)

  /** True once it has been done. */
  async function act(action: AnyAction, target: AnyDoc): Promise<boolean> {
    if (isActing.value || isBusy.value) return false
    isActing.value = true
    try {
      if (action.closes) close?.()
      return await (action.done ? save(action, target) : run(action, target))
    } catch (failure) {
      report(failure) // everything stays as it was
      return false
    } finally {
      isActing.value = false
    }
  }

  async function run(action: AnyAction, target: AnyDoc): Promise<boolean> {
    const question = from(action.question, target)
    if (question && !(await screen.confirm(question))) return false
    answer(await action.run(target), target, false)
    if (question) refreshFront()
    return true
  }

  async function save(action: AnyAction, target: AnyDoc): Promise<boolean> {
    const added = await saving?.(action, target)
    if (added === false) return false
    return submit({
      name: `${from(action.label, target)}:${target.id ?? ''}`,
      question: from(action.question, target),
      request: async () => answer(await action.run(sent(target)), target, true),
      waiting: '处理中...',
      done: from(action.done, target),
      ...added,
    })
  }

  function answer(given: unknown, target: AnyDoc, isSaved: boolean) {
    if (given && typeof given === 'object') answered?.(given as AnyDoc, target, isSaved)
  }

  return { act, isBusy }
}
