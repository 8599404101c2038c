/*
 * Defines how an expense claim is read, edited, checked, saved and shown to its applicant. `read`
 * turns the server's reply into the flat claim that the screens work on, and `write` picks the
 * fields that go back, so a new field must be added to both the type and `write` to be saved. In
 * the form, the lines give the total, and the total less the loan gives the amount to pay. That
 * amount stays open to change, which is why a button offers the computed value again and a remark
 * must explain a difference.
 */
import { companies, nameFrom, projects } from '@/api/lookups'
import { filesOfDocument, keysText } from '@/common/files'
import { blankIfZero } from '@/common/json'
import { currency } from '@/common/money'
import { readApprovals, writeApprovals } from '@/common/relatedApprovals'
import { isNone, valuesIn } from '@/components/fields/fields'
import type { Action, DocumentKind, Id, Lines, Shown } from '@/documents/shapes'
import {
  countOf,
  payoutOf,
  plainAmount,
  totalOf,
  type ClaimPayDetail,
  type InvoiceLine,
} from './claimAmounts'

/**
 * The claim as the screens hold it. Project ids are one text joined by commas, and `type` is text
 * even where the server sends a number. Names such as `companyName` and `programNames` are for
 * display and are not sent back.
 */
export interface ExpenseClaim {
  id?: Id
  title: string
  companyId: Id
  companyName?: string
  type: string
  approvalNos: string
  programIds: string
  programNames?: string
  details: InvoiceLine[]
  fileKeys: string
  totalInvoiceAmount: Id
  /** Money that was spent without an invoice. No field shows it, but a save must send it back unchanged. */
  notInvoiceMoney?: Id
  /** A loan that the claim repays. */
  repayLoanAmount: Id
  requestedAmount: Id
  receivingUnitType: string
  /** The id of a person who was chosen in another system. A name that was typed here has no id. */
  receivingUnitId?: Id
  receivingUnitName?: string
  receiveName: string
  bankName: string
  bankNo: string
  remark: string
  status: string
  reimbursementNo?: string
  nickName?: string
  submitAuditUser?: string
  deptName?: string
  createTime?: string
  actualPaidAmount?: number
  payDetails?: ClaimPayDetail[]
}
/**
 * The reply before `read` has evened it out: project ids may be a list, projects and linked
 * approvals may come as objects, and a line may carry its number of invoices as `count` instead of
 * `amount`.
 */
interface Reply extends Omit<ExpenseClaim, 'programIds' | 'details'> {
  programIds?: string | Id[]
  programs?: { name?: string; programName?: string }[]
  approvals?: { id: Id; businessId?: Id }[]
  details?: (InvoiceLine & { count?: Id })[]
}

/**
 * The receiver's type is compared with the exact text. For an empty or other value both this and
 * `toPerson` are false, and then neither the person's nor the company's rows show.
 */
export const toUnit = ({ receivingUnitType }: ExpenseClaim) => receivingUnitType === '单位'
export const toPerson = ({ receivingUnitType }: ExpenseClaim) => receivingUnitType === '个人'

/** The person or company to pay: the name that was typed, or else the one that the server has. */
export const payeeOf = ({ receivingUnitName, receiveName }: ExpenseClaim) => receiveName || receivingUnitName

/** The names of the claim's projects, from the server's reply or else from the list of projects. */
export function projectsOf({ programNames, programIds }: ExpenseClaim): string {
  const names = valuesIn(programIds).map(id => nameFrom(projects, id))
  // Ids without a known name are left out. If no name is found for any id, a dash shows that
  // projects exist; without ids the result is empty, which hides the row in the detail that uses
  // this function as its condition.
  return programNames || names.filter(Boolean).join('、') || (names.length ? '-' : '')
}

/**
 * Missing `programs` and `details` become empty lists, so the mapping below needs no checks. The
 * rest of the reply is carried over and then partly replaced.
 */
