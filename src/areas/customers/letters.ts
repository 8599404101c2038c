/*
 * Shows letters in three places: the list for one customer, the page that records a reply, and the
 * list for all customers with counts on its tabs. Both lists load through the helper `request`,
 * which asks for one large page, so that counting and sorting can happen here. The kind of a
 * letter rests on one split: type 1 is a demand, and anything else is treated as a lawyer's
 * letter. Names, tones and counts must all keep to that split. The rows for the facts of a letter
 * are shared between the reply page and what approvers read.
 */
import { get, getList, path, send } from '@/api/requests'
import type { FileReference } from '@/common/files'
import { formatDate } from '@/common/format'
import { isSame } from '@/common/options'
import { noDocument } from '@/common/request'
import type { Id, List, Option, Page, Row } from '@/documents/shapes'
import { openSheet } from '@/documents/sheet'
import { open } from '@/host'

/** A letter that asks a customer to pay a debt, with the customer's reply and the next steps. */
export interface Letter {
  id: Id
  userName: string
  letterType: Id
  sendDate?: string
  responseEndTime?: string
  createTime?: string
  fileList?: FileReference[]
  remark?: string
  /**
   * Empty until a reply is recorded. That decides whether the action to record one is offered,
   * whether the date of the reply is shown, and whether the sheet has a note in place of the text.
   */
  replyContent?: string
  replyDate?: string
  followUpPlan?: string
}

const isDemand = ({ letterType }: Letter) => isSame(letterType, 1)
const kindOf = (letter: Letter) => (isDemand(letter) ? '催款函' : '律师函')
const tagOf = (letter: Letter) => ({
  label: kindOf(letter),
  tone: isDemand(letter) ? ('info' as const) : ('bad' as const),
})

/**
 * The given query comes last and could replace a default. At most 1000 letters are asked for in
 * one go, which is why both lists are `unpaged`.
 */
const request = (query: object) =>
  getList<Letter>('datamanager/collectionPlan/list', { pageNum: 1, pageSize: 1000, auditStatus: 2, ...query })
/**
 * The date has no label and belongs to the text above it, so it appears only together with a
 * reply.
 */
const replyRows: Row<Letter>[] = [
  { label: '客户回复', value: 'replyContent', kind: 'block' },
  { value: 'replyDate', kind: 'date', when: ({ replyContent }) => replyContent },
  { label: '下一步方案', value: 'followUpPlan', kind: 'block' },
]

export const lettersTo = (userId: Id): List<Letter> => ({
  heading: kindOf,
  // The tone of a lawyer's letter is 'wait' in this list, but 'bad' in the tag for the list of all
  // customers.
  headingTone: letter => (isDemand(letter) ? 'info' : 'wait'),
  aside: ({ createTime }) => formatDate(createTime, 'YYYY-MM-DD'),
  rows: [
    { label: '客户收到时间', value: 'sendDate', kind: 'date' },
    { label: '函件文件', value: 'fileList', kind: 'files' },
    { label: '备注', value: 'remark' },
    ...replyRows,
  ],
  actions: [
    {
      label: '登记回复',
      // Once there is a reply, this list no longer offers to record one.
      when: ({ replyContent }) => !replyContent,
      run: ({ id }) => open('/pages/customer/demandReply', { id }),
    },
  ],
  // No total is given, since the rows are the whole list.
  request: async () => ({ rows: await request({ userId }) }),
  unpaged: true,
  empty: '',
})

const facts: Row<Letter>[] = [
  { label: '客户名称', value: 'userName', none: '' },
  { label: '函件类型', value: kindOf },
  { label: '发送日期', value: 'sendDate', none: '' },
  { label: '截止日期', value: 'responseEndTime', none: '' },
]
/**
 * Kept out of `facts`, because the order differs: approvers read the remark before the files, and
 * the reply page shows the files first.
 */
const remark: Row<Letter> = { label: '备注', value: 'remark' }
const files: Row<Letter> = { label: '函件文件', value: 'fileList', kind: 'files' }
/** What approvers read of a letter. */
export const letterRows = [...facts, remark, files]

