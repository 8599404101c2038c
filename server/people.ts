import { departmentNamed, postNamed } from './company'
import { nextId, table, type Row } from './store'

/** What a person's work gives them: menus and permissions follow from it. */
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

/** A person who can log in. Nicknames are unique: tasks and queries name people by them. */
export interface User extends Row {
  userId: number
  nickName: string
  phonenumber: string
  /** 1 a woman. */
  sex?: 0 | 1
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
  roles: { roleKey: Role }[]
  vroFactoryId?: number
  /** Of a sales manager or salesperson: a code of the dictionary "sales_area". */
  salesArea?: string
  /** Of a salesperson: the manager. */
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

/** Everyone who works here now: not the haulage side, no disabled account. */
export const staff = () => users.filter(user => user.userType === '00' && user.status === 0)

export const withPost = (postName: string) =>
  users.filter(user => user.status === 0 && user.postList.some(post => post.postName === postName))

export const hasRole = (user: User, role: Role) => user.roles.some(each => each.roleKey === role)

const rolePermissions: Partial<Record<Role, string[]>> = {
  director: ['datamanager:business:list'],
  sales: ['datamanager:business:list'],
  engineering: ['datamanager:report:add', 'datamanager:report:edit'],
}

const everybodys = ['datamanager:officepayment:edit', 'datamanager:officepayment:remove']
export const permissionsOf = (user: User) => [
  ...everybodys,
  ...user.roles.flatMap(({ roleKey }) => rolePermissions[roleKey] ?? []),
]

/** Whoever sells plans months, directors compare areas, and a factory reads what is planned for it. */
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

export function addPerson({ department: name, post, work = [], ...given }: Newcomer): User {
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
    ...given,
  })
}