function read({ programs = [], approvals, details = [], ...reply }: Reply): ExpenseClaim {
  const programIds = valuesIn(reply.programIds)
  // A linked approval is known by its `businessId` where it has one, and by its own `id`
  // otherwise.
  const linked = approvals?.map(approval => ({ ...approval, id: approval.businessId ?? approval.id }))
  // The order matters: the spread comes first, so the evened-out fields below win over the raw
  // ones. A missing type becomes '0'. Linked approvals replace `approvalNos` only if there are
  // some; an empty or missing list keeps the text from the reply. In a line, `count` is used only
  // when `amount` is missing or null, and is then dropped.
  return {
    ...reply,
    type: String(reply.type ?? '0'),
    programIds: programIds.join(','),
    programNames: programs.flatMap(({ name, programName }) => name || programName || []).join('、'),
    approvalNos: linked?.length ? writeApprovals(readApprovals(linked)) : reply.approvalNos,
    details: details.map(({ count, ...line }) => ({ ...line, amount: blankIfZero(line.amount ?? count) })),
    fileKeys: keysText(filesOfDocument({ ...reply })),
  }
}

/**
 * Fields are listed one by one, so what isn't named here never reaches the server. Amounts go out
 * as plain text, 1,234.5 as 1234.50, and an empty number of invoices as 0. The receiver's id is
 * sent only for a person and the bank details only for a company, so values left from the other
 * type don't go along. The status is 0 for a draft and 1 otherwise, and the id is added only once
 * the claim has one.
 */
const write = (claim: ExpenseClaim, { draft }: { draft: boolean }) => ({
  title: claim.title,
  companyId: claim.companyId,
  type: claim.type,
  approvalNos: claim.approvalNos,
  programIds: claim.programIds,
  details: claim.details.map(line => ({
    expenseCategory: line.expenseCategory,
    invoiceAmount: plainAmount(line.invoiceAmount),
    amount: Number(line.amount) || 0,
    remark: line.remark,
    // No field shows it: the union files its claims elsewhere, but they can be edited here.
    ...(line.condolenceTargetName && { condolenceTargetName: line.condolenceTargetName }),
  })),
  fileKeys: claim.fileKeys,
  totalInvoiceAmount: plainAmount(claim.totalInvoiceAmount),
  notInvoiceMoney: plainAmount(claim.notInvoiceMoney),
  repayLoanAmount: plainAmount(claim.repayLoanAmount),
  requestedAmount: plainAmount(claim.requestedAmount),
  receivingUnitType: claim.receivingUnitType,
  receivingUnitId: toPerson(claim) ? (claim.receivingUnitId ?? '') : '',
  receiveName: claim.receiveName,
  bankName: toUnit(claim) ? claim.bankName : '',
  bankNo: toUnit(claim) ? claim.bankNo : '',
  remark: claim.remark,
  status: draft ? '0' : '1',
  ...(claim.id && { id: claim.id }),
})

/**
 * Clears the receiver that came from another system. `payeeOf` falls back on this name and `write`
 * sends this id, so both must go when the receiver changes.
 */
const noPayee = { receivingUnitId: '', receivingUnitName: '' }
/**
 * A button that works out the amount to pay. The form does so only after an entry in the total or in the loan. When new
 * lines have changed the total, the old amount stays, and this button shows.
 */
const payout: Action<ExpenseClaim> = {
  // The label mentions the loan only if there is one other than 0.
  label: claim => `按合计${Number(claim.repayLoanAmount) ? '减借款' : ''}填写 ${currency(payoutOf(claim))}元`,
  // The button is hidden when the payout is 0 or already stands in the field. With a total of 300,
  // a loan of 50 and 300 asked, the payout of 250 differs, so it shows. An empty amount asked
  // counts as 0.
  when: claim => payoutOf(claim) && payoutOf(claim) !== Number(claim.requestedAmount || 0),
  run: claim => ({ requestedAmount: payoutOf(claim) }),
}

