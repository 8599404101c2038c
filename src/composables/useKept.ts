import { getStorage, removeStorage, setStorage } from '@/device/storage'
import { useScreen } from '@/host'
import { useSession } from '@/store/session'

export interface Kept<Writing> {
  writing: Writing
  /** It was being sent at this time, and no reply has come. */
  attempt?: number
  /** The record that it changes, as it was then. */
  base?: string
}

/**
 * Keeps on the device what the user writes on this screen, until the server has it: a phone short of memory drops
 * the app while its camera is open, and a finger slips onto the back key. Signing out empties it.
 */
export function useKept<Writing>(name = useScreen().address) {
  const key = `writing:${useSession().userInfo.userId}:${name}`
  return {
    found: getStorage<Kept<Writing>>(key) || undefined,
    keep: (kept: Kept<Writing>) => setStorage(key, kept),
    forget: () => removeStorage(key),
  }
}
