import { computed, ref, watch, type Ref } from 'vue'
import { defineStore } from 'pinia'
import { getSubscriptNum, type SubscriptCounts } from '@/api/common'
import * as userApi from '@/api/user'
import { setBadge } from '@/device/badge'
import { getStorage, removeStorage, setStorage } from '@/device/storage'
import { systemInfo } from '@/device/system'
import { withLoading } from '@/host'

/** A value that the device keeps under its key, so that a restarted app begins with the last session. */
function kept<T>(key: string, absent: T): Ref<T> {
  const stored = getStorage<T>(key)
  const value = ref(stored === '' ? absent : stored) as Ref<T>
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
  /** 1 = tiles grouped by category. */
  const menuDisplayType = kept('menuDisplayType', 1)
  menuDisplayType.value ||= 1 // a device starts grouped, until the user record says otherwise
  const isCalendar = kept('isCalendar', true)
  const defaultCompanyId = ref<number | ''>('')
  /** The approval session's own token, from the address of an approval screen. */
  const userProcessToken = ref('')
  const unreadReports = ref({ engineering: 0, test: 0 })

  const isHaulage = computed(() => userInfo.value.userType === '02')
  const can = (permission: string) => permissions.value.includes(permission)
  const hasPost = (postName: string) => !!userInfo.value.postList?.some(post => post.postName === postName)

  watch(messageQuantity, setBadge)

  /** Begins a session with nothing left of the one before. */
  function begin(reply: userApi.SignedIn): void {
    permissions.value = []
    defaultCompanyId.value = ''
    userProcessToken.value = ''
    setCounts({})
    token.value = reply.token
    userInfo.value = reply.user
    menus.value = reply.menus
    const cid = getStorage<string>('cid')
    if (cid) userApi.setCid(cid, systemInfo().brand.toLowerCase()).catch(() => {})
  }

  async function login(data: userApi.LoginData): Promise<userApi.SignedIn> {
    const reply = await withLoading('登录中...', userApi.loginNew(data))
    begin(reply)
    loadUserInfo().catch(() => {})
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
    permissions.value = reply.permissions ?? []
    menus.value = reply.menus
    if (reply.user.realCompanyId) defaultCompanyId.value = reply.user.realCompanyId
    if (reply.user.menuDisplayType !== undefined) menuDisplayType.value = Number(reply.user.menuDisplayType)
  }

  async function loginOut(): Promise<void> {
    await userApi.loginOut(isHaulage.value)
    token.value = ''
    userInfo.value = {}
    menus.value = []
    toDoQuantity.value = 0
    messageQuantity.value = 0
    removeStorage('backUrl') // a notice that this user tapped is no business of the next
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
    if (reply && asked === token.value) setCounts(reply.data)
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
    isHaulage,
    can,
    hasPost,
    login,
    register,
    loadUserInfo,
    loginOut,
    refreshCounts,
  }
})
