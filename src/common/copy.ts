import { showToast } from '@/host'

/** Puts a text on the clipboard and says so. */
export async function copy(text: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text)
    showToast('复制成功', 'success', 2000)
  } catch {
    showToast('复制失败', undefined, 2000)
  }
}
