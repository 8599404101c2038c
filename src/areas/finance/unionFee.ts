/*
 * Shows a member his union fee: what is due, whether it is paid, and the account to transfer it
 * to, with rows that copy each part. `load` fetches the fee by its id, or takes the task's
 * variables when there is no id. `isPaid` is the single test behind the status row, the reminder
 * about the transfer and the `isDone` of the decision, so these three can't disagree. The first
 * row opens a sheet with the rates and the ways to pay.
 */
import { get, path } from '@/api/requests'
import { copy } from '@/common/copy'
import { isSame } from '@/common/options'
import type { ApprovalView, Id, Shown } from '@/documents/shapes'
import { openSheet } from '@/documents/sheet'

/** The fee that a member pays to the trade union. */
interface UnionFee {
  payStatus: Id
  employeeName: string
  joinDate: string
  shouldPayMonth: Id
  periodCount: Id
  paidAmount: Id
  collectName: string
  collectBank: string
  collectAccount: string
  /** The ways to pay, as HTML. */
  feeContent?: string
  periodStart?: string
  periodEnd?: string
  deadline?: string
}

const isPaid = ({ payStatus }: UnionFee) => isSame(payStatus, 1)
/**
 * Cuts a day down to its month: "2024-03-15" gives "2024-03". A missing day gives "-", and text
 * that doesn't start with a year and month is returned whole.
 */
const month = (day?: string) => (day ? (/^\d{4}-\d\d/.exec(day)?.[0] ?? day) : '-')

/** What members pay, by their posts. */
const rates = [
  {
    posts: '总经理、副总经理、财务总监、副总工程师、研发总监、市场营销总监、总经理助理、数字化总监',
    rate: '30元/月',
  },
  { posts: '部门部长、副部长、部长助理', rate: '20元/月' },
  { posts: '员工', rate: '10元/月' },
]

/**
 * Opens a sheet that only informs. Its one action does nothing itself; `closesSheet` is what ends
 * it.
 */
const openRules = (fee: UnionFee) =>
  openSheet<UnionFee & { rates: typeof rates }>({
    title: '收缴标准及方式说明',
    readonly: true,
    // The rates are a constant and not part of the fee. They are merged into a copy of it because
    // a `lines` row finds its entries by a key of the document.
    initial: () => ({ ...fee, rates }),
    sections: [
      {
        title: '收缴标准',
        rows: [
          {
            key: 'rates',
            kind: 'lines',
            fixed: true,
            rows: [{ label: ({ posts }) => posts, value: 'rate' }],
          },
        ],
      },
      {
        title: '收缴方式',
        rows: [
          { value: 'feeContent', kind: 'html' },
          {
            label: '补收期间：',
            // From "2024-01-01" to "2024-06-30" reads 2024-01～2024-06, and a missing end shows as
            // "-".
            value: ({ periodStart, periodEnd }) => `${month(periodStart)}～${month(periodEnd)}`,
          },
          { label: '截止时间：', value: 'deadline', none: '-' },
        ],
      },
    ],
    actions: [{ label: '我知道了', run: () => undefined, closesSheet: true }],
  })

/**
 * The key is limited to the three text fields of the account, so `copy` gets the field's value
 * itself and not the "-" that is shown when it is missing.
 */
const copyRow = (label: string, key: 'collectName' | 'collectBank' | 'collectAccount'): Shown<UnionFee> => ({
  label,
  value: key,
  kind: 'copy',
  copyWord: '复制',
  none: '-',
  open: fee => copy(fee[key]),
})

export const unionFee: ApprovalView<UnionFee> = {
  // Without a start there is no period to name, so the heading stays empty rather than reading
  // "-～-会费".
  heading: ({ periodStart, periodEnd }) => periodStart && `${month(periodStart)}～${month(periodEnd)}会费`,
  // The variables are used as they stand; the cast doesn't check that they have the fields of a
  // fee.
  load: async ({ variables }, id) =>
    id ? get(path`datamanager/unionFeePaymentDetail/${id}`) : (variables as unknown as UnionFee),
  sections: [
    {
      none: '-',
      rows: [
        { label: '工会会费说明', value: () => '›', open: openRules },
        {
          label: '缴纳状态',
          value: fee => (isPaid(fee) ? '已缴纳' : '未缴纳'),
          tone: fee => (isPaid(fee) ? 'good' : 'wait'),
        },
        { label: '姓名', value: 'employeeName' },
        { label: '入会日期', value: 'joinDate' },
        { label: '应收会费(元/月)', value: fee => fee.shouldPayMonth || undefined },
        { label: '收缴期', value: fee => fee.periodCount || undefined },
        { label: '收缴金额', value: 'paidAmount', kind: 'money', tone: () => 'info' },
      ],
    },
    {
      rows: [
        copyRow('收款单位', 'collectName'),
        copyRow('收款银行', 'collectBank'),
        copyRow('收款账号', 'collectAccount'),
      ],
    },
    {
      // Once the fee is paid, the advice on how to transfer it has no use.
      when: fee => !isPaid(fee),
      rows: [{ value: () => '注意：转账时请注明姓名', tone: () => 'wait' }],
    },
  ],
  decision: fee => ({ isDone: isPaid(fee) }),
}
