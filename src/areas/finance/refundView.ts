/*
 * Shows an application to refund customers to its approvers. `load` ignores the task's record and
 * fetches the application by its id, then joins the head and the detail lines into one document.
 * The rows read that document directly, except that the settlement mode and the two payment
 * channels are codes, which `label` turns into words by the tables here.
 */
import { get, path } from '@/api/requests'
import { label, type Codes } from '@/common/codes'
import type { ApprovalView, Id } from '@/documents/shapes'

interface RefundLine {
  customerName?: string
  contractNo: string
  paymentContent: string
  accountInfo: string
}
/** An application to pay money back to customers. */
interface Refund {
  applyReason: string
  createBy: string
  settlementMode: Id
  receiveAmount: Id
  receiveChannel: Id
  refundAmount: Id
  refundChannel: Id
  remark?: string
  fileKeys?: string
  lines: RefundLine[]
}
type Reply = Partial<Refund> & { vroRefundApply?: Partial<Refund>; vroRefundApplyDetailList?: RefundLine[] }

const modes: Codes = { 0: '先退款再收款', 1: '已收款现退款' }
/**
 * One table for both directions: code 1 reads 银承 whether the money came in or goes out.
 */
const channels: Codes = { 0: '电汇', 1: '银承', 2: '商承' }

export const refundView: ApprovalView<Refund> = {
  heading: 'applyReason',
  async load(_, id) {
    const reply = await get<Reply>(path`datamanager/refundApply/${id}`)
    // The head may be nested in `vroRefundApply` or be the reply itself. The lines always come
    // from their own list, and a missing one becomes empty, so `lines` is an array in either case.
    // The cast hides that head fields may be absent; the rows then fall back on "-".
    return { ...(reply.vroRefundApply ?? reply), lines: reply.vroRefundApplyDetailList ?? [] } as Refund
  },
  sections: [
    {
      none: '-',
      rows: [
        { label: '申请事由', value: 'applyReason' },
        { label: '申请人', value: 'createBy' },
        { label: '结算方式', value: doc => label(modes, doc.settlementMode) },
        { label: '收款金额（元）', value: 'receiveAmount', kind: 'money' },
        { label: '收款方式', value: doc => label(channels, doc.receiveChannel) },
        { label: '退款金额（元）', value: 'refundAmount', kind: 'money', tone: () => 'info' },
        { label: '退款方式', value: doc => label(channels, doc.refundChannel) },
      ],
    },
    {
      title: '明细信息',
      none: '-',
      rows: [
        {
          key: 'lines',
          kind: 'lines',
          heading: ({ customerName }) => customerName || '明细',
          // Numbers the line's tag: for number 2 it reads 第2项.
          tag: (_, number) => ({ label: `第${number}项`, tone: 'plain' }),
          rows: [
            { label: '合同号', value: 'contractNo' },
            { label: '款项内容', value: 'paymentContent' },
            { label: '账户、开户行', value: 'accountInfo' },
          ],
        },
      ],
    },
    { title: '备注', rows: [{ value: 'remark', kind: 'block' }] },
    { title: '其他附件', rows: [{ value: 'fileKeys', kind: 'files' }] },
  ],
}
