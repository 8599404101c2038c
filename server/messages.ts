import { now } from './clock'
import { latestFirst, table, type Row } from './store'

interface Message extends Row {
  /** Whom it is for. */
  nickName: string
  msgContent: string
  createTime: string
  readStatus: 0 | 1
  msgUrl: string
}

export const messages = table<Message>('messages')

/** Newest first. */
export const messagesOf = (nickName: string) =>
  messages.filter(message => message.nickName === nickName).sort(latestFirst('createTime'))
export const unreadOf = (nickName: string) => messagesOf(nickName).filter(message => message.readStatus === 0)

/** A message that opens the document's task. */
export function sendMessage(
  nickName: string,
  msgContent: string,
  about: { flowType: string; businessId: number },
): void {
  const msgUrl = `pages/message/parse?businessType=${about.flowType}&relationCode=${about.businessId}`
  messages.add({ nickName, msgContent, createTime: now(), readStatus: 0, msgUrl })
}
