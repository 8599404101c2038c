import { filesOf, withAddress } from '../../files'
import { page, refuse, route, type Call, type Fields } from '../../http'
import { day } from '../../samples'
import { table, type Row } from '../../store'

/** Goods on their way to whoever asked for them. What comes by the ton is weighed, everything else counted. */
interface Delivery extends Row {
  type: 'requirement' | 'purchase'
  /** Who receives it. */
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

/** A signed contract brings a delivery of each of its goods. */
export function createDeliveries({ lines, applicantId, programName }: Fields): void {
  for (const { productName, amount, unit } of lines as Line[]) {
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

const pictures = (call: Call, keys = '') => filesOf(keys).map(file => withAddress(call, file))

route('GET', 'datamanager/purchase/getPusherListByUser', call => {
  const { user, query } = call
  const found = deliveries.filter(
    ({ userId, isReceived = false, decription }) =>
      userId === user.userId &&
      isReceived === (query.receiveFlag === '1') &&
      decription.includes(query.decription ?? ''),
  )
  return page(found.reverse(), query, row => ({ ...row, sendFileList: pictures(call, row.sendFileKey) }))
})

function own({ user }: Call, id: unknown, type: Delivery['type']): Delivery {
  const delivery = deliveries.get(id)
  if (delivery?.userId !== user.userId || delivery.type !== type) refuse('收货单不存在')
  return delivery
}

route('GET', 'datamanager/requirementorder/getSubOrderInfo', call => {
  const delivery = own(call, call.query.subId, 'requirement')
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
  const { signPackageNum, receiveFileKey } = own(call, call.query.id, 'purchase')
  return { data: { purchase: { signPackageNum }, signFile: pictures(call, receiveFileKey) } }
})

/** Only once, with every figure, and with a picture for each that the server knows. */
function receive(delivery: Delivery, fields: Partial<Delivery>): void {
  if (delivery.isReceived) refuse('该批货物已收货')
  for (const [key, value] of Object.entries(fields)) {
    const isThere = key.endsWith('FileKey') ? filesOf(String(value)).length : !!value
    if (!isThere) refuse('请填写收货数量并上传单据')
  }
  deliveries.change(delivery.id, { ...fields, isReceived: true })
}
route('POST', 'datamanager/requirementorder/signRequirement', call => {
  const { id, sendAmount, receiveAmount, sendFileKey, receiveFileKey } = call.body as unknown as Delivery
  receive(own(call, id, 'requirement'), { sendAmount, receiveAmount, sendFileKey, receiveFileKey })
})
route('PUT', 'datamanager/purchase', call => {
  const { id, signPackageNum, signFileKey } = call.body as unknown as Delivery & { signFileKey: string }
  receive(own(call, id, 'purchase'), { signPackageNum, receiveFileKey: signFileKey })
})
