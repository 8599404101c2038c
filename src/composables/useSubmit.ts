import { ref } from 'vue'
import type { Check } from '@/common/checks'
import { isLost, isRefusal, report } from '@/common/request'
import { getStorage, setStorage } from '@/device/storage'
import { refreshFront, showToast, useScreen, withLoading } from '@/host'
import { useFilesOnTheirWay } from './useUploads'

/** A save that was begun and has had no reply: `known` is what was learnt before it. */
export interface Attempt {
  known?: unknown
}
/** Where attempts are remembered, so that a reload in between doesn't make a second save of one. */
export interface Memory {
  read: (name: string) => Attempt | undefined
  write: (name: string, attempt?: Attempt) => void
}

export interface Submission {
  /** Tells it from the other saves of its screen. */
  name?: string
  memory?: Memory
  checks?: Check[]
  /** Asked before anything is sent. */
  question?: string
  /** Looks once more whether it may be sent, and may ask the user. */
  allowed?: () => Promise<boolean>
  /** What `again` will have to know, should there be no reply. */
  known?: () => unknown
  request: () => Promise<unknown>
  /**
   * A former try had no reply, so nobody knows whether it arrived. Finds out, or asks the user, whether to send
   * again; by default the user is asked. `done`: it did arrive, and that is enough.
   */
  again?: (known: unknown) => Promise<boolean | 'done'>
  /** Shown while the request runs. */
  waiting?: string
  done?: string
  /** The way out, after the notice has been read. Without one the screen stays and may save again. */
  leave?: () => void
  pause?: number
}

export const askAgain = '上次提交没有收到答复，可能已经成功。确定再提交一次吗？'

/** Remembers attempts on the device, by the address of their screen. */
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

/** Sends what the server takes as often as it comes, and remembers it until it has been answered. */
export async function remembered<T>(memory: Memory, name: string, request: () => Promise<T>): Promise<T> {
  memory.write(name, {})
  try {
    const reply = await request()
    memory.write(name)
    return reply
  } catch (failure) {
    if (!isLost(failure)) memory.write(name)
    throw failure
  }
}

/**
 * Saving happens once: from the tap until the screen is left, or until the save has failed, further taps do
 * nothing. What the user typed stays where it is. Files still on their way are waited for: nothing is saved without
 * them. A save that ends after the user has gone elsewhere tells its result there.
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
    allowed,
    known,
    request,
    again = () => screen.confirm(askAgain),
    ...submission
  }: Submission): Promise<boolean> {
    const wait = <T>(work: () => Promise<T>) => withLoading(submission.waiting ?? '提交中...', work)
    try {
      if (!(await arrived())) return false
      const failing = checks.find(([holds]) => !holds)
      if (failing) {
        showToast(failing[1])
        return false
      }
      if (question && !(await screen.confirm(question))) return false
      const former = memory.read(name)
      const goOn = !former || (await again(former.known))
      if (!goOn) return false
      if (goOn !== 'done') {
        if (allowed && !(await allowed())) return false
        await wait(async () => {
          memory.write(name, { known: await known?.() })
          await request()
        })
      }
    } catch (failure) {
      report(failure)
      if (!isLost(failure)) memory.write(name)
      // Perhaps someone else was quicker, or it has arrived all the same: what shows is asked for again.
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
