import { computed, ref, watch, type Ref } from 'vue'
import { defineStore } from 'pinia'
import { getSubscriptNum, type SubscriptCounts } from '@/api/common'
import * as userApi from '@/api/user'
import { isSame, type Id } from '@/common/options'
import { report } from '@/common/request'
import { setBadge } from '@/device/badge'
import { whenOnline } from '@/device/network'
import { clearStorage, getStorage, setStorage } from '@/device/storage'
import { systemInfo } from '@/device/system'
import { withLoading } from '@/host'

/** A value that the device keeps under its key, so that a restarted app begins with the last session. */
function kept<T>(key: string, absent: T): Ref<T> {
  const stored = getStorage<T>(key)
  // What an older version kept may have another form.
  const isWhole =
    stored !== null && typeof stored === typeof absent && Array.isArray(stored) === Array.isArray(absent)
  const value = ref(isWhole ? stored : absent) as Ref<T>
  watch(value, now => setStorage(key, now), { flush: 'sync' })
  return value
}

/** Who is signed in, what they may see, and what waits for them. */
export const useSession = defineStore('session', () => {
  const token = kept('token', '')
  const userInfo = kept<userApi.UserRecord>('USER_INFO', {})
  const menus = kept<userApi.MenuEntry[]>('MENUS', [])
  const permissions = kept<string[]>('PERMISSIONS', [])
  const toDoQuantity = kept('toDoQuantity', 0)
  const messageQuantity = kept('messageQuantity', 0)
  const salesDailyCount = kept('salesDailyCount', 0)
  /** 1 = tiles grouped by category, 0 = all in one grid. */
  const menuDisplayType = kept('menuDisplayType', 1)
  const isCalendar = kept('isCalendar', true)
  const defaultCompanyId = ref<Id>('')
  /** The approval session's own token, from the address of an approval screen. */
  const userProcessToken = ref('')
  const unreadReports = ref({ engineering: 0, test: 0 })
  /** The phone's user lets the app use what it tells of itself; on Android nobody is asked. */
  const hasAgreed = kept('user_agree', false)
  const mayUsePhone = computed(() => hasAgreed.value || systemInfo().platform === 'android')

  const isHaulage = computed(() => userInfo.value.userType === '02')
  const can = (permission: string) => permissions.value.includes(permission)
  const hasPost = (postName: string) => !!userInfo.value.postList?.some(post => post.postName === postName)

  watch(messageQuantity, setBadge)

  /** With each login the server learns which phone to send notices to, or once its user has agreed. */
  watch(
    () => mayUsePhone.value && token.value,
    isToldOf => {
      const cid = getStorage<string>('cid')
      if (isToldOf && cid) userApi.setCid(cid, systemInfo().brand.toLowerCase()).catch(report)
    },
  )

  /** What belongs to the phone and not to its user. */
  const ofDevice = ['cid', 'provider', 'user_agree', 'updateInfo', 'ad', 'displayShow']

  /** Nothing of one user is left for the next, in memory or on the device; what they were writing included. */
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
    clearStorage(ofDevice)
  }

  function begin(reply: userApi.SignedIn): void {
    // Whoever comes back after their session has ended goes on where they were.
    const wanted = getStorage<string>('backUrl')
    if (!isSame(reply.user.userId, userInfo.value.userId)) forget()
    if (wanted) setStorage('backUrl', wanted)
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
    const asked = token.value
    const reply = await userApi.getUserInfo(isHaulage.value)
    if (asked !== token.value) return // someone else has signed in meanwhile
    userInfo.value = { ...reply.user, isCertified: reply.isCertified }
    permissions.value = reply.permissions
    menus.value = reply.menus
    if (reply.user.realCompanyId) defaultCompanyId.value = reply.user.realCompanyId
    if (reply.user.menuDisplayType !== undefined) menuDisplayType.value = Number(reply.user.menuDisplayType)
  }

  /** The phone forgets at once; the server is told when it can be. */
  function loginOut(): void {
    const ended = token.value
    forget()
    const tell = () => userApi.loginOut(ended)
    tell().catch(() => whenOnline().then(tell).catch(report))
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

  /** Asks for what waits. Without an answer, or for a session that has ended meanwhile, the figures stay. */
  async function refreshCounts(): Promise<void> {
    const asked = token.value
    const reply = await getSubscriptNum().catch(() => undefined)
    if (reply && asked === token.value) setCounts(reply)
  }

  /** Some replies tell beside a task how many wait; the server is asked where one doesn't. */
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