/**
 * The caller decides where the total comes from: the form adds up the lines, while the detail
 * passes the stored total. The number of invoices is counted from the lines in both.
 */
const sums = (total: (claim: ExpenseClaim) => Id): Shown<ExpenseClaim>[] => [
  { label: '金额合计：', value: total, kind: 'money', unit: '元', none: '0.00元' },
  { label: '总张数：', value: ({ details }) => countOf(details), unit: '张' },
]

/**
 * The lines as they are edited in the form. They write to `details`, from which the form's total
 * is worked out.
 */
const invoices: Lines<ExpenseClaim> = {
  key: 'details',
  kind: 'lines',
  label: number => `第${number}项`,
  counted: '条',
  required: '请至少添加一条发票信息',
  // The mark \u2060 keeps the number of invoices on the line of its name.
  heading: ({ expenseCategory, amount }) =>
    `${expenseCategory || '未填写类别'} 张数：\u2060${Number(amount) || 0}张`,
  // An empty, missing or zero amount gives no tag, so a new line has none until its amount is
  // entered.
  tag: ({ invoiceAmount }) =>
    Number(invoiceAmount) ? { label: `¥${currency(invoiceAmount)}`, tone: 'plain' } : undefined,
  remove: { question: '确定要删除这条发票信息吗？' },
  sums: sums(({ details }) => totalOf(details)),
  rows: [
    {
      key: 'expenseCategory',
      label: '费用类别',
      kind: 'text',
      placeholder: '请输入费用类别',
      required: '请输入发票的费用类别',
    },
    {
      key: 'invoiceAmount',
      label: '发票金额',
      kind: 'money',
      placeholder: '请输入金额',
      required: '请输入发票的金额',
      unit: '元',
      // Text that isn't a number becomes NaN, which is not above 0, so it fails with the same
      // message as 0 or a negative amount.
      checks: ({ invoiceAmount }) => [[Number(invoiceAmount) > 0, '发票金额格式不正确']],
    },
    { key: 'amount', label: '发票张数', kind: 'number', decimals: 0, unit: '张', placeholder: '请输入张数' },
    { key: 'remark', label: '事项说明', kind: 'area' },
  ],
}
/** The lines as applicants read them. */
const claimedLines: Lines<ExpenseClaim> = {
  key: 'details',
  kind: 'lines',
  label: number => `第${number}项`,
  none: '-',
  rows: [
    { label: '费用类别', value: 'expenseCategory' },
    { label: '发票金额', value: 'invoiceAmount', kind: 'money', unit: '元', none: '0.00元' },
    { label: '发票张数', value: ({ amount }) => Number(amount) || 0, unit: '张' },
    { label: '事项说明', value: 'remark' },
  ],
}

/**
 * Finance's kind of document spreads this object and replaces parts of it. A change to the form,
 * the actions or `write` therefore reaches finance too, while its states, list and detail are its
 * own.
 */
