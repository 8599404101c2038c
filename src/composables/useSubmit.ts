import { ref } from 'vue'
import { showToast, useScreen, withLoading } from '@/host'
import { useUnsentFiles } from './useUploads'

/**
 * What is asked of a form: the condition that must hold, the sentence the user reads when it doesn't, and the
 * field that is marked then.
 */
export type Check = [holds: unknown, sentence: string, field?: string]

export interface Submission {
  checks?: Check[]
  /** Asked before anything is sent. */
  question?: string
  request: () => Promise<unknown>
  /** Shown while the request runs. */
  waiting?: string
  done: string
  /** Shown when the request fails, in place of the server's own words. */
  failed?: string
  /** The way out, after the notice has been read. Without one the screen stays and may save again. */
  leave?: () => void
  pause?: number
}

/**
 * Saving happens once: from the tap until the screen is left, or until the save has failed, further taps do
 * nothing. What the user typed stays where it is. Nothing is saved without the files that the user attached.
 */
export function useSubmit() {
  const screen = useScreen()
  const isBusy = ref(false)
  const unsent = useUnsentFiles()

  async function submit(submission: Submission): Promise<boolean> {
    if (isBusy.value) return false
    const arrived: Check = [!unsent.value, unsent.value]
    const failing = [...(submission.checks ?? []), arrived].find(([holds]) => !holds)
    if (failing) {
      showToast(failing[1])
      return false
    }
    isBusy.value = true
    try {
      if (submission.question && !(await screen.confirm(submission.question))) {
        isBusy.value = false
        return false
      }
      await withLoading(submission.waiting ?? '提交中...', submission.request)
    } catch {
      if (submission.failed) showToast(submission.failed)
      isBusy.value = false
      return false
    }
    showToast(submission.done, 'success')
    if (submission.leave) screen.later(submission.pause ?? 1000, submission.leave)
    else isBusy.value = false
    return true
  }

  return { submit, isBusy }
}
