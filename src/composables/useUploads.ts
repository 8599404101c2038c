import { computed, onBeforeUnmount, reactive, shallowReactive } from 'vue'
import type { StoredFile } from '@/common/files'
import { showToast, useScreen } from '@/host'

/** A chosen file that isn't stored yet. */
export interface Upload {
  id: number
  file: File
  state: 'waiting' | 'sending' | 'failed'
  /** How much has been sent, from 0 to 1. */
  share: number
  stop: AbortController
  /** The screen that it belongs to. */
  screen: number
}

/** Files that the server doesn't have yet. */
const unsent = shallowReactive(new Set<Upload>())

/** Why this screen can't be saved now: it would lack files that the user attached. "" when all have arrived. */
export function useUnsentFiles() {
  const { key } = useScreen()
  return computed(() => {
    const states = [...unsent].filter(({ screen }) => screen === key).map(({ state }) => state)
    if (states.includes('failed')) return '有文件上传失败，请重试或删除'
    return states.length ? '有文件正在上传中，请等待上传完成' : ''
  })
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

  /** Phones let the user choose more than there is room for. */
  function add(files: File[], room = Infinity): void {
    if (files.length > room) showToast(`超出数量上限，只添加了前${room}个`, undefined, 2000)
    for (const file of files.slice(0, room)) {
      uploads.push({
        id: ++lastId,
        file,
        state: 'waiting',
        share: 0,
        stop: new AbortController(),
        screen: key,
      })
      enqueue(uploads.at(-1)!)
    }
  }

  function enqueue(upload: Upload): void {
    upload.state = 'waiting'
    unsent.add(upload)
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
    }
  }

  function remove(upload: Upload): void {
    upload.stop.abort()
    unsent.delete(upload)
    const place = uploads.indexOf(upload)
    if (place >= 0) uploads.splice(place, 1)
  }

  onBeforeUnmount(() => [...uploads].forEach(remove))
  return { uploads, add, retry: enqueue, remove }
}
