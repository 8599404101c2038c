/*
 * The list functions return descriptions of lists: the search field, the rows of a card and a
 * `request` that loads a page. They keep no state. The id, or the loader of a name, stays in the
 * closure of `request`, which writes it after the spread query, so a field of the same name in the
 * query can't replace it. Row values are field names or functions of the record, and weights pass
 * through `tons`. The last function describes a card without a request of its own, so its records
 * must be loaded elsewhere.
 */
import { getRows } from '@/api/requests'
import { currency, sum } from '@/common/money'
import type { FileReference } from '@/common/files'
import { isSame } from '@/common/options'
import type { Card, Id, List, Tag } from '@/documents/shapes'

// The lists under the tabs of a customer: contracts, deliveries, invoices and receipts.

const tons = (value: unknown) => `${currency(value as Id)}吨`

/**
 * Which figures count depends on `salesType`: the rows show `amount` and `orderQuantity` for type
 * 0, `price` for type 1, and `contractMoney` for types 0 and 2.
 */
interface Contract {
  contractNo: string
  salesType: Id
  amount?: number
  orderQuantity?: number
  contractMoney?: number
  price?: number
  arriveDate?: string
  createTime: string
  fileList?: FileReference[]
}
/**
 * Object keys are strings, so a lookup works for 1 as well as '1'. A type without an entry here
 * gets the fallback heading in `contracts`.
 */
const contractTypes: Record<string, string> = { 0: '定量合同', 1: '框架合同', 2: '总价合同' }
/**
 * Takes the types first and returns a test for a contract, so that `isOfType(0, 1, 2)` can stand
 * directly as a `when`. `Number` lets '1' match 1; an undefined type becomes NaN and matches none
 * of the types used here.
 */
const isOfType =
  (...types: number[]) =>
  ({ salesType }: Contract) =>
    types.includes(Number(salesType))
const isFramework = isOfType(1)

export const contracts = (supplierId: Id): List<Contract> => ({
  search: { key: 'contractNo', placeholder: '请输入合同编号' },
  // A contract of any type but 0, 1 and 2 gets the fallback name, and has no row for money either,
  // because that row asks for the same three types.
  heading: ({ salesType }) => contractTypes[salesType] ?? '补充协议',
  aside: 'contractNo',
  rows: [
    { label: '数量', value: ({ amount }) => tons(amount), when: doc => isOfType(0)(doc) && doc.amount },
    {
      label: '已下单量',
      value: ({ orderQuantity }) => tons(orderQuantity),
      // The test ends in the quantity itself, so a quantity of 0 or a missing one hides the row
      // instead of showing zero tons.
      when: doc => isOfType(0)(doc) && doc.orderQuantity,
    },
    // A framework contract has a price in place of an amount.
    {
      label: doc => (isFramework(doc) ? '单价' : '金额'),
      // The two cases treat a missing figure differently. A price of 0, or one that isn't a
      // number, becomes undefined and counts as no value, while a missing `contractMoney` becomes
      // 0 and is shown as an amount.
      value: doc => (isFramework(doc) ? Number(doc.price) || undefined : doc.contractMoney || 0),
      kind: 'money',
      unit: '元',
      when: isOfType(0, 1, 2),
    },
    { label: '生效日期', value: 'arriveDate', kind: 'date', none: '' },
    { label: '创建时间', value: 'createTime', kind: 'minute', none: '' },
    { label: '附件', value: 'fileList', kind: 'files' },
  ],
  always: { contractNo: '' },
  pageSize: 10,
  async request(query) {
    // Just the rows of the answer are used. With a page size of 10, an answer of 25 rows gives a
    // total of 25, but one of 10 rows or fewer leaves the total undefined, because more may
    // follow.
    const { rows } = await getRows<Contract>('datamanager/salescontract/listforapp', { ...query, supplierId })
    // The server may ignore the page size. More rows than a page has are the whole list.
    return { rows, total: rows.length > query.pageSize ? rows.length : undefined }
  },
})

/**
 * The two file lists are strings here, unlike the file references of a contract, and are shown as
 * pictures.
 */
interface Delivery {
  sendNo: string
  sendQuantity?: number
  confirmQuantity?: number
  openInvoiceQuantity?: number
  sendFileList?: string
  confirmFileList?: string
}

/** The deliveries for all contracts of a customer (`isParty`), or only those to this customer or unit. */
export const deliveries = (id: Id, isParty: boolean, invoiceFlag = ''): List<Delivery> => ({
  search: { key: 'sendNo', placeholder: '请输入发货单号' },
  tabs: {
    key: 'invoiceFlag',
    kind: 'radio',
    options: [
      { value: '', label: '全部' },
      { value: '0', label: '未开票' },
      { value: '1', label: '已开票' },
    ],
  },
  // The tab chosen at the start. It has to be the value of one of the options above; the default
  // '' is the tab for all deliveries.
  initial: () => ({ invoiceFlag }),
  always: { invoiceFlag: '' },
  pageSize: 20,
  heading: 'sendNo',
  rows: [
    { label: '发货吨数', value: ({ sendQuantity }) => tons(sendQuantity) },
    { label: '签收吨数', value: ({ confirmQuantity }) => tons(confirmQuantity) },
    { label: '开票吨数', value: ({ openInvoiceQuantity }) => tons(openInvoiceQuantity) },
    { label: '发货单', value: 'sendFileList', kind: 'pictures', size: 'paper' },
    { label: '签收单', value: 'confirmFileList', kind: 'pictures', size: 'paper' },
  ],
  // The computed key sends the id under one of two names: `deliveries(7, true)` sends
  // `contractUserId: 7`, and `deliveries(7, false)` sends `userId: 7`.
  request: query =>
    getRows('datamanager/salesorder/salesorderbyuser', {
      ...query,
      [isParty ? 'contractUserId' : 'userId']: id,
    }),
})

