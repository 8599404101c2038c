import { computed, onBeforeUnmount, reactive, shallowReactive, watch } from 'vue'
import type { StoredFile } from '@/common/files'
import { getStorage, setStorage } from '@/device/storage'
import { showToast, useLeaveQuestion, useScreen, withLoading } from '@/host'

/** A chosen file that isn't stored yet. */
export interface Upload {
  id: number
  file: File
  state: 'waiting' | 'sending' | 'failed'
  /** The share that has been sent, from 0 to 1. */
  share: number
  stop: AbortController
  /** The user left before the server had it. */
  isLeft?: boolean
  /** The screen that it belongs to. */
  screen: number
}

/** Files that the server doesn't have yet. */
const unsent = shallowReactive(new Set<Upload>())
const hasFailed = ({ state }: Upload) => state === 'failed'

/** The files of this screen that the server doesn't have yet: nothing is saved without them. */
export function useFilesOnTheirWay() {
  const { key } = useScreen()
  const own = computed(() => [...unsent].filter(({ screen }) => screen === key))

  /**
   * Waits until all files have arrived. Answers false if one has failed, which the user is told, or if the user stops
   * waiting.
   */
  async function arrived(): Promise<boolean> {
    const awaited = own.value
    if (!awaited.every(hasFailed)) {
      let giveUp = () => {}
      const settled = new Promise<boolean>(resolve => {
        const stop = watch(
          () => own.value.every(hasFailed),
          () => end(true),
        )
        const end = (is: boolean) => (stop(), resolve(is))
        giveUp = () => end(false)
      })
      const text = () => `正在上传文件，还剩${own.value.length}个...`
      if (!(await withLoading(text, settled, giveUp))) return false
      // Nothing is saved without them, also when nobody sees the form any more.
      if (awaited.some(({ isLeft }) => isLeft)) return false
    }
    if (own.value.length) showToast('有文件上传失败，请重试或删除')
    return !own.value.length
  }

  return { own, arrived }
}

/**
 * Sends files one after the other, which is quicker on a weak line and keeps their order. The user can try a failed
 * file again. `stored` is called for each file that the server has.
 */
export function useUploads(
  send: (upload: Upload) => Promise<StoredFile>,
  stored: (file: StoredFile) => void,
) {
  const { key, path, confirm } = useScreen()
  const uploads = reactive<Upload[]>([])
  let queue = Promise.resolve()
  let lastId = 0
  useLeaveQuestion(
    computed(() => {
      if (!uploads.length) return ''
      return uploads.every(hasFailed)
        ? '有文件没有上传成功，离开后需要重新选择。确定离开吗？'
        : '文件正在上传，离开将中断上传。确定离开吗？'
    }),
  )

  // A reload of the app loses the files that are on their way, but not their names.
  const namesKey = `uploading:${path}`
  const lostNames = getStorage<string[]>(namesKey)
  if (lostNames && !unsent.size) {
    const message = `“${lostNames.join('”、“')}”没有上传完，请重新选择。`
    void confirm({ message, confirmText: '知道了', cancelText: '' })
    setStorage(namesKey, undefined)
  }
  function keepNames(): void {
    const names = [...unsent].filter(({ screen }) => screen === key).map(({ file }) => file.name)
    setStorage(namesKey, names.length ? names : undefined)
  }

  /** The phone lets the user choose more files than are allowed. */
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
    keepNames()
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
    keepNames()
    const place = uploads.indexOf(upload)
    if (place >= 0) uploads.splice(place, 1)
  }

  onBeforeUnmount(() =>
    [...uploads].forEach(upload => {
      upload.isLeft = true
      remove(upload)
    }),
  )
  return { uploads, add, retry: enqueue, remove }
}
