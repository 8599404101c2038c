import { ref } from 'vue'
import { report } from '@/common/request'

/**
 * An action that runs once at a time: taps while it runs do nothing. When it fails, the user has been told by
 * then, and may try again.
 */
export function useBusy<Given extends unknown[]>(action: (...given: Given) => Promise<unknown>) {
  const isBusy = ref(false)

  async function run(...given: Given): Promise<void> {
    if (isBusy.value) return
    isBusy.value = true
    try {
      await action(...given)
    } catch (failure) {
      report(failure) // everything stays as it was
    } finally {
      isBusy.value = false
    }
  }

  return { run, isBusy }
}
