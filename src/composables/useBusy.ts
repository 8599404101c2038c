import { ref } from 'vue'
import { report } from '@/common/request'

/**
 * Runs an action once at a time: further taps do nothing while it runs. After a failure, which the request client has
 * told, the user may try again.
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
