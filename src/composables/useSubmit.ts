import { ref } from 'vue'
import type { Check } from '@/common/checks'
import { isLost, isRefusal, report } from '@/common/request'
import { getStorage, setStorage } from '@/device/storage'
import { refreshFront, showToast, useScreen, withLoading, type Question } from '@/host'
import { useFilesOnTheirWay } from './useUploads'

/** A save that was started and has no reply yet. */
export interface Attempt {
  /** What `rememberForRetry` has answered. */
  remembered?: unknown
}
/** Where attempts are kept, so that they are still known after a reload of the app. */
export interface Memory {
  read: (name: string) => Attempt | undefined
  write: (name: string, attempt?: Attempt) => void
}

export interface Submission {
  /** Different for each save of a screen. */
  name?: string
  memory?: Memory
  checks?: Check[]
  /** Asked before anything is sent. */
  question?: string | Question
  /** The last check before the request. It may ask the user; false stops the save. */
  checkBeforeSending?: () => Promise<boolean>
  /** Answers what `afterLostReply` will need. */
  rememberForRetry?: () => unknown
  request: () => Promise<unknown>
  /**
   * Called before the next try if the last one had no reply. Finds out whether the last save has arrived: true sends
   * again, 'done' is a success without sending, false stops. By default the user is asked.
   */
  afterLostReply?: (remembered: unknown) => Promise<boolean | 'done'>
  /** Shown while the request runs. */
  waiting?: string
  done?: string
  /** Closes the screen after a success. Without it the screen stays open and can save again. */
  leave?: () => void
  pause?: number
}

export const askAgain = '上次提交没有收到答复，可能已经成功。确定再提交一次吗？'

/** Keeps attempts on the phone, by the address of their screen. */
export function memoryOf(address: string): Memory {
  const key = `sent:${address}`
  const all = () => getStorage<Record<string, Attempt>>(key) || {}
  return {
    read: name => all()[name],
    write(name, attempt) {
      const { [name]: former, ...others } = all()
      if (attempt) setStorage(key, { ...others, [name]: attempt })
      else if (former) setStorage(key, Object.keys(others).length ? others : undefined)
    },
  }
}

/** Sends a request that must not be carried out twice, and keeps it as an attempt until its reply comes. */
export async function asAttempt<T>(memory: Memory, name: string, request: () => Promise<T>): Promise<T> {
  const lastAttempt = memory.read(name)
  memory.write(name, {})
  try {
    const reply = await request()
    memory.write(name)
    return reply
  } catch (failure) {
    if (!isLost(failure)) memory.write(name, lastAttempt)
    throw failure
  }
}

/**
 * Saves once: further taps do nothing until the screen closes or the save has failed. The user's entries stay in any
 * case. A save waits for uploads. If the user has gone to another screen meanwhile, the result is shown there.
 */
export function useSubmit() {
  const screen = useScreen()
  const isBusy = ref(false)
  const { arrived } = useFilesOnTheirWay()
  const ownMemory = memoryOf(screen.address)

  async function submit(submission: Submission): Promise<boolean> {
    if (isBusy.value) return false
    isBusy.value = true
    const isSent = await send(submission)
    if (!isSent || !submission.leave || !screen.inFront()) isBusy.value = false
    return isSent
  }

  async function send({
    name = '',
    memory = ownMemory,
    checks = [],
    question,
    checkBeforeSending,
    rememberForRetry,
    request,
    afterLostReply = () => screen.confirm(askAgain),
    ...submission
  }: Submission): Promise<boolean> {
    const wait = <T>(work: () => Promise<T>) => withLoading(submission.waiting ?? '提交中...', work)
    const lastAttempt = memory.read(name)
    try {
      if (!(await arrived())) return false
      const failing = checks.find(([holds]) => !holds)
      if (failing) {
        showToast(failing[1])
        return false
      }
      if (question && !(await screen.confirm(question))) return false
      const goOn = !lastAttempt || (await afterLostReply(lastAttempt.remembered))
      if (!goOn) return false
      if (goOn !== 'done') {
        if (checkBeforeSending && !(await checkBeforeSending())) return false
        await wait(async () => {
          memory.write(name, { remembered: await rememberForRetry?.() })
          await request()
        })
      }
    } catch (failure) {
      report(failure)
      // This save hasn't arrived. Of an earlier one that had no reply that is still unknown.
      if (!isLost(failure)) memory.write(name, lastAttempt)
      // Somebody else may have changed the record, or the save may have arrived: the screen loads again.
      if (isRefusal(failure) || isLost(failure)) refreshFront()
      return false
    }
    memory.write(name)
    if (submission.done) showToast(submission.done, 'success')
    if (submission.leave && screen.inFront()) screen.later(submission.pause ?? 1000, submission.leave)
    else refreshFront()
    return true
  }

  return { submit, isBusy }
}
