import { connectSession } from '@/common/request'
import { oneTapLogin } from '@/device/oneTap'
import { getStorage, removeStorage, setStorage } from '@/device/storage'
import { quitApp } from '@/device/system'
import { front, open, relaunch, replace, showToast } from '@/host'
import { useSession } from './session'

/** The home that suits the user. */
export const home = () => (useSession().isHaulage ? '/pages/driver/index' : '/pages/index/index')

/** After a login: the screen that a tapped notice asked for, else home. */
export async function enter(): Promise<void> {
  const wanted = getStorage<string>('backUrl')
  removeStorage('backUrl')
  await relaunch(home())
  if (wanted) await open(wanted)
}

let returning = false

/** The one way back to a session after the server refused the token. */
export async function appLogin(): Promise<void> {
  if (returning || front.value?.path.startsWith('pages/login/')) return
  returning = true
  try {
    if (getStorage('provider') !== true) return await replace('/pages/login/index')
    const phoneNumber = await oneTapLogin()
    if (!phoneNumber) {
      // The user closed the carrier's sheet.
      setStorage('displayShow', true)
      return quitApp()
    }
    await useSession().login({ checkingType: 1, phoneNumber, isApp: true })
    await enter()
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
      setTimeout(appLogin, 1000)
    },
    alertTitle: text => showToast(text, undefined, 3000),
  })
}
