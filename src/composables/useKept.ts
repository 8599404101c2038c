import type { Id } from '@/common/options'
import { getStorage, removeStorage, setStorage, storedKeys } from '@/device/storage'
import { parseAddress, useScreen } from '@/host'
import { useSession } from '@/store/session'

export interface Kept<Writing> {
  writing: Writing
}

const placeOf = (userId?: number) => `writing:${userId}:`

/**
 * Keeps on the phone what the user writes on this screen, until the server has it. Otherwise it would be lost with the
 * back key, or when a phone short of memory closes the app behind its camera. Signing out deletes it.
 */
export function useKept<Writing, Stored extends Kept<Writing> = Kept<Writing>>(name = useScreen().address) {
  const session = useSession()
  const { userId } = session.userInfo
  const isOwn = () => String(session.userInfo.userId) === String(userId)
  let key = placeOf(userId) + name
  return {
    /** Nobody else has logged in since. */
    isOwn,
    /** The name under which another screen finds what is kept. */
    name: () => key.slice(placeOf(userId).length),
    found: getStorage<Stored>(key) || undefined,
    /** A save may fail after its user has signed out: then nothing of theirs comes back onto the phone. */
    keep: (kept: Stored) => void (isOwn() && setStorage(key, kept)),
    forget: () => removeStorage(key),
    /** It belongs to a stored record from now on. */
    move(next: string) {
      removeStorage(key)
      key = placeOf(userId) + next
    },
  }
}

/** The name of what is written into a stored record. It is the same however the record's form was opened. */
export const recordName = (form: string, id: Id) => `${parseAddress(form).path}:${id}`

/** What was written belonged to a record that has been deleted. */
export const forgetRecord = (form: string, id: Id) =>
  removeStorage(placeOf(useSession().userInfo.userId) + recordName(form, id))

/** Forgets what was kept under these names: it can't be sent any more. */
export function forgetKept(isOver: (name: string) => boolean): void {
  const place = placeOf(useSession().userInfo.userId)
  storedKeys()
    .filter(key => key.startsWith(place) && isOver(key.slice(place.length)))
    .forEach(removeStorage)
}

/** Whether the phone holds anything that this user has written and not sent. */
export const hasKept = () => storedKeys().some(key => key.startsWith(placeOf(useSession().userInfo.userId)))
