import { labelOf } from '../../dictionaries'
import { isLeader, leadersOf } from '../../approvers'
import { staff, users, type User } from '../../people'

// Departments consist of teams with a leader. People agree on their targets with this leader.

/** 1: leads a team. 2: belongs to a team. 3: has no team, only a department. */
export type Identity = 1 | 2 | 3

const hasTeam = (user: User) => isLeader(user) || staff().some(({ bossId }) => bossId === user.id)
export const identityOf = (user: User): Identity => (hasTeam(user) ? 1 : user.bossId ? 2 : 3)

export const headsOf = (user: User) => leadersOf(user.deptName).filter(name => name !== user.nickName)

/** A person's leader. Heads of departments have none. */
export function leaderOf(user: User): User | undefined {
  if (isLeader(user)) return
  return users.get(user.bossId) ?? staff().find(({ nickName }) => nickName === headsOf(user)[0])
}

export const leaders = () => staff().filter(hasTeam)
export const membersOf = (leader: User) => staff().filter(user => leaderOf(user) === leader)

export function teamNameOf({ salesArea, deptName }: User): string {
  const area = labelOf('sales_area', salesArea)
  return area ? `${area}销售组` : `${deptName.replace(/部$/, '')}组`
}
