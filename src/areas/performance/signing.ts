import type { SignDetail } from '@/api/signature'
import type { FlowRecord } from '@/api/workflow'
import { Failure, isLost, isRefusal, isTooEarly } from '@/common/request'
import { showToast, withLoading } from '@/host'

/** Sends a signature. When that fails the reason is told, and the pad keeps the drawing for another try. */
export async function sendSigned(
  waiting: string,
  send: () => Promise<unknown>,
  failed: string,
  /** Said when the server took the picture, but answered no key for it. */
  unstored: string,
): Promise<void> {
  try {
    await withLoading(waiting, send)
  } catch (failure) {
    const reason = failure instanceof Failure ? failure.message || failed : unstored
    const isWithoutLine = isLost(failure) || (isTooEarly(failure) && !isRefusal(failure))
    showToast(isWithoutLine ? '网络错误，请重试' : reason)
    throw failure
  }
}

/** Text that is no proper percent-encoding stays as it is. */
function decode(text = ''): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** What a scanned code asks to sign: the values of its address, as they stood there, and the session beside them. */
export function signatureTask(query: Record<string, string>, token?: string) {
  const {
    type = '',
    flowType = '',
    auditPointName,
    selfReviewer = '',
    pcYear = '',
    id,
    businessId = '',
  } = query
  const detail: SignDetail = {
    token: decode(token),
    businessId: id || businessId,
    flowType,
    auditPointName: decode(auditPointName),
    plateFlag: 1,
  }
  /** 0: one's own signature; 1: a document's; 2: the targets, which then go to approval. */
  return { type: parseInt(type, 10) || 0, detail, selfReviewer, pbcYear: pcYear }
}

/** The approval task that an address names as JSON. */
export function taskIn(data = ''): FlowRecord | undefined {
  try {
    const task = JSON.parse(data) as FlowRecord | null
    return task?.id ? task : undefined
  } catch {
    return undefined
  }
}

/** A drawing a quarter turn clockwise. */
export async function turned(image: File): Promise<File | undefined> {
  try {
    const drawing = await createImageBitmap(image)
    const canvas = document.createElement('canvas')
    Object.assign(canvas, { width: drawing.height, height: drawing.width })
    const brush = canvas.getContext('2d')!
    brush.translate(canvas.width, 0)
    brush.rotate(Math.PI / 2)
    brush.drawImage(drawing, 0, 0)
    const blob = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/png'))
    return blob ? new File([blob], image.name, { type: 'image/png' }) : undefined
  } catch {
    return undefined
  }
}
