import { get, getList, send } from '@/api/requests'
import { fileKeys } from '@/common/files'
import { idNumber } from '@/common/options'
import type { Id, Page } from '@/documents/shapes'
import type { Requisition } from './requisition'

/** What a bidder asked, and what was answered; either may be missing. */
export interface Question {
  id: Id
  supplierId: Id
  supplierName: string
  question?: string
  createTime: string
  supplierStorages?: unknown
  answer?: string
  replyTime?: string
  replayBy?: string
  replyStorages?: unknown
}
export interface Message {
  isReply: boolean
  author: string
  time: string
  text: string
  files: unknown
}
export interface Exchange {
  /** What its tab says. */
  name: string
  supplierId: Id
  supplierName: string
  messages: Message[]
  /** The last question, as long as nobody has answered it. */
  openId?: Id
}

/** One exchange for each bidder, in the order in which they first spoke. */
export function exchangesOf(questions: Question[]): Exchange[] {
  const exchanges = new Map<string, Exchange>()
  for (const each of questions) {
    const { supplierId, supplierName, question, replyTime } = each
    const name = (supplierName ?? '').slice(0, 4)
    const known = exchanges.get(String(supplierId)) ?? { name, supplierId, supplierName, messages: [] }
    exchanges.set(String(supplierId), known)
    if (question) {
      const { createTime: time, supplierStorages: files } = each
      known.messages.push({ isReply: false, author: name, time, text: question, files })
    }
    if (replyTime) {
      const { answer: text = '', replayBy: author = '', replyStorages: files } = each
      known.messages.push({ isReply: true, author, time: replyTime, text, files })
    }
    known.openId = replyTime ? undefined : each.id
  }
  return [...exchanges.values()].filter(({ messages }) => messages.length)
}

export const loadExchanges = async ({ applyNo }: Requisition) =>
  exchangesOf(await getList<Question>('datamanager/qa/list', { pageNum: 1, pageSize: 10000, applyNo }))

interface Reply {
  supplierIds: string
  supplierName: string
  answer: string
  fileKey: string
}

/** Each answer begins with nothing but whom it goes to: files meant for one bidder never reach another. */
export const replyPage = (
  { applyNo, inviteNo, inviteId }: Requisition,
  { supplierId, supplierName, openId }: Partial<Exchange> = {},
): Page<Reply> => ({
  title: '澄清回复',
  about: supplierName,
  initial: () => ({ supplierIds: String(supplierId ?? ''), supplierName: supplierName ?? '' }),
  sections: [
    {
      rows: [
        {
          key: 'supplierIds',
          label: '回复对象',
          kind: 'choices',
          required: '请选择回复对象',
          nameKey: 'supplierName',
          async options() {
            const { supplierList = [] } = await get<{ supplierList?: { id: Id; supplierName: string }[] }>(
              'datamanager/invite/getInviteInfo',
              { applyNo, inviteId },
            )
            return supplierList.map(({ id, supplierName: label }) => ({ value: id, label }))
          },
        },
        { key: 'answer', label: '回复内容', kind: 'area', required: '请输入回复内容' },
      ],
    },
    { title: '请购附件', rows: [{ key: 'fileKey', kind: 'files' }] },
  ],
  actions: [
    {
      label: '确 定',
      run: ({ supplierIds, supplierName: names, answer, fileKey }) =>
        send('POST datamanager/qa', {
          supplierIds: supplierIds.split(',').map(idNumber),
          supplierName: names.replaceAll(',', '、'),
          answer,
          fileKey: fileKeys(fileKey),
          replyFileKeys: fileKey,
          ...(openId ? { id: openId } : {}),
          inviteNo,
          applyNo,
        }),
      done: '回复成功',
    },
  ],
})