interface Invoice {
  invoiceNo?: string
  invoiceMoney?: number
  discountMoney?: number
  quantity?: number
  invoiceDate?: string
  addTime?: string
  invoiceStatus: Id
  auditUser?: string
}
/**
 * The label of status 1 is also the end of a longer text, since `invoiceState` puts the auditor's
 * name before it.
 */
const invoiceStates: Record<string, Tag> = {
  0: { label: '待提交', tone: 'plain' },
  1: { label: '审核中', tone: 'good' },
  2: { label: '待开票', tone: 'info' },
  3: { label: '已开票', tone: 'good' },
  4: { label: '已作废', tone: 'bad' },
  5: { label: '审核不通过', tone: 'bad' },
  6: { label: '待收款', tone: 'info' },
  7: { label: '已收款', tone: 'good' },
  8: { label: '待关联订单', tone: 'plain' },
}
/**
 * For status 1 the auditor 'A' gives the label 'A审核中', and without an auditor the label stays as
 * it is. The entry is copied, because changing it would alter the shared table for all later
 * invoices. A status that isn't in the table, such as 9, gets a plain tag.
 */
function invoiceState({ invoiceStatus, auditUser = '' }: Invoice): Tag {
  const state = invoiceStates[invoiceStatus] ?? { label: '未知状态', tone: 'plain' }
  return isSame(invoiceStatus, 1) ? { ...state, label: `${auditUser}${state.label}` } : state
}

export const invoices = (companyId: Id): List<Invoice> => ({
  // `||` also replaces an empty number, not just a missing one.
  heading: ({ invoiceNo }) => `发票编号：${invoiceNo || '待开票'}`,
  rows: [
    {
      label: '开票金额',
      value: ({ invoiceMoney, discountMoney }) => sum([invoiceMoney, discountMoney]),
      kind: 'money',
      unit: '元',
    },
    { label: '开票量', value: ({ quantity }) => tons(quantity) },
    { label: '开票日期', value: 'invoiceDate', kind: 'date' },
    { label: '提交时间', value: 'addTime', kind: 'minute' },
    { label: '发票状态', value: invoiceState, kind: 'tag' },
  ],
  pageSize: 10,
  request: query => getRows('datamanager/salesinvoice/list', { ...query, companyId }),
})

/**
 * The two names are compared, so that the unit has a row only when it isn't the customer itself.
 */
interface Receipt {
  receiveMoney?: number
  receiveTime?: string
  companyname?: string
  subCompanyName?: string
}
/** The receipts of a customer, which the server finds by the name. */
export const receipts = (loadName: () => Promise<string>): List<Receipt> => ({
  rows: [
    { label: '收款金额', value: 'receiveMoney', kind: 'money', unit: '元', none: '0.00元' },
    { label: '收款时间', value: 'receiveTime', kind: 'date' },
    { label: '使用单位', value: 'subCompanyName', when: doc => doc.subCompanyName !== doc.companyname },
  ],
  pageSize: 10,
  async request(query) {
    // The name is loaded for each request, before the server is asked. It is the only thing that
    // ties the query to this customer, so without a name the answer is an empty list and no
    // request is sent.
    const customerName = await loadName()
    if (!customerName) return { rows: [], total: 0 }
    return getRows('datamanager/companyReceive/list', { ...query, customerName })
  },
})

/** A delivery that was signed for, but has no invoice for all or a part of it. */
export interface UninvoicedDelivery {
  subCompanyName: string
  sendNo: string
  confirmTime?: string
  confirmInvoiceQuantity?: number
  price?: number
  openInvoiceQuantity?: number
  receivableMoney?: number
}
/** Below the sums of one product the figures have no units. */
export const uninvoicedDelivery = (hasUnits: boolean): Card<UninvoicedDelivery> => {
  // Without units both are empty strings, and the price and the amount lose their emphasis too, as
  // `strong` follows the same flag.
  const [ofTons, ofMoney] = hasUnits ? ['吨', '元'] : ['', '']
  return {
    heading: 'subCompanyName',
    rows: [
      { label: '发货单号', value: 'sendNo' },
      { label: '签收时间', value: 'confirmTime', kind: 'time' },
      { label: '签收吨数', value: 'confirmInvoiceQuantity', unit: ofTons },
      { label: '单价', value: ({ price }) => currency(price), unit: ofMoney, strong: hasUnits },
      { label: '已开票', value: 'openInvoiceQuantity', unit: ofTons },
      {
        label: '应收金额',
        value: ({ receivableMoney }) => currency(receivableMoney),
        unit: ofMoney,
        strong: hasUnits,
      },
    ],
  }
}
