import { storeSignature, type SignDetail } from '@/api/signature'

/** From a drawing to its signature: one that is confirmed again, because what followed failed, is stored already. */
export function signOnce() {
  let last: { drawing: string; fileKey: string } | undefined
  return async function store(image: File, detail: SignDetail): Promise<string> {
    const drawing = await image.text()
    if (last?.drawing !== drawing) last = { drawing, fileKey: await storeSignature(image, detail) }
    return last.fileKey
  }
}