export const letterReply: Page<Letter> = {
  title: '进度回复',
  async load(id) {
    const letter = await get<Letter>(path`datamanager/collectionPlan/${id}`)
    // An answer without an id counts as no letter. Throwing here prevents an empty form, whose
    // reply would be sent without the id of a letter.
    if (!letter.id) throw noDocument()
    return letter
  },
  // A stored date is kept. A missing or empty one becomes today, which the user can still change.
  presets: ({ replyDate }) => ({ replyDate: replyDate || formatDate(new Date(), 'YYYY-MM-DD') }),
  sections: [
    { title: '基本信息', rows: [...facts, files, remark] },
    {
      title: '客户回复',
      rows: [
        {
          key: 'replyContent',
          kind: 'area',
          max: 300,
          placeholder: '请输入客户回复内容',
          required: '请输入客户回复内容',
        },
        { key: 'replyDate', label: '回复日期', kind: 'date', required: '请选择回复日期' },
      ],
    },
    {
      title: '下一步跟进方案',
      rows: [{ key: 'followUpPlan', kind: 'area', max: 300, placeholder: '请输入下一步跟进方案' }],
    },
  ],
  actions: [
    {
      label: '保 存',
      question: '确认保存客户回复信息?',
      // The id of the letter goes out as `collectionPlanId`, and a plan that was never filled in
      // as an empty text. `void` drops the server's answer, so the action yields nothing.
      run: async ({ id, replyContent, replyDate, followUpPlan = '' }) =>
        void (await send('POST datamanager/collectionPlanReply', {
          ...{ replyContent, replyDate, followUpPlan },
          collectionPlanId: id,
        })),
      done: '保存成功',
    },
  ],
  // The screen before may be the customer's list of letters, or a message.
  leave: '',
}

// --- The letters to all customers, on the screen with the company's figures

function letterTypes(all?: Letter[]): Option[] {
  // Without a type all letters count. Other types than 1 are counted as 2, as in `isDemand`, so
  // the two counts add up to the total: the types 1, 2 and 2 give (3), (1) and (2). Before the
  // letters are loaded there is no count at all.
  const count = (type?: number) =>
    all ? `(${all.filter(({ letterType }) => !type || (isSame(letterType, 1) ? 1 : 2) === type).length})` : ''
  return [
    { value: '', label: `全部${count()}` },
    { value: 1, label: `催款函${count(1)}` },
    { value: 2, label: `律师函${count(2)}` },
  ]
}

/**
 * Newest first. The dates are compared as text, which is right only as long as they have one
 * format that begins with the year. A letter without a date counts as '' and goes to the end.
 */
const byDate = ({ createTime: first = '' }: Letter, { createTime: second = '' }: Letter) =>
  second.localeCompare(first)

export const letters: List<Letter> = {
  tabs: {
    key: 'letterType',
    kind: 'radio',
    options: letterTypes(),
    // Loads the letters separately from the list, to replace the plain labels above with counted
    // ones.
    counted: async () => letterTypes(await request({})),
  },
  heading: 'userName',
  tag: tagOf,
  rows: [
    { label: '生成日期', value: 'createTime', kind: 'date' },
    { label: '回复日期', value: 'replyDate', kind: 'date' },
  ],
  // The sheet shows the letter that the list already holds, without another request.
  open: letter =>
    openSheet<Letter>({
      title: letter.userName,
      readonly: true,
      initial: () => letter,
      sections: [
        {
          rows: [
            { label: '函件类型：', value: kindOf },
            { label: '生成日期：', value: 'createTime', kind: 'date' },
            { label: '回复日期：', value: 'replyDate', kind: 'date' },
          ],
        },
        {
          title: '回复内容',
          rows: [
            {
              // The date of the reply serves as the heading of its text.
              label: ({ replyDate }) => formatDate(replyDate, 'YYYY-MM-DD'),
              value: 'replyContent',
              kind: 'block',
            },
            { label: '下一步方案', value: 'followUpPlan', kind: 'block' },
          ],
          notes: letter.replyContent ? undefined : ['暂无回复内容'],
        },
      ],
    }),
  request: async () => ({ rows: (await request({})).sort(byDate) }),
  unpaged: true,
}
