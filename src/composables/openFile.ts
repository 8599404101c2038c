import { ref } from 'vue'
import { lookFile } from '@/api/files'
import { fileKind, type StoredFile } from '@/common/files'
import { webAddress } from '@/common/links'
import { report, serverRoot, sessionToken } from '@/common/request'
import { openAddress } from '@/device/openAddress'
import { confirmOn, cover, front, showToast, uncover, unlessLeft, withLoading } from '@/host'

/** Shows a stored file to the user. It is found by its key, or by its address if it has no key. */
export async function openFile({ fileKey, name = '', url = '' }: Partial<StoredFile>): Promise<void> {
  if (!fileKey) return openFileAt(url, name)
  // The request client has told the user.
  const reply = await unlessLeft(withLoading('文件加载中...', lookFile(fileKey)).catch(report))
  if (reply) await openFileAt(reply.data?.url, name)
}

/** Opens the file at an address: a picture in the app, any other file in the phone's viewer. */
export async function openFileAt(url: string | null | undefined, name = ''): Promise<void> {
  const address = webAddress(url)
  if (!address) return showToast('无可预览地址')
  const screen = front.value
  const loading = new AbortController()
  screen?.listeners.leave.add(() => loading.abort(cancelled))
  try {
    const file = address.startsWith(serverRoot) ? await loadOwnFile(address, loading) : undefined
    if (front.value !== screen) return // the user has gone elsewhere
    const isPicture =
      file?.type.startsWith('image/') || [name, address].some(text => fileKind(text) === 'picture')
    const source = file ? URL.createObjectURL(file) : address
    if (file) setTimeout(() => URL.revokeObjectURL(source), 600_000)
    if (isPicture) await showPictures([source])
    else await openOutside(source, name)
  } catch (failure) {
    if (loading.signal.reason === cancelled) return
    report(failure)
    showToast('预览失败，请稍后重试')
  }
}

/** A browser opens a new window only right after a tap. If the file came late, the user has to tap once more. */
async function openOutside(source: string, name: string): Promise<void> {
  const isFresh = navigator.userActivation?.isActive ?? true
  const question = { title: name || '文件', message: '文件已准备好', confirmText: '打开' }
  if (isFresh || (await confirmOn(front.value!, question))) await openAddress(source, name)
}

/** The reason of an `AbortController` that the user has stopped: then no failure is told. */
const cancelled = 'cancelled'
/** The longest pause between two pieces of a file, in milliseconds. */
const longestPause = 30_000

/**
 * Loads a file from the company's server, with the session's token; no other server may learn the token. There is no
 * limit of time while data arrives, and the user sees the share that has come.
 */
export async function loadOwnFile(address: string, stop = new AbortController()): Promise<Blob> {
  const share = ref('')
  let timer = setTimeout(() => stop.abort(), longestPause)
  const work = async () => {
    const response = await fetch(address, {
      headers: { Authorization: `Bearer ${sessionToken()}` },
      signal: stop.signal,
    })
    const type = response.headers.get('content-type') ?? ''
    // A refusal is JSON in the place of the file.
    if (!response.ok || type.startsWith('application/json')) throw new Error('The server gave no file')
    const whole = Number(response.headers.get('content-length'))
    const pieces: BlobPart[] = []
    let size = 0
    const reader = response.body!.getReader()
    for (let piece = await reader.read(); !piece.done; piece = await reader.read()) {
      clearTimeout(timer)
      timer = setTimeout(() => stop.abort(), longestPause)
      pieces.push(piece.value)
      size += piece.value.length
      share.value =
        whole >= size ? `${Math.round((size / whole) * 100)}%` : `${(size / 1024 ** 2).toFixed(1)}MB`
    }
    return new Blob(pieces, { type })
  }
  try {
    return await withLoading(
      () => `文件加载中 ${share.value || '...'}`,
      work,
      () => stop.abort(cancelled),
    )
  } finally {
    clearTimeout(timer)
  }
}

const cross =
  '<svg xmlns="http://www.w3.org/2000/svg" width="28" height="28" viewBox="0 0 24 24" stroke="#fff" ' +
  'stroke-width="1.6" stroke-linecap="round"><path d="M6 6l12 12M18 6 6 18"/></svg>'

/** Shows pictures over the screen, one after the other. */
export async function showPictures(images: string[], startPosition = 0): Promise<void> {
  const screen = front.value!
  const parts = Promise.all([import('vant/es/image-preview'), import('vant/es/image-preview/style/index')])
  const [{ showImagePreview }] = await withLoading('图片加载中...', parts)
  if (front.value !== screen) return
  const close = () => preview?.close()
  cover(screen, close)
  const preview = showImagePreview({
    images,
    startPosition,
    showIndex: images.length > 1,
    closeable: true,
    closeOnPopstate: false, // the host closes it, and keeps the screen beneath
    onClose: () => uncover(screen, close),
    closeIcon: `data:image/svg+xml,${encodeURIComponent(cross)}`,
  })
}
