import { isSame, type Id } from '@/common/options'
import { connectSession, report } from '@/common/request'
import { oneTapLogin } from '@/device/oneTap'
import { getStorage, removeStorage, setStorage } from '@/device/storage'
import { quitApp } from '@/device/system'
import { front, interrupt, open, parseAddress, relaunch, replace, resume, showToast } from '@/host'
import { useSession } from './session'

/** The home that suits the user. */
export function home(): string {
  const { token, isHaulage } = useSession()
  if (!token) return '/pages/login/index'
  return isHaulage ? '/pages/driver/index' : '/pages/index/index'
}

/** Whose work the end of a session interrupted: hidden until they are back, and gone when somebody else comes. */
let interrupted: Id | undefined

/** After a login: back to one's interrupted work, else home; then the screen that a tapped notice asked for. */
export async function enter(): Promise<void> {
  const isTheirs = isSame(interrupted, useSession().userInfo.userId)
  interrupted = undefined
  if (!isTheirs || !(await resume())) await relaunch(home())
  const wanted = getStorage<string>('backUrl')
  removeStorage('backUrl')
  if (wanted) await (isInFront(wanted) ? replace : open)(wanted)
}

/** The notice's target may itself be what was interrupted: then it begins anew. */
function isInFront(address: string): boolean {
  const { path, params } = parseAddress(address)
  return front.value?.path === path && JSON.stringify(front.value.params) === JSON.stringify(params)
}

async function toLogin(): Promise<void> {
  const login = '/pages/login/index'
  const { userId } = useSession().userInfo
  // A tab has nothing to lose and starts anew; whoever has signed out leaves nothing behind.
  const hasWork = !!userId && !front.value?.page.tab
  if (!hasWork) return relaunch(login)
  interrupted = userId
  await interrupt(login)
}

/** They ask nothing of a session, so what is refused while one of them is in front was asked before. */
const withoutSession = /^pages\/(login|agreement|webview)\//
let returning = false

/** The one way to a session, after the server refused the token and on a first start. */
export async function appLogin({ isFirst = false } = {}): Promise<void> {
  if (returning || (!isFirst && withoutSession.test(front.value?.path ?? ''))) return
  returning = true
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
