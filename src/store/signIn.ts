import { connectSession } from '@/common/request'
import { oneTapLogin } from '@/device/oneTap'
import { getStorage, removeStorage, setStorage } from '@/device/storage'
import { quitApp } from '@/device/system'
import { backTo, front, open, parseAddress, relaunch, replace, showToast, type Screen } from '@/host'
import { useSession } from './session'

/** The home that suits the user. */
export const home = () => (useSession().isHaulage ? '/pages/driver/index' : '/pages/index/index')

/** The work that the end of a session interrupted: it waits beneath the login screen, with all that was typed. */
let interrupted: { screen: Screen; userId: number } | undefined

/** After a login: back to one's interrupted work, else home; then the screen that a tapped notice asked for. */
export async function enter(): Promise<void> {
  const work = interrupted
  interrupted = undefined
  const isTheirs = work && work.userId === useSession().userInfo.userId
  if (!isTheirs || !(await backTo(work.screen))) await relaunch(home())
  const wanted = getStorage<string>('backUrl')
  removeStorage('backUrl')
  if (wanted) await (isInFront(wanted) ? replace : open)(wanted)
}

/** The notice's target may itself be what was interrupted: then it begins anew. */
function isInFront(address: string): boolean {
  const { path, params } = parseAddress(address)
  return front.value?.path === path && JSON.stringify(front.value.params) === JSON.stringify(params)
}

function interrupt(): void {
  const screen = front.value
  const { userId } = useSession().userInfo
  // A tab has nothing to lose and starts anew; whoever has signed out leaves nothing behind.
  interrupted = screen && userId && !screen.page.tab ? { screen, userId } : undefined
}

const toLogin = () => (interrupted ? open : replace)('/pages/login/index')

/** They ask nothing of a session, so what is refused while one of them is in front was asked before. */
const withoutSession = /^pages\/(login|agreement|webview)\//
let returning = false

/** The one way back to a session after the server refused the token. */
export async function appLogin(): Promise<void> {
  if (returning || withoutSession.test(front.value?.path ?? '')) return
  returning = true
  interrupt()
  try {
    if (getStorage('provider') !== true) return await toLogin()
    const phoneNumber = await oneTapLogin()
    if (!phoneNumber) {
      // The user closed the carrier's sheet.
      setStorage('displayShow', true)
      return quitApp()
    }
    await useSession().login({ checkingType: 1, phoneNumber, isApp: true })
    await enter()
  } catch {
    await toLogin()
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
