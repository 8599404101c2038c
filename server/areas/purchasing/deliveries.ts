/*
 * Keeps the deliveries of purchased goods in a table and serves them to the person who receives
 * them. createDeliveries fills the table from contract lines, one route lists a person's
 * deliveries, two routes read a single one, and two routes sign for it. The reading and signing
 * routes look the row up through ownDelivery, so an id alone is not enough: receiver and type must
 * match too. Both signing routes end in receive, which accepts a delivery once.
 */
import { filesOf, withAddress } from '../../files'
import { page, refuse, route, type Call, type Fields } from '../../http'
import { day } from '../../clock'
import { table, type Row } from '../../store'

/** A delivery of purchased goods. They are weighed ('requirement') or counted ('purchase'). */
interface Delivery extends Row {
  type: 'requirement' | 'purchase'
  /** The id of the person who receives the goods. */
  userId: number
  decription: string
  programName: string
  amount: number
  arriveDate: string
  carNo: string
  isReceived?: boolean
  sendAmount?: number
  receiveAmount?: number
  signPackageNum?: string
  sendFileKey?: string
  receiveFileKey?: string
}
const deliveries = table<Delivery>('purchaseDeliveries')

interface Line {
  productName: string
  amount: number
  unit: string
}
const plates = ['苏B·8K216', '冀B·3T905', '浙F·6M772', '鲁C·1R038']

/** Adds a delivery for each line of a contract. */
export function createDeliveries({ lines, applicantId, programName }: Fields): void {
  for (const { productName, amount, unit } of lines as Line[]) {
    // The number of stored rows picks the plate before this row is added, so successive deliveries
    // take turns. With 5 rows stored, 5 % 4 = 1 gives '冀B3T905', without the dot.
    deliveries.add({
      type: unit === '吨' ? 'requirement' : 'purchase',
      userId: Number(applicantId),
      decription: productName,
      programName: String(programName),
      amount,
      arriveDate: day(3),
      carNo: plates[deliveries.all().length % plates.length]!.replace('·', ''),
    })
  }
}

/**
 * The default covers deliveries that have no file key yet, so callers can pass an optional field
 * as it is.
 */
const pictures = (call: Call, keys = '') => filesOf(keys).map(file => withAddress(call, file))

route('GET', 'datamanager/purchase/getPusherListByUser', call => {
  const { user, query } = call
  // A delivery without isReceived counts as open. A receiveFlag other than '1', or none, therefore
  // lists the open ones.
  const rows = deliveries.filter(
    ({ userId, isReceived = false, decription }) =>
      userId === user.userId &&
      isReceived === (query.receiveFlag === '1') &&
      decription.includes(query.decription ?? ''),
  )
  return page(rows.reverse(), query, row => ({ ...row, sendFileList: pictures(call, row.sendFileKey) }))
})

/**
 * A missing delivery, one of another receiver and one of the other type get the same refusal.
 * refuse has to end the call, because the return below relies on the delivery being there.
 */
function ownDelivery({ user }: Call, id: unknown, type: Delivery['type']): Delivery {
  const delivery = deliveries.get(id)
  if (delivery?.userId !== user.userId || delivery.type !== type) refuse('收货单不存在')
  return delivery
}

route('GET', 'datamanager/requirementorder/getSubOrderInfo', call => {
  const delivery = ownDelivery(call, call.query.subId, 'requirement')
  const { sendAmount, receiveAmount, sendFileKey, receiveFileKey } = delivery
  return {
    data: {
      sub: { sendAmount, receiveAmount, purchaseStatus: 0 },
      sendFileList: pictures(call, sendFileKey),
      signFileList: pictures(call, receiveFileKey),
    },
  }
})
route('GET', 'datamanager/purchase/getPurchaseInfo', call => {
  const { signPackageNum, receiveFileKey } = ownDelivery(call, call.query.id, 'purchase')
  return { data: { purchase: { signPackageNum }, signFile: pictures(call, receiveFileKey) } }
})

/** Marks a delivery as received. All figures and uploaded pictures must be there. */
function receive(delivery: Delivery, fields: Partial<Delivery>): void {
  if (delivery.isReceived) refuse('该批货物已收货')
  // Only the keys passed in are checked, so both callers name each field they need, even when its
  // value is undefined. An amount of 0 counts as missing, and a file key must lead to at least one
  // stored file.
  for (const [key, value] of Object.entries(fields)) {
    const isComplete = key.endsWith('FileKey') ? filesOf(String(value)).length : !!value
    if (!isComplete) refuse('请填写收货数量并上传单据')
  }
  deliveries.change(delivery.id, { ...fields, isReceived: true })
}
route('POST', 'datamanager/requirementorder/signRequirement', call => {
  const { id, sendAmount, receiveAmount, sendFileKey, receiveFileKey } = call.body as unknown as Delivery
  receive(ownDelivery(call, id, 'requirement'), { sendAmount, receiveAmount, sendFileKey, receiveFileKey })
})
route('PUT', 'datamanager/purchase', call => {
  const { id, signPackageNum, signFileKey } = call.body as unknown as Delivery & { signFileKey: string }
  // The picture arrives as signFileKey but is stored as receiveFileKey, the field that
  // getPurchaseInfo reads for signFile.
  receive(ownDelivery(call, id, 'purchase'), { signPackageNum, receiveFileKey: signFileKey })
})
