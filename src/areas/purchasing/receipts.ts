/*
 * Lists the deliveries that a user receives and builds the two screens on which a receipt is
 * confirmed. Weighed and counted goods share the list, but a tap leads each kind to its own
 * screen, with its own fields and requests. The list passes its fields on in the address;
 * `receiveFlag` among them decides whether the screen is read-only or offers the confirmation.
 * Both screens are put together by `page`, which gets their loading, sections and sending as
 * arguments.
 */
import { get, getRows, send } from '@/api/requests'
import { keysText } from '@/common/files'
import { formatDate } from '@/common/format'
import { blankIfZero } from '@/common/json'
import { idNumber, isSame } from '@/common/options'
import type { Check, Field, Id, List, Page } from '@/documents/shapes'
import { open } from '@/host'

/** Goods that the user will receive. Some are weighed in tons when they are sent and received, others are counted. */
interface Delivery {
  id: Id
  type?: string
  /** The name of the goods. */
  decription: string
  programName?: string
  amount?: Id
  arriveDate?: string
  carNo: string
  sendFileList?: unknown[]
}
/**
 * Any other type, or none at all, makes a delivery a counted one.
 */
const isWeighed = ({ type }: Delivery) => type === 'requirement'

export const deliveryList: List<Delivery> = {
  title: '收货',
  search: { key: 'decription', placeholder: '请输入采购内容' },
  tabs: {
    key: 'receiveFlag',
    kind: 'radio',
    options: [
      { value: 0, label: '待收货' },
      { value: 1, label: '已收货' },
    ],
  },
  pageSize: 10,
  request: async query => {
    const { rows, total } = await getRows<Delivery>('datamanager/purchase/getPusherListByUser', query)
    // The flag of the chosen tab is copied into each row, because `open` gets nothing but the row
    // and has to pass the flag on.
    return { rows: rows.map(row => ({ ...row, receiveFlag: query.receiveFlag as Id })), total }
  },
  // A weighed and a counted delivery may have the same id.
  rowKey: ({ type, id }) => `${type}${id}`,
  heading: 'decription',
  // Weighed goods show the date here and their tons in a row below; for counted goods it is the
  // other way round.
  aside: delivery => (isWeighed(delivery) ? formatDate(delivery.arriveDate, 'YYYY-MM-DD') : delivery.amount),
  rows: [
    { label: '项目', value: 'programName', none: '', when: delivery => !isWeighed(delivery) },
    { label: '发货吨数', value: ({ amount }) => `${amount || 0}吨`, when: isWeighed },
    {
      label: '预计到货',
      value: 'arriveDate',
      kind: 'date',
      none: '',
      when: delivery => !isWeighed(delivery),
    },
    { value: 'carNo' },
    { value: 'sendFileList', kind: 'pictures' },
  ],
  open(delivery) {
    const { id, decription, amount, receiveFlag } = delivery as Delivery & { receiveFlag: Id }
    const screen = isWeighed(delivery) ? 'takedetail' : 'takedetailpurchase'
    return open(`/pages/takegoods/${screen}`, { id, decription, amount, receiveFlag })
  },
}

/**
 * One shape for both kinds. The tons and `sendFileKey` belong to weighed goods, `signPackageNum`
 * to counted ones, and `receiveFileKey` to both.
 */
export interface Receipt {
  id: Id
  decription: string
  amount?: Id
  sendAmount: Id
  sendFileKey: string
  receiveAmount: Id
  receiveFileKey: string
  purchaseStatus?: Id
  signPackageNum: string
}

/**
 * The label begins with a verb, so 请 before it makes the message: 上传签收单 becomes 请上传签收单.
 */
const slips = (key: 'sendFileKey' | 'receiveFileKey', label: string): Field<Receipt> => ({
  key,
  label,
  kind: 'pictures',
  path: 'common/upload',
  storesKeys: true,
  count: 5,
  required: `请${label}`,
})
const tons = (key: 'sendAmount' | 'receiveAmount', label: string): Field<Receipt> => ({
  key,
  label,
  kind: 'number',
  unit: '吨',
  required: true,
  // An empty text or '0' gives 0 and other text gives NaN, so neither passes as a weight.
  checks: (doc): Check[] => [[Number(doc[key]), `请输入${label}`]],
})