export const expenseClaim: DocumentKind<ExpenseClaim> = {
  name: '日常报销',
  flowType: 'reimbursement',
  screens: { list: '/pages/mycost/index', form: '/pages/mycost/add', detail: '/pages/mycost/info' },
  requests: {
    list: 'GET datamanager/reimbursement/list?code=0',
    detail: 'GET datamanager/reimbursement/{id}',
    submit: 'POST datamanager/reimbursement',
    update: 'POST datamanager/reimbursement/temporaryStorage/commit',
    draft: 'POST datamanager/reimbursement/temporaryStorage',
    remove: 'DELETE datamanager/reimbursement/{id}',
  },
  actions: {
    submit: { label: '提交审核' },
    draft: { needs: ['title'], missing: '请至少输入报销事由', waiting: '保存中...' },
    edit: { label: '修改' },
    withdraw: { question: '确定要撤回该报销申请吗？' },
    remove: { question: '确定要删除该报销申请吗？' },
  },
  autosaves: true,
  detailActions: { remove: { question: '确定要删除这条记录吗？' } },
  states: {
    5: { is: 'approved', label: '待付款', tone: 'wait' },
    6: { is: 'approved', label: '部分付款', tone: 'info' },
    7: { is: 'approved', label: '已完成' },
  },
  read,
  write,

  list: {
    title: '我的报销',
    heading: 'title',
    draftsInDetail: true,
    buttonsOnCards: true,
    pageSize: 20,
    endAfter: 20,
    filters: [{ key: 'title', label: '搜索', kind: 'text', placeholder: '请输入报销标题' }],
    rows: [
      { label: '报销金额', value: 'totalInvoiceAmount', kind: 'money', unit: '元', none: '0.00元' },
      { label: '申请时间', value: 'createTime', kind: 'time', none: '-' },
      { label: '报销主体', value: 'companyName', none: '-' },
    ],
  },

  form: {
    title: '发起报销',
    // A new claim is of type 0 and pays a person, so the field for a person's name shows from the
    // start.
    initial: () => ({ type: '0', receivingUnitType: '个人' }),
    // Fills in the receiver's type only where it is empty. Without one, none of the payee fields
    // below would meet its condition.
    presets: ({ receivingUnitType }) => ({ receivingUnitType: receivingUnitType || '个人' }),
    sections: [
      {
        title: '基本信息',
        rows: [
          { key: 'title', label: '报销事由', kind: 'text', required: true },
          {
            key: 'companyId',
            label: '报销主体',
            kind: 'choice',
            required: true,
            options: companies,
            listTitle: '请选择报销主体',
            nameKey: 'companyName',
          },
          { key: 'approvalNos', label: '关联审批单', kind: 'approvals' },
          {
            key: 'programIds',
            label: '关联项目',
            kind: 'choices',
            options: projects,
            listTitle: '选择关联项目',
            searchWords: { hint: '搜索项目', emptyText: '暂无匹配的项目' },
            severalAs: 'number',
          },
        ],
      },
      { title: '发票明细', rows: [invoices] },
      { title: '其他附件', rows: [{ key: 'fileKeys', kind: 'files', buttonText: '上传附件' }] },
      {
        title: '金额信息',
        rows: [
          {
            key: 'totalInvoiceAmount',
            label: '报销金额合计',
            kind: 'money',
            placeholder: '请输入金额',
            required: true,
            unit: '元',
            // A sum of 0 becomes an empty text, so a claim without amounts in its lines gets no
            // total of 0.
            follows: ({ details }) => totalOf(details) || '',
            // An entry in the total replaces the amount asked: 300 with a loan of 50.1 fills in
            // 249.9. A value typed there before is overwritten.
            fills: (_, claim) => ({ requestedAmount: payoutOf(claim) }),
            checks: claim => [[Number(claim.totalInvoiceAmount) > 0, '请输入有效的报销金额']],
          },
          {
            key: 'repayLoanAmount',
            label: '退还借款金额',
            kind: 'money',
            placeholder: '请输入金额',
            unit: '元',
            // The loan lowers the payout, so an entry here works it out again just as one in the
            // total does.
            fills: (_, claim) => ({ requestedAmount: payoutOf(claim) }),
          },
          {
            key: 'requestedAmount',
            label: '申请支付金额',
            kind: 'money',
            placeholder: '请输入金额',
            required: true,
            unit: '元',
            // The amount must be above 0. A total of 300 with a loan of 500 fills in 0, which
            // doesn't pass.
            checks: claim => [[Number(claim.requestedAmount) > 0, '请输入有效的申请支付金额']],
          },
          payout,
          {
            key: 'receivingUnitType',
            label: '收款单位类型',
            kind: 'radio',
            required: true,
            options: ['个人', '单位'],
            // The person's and the company's name share the key `receiveName`. Without this reset,
            // a person's name would turn up as the company's after a switch, along with the old id
            // and bank details.
            fills: () => ({ ...noPayee, receiveName: '', bankName: '', bankNo: '' }),
          },
          {
            key: 'receiveName',
            label: '收款人',
            kind: 'text',
            required: true,
            when: toPerson,
            // A typed name replaces the person chosen elsewhere. If the old id stayed, `write`
            // would send it together with the new name.
            fills: () => noPayee,
          },
          { key: 'receiveName', label: '单位名称', kind: 'text', required: true, when: toUnit },
          { key: 'bankName', label: '开户行', kind: 'text', required: true, when: toUnit },
          { key: 'bankNo', label: '开户银行账号', kind: 'text', required: true, when: toUnit },
        ],
      },
      {
        title: '报销备注',
        rows: [
          {
            key: 'remark',
            kind: 'area',
            max: 500,
            placeholder: '请输入报销备注',
            // Gives the message, or false when no remark is needed. While no amount is asked,
            // there is nothing to explain. Both amounts are compared in their plain form, so 300
            // and '300.00' are equal, whereas 300 and 250 require a remark. An empty total counts
            // as 0.
            required: ({ totalInvoiceAmount, requestedAmount }) =>
              !isNone(requestedAmount) &&
              plainAmount(totalInvoiceAmount || 0) !== plainAmount(requestedAmount) &&
              '报销金额与申请支付金额不一致时，报销备注必填',
          },
        ],
      },
    ],
  },

  progressTab: '审批流程',
  draftsHaveProgress: true,
  detail: [
    {
      tab: '报销信息',
      title: '基本信息',
      none: '-',
      rows: [
        { label: '报销单号', value: 'reimbursementNo' },
        { label: '创建时间', value: 'createTime', kind: 'time' },
        { label: '报销事由', value: 'title' },
        { label: '提交人', value: 'nickName' },
        { label: '报销主体', value: 'companyName' },
        { label: '关联项目', value: projectsOf, when: projectsOf },
      ],
    },
    {
      title: '报销明细',
      // Without lines the section goes, and its sums with it. The stored total still shows in the
      // next section.
      when: ({ details }) => details.length,
      // The stored total shows, even if the lines have another sum.
      rows: [claimedLines, ...sums(({ totalInvoiceAmount }) => totalInvoiceAmount)],
    },
    {
      title: '收款信息',
      none: '-',
      rows: [
        { label: '报销金额合计', value: 'totalInvoiceAmount', kind: 'money', unit: '¥ ', none: '¥ 0.00' },
        { label: '退还借款金额', value: 'repayLoanAmount', kind: 'money', unit: '¥ ', none: '¥ 0.00' },
        {
          label: '申请支付金额',
          value: 'requestedAmount',
          kind: 'money',
          unit: '¥ ',
          none: '¥ 0.00',
          tone: () => 'info',
        },
        { label: '收款单位类型', value: 'receivingUnitType' },
        { label: '收款人', value: payeeOf, when: toPerson },
        { label: '单位名称', value: payeeOf, when: toUnit },
        { label: '开户行', value: 'bankName', when: toUnit },
        { label: '开户银行账号', value: 'bankNo', when: toUnit },
        {
          label: '实际支付',
          value: 'actualPaidAmount',
          kind: 'money',
          unit: '¥ ',
          tone: () => 'info',
          // A missing amount or one of 0 hides the row, so no payment of 0.00 appears before
          // anything has been paid.
          when: ({ actualPaidAmount }) => Number(actualPaidAmount),
        },
      ],
    },
    { title: '其他附件', rows: [{ value: 'fileKeys', kind: 'files' }] },
    {
      title: '关联审批单',
      rows: [{ value: 'approvalNos', kind: 'approvals' }],
    },
    { title: '备注信息', rows: [{ value: 'remark', kind: 'block' }] },
  ],
}
