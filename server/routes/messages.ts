/*
 * Serves a person's counters and messages, and marks messages as read. Messages belong to a
 * nickname, not to a user id.
 */
import { counters } from '../counters'
import { page, refuse, route } from '../http'
import { messages, messagesOf, unreadOf } from '../messages'
import type { User } from '../people'

route('GET', 'app/sysUser/getSubscriptNum', ({ user }) => ({
  data: Object.fromEntries(Object.entries(counters).map(([name, count]) => [name, count(user)])),
}))

route('GET', 'message/detail/list', ({ user, query }) => page(messagesOf(user.nickName), query))

route('GET', 'message/detail/messageAllRead', ({ user }) => {
  for (const message of unreadOf(user.nickName)) messages.change(message.id, { readStatus: 1 })
})

route('PUT', 'message/detail', ({ user, body }) => markRead(body.id, user))
route('PUT', 'app/login/setMsgIsRead', ({ user, body }) => markRead(body.id, user))

function markRead(id: unknown, user: User): void {
  // An unknown id gives undefined here, which differs from the nickname too, so a missing message
  // and somebody else's get the same answer.
  if (messages.get(id)?.nickName !== user.nickName) refuse('消息不存在')
  messages.change(id, { readStatus: 1 })
}
