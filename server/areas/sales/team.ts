import { hasRole, users, withPost, type User } from '../../people'

// The sales staff. Each salesperson belongs to a manager, and works in the manager's area.

const hasPost = (user: User, name: string) => user.postList.some(({ postName }) => postName === name)

/** Whether a person leads the whole sales staff. */
export const leadsSales = (user: User) => hasPost(user, '销售总监') || hasRole(user, 'director')
export const leads = (user: User, member: User) => leadsSales(user) || member.bossId === user.userId
export const areaOf = (user?: User) => user?.salesArea ?? users.get(user?.bossId)?.salesArea

export const managers = () => withPost('销售经理')
export const salespeople = () => withPost('销售专员')
export const sellers = () => [...managers(), ...salespeople()]
