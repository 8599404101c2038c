import { ref, watch } from 'vue'
import { setMsgIsRead } from '@/api/workbench'
import type { Failure } from '@/common/request'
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
import { linkTarget } from '@/composables/linkTarget'
import { front, open, relaunch } from '@/host'
import { useSession } from '@/store/session'
import { appLogin } from '@/store/signIn'

/** Loads what the next taps need. Without a line questions and pickers still work. */
async function loadNextParts(): Promise<void> {
  await import('./screens')
  await Promise.all([import('@/host/ScreenDialog.vue'), import('@/components/RecordPicker.vue')])
}

/** Runs once before the first screen: forgets leftovers of the last run, and listens to push notices. */
export function launch(): void {
  for (const key of ['ad', 'backUrl', 'displayShow', 'driverTabIndex']) removeStorage(key)
  void getClientId().then(cid => cid && setStorage('cid', cid))
  const session = useSession()
  const isPrepared = ref(false)
  void prepareOneTap().then(ready => {
    setStorage('provider', ready)
    isPrepared.value = ready
  })
  // On a first start the carrier's sheet waits until the phone's user has agreed.
  watch(
    () => isPrepared.value && session.mayUsePhone,
    may => may && !session.token && void appLogin({ isFirst: true }),
  )
  watch(
    () => !!session.token,
    isIn => isIn && setTimeout(() => void loadNextParts().catch(() => {}), 1000),
    { immediate: true },
  )
  onPushReceive(showNotice)
  onPushClick(openNotice)

  const refresh = () => void session.refreshCounts()
  refresh()
  document.addEventListener('visibilitychange', () => !document.hidden && refresh())
}

function openNotice(payload: PushPayload): void {
  const hasEnded = setMsgIsRead(payload.recordId).then(
    () => false,
    ({ code }: Failure) => code === 401,
  )
  setStorage('ad', true)
  if (payload.jumpPages) {
    const address = linkTarget(payload.jumpPages)
    if (!front.value?.path.startsWith('pages/login/')) void open(address)
    // If the session has ended, the next login opens the target.
    setStorage('backUrl', address)
    void hasEnded.then(ended => ended || removeStorage('backUrl'))
  } else {
    void relaunch('/pages/index/index')
  }
  clearNotices()
}
