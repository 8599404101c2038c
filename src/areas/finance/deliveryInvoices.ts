/*
 * Leads from customers whose signed deliveries lack an invoice down to the single orders, and from
 * pending invoices to the action that issues them. On the first way, the list hands the customer's
 * id and the days of its filter to the detail page, and `notInvoicedOrders` builds its request
 * from them. On the second, the pending and the issued list are one request with different
 * statuses, and `pendingInvoice` moves an entry from one status to the other.
 */
import { customers } from '@/api/lookups'
import { getRecord, getRows, path, sendForm } from '@/api/requests'
import { currency, formatNumber } from '@/common/money'
import type { Id, List, Page, PagedColumns } from '@/documents/shapes'
import { open } from '@/host'

// The invoices for deliveries that customers have signed for.

const tons = (quantity: Id) => (Number(quantity) ? currency(quantity) : '0')

/** A customer with deliveries that lack an invoice. */
interface NotInvoicedCustomer {
  userId: Id
  companyName: string
  salesAreaStr?: string
  /**
   * Tons without an invoice, for each type of agent.
   */
  agentList?: { agentType: string; notInvoiced: Id }[]
  /** The range of days in the list's filter; the detail uses the same one. */
  days: object
}

export const notInvoiced: List<NotInvoicedCustomer> = {
  title: '待开票',
  pageSize: 20,
  rowKey: ({ userId }) => userId,
  // Filters that aren't set are sent as empty texts rather than left out.
  async request({ vroUserId = '', confirmStartTime = '', confirmEndTime = '', ...page }) {
    const query = { ...page, vroUserId, confirmStartTime, confirmEndTime }
    const { rows, total } = await getRows<NotInvoicedCustomer>(
      'datamanager/salesorder/getNotInvoicedAppList',
      query,
    )
    // Without a start this is an empty text, and spreading that in `open` adds no parameters. The
    // detail then asks without a range, like the list did.
    const days = confirmStartTime && { confirmStartTime, confirmEndTime }
    return { rows: rows.map(row => ({ ...row, days })), total }
  },
  open: ({ userId: id, companyName, days }) =>
    open('/pages/pendingInvoicing/detail', { id, companyName, ...days }),
  heading: 'companyName',
  // '华东地区' is shortened to '华东'; a customer without an area has no tag.
  tag: ({ salesAreaStr }) => (salesAreaStr ? { label: salesAreaStr.replace('地区', '') } : undefined),
  rows: [
    {
      key: 'agentList',
      kind: 'lines',
      fixed: true,
      rows: [{ label: ({ agentType }) => agentType, value: ({ notInvoiced }) => `${tons(notInvoiced)} 吨` }],
    },
  ],
  filters: [
    { key: 'vroUserId', label: '客户名称', kind: 'choice', placeholder: '全部客户', options: customers },
    {
      key: 'confirmStartTime',
      endKey: 'confirmEndTime',
      label: '签收时间',
      kind: 'date',
      placeholder: '开始日期 至 结束日期',
      min: '2020-01-01',
      // A function, so the year is worked out when it is called and not once when the module
      // loads.
      max: () => `${new Date().getFullYear()}-12-31`,
    },
  ],
}
interface NotInvoicedOrder {
  orderSn: string
  confirmInvoiceQuantity: Id
  confirmTime: string
  driverChargeUrl?: string
  address: string
}
/**
 * The parameters are those that `notInvoiced` passes to the detail page; both times are undefined
 * if its list had no range.
 */
export const notInvoicedOrders = ({
  id: vroUserId,
  confirmStartTime,
  confirmEndTime,
}: Record<string, string>): List<NotInvoicedOrder> => ({
  unpaged: true,
  request: () =>
    getRows('datamanager/salesorder/getNotInvoicedDetail', { vroUserId, confirmStartTime, confirmEndTime }),
  rowKey: ({ orderSn }) => orderSn,
  heading: 'orderSn',
  tag: ({ confirmInvoiceQuantity }) => ({ label: `${tons(confirmInvoiceQuantity)}吨`, tone: 'info' }),
  rows: [
    { label: '签收日期', value: 'confirmTime', kind: 'time', none: '' },
    { label: '签收磅单', value: 'driverChargeUrl', kind: 'pictures' },
    { label: '收货地址', value: 'address', none: '' },
  ],
})

/** A delivery that its customer has signed for. */
interface DeliveryInvoice {
  id: Id
  companyName: string
  quantity: Id
  amount: number
  invoiceTime: string
}
/**
 * Builds the columns for one status: 0 for pending, 1 for issued. `words` holds the two headings
 * that differ. Without `openDelivery` the company's name gets nothing to open.
 */
const invoices = (
  status: 0 | 1,
  words: [tons: string, time: string],
  openDelivery?: (delivery: DeliveryInvoice) => unknown,
): PagedColumns<DeliveryInvoice> => ({
  // The status stands last so that the query can't replace it.
  request: query => getRows('datamanager/invoice/pendingList', { ...query, status }),
  columns: [
    { label: '合同主体', value: 'companyName', open: openDelivery },
    { label: words[0], value: ({ quantity }) => tons(quantity) },
    { label: '金额(万元)', value: ({ amount }) => formatNumber(amount, { unit: '' }) },
    { label: words[1], value: 'invoiceTime', kind: 'date' },
  ],
})
export const pendingInvoices = invoices(0, ['待开票(吨)', '最后一次开票'], ({ id }) =>
  open('/pages/pendingInvoicing/invoice', { id }),
)
export const issuedInvoices = invoices(1, ['已开票(吨)', '开票时间'])

interface PendingInvoice {
  orderNo: string
  signDate: string
  signImages?: string[]
  address: string
  quantity: Id
}
export const pendingInvoice: Page<PendingInvoice & { id: Id }> = {
  title: '发票详情',
  readonly: true,
  // The id is added because the action needs it for its path and the reply isn't typed to contain
  // one.
  load: async id => ({ ...(await getRecord<PendingInvoice>(path`datamanager/invoice/pending/${id}`)), id }),
  leave: '/pages/invoice/pending',
  sections: [
    {
      none: '-',
      rows: [
        { label: '发货单号', value: 'orderNo' },
        { label: '签收日期', value: 'signDate', kind: 'time' },
        {
          label: '签收磅单',
          // Without pictures the whole row is left out, instead of showing a '-'.
          when: ({ signImages }) => signImages?.length,
          value: ({ signImages = [] }) => signImages.join(','),
          kind: 'pictures',
        },
        { label: '收货地址', value: 'address' },
      ],
    },
  ],
  actions: [
    {
      label: '开具发票',
      // A quantity that is 0, missing or not a number gives no button.
      when: ({ quantity }) => Number(quantity) > 0,
      question: '确认要开具此发票吗？',
      // Status 1 is the one `issuedInvoices` asks for. The server's reply is dropped.
      run: async ({ id }) =>
        void (await sendForm(`PUT ${path`datamanager/invoice/pending/${id}/status`}`, { status: 1 })),
      done: '开票成功',
    },
  ],
}
