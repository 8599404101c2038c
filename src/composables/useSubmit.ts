import { ref, type Ref } from 'vue'
import { isLost, isRefusal, report } from '@/common/request'
import { refreshFront, showToast, useScreen, withLoading } from '@/host'
import { useUnsentFiles } from './useUploads'

/** What is asked of a form: the condition that must hold, and the sentence that the user reads when it doesn't. */
export type Check = [holds: unknown, sentence: string]

export interface Submission {
  checks?: Check[]
  /** Asked before anything is sent. */
  question?: string
  request: () => Promise<unknown>
  /**
   * A former try had no reply, so nobody knows whether it arrived. Finds out, or asks the user, whether to send
   * again; by default the user is asked. `done`: it did arrive, and that is enough.
   */
  again?: (since: number) => Promise<boolean | 'done'>
  /** Shown while the request runs. */
  waiting?: string
  done?: string
  /** Shown when the request fails, in place of the server's own words. */
  failed?: string
  /** The way out, after the notice has been read. Without one the screen stays and may save again. */
  leave?: () => void
  pause?: number
}

/**
 * Saving happens once: from the tap until the screen is left, or until the save has failed, further taps do
 * nothing. What the user typed stays where it is. Nothing is saved without the files that the user attached. A
 * save that ends after the user has gone elsewhere tells its result there.
 */
export function useSubmit(attempt: Ref<number | undefined> = ref()) {
  const screen = useScreen()
  const isBusy = ref(false)
  const unsent = useUnsentFiles()

  const askAgain = () => screen.confirm('上次提交没有收到答复，可能已经成功。确定再提交一次吗？')

  async function submit(submission: Submission): Promise<boolean> {
    if (isBusy.value) return false
    const arrived: Check = [!unsent.value, unsent.value]
    const failing = [...(submission.checks ?? []), arrived].find(([holds]) => !holds)
    if (failing) {
      showToast(failing[1])
      return false
    }
    isBusy.value = true
    const isSent = await send(submission)
    if (!isSent || !submission.leave || !screen.inFront()) isBusy.value = false
    return isSent
  }

  async function send({ question, request, again = askAgain, ...submission }: Submission): Promise<boolean> {
    try {
      if (question && !(await screen.confirm(question))) return false
      const goOn = !attempt.value || (await again(attempt.value))
      if (!goOn) return false
      attempt.value ??= Date.now()
      if (goOn !== 'done') await withLoading(submission.waiting ?? '提交中...', request)
    } catch (failure) {
      report(failure)
      if (!isLost(failure)) attempt.value = undefined
      if (submission.failed) showToast(submission.failed)
      // Perhaps someone else was quicker: what shows is asked for again.
      if (isRefusal(failure)) refreshFront()
      return false
    }
    attempt.value = undefined
    if (submission.done) showToast(submission.done, 'success')
    if (submission.leave && screen.inFront()) screen.later(submission.pause ?? 1000, submission.leave)
    else refreshFront()
    return true
  }

  return { submit, isBusy }
}
