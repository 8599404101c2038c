/*
 * Defines two lists of invoices, one for accounting with everybody's and one with the user's own.
 * Both spread `cards` for their look and first filter, and load through `numbered`, which adds the
 * running number that serves as a card's heading. They differ in request, filters and pages, and
 * only the user's own list offers deletion.
 */
import { optionsFrom } from '@/api/lookups'
import { getRows, newestFirst, path, send } from '@/api/requests'
import { isSame } from '@/common/options'
import type { ChoiceField, Filters, Id, List } from '@/documents/shapes'
import { open } from '@/host'

/** An uploaded invoice, which can be used in an expense claim. */
interface InvoiceRecord {
  id: Id
  /** Missing until the server has read the invoice's file. */
  amount?: number
  issueDate?: string
  remark: string
  /** The number of the claim that uses the invoice. */
  reimbursementNo?: string
  verificationStatus?: number
  /** Its running number in the list. */
  place: number
}

/** Loads a page of invoices with their running numbers. */
async function numbered(path: string, query: Filters) {
  const { rows, total } = await getRows<InvoiceRecord>(path, query)
  // Counts the rows on earlier pages, with pages starting at 1. On page 3 with 10 rows a page this
  // is 20, so the first card gets number 21.
  const before = (query.pageNum - 1) * query.pageSize
  return { rows: rows.map((row, index) => ({ ...row, place: before + index + 1 })), total }
}

export const buyers = () => optionsFrom('system/dept/getCompanyNameList', 'id', ['name', 'companyName'])

const claimFilter: ChoiceField<Filters> = {
  key: 'reimbursementStatus',
  label: '报销状态',
  kind: 'radio',
  options: [
    { value: '0', label: '未报销' },
    { value: '1', label: '已报销' },
  ],
}

const cards: List<InvoiceRecord> = {
  heading: 'place',
  // The tag depends on whether a claim's number is present, not on the status chosen in the
  // filter.
  tag: ({ reimbursementNo }) =>
    reimbursementNo ? { label: '已报销', tone: 'good' } : { label: '未报销', tone: 'plain' },
  rows: [
    { label: '发票金额', value: 'amount', kind: 'money', unit: '¥', none: '识别中' },
    { label: '事项说明', value: 'remark', none: '-' },
    { value: 'issueDate' },
  ],
  // Both lists start with invoices that aren't claimed yet; the filter brings up the others.
  initial: () => ({ reimbursementStatus: '0' }),
}

/** The invoices of all employees, for accounting. */
export const allInvoices: List<InvoiceRecord> = {
  ...cards,
  title: '发票管理',
  // The query is spread last, so an order given there wins over `newestFirst`.
  request: query => numbered('datamanager/invoice/list', { ...newestFirst, ...query }),
  pageSize: 10,
  endAfter: 10,
  filters: [
    {
      key: 'buyerId',
      label: '购买方名称',
      kind: 'choice',
      placeholder: '请选择购买方',
      options: async () => [{ value: '', label: '全部' }, ...(await buyers())],
    },
    { ...claimFilter, label: '状态' },
  ],
  add: '/pages/myreportpayment/addinvoice',
  open: ({ id }) => open('/pages/myreportpayment/info', { invoiceId: id }),
}

export const ownInvoices: List<InvoiceRecord> = {
  ...cards,
  title: '我的发票',
  pageSize: 8,
  endAfter: 8,
  // No order is added here, unlike in the list for accounting.
  request: query => numbered('datamanager/invoice/myInvoices', query),
  filters: [
    { key: 'remark', label: '事项说明', kind: 'text' },
    claimFilter,
    { key: 'issueDate', label: '开票时间', kind: 'date' },
  ],
  add: '/pages/reportpayment/add',
  open: ({ id }) => open('/pages/reportpayment/info', { invoiceId: id }),
  swiped: [
    {
      label: '删除',
      danger: true,
      // Both conditions must hold: verification status 0 and no claim that uses the invoice. An
      // invoice in a claim therefore can't be deleted from here.
      when: ({ verificationStatus, reimbursementNo }) => isSame(verificationStatus, 0) && !reimbursementNo,
      question: '确定要删除该发票吗？',
      // Only the address goes through `path`; the method is put before it.
      run: ({ id }) => send(`DELETE ${path`datamanager/invoice/${id}`}`),
      done: '删除成功',
    },
  ],
}
