import { computed, onBeforeUnmount, reactive, shallowReactive } from 'vue'
import type { StoredFile } from '@/common/files'
import { useScreen } from '@/host'

/** A chosen file that isn't stored yet. */
export interface Upload {
  id: number
  file: File
  state: 'waiting' | 'sending' | 'failed'
  /** How much has been sent, from 0 to 1. */
  share: number
  stop: AbortController
}

/** Files on their way, each with the screen that it belongs to. */
const underWay = shallowReactive(new Map<Upload, number>())

/** True while this screen still sends files: what is saved now would lack them. */
export function useIsUploading() {
  const { key } = useScreen()
  return computed(() => [...underWay.values()].includes(key))
}

/**
 * Sends files one after another, so that on a weak line each has all of it and their order stays. A failed one
 * waits for another try; it is stored, and forgotten here, only once the server has it.
 */
export function useUploads(
  send: (upload: Upload) => Promise<StoredFile>,
  stored: (file: StoredFile) => void,
) {
  const { key } = useScreen()
  const uploads = reactive<Upload[]>([])
  let queue = Promise.resolve()
  let lastId = 0

  function add(files: File[]): void {
    for (const file of files) {
      uploads.push({ id: ++lastId, file, state: 'waiting', share: 0, stop: new AbortController() })
      enqueue(uploads.at(-1)!)
    }
  }

  function enqueue(upload: Upload): void {
    upload.state = 'waiting'
    underWay.set(upload, key)
    queue = queue.then(() => run(upload))
  }

  async function run(upload: Upload): Promise<void> {
    if (!uploads.includes(upload)) return
    Object.assign(upload, { state: 'sending', share: 0 })
    try {
      const file = await send(upload)
      if (!uploads.includes(upload)) return
      stored(file)
      remove(upload)
    } catch {
      upload.state = 'failed'
    } finally {
      underWay.delete(upload)
    }
  }

  function remove(upload: Upload): void {
    upload.stop.abort()
    underWay.delete(upload)
    const place = uploads.indexOf(upload)
    if (place >= 0) uploads.splice(place, 1)
  }

  onBeforeUnmount(() => [...uploads].forEach(remove))
  return { uploads, add, retry: enqueue, remove }
}
