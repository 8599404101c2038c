/*
 * Keeps the goods receipts of the factories with their lines of goods, and serves the routes that
 * list, correct and stock them. Receipts and goods sit in two tables joined by `receiptId`, so a
 * receipt and its lines are changed by separate requests. Both PUT routes for receipts go through
 * `saveReceipt`, which holds the checks and decides when the stock status may change. Times are
 * kept as text with the year first, because the filters compare them as text.
 */
import dayjs from 'dayjs'
import { factories, factoryName } from '../../company'
import { page, refuse, route, type Fields } from '../../http'
import { day } from '../../clock'
import { table, type Row } from '../../store'
import { supplierName, suppliers } from './prices'

/** Goods that a truck has brought to a factory. They wait until the factory takes them into stock. */
interface Receipt extends Row {
  purchaseNo: string
  factoryId: number
  supplierId: number
  /** 1: quicklime, 2: ton bags, 3 to 8: additives. */
  type: number
  carNo: string
  sampleTime: string
  deliveryAmount: number
  inAmount: number
  inStockTime: string
  /**
   * 1 means in stock. The plain PUT can fill in `inStockTime` while this is still 0, so use the
   * status and not the time to tell whether goods are in stock.
   */
  inStockStatus: 0 | 1
  checkResult: number
  deliveryImagePath: string
  imagePath: string
  remark: string
}
/** One kind of goods in a receipt. */
interface Goods extends Row {
  receiptId: number
  productCode: string
  productName: string
  spec: string
  description: string
  planInAmount: number
  realInAmount: number
}
const receipts = table<Receipt>('factoryRawMaterialReceipt')
const goods = table<Goods>('materialreceiptdetail')

const withNames = (receipt: Receipt) => ({
  ...receipt,
  factoryName: factoryName(receipt.factoryId),
  supplierName: supplierName(receipt.supplierId),
})

const path = 'datamanager/factoryRawMaterialReceipt'

route('POST', `${path}/list`, ({ body }) => {
  const { factoryId, supplierId, type, inStockStartTime: start, inStockEndTime: end } = body
  // An empty, missing or 0 filter lets every receipt pass. Both sides are compared as text, so '3'
  // from a form matches the number 3.
  const matches = (filter: unknown, value: number) => !filter || String(filter) === String(value)
  // A waiting receipt can have '' as its time, which sorts before any end. The end filter
  // therefore asks for a time as well, or waiting goods would show up in every range that has just
  // an end.
  const rows = receipts
    .filter(
      receipt =>
        matches(factoryId, receipt.factoryId) &&
        matches(supplierId, receipt.supplierId) &&
        matches(type, receipt.type) &&
        (!start || receipt.inStockTime >= String(start)) &&
        (!end || (!!receipt.inStockTime && receipt.inStockTime <= String(end))),
    )
    .sort((a, b) => b.id - a.id)
  return page(rows, body as Record<string, string>, withNames)
})
route('GET', `${path}/listSupplier`, () => ({ data: suppliers }))

/** Receipts of one factory in this year, or of all factories in a time, without ton bags. */
route('GET', `${path}/listForAnalyze`, ({ query }) => {
  const { factoryId, inStockStartTime: start, inStockEndTime: end } = query
  const year = dayjs().format('YYYY')
  // With a factory the year alone decides, and a start or end in the query has no effect. Without
  // one, the defaults '' and '9' leave the range open, since '9' sorts after a time such as
  // '2024-05-10 10:45:00'.
  const rows = receipts.filter(
    ({ inStockStatus, inStockTime, ...receipt }) =>
      inStockStatus === 1 &&
      receipt.type !== 2 &&
      (factoryId
        ? String(receipt.factoryId) === factoryId && inStockTime.startsWith(year)
        : inStockTime >= (start ?? '') && inStockTime <= (end ?? '9')),
  )
  return { data: rows.map(withNames) }
})

/**
 * Saves the stock data of a receipt for both PUT routes. The checks come before the change, so a
 * refused request leaves the receipt as it was.
 */
