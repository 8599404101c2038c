import { setMsgIsRead } from '@/api/common'
import { prepareOneTap } from '@/device/oneTap'
import {
  clearNotices,
  getClientId,
  onPushClick,
  onPushReceive,
  showNotice,
  type PushPayload,
} from '@/device/push'
import { removeStorage, setStorage } from '@/device/storage'
import { openTarget } from '@/composables/openTarget'
import { relaunch } from '@/host'
import { useSession } from '@/store/session'

/** What happens once, before the first screen: forget the last run's hand-overs, listen to push notices. */
export function launch(): void {
  for (const key of ['ad', 'backUrl', 'displayShow', 'driverTabIndex']) removeStorage(key)
  void getClientId().then(cid => cid && setStorage('cid', cid))
  void prepareOneTap().then(ready => setStorage('provider', ready))
  onPushReceive(showNotice)
  onPushClick(openNotice)

  const refresh = () => void useSession().refreshCounts()
  refresh()
  document.addEventListener('visibilitychange', () => !document.hidden && refresh())
}

function openNotice(payload: PushPayload): void {
  setMsgIsRead(payload.recordId).catch(() => {})
  setStorage('ad', true)
  if (payload.jumpPages) {
    const address = openTarget(payload.jumpPages)
    // Should the session have ended, the next login opens the screen. A task may be handled by then.
    if (!address.startsWith('/pages/message/parse')) setStorage('backUrl', address)
  } else {
    void relaunch('/pages/index/index')
  }
  clearNotices()
}
