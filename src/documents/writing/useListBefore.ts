import { effect, onBeforeUnmount, stop } from 'vue'
import type { Id } from '@/common/options'
import { quietly } from '@/common/request'
import type { AnyDoc } from '@/components/fields/fields'
import type { AnyPage } from '../rows'
import { listedIds } from './lostReplies'

/** The user's list before a new document is saved: after a lost reply it shows which record is new. */
export function useListBefore(page: AnyPage, doc: AnyDoc) {
  let ids: Id[] | undefined
  let isLoading = false
  let stopLoading: (() => void) | undefined

  /**
   * Loads the list while the user still writes, so that no save waits for it. If the list depends on a field, it is
   * loaded again a second after the field has changed.
   */
  function load() {
    if (stopLoading || !page.newestRecords) return
    let changes = 0
    let timer: ReturnType<typeof setTimeout>
    async function keepIds(list: Promise<AnyDoc[]>) {
      const change = changes
      const found = await listedIds(list, page).catch(() => 'failed' as const)
      if (change !== changes) return // out of date
      isLoading = false
      if (found === 'failed') forget()
      else ids = found
    }
    isLoading = true
    const ask = effect(() => void keepIds(quietly(page.newestRecords!(doc))), {
      scheduler() {
        changes++
        isLoading = true
        ids = undefined
        clearTimeout(timer)
        timer = setTimeout(ask, 1000)
      },
    })
    stopLoading = () => {
      changes++
      clearTimeout(timer)
      stop(ask)
    }
  }
  /** The next entry loads the list again. */
  function forget() {
    stopLoading?.()
    stopLoading = ids = undefined
    isLoading = false
  }
  onBeforeUnmount(forget)

  return {
    load,
    forget,
    isLoading: () => isLoading,
    ids: () => ids,
    /** Adds a record that has come since, so that it isn't taken for the next one that is saved. */
    add: (id: Id) => void (ids &&= [id, ...ids]),
  }
}
