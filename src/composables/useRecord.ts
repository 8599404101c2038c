import { ref, shallowRef } from 'vue'
import { latest } from '@/common/latest'
import { report } from '@/common/request'
import { onShow } from '@/host'
import { onTab } from './onTab'

/**
 * Loads one record for a screen, again each time the screen or its tab is shown, so that it is never old. `once`
 * loads it only the first time, for forms.
 */
export function useRecord<Doc>(request: () => Promise<Doc>, { once = false } = {}) {
  const record = shallowRef<Doc>()
  const failed = ref(false)
  const ask = latest(request)

  async function load(): Promise<void> {
    failed.value = false
    try {
      record.value = (await ask()) ?? record.value
    } catch (failure) {
      report(failure)
      failed.value = true
    }
  }

  /** For new filters: forgets the record, so that it never stands below them, and loads the one that they ask for. */
  function restart(): Promise<void> {
    record.value = undefined
    return load()
  }

  if (once) void load()
  else onShow(load)
  onTab(() => (once && record.value ? undefined : load()))
  return { record, failed, load, restart }
}
