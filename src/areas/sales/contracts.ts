/*
 * Defines the list of sales contracts, the list of quantities ordered under them, and the card of
 * a single order. The first list joins its two search fields into one text and passes the paging
 * on; the second sends the fields separately and gets all rows in one reply. In the first, the
 * status decides the tag and the amount decides which of two figures leads. In both lists the row
 * with the contract number opens the contract's files.
 */
import { get, getList, getRows, send } from '@/api/requests'
import { showContractFiles } from '@/business/contractFiles'
import { contractTypes, label } from '@/common/codes'
import type { FileReference } from '@/common/files'
import { isSame } from '@/common/options'
import type { Card, Field, Filters, Id, List, Tag, Tone } from '@/documents/shapes'
import { open } from '@/host'

/** Opens a sheet with the files of a signed contract. */
const openFiles = (id: Id) =>
  showContractFiles(() => send<FileReference[]>('POST datamanager/contract/getFileList', { id }))

interface Search {
  companyName?: string
  contractNo?: string
}
/**
 * Both lists use these fields, so the keys must match the names that both `request` functions take
 * from the query.
 */
const searchFields: Field<Search>[] = [
  { key: 'companyName', label: '客户名称', kind: 'text' },
  { key: 'contractNo', label: '合同编号', kind: 'text' },
]

export interface Contract {
  id: Id
  supplierName: string
  status: Id
  statusDesc?: string
  archiveStatus?: Id
  contractNo: string
  originalContractNo?: string
  salesManager?: string
  salesType: Id
  price?: number
  contractMoney?: number
  arriveDate?: string
  finishDate?: string
  createTime?: string
}

/**
 * Colours by status code. A code that isn't listed gets "good" in `contractState`.
 */
const tones: Record<string, Tone> = { 0: 'plain', 1: 'info', 2: 'bad', 3: 'wait' }
/** The state of a contract. An approved one (3) is either archived or still waits for it. */
function contractState({ status, statusDesc = '', archiveStatus }: Contract): Tag {
  // Code 3 takes its label from the archive flag, the others from the server. An approved contract
  // reads 未归档 in "wait", and once archived 已归档 in "good". The flag changes the colour only above
  // code 1: a contract with status 1 stays "info" even if the flag is set.
  const code = Number(status)
  const isArchived = isSame(archiveStatus, 1)
  return {
    label: code === 3 ? (isArchived ? '已归档' : '未归档') : statusDesc,
    tone: isArchived && code > 1 ? 'good' : (tones[code] ?? 'good'),
  }
}
/**
 * Decides between the two rows for 截止日期, of which one shows: plain text for a draft, and for
 * others a row that opens the progress page.
 */
const isDraft = ({ status }: Contract) => Number(status) === 0
/** A framework contract has no amount, so its price shows. */
const hasAmount = ({ contractMoney }: Contract) => !!Number(contractMoney)

