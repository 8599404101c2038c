import { now } from './clock'
import { latestFirst, table, type Row } from './store'

interface Message extends Row {
  /** The receiver. */
  nickName: string
  msgContent: string
  createTime: string
  readStatus: 0 | 1
  msgUrl: string
}

export const messages = table<Message>('messages')

/** A person's messages, the newest first. */
export const messagesOf = (nickName: string) =>
  messages.filter(message => message.nickName === nickName).sort(latestFirst('createTime'))
export const unreadOf = (nickName: string) => messagesOf(nickName).filter(message => message.readStatus === 0)

/** Sends a message about a document. A tap on it opens the document's approval. */
export function sendMessage(
  nickName: string,
  msgContent: string,
  about: { flowType: string; businessId: number },
): void {
  const msgUrl = `pages/message/parse?businessType=${about.flowType}&relationCode=${about.businessId}`
  messages.add({ nickName, msgContent, createTime: now(), readStatus: 0, msgUrl })
}