function saveReceipt(body: Fields, status: Partial<Receipt>): void {
  const receipt = receipts.get(body.id) ?? refuse('入库单不存在')
  // This check applies just when the caller sets the status. A correction passes {} and so still
  // works on a receipt that is already in stock.
  if (status.inStockStatus && receipt.inStockStatus) refuse('该单已入库，请勿重复操作')
  const { deliveryAmount, inAmount, inStockTime, remark, deliveryImagePath, imagePath } = body
  // `!(x > 0)` also catches missing or unreadable amounts: they become NaN, and NaN > 0 is false.
  // A test for `x <= 0` would let them through.
  if (!(Number(deliveryAmount) > 0) || !(Number(inAmount) > 0) || !inStockTime) refuse('请完善入库信息')
  // The fields are picked by name and `status` is spread last, so a status in the request body
  // never reaches the record.
  receipts.change(receipt.id, {
    ...({ deliveryAmount, inAmount, inStockTime, remark, deliveryImagePath, imagePath } as Partial<Receipt>),
    ...status,
  })
}
route('PUT', `${path}/stockIn`, ({ body }) => saveReceipt(body, { inStockStatus: 1 }))
route('PUT', path, ({ body }) => saveReceipt(body, {}))

route('GET', 'datamanager/materialreceiptdetail/list/:id', ({ params }) => ({
  data: goods.filter(({ receiptId }) => String(receiptId) === params.id),
}))
route('PUT', 'datamanager/materialreceiptdetail', ({ body }) => {
  const line = goods.get(body.id) ?? refuse('入库明细不存在')
  // A missing or unreadable amount is stored as 0, so NaN doesn't get into the table.
  goods.change(line.id, { realInAmount: Number(body.realInAmount) || 0 })
})

const lime = { productCode: 'YL-001', productName: '生石灰', spec: 'CaO≥85%', description: '散装' }
const bags = { productCode: 'BZ-014', productName: '吨包袋', spec: '90×90×110cm', description: '四吊带' }

/** Adds the receipts of a year. Those of the last days aren't in stock yet. */
export function addSampleReceipts(): void {
  // Steps of two days give 181 receipts: `number` runs from 0 at 360 days ago to 180 today. With
  // `daysAgo > 8` the last five, from 8 days ago to today, stay out of stock.
  for (let daysAgo = 360; daysAgo >= 0; daysAgo -= 2) {
    const number = 180 - daysAgo / 2
    const supplier = suppliers[number % suppliers.length]!
    const isBags = number % 12 === 7
    const isStocked = daysAgo > 8
    const amount = isBags ? 2000 : 30 + ((number * 7) % 9)
    // The receipt is added first because its line of goods needs the new id. Number 5, for
    // example, is lime with 30 + 35 % 9 = 38 delivered, and 38 - 0.2 = 37.8 taken in.
    const { id } = receipts.add({
      purchaseNo: `RK${day(-daysAgo).replaceAll('-', '')}${String((number % 3) + 1).padStart(2, '0')}`,
      factoryId: factories[number % 4 === 3 ? 1 : number % 7 === 5 ? 2 : 0]!.id,
      supplierId: supplier.id,
      type: isBags ? 2 : 1,
      carNo: `苏B${String(20_417 + number * 13)}`,
      sampleTime: `${day(-daysAgo)} 08:20:00`,
      deliveryAmount: amount,
      inAmount: isStocked ? amount - (number % 3) / 10 : 0,
      inStockTime: isStocked ? `${day(-daysAgo)} 10:45:00` : '',
      inStockStatus: isStocked ? 1 : 0,
      checkResult: Number(number % 17 === 3),
      deliveryImagePath: '',
      imagePath: '',
      remark: number % 13 ? '' : '雨天到货，已覆盖防潮',
    })
    const line = { ...(isBags ? bags : lime), planInAmount: amount, realInAmount: isStocked ? amount : 0 }
    goods.add({ receiptId: id, ...line })
  }
}
