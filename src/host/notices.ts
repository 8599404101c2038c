import { computed, shallowReactive, shallowRef } from 'vue'
import { front, type Screen } from './stack'

/** A short notice; taps don't pass through while it shows. */
export const notice = shallowRef<{ text: string; icon?: 'success'; since: number }>()
let hiding: ReturnType<typeof setTimeout>

export function showToast(text: string, icon?: 'success', duration = 1500): void {
  clearTimeout(hiding)
  notice.value = { text, icon, since: Date.now() }
  hiding = setTimeout(() => (notice.value = undefined), duration)
}
/** Whoever has read it taps it away; the second half of a double tap doesn't. */
export function hideToast(): void {
  if (notice.value && Date.now() - notice.value.since > 500) notice.value = undefined
}

interface Wait {
  text: string | (() => string)
  /** Offered as a button: the user gives up what is waited for. */
  cancel?: () => void
  /** What covers a screen goes with it. */
  screen: Screen | undefined
}
const waits = shallowReactive(new Map<symbol, Wait>())
export const waiting = computed(() =>
  [...waits.values()].filter(({ screen }) => screen === front.value).at(-1),
)

/** Covers the screen in front while the work runs; gone when it ends, however it ends. */
export async function withLoading<T>(
  text: Wait['text'],
  work: Promise<T> | (() => Promise<T>),
  cancel?: () => void,
): Promise<T> {
  const wait = Symbol()
  waits.set(wait, { text, cancel, screen: front.value })
  try {
    return await (typeof work === 'function' ? work() : work)
  } finally {
    waits.delete(wait)
  }
}
