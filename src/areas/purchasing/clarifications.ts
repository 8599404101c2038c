/*
 * Loads the questions that bidders ask about a requisition, groups them into one exchange for each
 * bidder, and describes the form for answering. An exchange can be handed to `replyPage`, which
 * fills in its bidder and sends its `openId` along, so that the answer belongs to the open
 * question. Without an exchange the user picks the receivers.
 */
import { get, getList, send } from '@/api/requests'
import { fileKeys } from '@/common/files'
import { idNumber } from '@/common/options'
import type { Id, Page } from '@/documents/shapes'
import type { Requisition } from './requisition'

/** The question of a bidder and the answer to it. Either of them may be missing. */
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
  /** The text of the bidder's tab. */
  name: string
  supplierId: Id
  supplierName: string
  messages: Message[]
  /** The id of the last question, if it has no answer yet. */
  openId?: Id
}

/** Groups questions and answers by bidder, in the order of their first messages. */
export function exchangesOf(questions: Question[]): Exchange[] {
  // Keyed by text, so that 7 and '7' are the same bidder. A Map keeps the place of a key that is
  // set again, so later entries don't move a bidder.
  const exchanges = new Map<string, Exchange>()
  for (const entry of questions) {
    const { supplierId, supplierName, question, replyTime } = entry
    // Shortened to four characters for the tab: 甲乙丙丁公司 becomes 甲乙丙丁. The full name stays in
    // `supplierName`.
    const name = (supplierName ?? '').slice(0, 4)
    const exchange = exchanges.get(String(supplierId)) ?? { name, supplierId, supplierName, messages: [] }
    exchanges.set(String(supplierId), exchange)
    if (question) {
      const { createTime: time, supplierStorages: files } = entry
      exchange.messages.push({ isReply: false, author: name, time, text: question, files })
      exchange.openId = entry.id
    }
    // The time decides, not the text, so an answer of files alone still becomes a message with the
    // text ''.
    if (replyTime) {
      const { answer: text = '', replayBy: author = '', replyStorages: files } = entry
      exchange.messages.push({ isReply: true, author, time: replyTime, text, files })
      // A later question sets it again: after one answered entry and one without an answer,
      // `openId` is the id of the second. This relies on the entries coming oldest first, as
      // nothing is sorted here.
      exchange.openId = undefined
    }
  }
  // Entries with neither question nor reply have created an exchange without messages, which is
  // dropped here.
  return [...exchanges.values()].filter(({ messages }) => messages.length)
}

/**
 * Asks for one large page, since the grouping needs a bidder's entries together.
 */
export const loadExchanges = async ({ applyNo }: Requisition) =>
  exchangesOf(await getList<Question>('datamanager/qa/list', { pageNum: 1, pageSize: 10000, applyNo }))

interface Reply {
  supplierIds: string
  supplierName: string
  answer: string
  fileKey: string
}

/** A form for an answer. Only its receiver is filled in, so that files for one bidder never reach another. */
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
            // The value is the bidder's id and the label its name, the same pair that `initial`
            // fills in.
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
      // Chosen receivers arrive joined by ",": '3,8' becomes two ids, and the names '甲,乙' are sent
      // as '甲、乙'. The `id` is left out entirely if no question is open.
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
