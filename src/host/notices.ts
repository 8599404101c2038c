import { computed, shallowReactive, shallowRef } from 'vue'

/** A short notice; taps don't pass through while it shows. */
export const notice = shallowRef<{ text: string; icon?: 'success' }>()
let hiding: ReturnType<typeof setTimeout>

export function showToast(text: string, icon?: 'success', duration = 1500): void {
  clearTimeout(hiding)
  notice.value = { text, icon }
  hiding = setTimeout(() => (notice.value = undefined), duration)
}

const waits = shallowReactive(new Map<symbol, string>())
export const waiting = computed(() => [...waits.values()].at(-1))

/** Covers the app while the work runs; gone when it ends, however it ends. */
export async function withLoading<T>(text: string, work: Promise<T> | (() => Promise<T>)): Promise<T> {
  const wait = Symbol()
  waits.set(wait, text)
  try {
    return await (typeof work === 'function' ? work() : work)
  } finally {
    waits.delete(wait)
  }
}
