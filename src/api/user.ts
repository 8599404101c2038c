import { driverClient, mainClient, type Data, type Envelope } from '@/common/request'

export interface UserRecord {
  id?: number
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
  vroFactoryId?: number
  realCompanyId?: number
  menuDisplayType?: number
  isCertified?: number
}

export interface MenuEntry {
  menuId: number
  menuName: string
  /** The screen that the tile opens. */
  path: string
  menuImagePath: string
  categoryName: string
  description?: string
  /** Set once the user has added it. */
  userMenuId?: number
  /** 1 = needs approval. */
  auditFlag?: number
}

export type SignedIn = Envelope & { token: string; user: UserRecord; menus: MenuEntry[] }
export type UserInfo = Envelope & {
  user: UserRecord
  isCertified?: number
  menus: MenuEntry[]
  permissions?: string[]
}
/** By the code from an SMS, or by the number that the carrier vouches for. */
export type LoginData =
  | { checkingType: 0; phoneNumber: string; code: string }
  | { checkingType: 1; phoneNumber: string; isApp: true }

const clientOf = (isHaulage: boolean) => (isHaulage ? driverClient : mainClient)

export const loginNew = (data: LoginData) => mainClient.postJson<SignedIn>('app/login', data)
export const register = (data: { phoneNumber: string; code: string; userType: '02' }) =>
  driverClient.postJson<SignedIn>('app/login/register', data)
export const getUserInfo = (isHaulage: boolean) =>
  clientOf(isHaulage).get<UserInfo>('app/sysUser/getUserInfo?v=1')
export const loginOut = (isHaulage: boolean) => clientOf(isHaulage).postForm('logout')
export const setCid = (cid: string, appType: string) =>
  mainClient.putForm('app/sysUser/setCid', { cid, appType })
export const setCidNull = (isHaulage: boolean) => clientOf(isHaulage).putForm('app/sysUser/setCidNull')

export const getMenuList = () => mainClient.get<Data<MenuEntry[]>>('datamanager/menu/list')
export const addMenu = (menuId: number) => mainClient.postJson('datamanager/menu', { menuId })
export const deleteMenu = (menuId: number) => mainClient.del(`datamanager/menu/${menuId}`)
export const updateUserMenuDisplay = (type: 0 | 1) =>
  mainClient.get('system/user/updateUserMenuDisplay', { type })
