import { lookFile } from '@/api/files'
import { fileKind, type StoredFile } from '@/common/files'
import { serverRoot, sessionToken } from '@/common/request'
import { openAddress } from '@/device/openAddress'
import { cover, front, showToast, uncover, withLoading } from '@/host'

/** Opens a stored file. Its key counts; without one, its address does. */
export async function look({ fileKey, name = '', url = '' }: Partial<StoredFile>): Promise<void> {
  if (!fileKey) return lookUrl(url, name)
  // A refusal has been told by the client.
  const reply = await withLoading('文件加载中...', lookFile(fileKey)).catch(() => undefined)
  if (reply) await lookUrl(reply.data?.url, name)
}

/** Opens the file at an address: pictures in the app, all else in the phone's viewer. */
export async function lookUrl(url: string | null | undefined, name = ''): Promise<void> {
  const address = webAddress(url)
  if (!address) return showToast('无可预览地址')
  try {
    const own = address.startsWith(serverRoot)
      ? await withLoading('文件加载中...', fetchOwn(address))
      : undefined
    const isPicture =
      own?.type.startsWith('image/') || [name, address].some(one => fileKind(one) === 'picture')
    const source = own ? URL.createObjectURL(own) : address
    if (own) setTimeout(() => URL.revokeObjectURL(source), 600_000)
    if (isPicture) await showPicture(source)
    else await openAddress(source, name)
  } catch {
    showToast('预览失败，请稍后重试')
  }
}

/** The whole web address that a record's text means, if it means one: our server's may be short. */
function webAddress(url: string | null | undefined): string | undefined {
  try {
    const { protocol, href } = new URL(url || 'no:', serverRoot)
    return /^https?:$/.test(protocol) ? href : undefined
  } catch {
    return undefined
  }
}

/** Our own server may ask who wants the file. No other server ever learns the session's token. */
async function fetchOwn(address: string): Promise<Blob> {
  const response = await fetch(address, {
    headers: { Authorization: `Bearer ${sessionToken()}` },
    signal: AbortSignal.timeout(60_000),
  })
  const file = await response.blob()
  // A refusal comes as a reply in the file's place.
  if (!response.ok || file.type.startsWith('application/json')) throw new Error('The server gave no file')
  return file
}

const cross =
  '<svg xmlns="http://www.w3.org/2000/svg" width="28" height="28" viewBox="0 0 24 24" stroke="#fff" ' +
  'stroke-width="1.6" stroke-linecap="round"><path d="M6 6l12 12M18 6 6 18"/></svg>'

async function showPicture(source: string): Promise<void> {
  const [{ showImagePreview }] = await Promise.all([
    import('vant/es/image-preview'),
    import('vant/es/image-preview/style/index'),
  ])
  const screen = front.value!
  const close = () => preview?.close()
  cover(screen, close)
  const preview = showImagePreview({
    images: [source],
    showIndex: false,
    closeable: true,
    closeOnPopstate: false, // the host closes it, and keeps the screen beneath
    onClose: () => uncover(screen, close),
    closeIcon: `data:image/svg+xml,${encodeURIComponent(cross)}`,
  })
}
