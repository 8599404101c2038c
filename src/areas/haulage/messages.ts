/*
 * Describes the message feeds and the list of rewards as data that a list screen can show. The
 * type in the address picks a feed's title and request path, and `feed` builds the whole list from
 * them. Opening a message leads somewhere only when it is an invitation whose parameters hold an
 * id.
 */
import { getRows } from '@/api/requests'
import { toMinute } from '@/common/format'
import { currency } from '@/common/money'
import { isSame } from '@/common/options'
import type { Id, List } from '@/documents/shapes'
import { open } from '@/host'

interface HaulageMessage {
  messageTitle: string
  messageContent: string
  createTime: string
  /** 10 is an owner's invitation. */
  messageType?: Id
  jumpParams?: string
}

export const feeds = [
  { type: 'notice', title: '通知消息', line: '订单状态通知、奖励通知', path: 'trans/message/getNotice' },
  {
    type: 'activity',
    title: '活动消息',
    line: '最新的线上活动即将到来啦',
    path: 'trans/message/getEventNews',
  },
  { type: 'system', title: '系统消息', line: '系统公告', path: 'trans/message/getSystemBulletin' },
] as const

function invitationIn({ messageType, jumpParams }: HaulageMessage): Id | undefined {
  if (!isSame(messageType, 10)) return
  try {
    // Missing parameters are parsed as '{}' and give no id. The text "null" parses to null, which
    // the `?.` lets through. Text that is no JSON throws and ends in the catch, so such a message
    // just doesn't open.
    return (JSON.parse(jumpParams || '{}') as { id?: Id } | null)?.id
  } catch {
    return
  }
}

export function feed(type?: string): List<HaulageMessage> {
  // An unknown or missing type falls back to the third entry, the system feed, so this index
  // depends on the order of `feeds`.
  const { title, path } = feeds.find(each => each.type === type) ?? feeds[2]
  return {
    title,
    empty: '暂无消息',
    pageSize: 20,
    // The address names the feed, which the server isn't asked for.
    request: ({ pageNum, pageSize }) => getRows(path, { pageNum, pageSize }),
    // Messages have no id. One that a newer one has moved to the next page mustn't show twice.
    rowKey: ({ createTime, messageTitle, messageContent }) => createTime + messageTitle + messageContent,
    heading: 'messageTitle',
    aside: 'createTime',
    rows: [{ value: 'messageContent' }],
    open(message) {
      const id = invitationIn(message)
      if (id) return open('/pages/mine/driverAuth', { id })
    },
  }
}

interface Reward {
  amount: number
  createTime: string
  description: string
}

export const rewards: List<Reward> = {
  title: '奖励列表',
  empty: '暂无奖励',
  pageSize: 20,
  request: query => getRows('trans/reward/list', query),
  heading: ({ amount }) => `${currency(amount)} 元`,
  aside: ({ createTime }) => toMinute(createTime),
  rows: [{ value: 'description' }],
}