export const contracts: List<Contract> = {
  title: '销售合同',
  heading: 'supplierName',
  tag: contractState,
  rows: [
    { label: '合同编号', value: 'contractNo', open: ({ id }) => openFiles(id) },
    {
      // Label, value and tone must ask the same question, or a price could stand under the label
      // of an amount. With an amount of 0 and a price of 520 the row reads 单价 520. The rows under
      // `more` add the figure that is left out here.
      label: doc => (hasAmount(doc) ? '合同金额' : '单价'),
      value: doc => (hasAmount(doc) ? doc.contractMoney : doc.price),
      kind: 'money',
      none: '0.00',
      tone: doc => (hasAmount(doc) ? 'bad' : undefined),
    },
    { label: '截止日期', value: 'finishDate', when: isDraft },
    {
      label: '截止日期',
      value: 'finishDate',
      when: doc => !isDraft(doc),
      open: ({ id }) => open('/pages/salesContract/progress', { id }),
    },
  ],
  more: [
    { label: '原合同编号', value: 'originalContractNo' },
    { label: '销售总监', value: 'salesManager' },
    {
      label: '合同类型',
      // Types from 4 on get no label, and neither does a missing type, because NaN < 4 is false.
      value: ({ salesType }) => (Number(salesType) < 4 ? label(contractTypes, salesType) : ''),
      // The type serves as the index: 0 gives "info", 1 gives "good", and whatever lies outside
      // the array falls back to "wait".
      tone: ({ salesType }) => (['info', 'good'] as const)[Number(salesType)] ?? 'wait',
    },
    { label: '单价', value: 'price', kind: 'money', none: '0.00', when: hasAmount },
    { label: '合同金额', value: () => '0.00', when: doc => !hasAmount(doc), tone: () => 'bad' },
    { label: '生效日期', value: 'arriveDate' },
    { label: '创建时间', value: 'createTime', kind: 'time' },
  ],
  filters: searchFields as Field<Filters>[],
  pageSize: 10,
  // "Foo " and "HT01" go out as "Foo HT01". The last trim removes the space that `join` leaves
  // when one of the two is empty. Whatever else the query holds is passed on unchanged.
  request: ({ companyName = '', contractNo = '', ...page }) =>
    getRows('datamanager/salescontract/list', {
      ...page,
      mixedTerms: [companyName, contractNo]
        .map((term: string) => term.trim())
        .join(' ')
        .trim(),
    }),
}

/** A contract for a fixed quantity, with the quantity that was ordered so far. */
interface ContractOrders {
  contractId: Id
  contractNo: string
  companyName: string
  otherName?: string
  arriveDate?: string
  finishDate?: string
  amount?: number
  orderAmount?: number
}
export const contractOrders: List<ContractOrders> = {
  title: '合同量统计',
  heading: 'companyName',
  rows: [
    { label: '使用单位', value: 'otherName' },
    { label: '合同编号', value: 'contractNo', open: ({ contractId }) => openFiles(contractId) },
    { label: '生效日期', value: 'arriveDate' },
    { label: '截止日期', value: 'finishDate' },
    { label: '合同量', value: 'amount', kind: 'money', unit: '吨', none: '0.00吨', tone: () => 'info' },
    {
      label: '已下单量',
      value: 'orderAmount',
      kind: 'money',
      unit: '吨',
      none: '0.00吨',
      tone: () => 'wait',
    },
  ],
  filters: searchFields as Field<Filters>[],
  // These rows have a `contractId` and no `id`, so the key has to be named.
  rowKey: ({ contractId }) => contractId,
  // The server answers all contracts at once.
  async request({ contractNo = '', companyName = '' }) {
    const query = { contractNo, companyName }
    const rows = await getList<ContractOrders>('datamanager/contract/getContractCreateOrder', query)
    // The total is the length of this one reply, which says that no further rows exist.
    return { rows, total: rows.length }
  },
  // Hands over the number and not the id, as `ordersByMonth` looks up orders by number too.
  open: ({ contractNo }) => open('/pages/salesContract/statisticsDetail', { contractNo }),
}

interface Order {
  orderId?: Id
  orderSn: string
  subCompanyName: string
  confirmTime?: string
  buyCapacity?: number
  sendNo?: string
  shipTime?: string
}
/**
 * The orders come in groups, a list under each key, not as one array.
 */
export const ordersByMonth = (contractNo: string) =>
  get<Record<string, Order[]>>('datamanager/salesorder/getOrderListByContractNo', { contractNo })
export const order: Card<Order> = {
  heading: 'subCompanyName',
  rows: [
    {
      label: '订单号',
      value: 'orderSn',
      // Without an `orderId` the expression stops at the missing id and opens nothing.
      open: ({ orderId }) => orderId && open('/pages/send/orderDetail', { id: orderId }),
    },
    { label: '下单时间', value: 'confirmTime', kind: 'time' },
    { label: '下单吨数', value: 'buyCapacity', kind: 'money', unit: '吨', none: '0.00吨' },
    { label: '发货单号', value: 'sendNo' },
    { label: '发货时间', value: 'shipTime', kind: 'time' },
  ],
}