/** Fields of the delivery from the list. They come in the screen's address. */
type ListFields = Record<string, string>
/**
 * The flag arrives from the address as text, hence the comparison by `isSame` with the number 1.
 */
const isReceived = ({ receiveFlag }: ListFields) => isSame(receiveFlag, 1)

/**
 * `load` may be undefined, and what it returns is partial, since each kind fills just its own
 * fields of `Receipt`; the cast below hides both from the type of the page.
 */
const page = (
  listFields: ListFields,
  load: ((id: string) => Promise<Partial<Receipt>>) | undefined,
  sections: Page<Receipt>['sections'],
  run: (receipt: Receipt) => Promise<unknown>,
) => ({
  title: ({ decription }: Receipt) => decription || '收货',
  readonly: isReceived(listFields),
  load: load as (id: string) => Promise<Receipt>,
  sections,
  actions: [
    {
      label: '确认收货',
      when: () => !isReceived(listFields),
      question: '是否确认签收?',
      run,
      done: '收货成功',
    },
  ],
  leave: '/pages/takegoods/takegoods',
})

interface SubOrder {
  sub?: Partial<Receipt>
  signFileList?: unknown
  sendFileList?: unknown
}
/**
 * Loads the record whether or not the goods are received, because the sender's tons and slips are
 * shown beside the receiver's. All of them are sent back on confirmation, together with
 * `purchaseStatus`, which has no field on the screen.
 */
export const weighedReceipt = (listFields: ListFields): Page<Receipt> =>
  page(
    listFields,
    async id => {
      const query = { subId: id }
      const reply = await get<SubOrder>('datamanager/requirementorder/getSubOrderInfo', query)
      // A reply without `sub` still gives a usable receipt: the list's fields stay and
      // `purchaseStatus` becomes 0.
      const { sendAmount, receiveAmount, purchaseStatus } = reply.sub ?? {}
      return {
        ...listFields,
        sendAmount: blankIfZero(sendAmount),
        receiveAmount: blankIfZero(receiveAmount),
        purchaseStatus: purchaseStatus || 0,
        sendFileKey: keysText(reply.sendFileList),
        receiveFileKey: keysText(reply.signFileList),
      }
    },
    [
      {
        rows: [
          tons('sendAmount', '发货吨数'),
          slips('sendFileKey', '上传发货磅单'),
          tons('receiveAmount', '签收吨数'),
          slips('receiveFileKey', '上传签收磅单'),
        ],
      },
    ],
    ({ id, receiveAmount, sendAmount, purchaseStatus, receiveFileKey, sendFileKey }) =>
      send('POST datamanager/requirementorder/signRequirement', {
        id: idNumber(id),
        ...{ receiveAmount, sendAmount, purchaseStatus, receiveFileKey, sendFileKey },
      }),
  )

interface Purchase {
  purchase?: { signPackageNum?: Id }
  signFile?: unknown
}
/**
 * The confirmation is offered only while nothing is loaded, so the id that is sent comes from the
 * list's fields. The slips are kept as `receiveFileKey` on the screen, but the server takes them
 * as `signFileKey`.
 */
export function countedReceipt(listFields: ListFields): Page<Receipt> {
  // The list's fields go in first and the record's values replace them. A missing count becomes an
  // empty text, while a count of 0 stays '0'.
  async function load(id: string) {
    const { purchase, signFile } = await get<Purchase>('datamanager/purchase/getPurchaseInfo', { id })
    return {
      ...listFields,
      signPackageNum: String(purchase?.signPackageNum ?? ''),
      receiveFileKey: keysText(signFile),
    }
  }
  return page(
    listFields,
    isReceived(listFields) ? load : undefined, // before the goods are received, the server has no record
    [
      {
        rows: [
          { label: '发货数量', value: 'amount', none: '' },
          { key: 'signPackageNum', label: '签收数量', kind: 'text', required: true },
          slips('receiveFileKey', '上传签收单'),
        ],
      },
    ],
    ({ signPackageNum, receiveFileKey: signFileKey }) =>
      send('PUT datamanager/purchase', { id: idNumber(listFields.id!), signPackageNum, signFileKey }),
  )
}
