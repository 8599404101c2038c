/*
 * Covers both sides of the bond between a truck owner and his drivers. The owner lists and removes
 * drivers and adds one by phone number; the driver opens the invitation and accepts or refuses it
 * through `answer`, which sends 1 or 2 as `driverAgree`. That number ties the screens together:
 * the list turns it into a label and a tone, and the invitation uses it to choose between the
 * question and the answer already given.
 */
import { getRecord, getRows, path, send } from '@/api/requests'
import { checkPhone } from '@/common/checks'
import { isSame } from '@/common/options'
import type { Id, List, Page, Tone } from '@/documents/shapes'

/** A driver whom an owner has invited. */
interface CarownerDriver {
  id: Id
  driverPhonenumber: string
  driverName: string
  createTime: string
  /** 0 not answered, 1 accepted, 2 refused. */
  driverAgree: number
  carownerName: string
}

const states: Record<number, { label: string; tone: Tone }> = {
  0: { label: '待确认', tone: 'info' },
  1: { label: '已通过', tone: 'good' },
}
/**
 * The table holds only 0 and 1. A refusal, 2, and any value not known here both end as 未通过 in the
 * tone bad.
 */
const stateOf = ({ driverAgree }: CarownerDriver) =>
  states[driverAgree] ?? { label: '未通过', tone: 'bad' as const }

export const drivers: List<CarownerDriver> = {
  title: '我的司机',
  empty: '暂无司机',
  pageSize: 10,
  request: query => getRows('trans/carownerDriver/list', query),
  // Whoever hasn't proved who he is has no name yet.
  heading: ({ driverName, driverPhonenumber }) => driverName || driverPhonenumber,
  aside: 'createTime',
  rows: [
    {
      label: ({ driverPhonenumber }) => driverPhonenumber,
      value: driver => stateOf(driver).label,
      tone: driver => stateOf(driver).tone,
    },
  ],
  swiped: [
    {
      label: '删除',
      danger: true,
      question: '确认删除该司机？',
      run: ({ id }) => send(`DELETE ${path`trans/carownerDriver/${id}`}`),
      done: '删除成功',
    },
  ],
}

export const newDriver: Page<Pick<CarownerDriver, 'driverPhonenumber'>> = {
  title: '添加司机',
  // Goes through the list's own `request`, so the newest records are read in the same way and with
  // the same page size as the first page of 我的司机. The `!` is needed because a list's `request` is
  // optional in its type.
  newestRecords: async () => (await drivers.request!({ pageNum: 1, pageSize: 10 })).rows,
  sections: [
    {
      rows: [
        {
          key: 'driverPhonenumber',
          label: '司机手机号',
          kind: 'phone',
          required: '请输入司机手机号',
          // A pair of the test's result and the message that belongs to it.
          checks: ({ driverPhonenumber }) => [[checkPhone(driverPhonenumber), '请输入正确的手机号']],
        },
      ],
    },
    {
      notes: [
        '1. 司机必须在平台注册过,且司机手机号与平台注册手机号一致。',
        '2. 司机必须通过之后,才能进行接单。',
      ],
    },
  ],
  actions: [
    {
      label: '确认添加',
      question: '确定要添加吗？',
      // `void` drops the server's reply, so the action yields undefined and nothing of the reply
      // gets to whoever called it.
      run: async ({ driverPhonenumber }) =>
        void (await send('POST trans/carownerDriver', { driverPhonenumber })),
      waiting: '保存中...',
      done: '保存成功',
    },
  ],
  leave: '',
}

/**
 * `Number` makes 0 and "0" alike. Null also counts as 0 and so as open, while undefined gives NaN
 * and counts as not open. Both buttons and the question depend on this, so they vanish together
 * after an answer.
 */
const isOpen = ({ driverAgree }: CarownerDriver) => Number(driverAgree) === 0
/**
 * The type admits only the two final answers, so an invitation can't be set back to 0 from here.
 */
const answer = ({ id }: CarownerDriver, driverAgree: 1 | 2) =>
  send('PUT trans/carownerDriver/reviewApplication', { id, driverAgree })

/** The driver's only way to say yes. */
export const invitation: Page<CarownerDriver> = {
  title: '司机审核',
  // The reply need not name it.
  load: async id => ({ ...(await getRecord<CarownerDriver>(path`trans/carownerDriver/${id}`)), id }),
  sections: [
    {
      rows: [
        { value: ({ carownerName }) => `${carownerName},邀请您成为他的司机`, when: isOpen },
        {
          // The `when` of this row lets only 1 and 2 through, so whatever isn't 1 here is a
          // refusal.
          value: ({ carownerName, driverAgree }) =>
            `您${isSame(driverAgree, 1) ? '已同意' : '已拒绝'}${carownerName}的邀请`,
          tone: ({ driverAgree }) => (isSame(driverAgree, 1) ? 'info' : 'bad'),
          // `includes` compares strictly, so without `Number` a "1" from the server would hide the
          // row.
          when: ({ driverAgree }) => [1, 2].includes(Number(driverAgree)),
        },
      ],
    },
  ],
  actions: [
    {
      label: '拒绝',
      danger: true,
      when: isOpen,
      question: ({ carownerName }) => `确认拒绝${carownerName}的邀请？`,
      run: invited => answer(invited, 2),
      done: '操作成功',
    },
    {
      label: '同意',
      when: isOpen,
      question: ({ carownerName }) => `确认同意${carownerName}的邀请？`,
      run: invited => answer(invited, 1),
      done: '操作成功',
    },
  ],
  leave: '',
}
