import { driverClient, mainClient, quietClient, type Envelope } from '@/common/request'
import { blankIfZero } from '@/common/json'
import type { Id } from '@/common/options'
import { getList } from './requests'

export interface UserRecord {
  id?: Id
  userId?: number
  nickName?: string
  phonenumber?: string
  /** "02" = the haulage side. */
  userType?: string
  /** 1 = disabled. */
  status?: number | string
  companyName?: string
  deptName?: string
  postList?: { postName: string }[]
  roles?: { roleKey: string }[]
  /** The user's own factory. */
  vroFactoryId?: Id
  realCompanyId?: Id
  menuDisplayType?: number
  /** 0 until the papers of a driver or an owner are approved. */
  isCertified?: Id
}

export interface MenuEntry {
  menuId: Id
  menuName: string
  /** The screen that the tile opens. */
  path: string
  menuImagePath: string
  categoryName: string
  description?: string
  /** Missing, or 0, until the user adds the function. */
  userMenuId?: Id
  /** 1 = needs approval. */
  auditFlag?: Id
}

export type SignedIn = Envelope & { token: string; user: UserRecord; menus: MenuEntry[] }
type UserInfo = Envelope & {
  user: UserRecord
  isCertified?: Id
  menus: MenuEntry[]
  permissions: string[]
}
/** The user logs in with a code from an SMS (0), or with the number that the carrier has confirmed (1). */
export type LoginData =
  | { checkingType: 0; phoneNumber: string; code: string }
  | { checkingType: 1; phoneNumber: string; isApp: true }

const clientOf = (isHaulage: boolean) => (isHaulage ? driverClient : mainClient)

/** Functions without a category are grouped as 其他. */
const inCategory = (menu: MenuEntry): MenuEntry => ({ ...menu, categoryName: menu.categoryName || '其他' })

/** Fills in the fields that a reply lacks, and leaves out functions without a screen. */
const complete = <Reply extends SignedIn | UserInfo>(reply: Reply): Reply => ({
  ...reply,
  isCertified: ('isCertified' in reply ? reply : reply.user)?.isCertified,
  user: reply.user ?? {},
  menus: (reply.menus ?? []).filter(menu => menu?.path).map(inCategory),
  permissions: ('permissions' in reply && reply.permissions) || [],
})

export const loginNew = async (data: LoginData) =>
  complete(await mainClient.postJson<SignedIn>('app/login', data))
export const register = async (data: { phoneNumber: string; code: string; userType: '02' }) =>
  complete(await driverClient.postJson<SignedIn>('app/login/register', data))
export const getUserInfo = async (isHaulage: boolean) =>
  complete(await clientOf(isHaulage).get<UserInfo>('app/sysUser/getUserInfo?v=1'))
/** Ends a session on the server, after the phone has deleted it. */
export async function loginOut(token: string): Promise<void> {
  await quietClient.putForm('app/sysUser/setCidNull', { token })
  await quietClient.postForm('logout', { token })
}
export const setCid = (cid: string, appType: string) =>
  mainClient.putForm('app/sysUser/setCid', { cid, appType })

export const getMenuList = async () =>
  (await getList<MenuEntry>('datamanager/menu/list')).map(menu => ({
    ...inCategory(menu),
    path: menu.path ?? '',
    userMenuId: blankIfZero(menu.userMenuId),
  }))
export const addMenu = (menuId: Id) => mainClient.postJson('datamanager/menu', { menuId })
export const deleteMenu = (menuId: Id) => mainClient.del(`datamanager/menu/${menuId}`)
export const updateUserMenuDisplay = (type: 0 | 1) =>
  mainClient.get('system/user/updateUserMenuDisplay', { type })
