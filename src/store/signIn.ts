import { connectSession } from '@/common/request'
import { oneTapLogin } from '@/device/oneTap'
import { getStorage, removeStorage, setStorage } from '@/device/storage'
import { quitApp } from '@/device/system'
import { front, open, relaunch, replace, showToast } from '@/host'
import { useSession } from './session'

/** The home that suits the user. */
export const home = () => (useSession().isHaulage ? '/pages/driver/index' : '/pages/index/index')

/** After a login: home, and the screen that a tapped notice asked for. */
export async function enter(): Promise<void> {
  await relaunch(home())
  await openWanted()
}

async function openWanted(): Promise<void> {
  const wanted = getStorage<string>('backUrl')
  removeStorage('backUrl')
  if (wanted) await open(wanted)
}

/** They ask nothing of a session, so what is refused while one of them is in front was asked before. */
const withoutSession = /^pages\/(login|agreement|webview)\//
let returning = false

/** The one way back to a session after the server refused the token. */
export async function appLogin(): Promise<void> {
  if (returning || withoutSession.test(front.value?.path ?? '')) return
  returning = true
  try {
    if (getStorage('provider') !== true) return await replace('/pages/login/index')
    const phoneNumber = await oneTapLogin()
    if (!phoneNumber) {
      // The user closed the carrier's sheet.
      setStorage('displayShow', true)
      return quitApp()
    }
    const session = useSession()
    const before = session.userInfo.userId
    const { user } = await session.login({ checkingType: 1, phoneNumber, isApp: true })
    // Whoever was at work goes on with what they had typed; a tab has nothing to lose and starts anew.
    if (user.userId === before && !front.value?.page.tab) await openWanted()
    else await enter()
  } catch {
    await replace('/pages/login/index')
  } finally {
    returning = false
  }
}

/** Lets the request clients read the session and end it. */
export function connectClients(): void {
  const session = useSession()
  connectSession({
    token: () => session.token,
    expired: () => void appLogin(),
    disabled() {
      session.token = ''
      showToast('您的账户已被禁用')
      setTimeout(() => void (session.token || appLogin()), 1000)
    },
    alertTitle: text => showToast(text, undefined, 3000),
  })
}
