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
/** A tap closes the notice, but not the second tap of a double tap. */
export function hideToast(): void {
  if (notice.value && Date.now() - notice.value.since > 500) notice.value = undefined
}

interface Wait {
  text: string | (() => string)
  /** Shows a button with which the user stops waiting. */
  cancel?: () => void
  /** The wait covers this screen only. */
  screen: Screen | undefined
}
const waits = shallowReactive(new Map<symbol, Wait>())
export const waiting = computed(() =>
  [...waits.values()].filter(({ screen }) => screen === front.value).at(-1),
)

/** Covers the front screen with a notice until the work has ended. */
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
