import { isSame } from '@/common/options'
import { connectSession, report } from '@/common/request'
import { oneTapLogin } from '@/device/oneTap'
import { getStorage, removeStorage, setStorage } from '@/device/storage'
import { quitApp } from '@/device/system'
import {
  front,
  interrupt,
  open,
  parseAddress,
  refreshFront,
  relaunch,
  replace,
  resume,
  showToast,
} from '@/host'
import { useSession } from './session'

/** The home that suits the user. */
export function home(): string {
  const { token, isHaulage } = useSession()
  if (!token) return '/pages/login/index'
  return isHaulage ? '/pages/driver/index' : '/pages/index/index'
}

/** Whose work the end of a session interrupted. It lives on until they are back, and goes when somebody else comes. */
let interrupted: number | undefined

/** After a login: back to one's interrupted work, else home; then the screen that a tapped notice asked for. */
export async function enter(): Promise<void> {
  const isTheirs = isSame(interrupted, useSession().userInfo.userId)
  interrupted = undefined
  if (!isTheirs || !((await resume()) || isStillThere())) await relaunch(home())
  const wanted = getStorage<string>('backUrl')
  removeStorage('backUrl')
  if (wanted) await (isInFront(wanted) ? replace : open)(wanted)
}

/** Beneath the carrier's sheet the work stayed in front; what was refused is asked again. */
function isStillThere(): boolean {
  if (asksNoSession()) return false
  refreshFront()
  return true
}

/** The notice's target may itself be what was interrupted: then it begins anew. */
function isInFront(address: string): boolean {
  const { path, params } = parseAddress(address)
  return front.value?.path === path && JSON.stringify(front.value.params) === JSON.stringify(params)
}

async function toLogin(): Promise<void> {
  const login = '/pages/login/index'
  // A tab has nothing to lose and starts anew; whoever has signed out leaves nothing behind.
  const hasWork = interrupted !== undefined && !front.value?.page.tab
  await (hasWork ? interrupt : relaunch)(login)
}

/** What is refused while such a screen is in front was asked before. */
const asksNoSession = () => /^pages\/(login|agreement|webview)\//.test(front.value?.path ?? '')
let returning = false

/** The one way to a session, after the server refused the token and on a first start. */
export async function appLogin({ isFirst = false } = {}): Promise<void> {
  if (returning || (!isFirst && asksNoSession())) return
  returning = true
  interrupted = useSession().userInfo.userId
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
  } catch (failure) {
    report(failure)
    if (!isFirst) await toLogin()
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
