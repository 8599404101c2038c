import { computed, ref, watch, type Ref } from 'vue'
import { defineStore } from 'pinia'
import { getSubscriptNum, type SubscriptCounts } from '@/api/workbench'
import * as userApi from '@/api/user'
import { latest } from '@/common/latest'
import { isSame, type Id } from '@/common/options'
import { report } from '@/common/request'
import { setBadge } from '@/device/badge'
import { whenOnline } from '@/device/network'
import { clearStorage, getStorage, setStorage } from '@/device/storage'
import { systemInfo } from '@/device/system'
import { withLoading } from '@/host'

/** A value that is also stored on the phone, so that a restarted app goes on with the last session. */
function storedRef<T>(key: string, initial: T): Ref<T> {
  const stored = getStorage<T>(key)
  // An older version of the app may have stored another type.
  const hasSameType =
    stored !== null && typeof stored === typeof initial && Array.isArray(stored) === Array.isArray(initial)
  const value = ref(hasSameType ? stored : initial) as Ref<T>
  watch(value, newValue => setStorage(key, newValue), { flush: 'sync' })
  return value
}

/** The signed-in user, their permissions, and the numbers of tasks and messages that wait for them. */
export const useSession = defineStore('session', () => {
  const token = storedRef('token', '')
  const userInfo = storedRef<userApi.UserRecord>('USER_INFO', {})
  const menus = storedRef<userApi.MenuEntry[]>('MENUS', [])
  const permissions = storedRef<string[]>('PERMISSIONS', [])
  const toDoQuantity = storedRef('toDoQuantity', 0)
  const messageQuantity = storedRef('messageQuantity', 0)
  const salesDailyCount = storedRef('salesDailyCount', 0)
  /** 1 = tiles grouped by category, 0 = all in one grid. */
  const menuDisplayType = storedRef('menuDisplayType', 1)
  const isCalendar = storedRef('isCalendar', true)
  const defaultCompanyId = ref<Id>('')
  /** The token of an approval session, from the address of an approval screen. */
  const userProcessToken = ref('')
  const unreadReports = ref({ engineering: 0, test: 0 })
  /** The user lets the app read data of the phone, such as its maker. On Android the app needn't ask. */
  const hasAgreed = storedRef('user_agree', false)
  const mayUsePhone = computed(() => hasAgreed.value || systemInfo().platform === 'android')

  const isHaulage = computed(() => userInfo.value.userType === '02')
  const can = (permission: string) => permissions.value.includes(permission)
  const hasPost = (postName: string) => !!userInfo.value.postList?.some(post => post.postName === postName)

  watch(messageQuantity, setBadge)

  /** After a login the server is told the phone's id, to which it sends notices; first the user must have agreed. */
  watch(
    () => mayUsePhone.value && token.value,
    mayTell => {
      const cid = getStorage<string>('cid')
      if (mayTell && cid) userApi.setCid(cid, systemInfo().brand.toLowerCase()).catch(report)
    },
  )

  /** The stored keys that belong to the phone, not to its user. */
  const phoneKeys = [
    'cid', // the phone's id, to which notices are sent
    'provider', // the carrier can tell the phone's number
    'user_agree',
    'updateInfo', // a new version that the user has postponed
    'ad', // the picture at the start has been shown in this run
    'displayShow', // the app is closing
  ]

  /** Deletes all data of a user before the next one logs in, in memory and on the phone, their drafts included. */
  function forget(): void {
    token.value = ''
    userInfo.value = {}
    menus.value = []
    permissions.value = []
    menuDisplayType.value = 1
    isCalendar.value = true
    defaultCompanyId.value = ''
    userProcessToken.value = ''
    setCounts({})
    clearStorage(phoneKeys)
  }

  function begin(reply: userApi.SignedIn): void {
    // A user who comes back after their session has ended keeps their data. The address of a tapped notice stays.
    const noticeAddress = getStorage<string>('backUrl')
    if (!isSame(reply.user.userId, userInfo.value.userId)) forget()
    if (noticeAddress) setStorage('backUrl', noticeAddress)
    token.value = reply.token
    userInfo.value = reply.user
    menus.value = reply.menus
  }

  async function login(data: userApi.LoginData): Promise<userApi.SignedIn> {
    const reply = await withLoading('登录中...', userApi.loginNew(data))
    begin(reply)
    loadUserInfo().catch(report)
    return reply
  }

  async function register(phoneNumber: string, code: string): Promise<userApi.SignedIn> {
    const reply = await userApi.register({ phoneNumber, code, userType: '02' })
    begin(reply)
    return reply
  }

  async function loadUserInfo(): Promise<void> {
    const requestToken = token.value
    const reply = await userApi.getUserInfo(isHaulage.value)
    if (requestToken !== token.value) return // another user has logged in since
    userInfo.value = { ...reply.user, isCertified: reply.isCertified }
    permissions.value = reply.permissions
    menus.value = reply.menus
    if (reply.user.realCompanyId) defaultCompanyId.value = reply.user.realCompanyId
    if (reply.user.menuDisplayType !== undefined) menuDisplayType.value = Number(reply.user.menuDisplayType)
  }

  /** Deletes the session on the phone at once, and on the server as soon as there is a line. */
  function loginOut(): void {
    const oldToken = token.value
    forget()
    const endOnServer = () => userApi.loginOut(oldToken)
    endOnServer().catch(() => whenOnline().then(endOnServer).catch(report))
  }

  function setCounts(counts: SubscriptCounts): void {
    messageQuantity.value = counts.initQueClarCount ?? 0
    toDoQuantity.value = counts.unapprovedCount ?? 0
    salesDailyCount.value = counts.salesDailyCount ?? 0
    unreadReports.value = {
      engineering: counts.unreadEngineeringReports ?? 0,
      test: counts.unreadTestReports ?? 0,
    }
  }

  const askCounts = latest(() => getSubscriptNum())
  /** Loads the numbers of waiting tasks and messages. After a failure, or for an old session, they stay the same. */
  async function refreshCounts(): Promise<void> {
    const requestToken = token.value
    const reply = await askCounts().catch(() => undefined)
    if (reply && requestToken === token.value) setCounts(reply)
  }

  /** Sets the number of waiting tasks from a reply. If the reply has no total, the server is asked for it. */
  function setToDo(total: number | undefined): void {
    if (total === undefined) void refreshCounts()
    else toDoQuantity.value = total
  }

  return {
    token,
    userInfo,
    menus,
    permissions,
    toDoQuantity,
    messageQuantity,
    salesDailyCount,
    menuDisplayType,
    isCalendar,
    defaultCompanyId,
    userProcessToken,
    unreadReports,
    hasAgreed,
    mayUsePhone,
    isHaulage,
    can,
    hasPost,
    login,
    register,
    loadUserInfo,
    loginOut,
    refreshCounts,
    setToDo,
  }
})
