import { storeSignature, type SignDetail } from '@/api/signature'

/**
 * Stores a drawn signature once. If the next step fails and the user confirms the same drawing again, the stored one
 * is used.
 */
export function signOnce() {
  let last: { drawing: string; fileKey: string } | undefined
  return async function store(image: File, detail: SignDetail): Promise<string> {
    const drawing = await image.text()
    if (last?.drawing !== drawing) last = { drawing, fileKey: await storeSignature(image, detail) }
    return last.fileKey
  }
}
