import { onBeforeUnmount, watch, type Ref } from 'vue'
import { runStorage } from '@/device/storage'
import { useSession } from '@/store/session'

/**
 * Keeps what the user is writing until they leave the screen. A phone short of memory drops the app while its
 * camera is open, and loads it again: the text is still there. True when something was found again.
 */
export function useKept<Writing>(writing: Ref<Writing | undefined>): boolean {
  const key = `writing:${useSession().userInfo.userId}:${location.hash}`
  const kept = runStorage.get<Writing>(key)
  if (kept) writing.value = kept
  watch(writing, now => runStorage.set(key, now), { deep: true })
  onBeforeUnmount(() => runStorage.remove(key))
  return !!kept
}
