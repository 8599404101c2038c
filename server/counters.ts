import { toDoOf } from './flowRecords'
import { unreadOf } from './messages'
import type { User } from './people'

/** The figures on tabs and tiles. Each request counts them anew; areas add their own. */
export const counters: Record<string, (user: User) => number> = {
  unapprovedCount: user => toDoOf(user).length,
  initQueClarCount: user => unreadOf(user.nickName).length,
}
