/*
 * Lays out an expense claim for its approvers and stops the receipt step while a company is not
 * paid in full. One set of sections serves ordinary and union claims: conditions on the claim's
 * `type` choose the rows, and three line lists read the same `details` with different labels.
 * Loading is left to the view that `approvalView` makes from `expenseClaim`. The decision works on
 * the loaded claim first and asks the server again only if that claim isn't paid.
 */
import { nameFrom, optionsFrom } from '@/api/lookups'
import { get, path } from '@/api/requests'
import { isSame } from '@/common/options'
import { approvalView } from '@/documents/approval/approvalView'
import type { ApprovalView, Lines, Row } from '@/documents/shapes'
import { isPaid, type ClaimPayDetail, type InvoiceLine } from './claimAmounts'
import { expenseClaim, payeeOf, projectsOf, toPerson, toUnit, type ExpenseClaim } from './expenseClaim'

// An expense claim as approvers see it. Claims of the union are the same document with other labels.

const types: Record<string, string> = {
  0: '日常费用报销',
  1: '出差费用报销',
  2: '商务宴请费用报销',
  3: '慰问金报销',
  4: '工会日常报销',
}
const titles: Record<string, string> = { 0: '日常费用报销', 3: '工会慰问金报销', 4: '工会日常报销' }

/**
 * The comparison is with text, so a numeric 3 would not match. The `read` of `expenseClaim` turns
 * the type into text.
 */
const isCondolence = ({ type }: ExpenseClaim) => type === '3'
const isUnion = ({ type }: ExpenseClaim) => type === '3' || type === '4'
/**
 * Any type other than 3 and 4 counts as an ordinary claim, unknown ones included.
 */
const isOwn = (claim: ExpenseClaim) => !isUnion(claim)

/**
 * Builds one list over `details`. The caller gives the condition and the first rows, and the
 * remark comes last in every list.
 */
const linesWith = (
  when: (claim: ExpenseClaim) => boolean,
  ...rows: Row<InvoiceLine>[]
): Lines<ExpenseClaim> => ({
  key: 'details',
  kind: 'lines',
  when,
  heading: ({ expenseCategory }) => expenseCategory || '费用明细',
  tag: (_, number) => ({ label: `第${number}项`, tone: 'plain' }),
  rows: [...rows, { label: '事项说明', value: 'remark' }],
})
const amount = (label: string): Row<InvoiceLine> => ({
  label,
  value: 'invoiceAmount',
  kind: 'money',
  unit: '元',
  none: '0.00元',
})
/**
 * An empty, missing or unreadable number of invoices shows as 0.
 */
const count = ({ amount }: InvoiceLine) => Number(amount) || 0
const invoices = linesWith(isOwn, amount('发票金额'), { label: '发票张数', value: count, unit: '张' })
const condolences = linesWith(
  isCondolence,
  { label: '慰问对象', value: 'condolenceTargetName', none: '-' },
  amount('金额'),
)
/**
 * The condition excludes only type 3. It is the section around this list that keeps ordinary
 * claims out, which leaves type 4.
 */
const unionExpenses = linesWith(claim => !isCondolence(claim), amount('金额'), {
  label: '单据张数',
  value: count,
})

/**
 * One page of up to 10000 people is requested, because a name is looked up by id in the whole
 * list. `payee` passes this function on uncalled, and does so only when the claim itself has no
 * name.
 */
const people = () =>
  optionsFrom('datamanager/reimbursement/employee', 'userId', 'nickName', { pageNum: 1, pageSize: 10000 })
/** The name of the person or company to pay. Some claims have only the id. */
const payee = (claim: ExpenseClaim) => payeeOf(claim) || nameFrom(people, claim.receivingUnitId)

export const claimView: ApprovalView<ExpenseClaim> = {
  // Types 1 and 2 have names in `types` but no title here, so they get the general 费用报销.
  title: ({ type }) => titles[type] ?? '费用报销',
  heading: 'title',
  fromTask: ['submitAuditUser', 'deptName'],

  load: approvalView(expenseClaim).load,

  sections: [
    {
      none: '-',
      rows: [
        { label: '申请人', value: 'submitAuditUser' },
        { label: '所在部门', value: 'deptName', when: isOwn },
        { label: '报销单号', value: 'reimbursementNo' },
        { label: '报销事由', value: 'title', when: isOwn },
        { label: '报销类型', value: ({ type }) => types[type] ?? type, when: isOwn },
        { label: '报销主体', value: 'companyName' },
      ],
    },
    {
      none: '0.00元',
      rows: [
        { label: '报销金额合计', value: 'totalInvoiceAmount', kind: 'money', unit: '元', when: isOwn },
        { label: '退还借款金额', value: 'repayLoanAmount', kind: 'money', unit: '元', when: isOwn },
        { label: '申请支付金额', value: 'requestedAmount', kind: 'money', unit: '元', tone: () => 'info' },
      ],
    },
    {
      rows: [
        { label: '收款单位类型', value: 'receivingUnitType', none: '-' },
        { label: '收款人', value: payee, none: '-', when: toPerson },
        { label: '单位名称', value: payee, none: '-', when: toUnit },
        { label: '开户行', value: 'bankName', none: '-', when: toUnit },
        { label: '开户银行账号', value: 'bankNo', none: '-', when: toUnit },
        { label: '报销备注', value: 'remark', kind: 'block' },
        { label: '上传附件', value: 'fileKeys', kind: 'files' },
        { label: '关联审批单', value: 'approvalNos', kind: 'approvals', when: isOwn },
        { label: '关联项目', value: projectsOf, when: isOwn },
      ],
    },
    { when: isOwn, rows: [invoices] },
    {
      // Without lines the whole section is left out, including the group's name and the date.
      when: claim => isUnion(claim) && claim.details?.length,
      rows: [
        { label: '工会小组', value: () => '公司总部联合工会小组' },
        { label: '日期', value: 'createTime', kind: 'date', none: '-' },
        condolences,
        unionExpenses,
      ],
    },
    {
      title: '付款明细',
      rows: [
        {
          key: 'payDetails',
          kind: 'lines',
          label: number => `第${number}笔付款`,
          rows: [
            { label: '付款金额', value: 'payMoney', kind: 'money', unit: '元' },
            { label: '交易流水号', value: 'paySerialNumber' },
            { label: '付款方式', value: ({ payWay }) => (isSame(payWay, 1) ? '电汇' : '汇票') },
            { label: '付款凭证', value: 'payFileKey', kind: 'pictures' },
          ],
        },
      ],
    },
  ],

  // Only the step named 上传回单 is checked; other steps pass straight on. If the loaded claim is
  // already paid, no request is made. With 1000.00 asked and 600 paid, the payments are loaded
  // again, and another 400 among them lets the step pass.
  decision: (claim, { name }) => ({
    async beforePass() {
      if (name !== '上传回单' || isPaid(claim)) return
      // Payments are made in another system, perhaps while this card is open, so the newest ones are loaded.
      const { payDetails } = await get<{ payDetails?: ClaimPayDetail[] }>(
        path`datamanager/reimbursement/${claim.id!}`,
      )
      // The new payments replace the old list, while the type, the receiver and the amount asked
      // stay as they were loaded. A missing or null list counts as 0 paid.
      if (!isPaid({ ...claim, payDetails })) return { stop: '付款金额不能小于申请支付金额' }
    },
  }),
}
