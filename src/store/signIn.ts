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

// The stored key `backUrl` is the address of a tapped notice, which opens after the login.

/** The first screen for this user. */
export function home(): string {
  const { token, isHaulage } = useSession()
  if (!token) return '/pages/login/index'
  return isHaulage ? '/pages/driver/index' : '/pages/index/index'
}

/** The user whose session ended during work. The work is kept for them, and dropped if another user logs in. */
let interruptedUser: number | undefined

/** After a login, opens the user's interrupted work or the first screen, then the screen of a tapped notice. */
export async function enter(): Promise<void> {
  const isSameUser = isSame(interruptedUser, useSession().userInfo.userId)
  interruptedUser = undefined
  if (!isSameUser || !((await resume()) || refreshWork())) await relaunch(home())
  const noticeAddress = getStorage<string>('backUrl')
  removeStorage('backUrl')
  if (noticeAddress) await (isInFront(noticeAddress) ? replace : open)(noticeAddress)
}

/**
 * A one-tap login left the work in front, and needs only to load again what the server refused. Answers false if there
 * is no work.
 */
function refreshWork(): boolean {
  if (needsNoSession()) return false
  refreshFront()
  return true
}

/** If a notice leads to the interrupted screen itself, that screen is opened anew. */
function isInFront(address: string): boolean {
  const { path, params } = parseAddress(address)
  return front.value?.path === path && JSON.stringify(front.value.params) === JSON.stringify(params)
}

async function toLogin(): Promise<void> {
  const login = '/pages/login/index'
  // A tab has no unsaved entries, and a user who has signed out wants no work kept.
  const hasWork = interruptedUser !== undefined && !front.value?.page.tab
  await (hasWork ? interrupt : relaunch)(login)
}

/** The screen in front works without a session. A refusal that arrives there belongs to an earlier screen. */
const needsNoSession = () => /^pages\/(login|agreement|webview)\//.test(front.value?.path ?? '')
let isLoggingIn = false

/** Leads the user to a login, after the server has refused the token and on a first start. */
export async function appLogin({ isFirst = false } = {}): Promise<void> {
  if (isLoggingIn || (!isFirst && needsNoSession())) return
  isLoggingIn = true
  interruptedUser = useSession().userInfo.userId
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
    isLoggingIn = false
  }
}

/** Gives the request clients access to the session. */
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
