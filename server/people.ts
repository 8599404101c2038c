import { table, type Row } from './store'

/** A person who can log in. Nicknames are unique: tasks and queries name people by them. */
export interface User extends Row {
  userId: number
  nickName: string
  phonenumber: string
  /** "02" is the haulage side: drivers and vehicle owners. */
  userType: '00' | '02'
  /** 1 = disabled. */
  status: 0 | 1
  companyId: number
  companyName: string
  realCompanyId: number
  deptId: number
  deptName: string
  postList: { postId: number; postName: string }[]
  roles: { roleKey: string }[]
  permissions: string[]
  vroFactoryId?: number
  menuDisplayType: 0 | 1
  isCertified: number
  /** The initial under which the address book lists the person. */
  letter: string
  /** Ids of the menus on the person's workbench. */
  menuIds: number[]
  cid?: string
}

export const users = table<User>('users')

export const byNickName = (name: string) => users.find(user => user.nickName === name)

export const withPost = (postName: string) =>
  users.filter(user => user.status === 0 && user.postList.some(post => post.postName === postName))
