import { departmentNamed, postNamed } from './company'
import { nextId, table, type Row } from './store'

/** The kind of work that a person does. It decides which tiles and permissions the person has. */
export type Role =
  | 'director'
  | 'finance'
  | 'sales'
  | 'purchasing'
  | 'engineering'
  | 'factory'
  | 'logistics'
  | 'driver'
  | 'owner'

/** A person who can log in. No two people have the same nickname: tasks and queries name people by it. */
export interface User extends Row {
  userId: number
  nickName: string
  phonenumber: string
  /** 1: a woman. */
  sex?: 0 | 1
  /** "00": staff. "02": drivers and vehicle owners. */
  userType: '00' | '02'
  /** 1: the account is disabled. */
  status: 0 | 1
  companyId: number
  companyName: string
  realCompanyId: number
  deptId: number
  deptName: string
  postList: { postId: number; postName: string }[]
  roles: { roleKey: Role }[]
  vroFactoryId?: number
  /** The area of a sales manager or salesperson: a code of the dictionary "sales_area". */
  salesArea?: string
  /** The id of a salesperson's manager. */
  bossId?: number
  menuDisplayType: 0 | 1
  isCertified: number
  /** The initial under which the address book lists the person. */
  letter: string
  /** Ids of the menus on the person's workbench. */
  menuIds: number[]
  cid?: string
  /** The person's own signature. */
  signFileKey?: string
}

export const users = table<User>('users')

export const byNickName = (name: string) => users.find(user => user.nickName === name)
export const byPhone = (phone: string) => users.find(user => user.phonenumber === phone)

/** All staff, without disabled accounts. */
export const staff = () => users.filter(user => user.userType === '00' && user.status === 0)

export const withPost = (postName: string) =>
  users.filter(user => user.status === 0 && user.postList.some(post => post.postName === postName))

export const hasRole = (user: User, role: Role) => user.roles.some(({ roleKey }) => roleKey === role)

const rolePermissions: Partial<Record<Role, string[]>> = {
  director: ['datamanager:business:list'],
  sales: ['datamanager:business:list'],
  engineering: ['datamanager:report:add', 'datamanager:report:edit'],
}

const commonPermissions = ['datamanager:officepayment:edit', 'datamanager:officepayment:remove']
export const permissionsOf = (user: User) => [
  ...commonPermissions,
  ...user.roles.flatMap(({ roleKey }) => rolePermissions[roleKey] ?? []),
]

/**
 * Posts with a part in sales plans: sellers write them, directors compare areas, factories read their own.
 */
const planRoles: [post: string, roleKey: string][] = [
  ['销售专员', 'sales_plan'],
  ['销售经理', 'sales_plan'],
  ['销售总监', 'sales_manager_plan'],
  ['总经理', 'sales_manager_plan'],
  ['厂长', 'factory_sales_plan'],
]
export const rolesOf = ({ roles, postList }: User): { roleKey: string }[] => [
  ...roles,
  ...planRoles.flatMap(([post, roleKey]) =>
    postList.some(({ postName }) => postName === post) ? [{ roleKey }] : [],
  ),
]

export interface Newcomer extends Partial<User> {
  nickName: string
  phonenumber: string
  letter: string
  department: string
  post?: string
  work?: Role[]
}

export function addPerson({ department: name, post, work = [], ...fields }: Newcomer): User {
  const { company, department } = departmentNamed(name)
  const id = nextId()
  return users.add({
    id,
    userId: id,
    userType: '00',
    status: 0,
    companyId: company.id,
    companyName: company.name,
    realCompanyId: company.id,
    deptId: department.id,
    deptName: department.name,
    postList: post ? [postNamed(post)] : [],
    roles: work.map(roleKey => ({ roleKey })),
    menuDisplayType: 1,
    isCertified: 0,
    menuIds: [],
    ...fields,
  })
}
