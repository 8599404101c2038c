import dayjs from 'dayjs'
import { documentsOf, type Document } from '../documents'
import { invoiceLines, receipts, salesContracts, salesInvoices } from './kinds'
import { customers, deliveriesOf, productOf, unitsOf, type Delivery, type ProductType } from './tables'

/** Limits what is counted. */
interface Scope {
  /** Only the deliveries to this unit. */
  unitId?: number
  product?: ProductType
  /** "YYYY-MM-DD": the figures at the end of this day. By default today. */
  day?: string
}
interface Amount {
  tons: number
  money: number
}
/** The tons of a delivery, and how many of them are invoiced and paid. */
export interface Bill {
  delivery: Delivery
  tons: number
  invoiced: number
  paid: number
}
/** What a customer owes, and how much credit is left. */
export interface Standing {
  bills: Bill[]
  /** The debt. It counts from the shipment on. Below 0 the customer has paid too much. */
  unpaid: Amount
  /** What the customer has received and no invoice names yet. */
  uninvoiced: Amount
  invoicedUnpaid: Amount
  /** The debt from shipments of the last month, of the month before, and from older ones. */
  ages: [number, number, number]
  /** The tons that the customer uses in a month. */
  usage: number
  /** The contract lets the customer owe the usage of so many months. */
  months: number
  /** 1 is the best. Units have the level of their party, and all products have the same level. */
  level: 1 | 2 | 3 | 4
  /** From 1000, the best, to 0. Each level covers 250. */
  score: number
  /** The tons that the customer can still order on credit. */
  usable: number
}

/** Rounds to decimals. `toFixed` first removes exponents such as in 4e-15, since a number can't have two. */
export const round = (value: number, decimals = 2) =>
  Number(`${Math.round(Number(`${value.toFixed(8)}e${decimals}`))}e-${decimals}`)
export const total = (values: number[]) => values.reduce((sum, value) => sum + value, 0)

/** For each path an index of its documents by the customer's id. */
const indexes = new Map<string, (id: string) => Document[]>()
/** A customer's documents that were approved until a time. `key` is the field with the customer's id. */
function approvedUntil(time: string, path: string, key: string, id?: number): Document[] {
  const documentsBy =
    indexes.get(path) ?? documentsOf({ path }).indexBy(document => String(field(document, key)))
  indexes.set(path, documentsBy)
  return documentsBy(String(id)).filter(
    ({ state, settleTime = '' }) => state === 'approved' && settleTime <= time,
  )
}
const field = ({ fields }: Document, key: string) => fields[key] as string | number | undefined

/** Trial goods and gifts aren't sold. Transfers are, unless they go to the company's own store. */
export const isSold = ({ orderType, status, customerId }: Delivery) =>
  [0, 3].includes(orderType) && status !== 202 && !!customerId

/**
 * Calculates a customer's standing on a day. All figures about debts, credit and invoices come from here,
 * also those of the past and the sums over several customers.
 */
export function standing(
  customerId: number,
  { unitId, product, day = dayjs().format('YYYY-MM-DD') }: Scope = {},
): Standing {
  const endOfDay = `${day} 23:59:59`
  const customer = customers.get(customerId)
  const isUnit = customer?.userIdentity === 3
  const payerId = isUnit ? customer.partnerUserId : customerId
  const receiverId = isUnit ? customerId : unitId
  const isInScope = (delivery: Delivery) =>
    (!receiverId || delivery.unitId === receiverId) &&
    (!product || productOf(delivery)?.productType === product)
  const soldDeliveries = deliveriesOf(String(payerId)).filter(isSold)

  // --- Bills of the payer, the oldest first

  const allBills: Bill[] = soldDeliveries
    .filter(({ shipTime = '' }) => shipTime && shipTime <= endOfDay)
    .sort((a, b) => (a.shipTime ?? '').localeCompare(b.shipTime ?? ''))
    .map(delivery => {
      const isReceived = !!delivery.confirmTime && delivery.confirmTime <= endOfDay
      return {
        delivery,
        tons: (isReceived ? delivery.confirmQuantity : delivery.sendQuantity) ?? 0,
        invoiced: 0,
        paid: 0,
      }
    })
  const billByDelivery = new Map(allBills.map(bill => [bill.delivery.id, bill]))

  for (const invoice of approvedUntil(endOfDay, salesInvoices.path, 'customerId', payerId)) {
    for (const line of invoiceLines(invoice)) {
      const bill = billByDelivery.get(line.deliveryId)
      if (bill) bill.invoiced += line.tons
    }
  }

  // A payment first covers the deliveries of its own contract, then all others, each time the oldest first.
  let surplus = 0
  for (const receipt of approvedUntil(endOfDay, receipts.path, 'payUserId', payerId)) {
    let money = Number(field(receipt, 'receiveMoney'))
    const contractNo = field(receipt, 'contractCode')
    const contractBills = allBills.filter(({ delivery }) => delivery.contractNo === contractNo)
    for (const bill of [...contractBills, ...allBills]) {
      const { price } = bill.delivery
      const part = Math.min(money, (bill.tons - bill.paid) * price)
      if (part <= 0) continue
      bill.paid += part / price
      money -= part
    }
    surplus += money
  }
  const bills = allBills.filter(({ delivery }) => isInScope(delivery))

  const sumOf = (tonsOf: (bill: Bill) => number): Amount => ({
    tons: round(total(bills.map(tonsOf))),
    money: round(total(bills.map(bill => tonsOf(bill) * bill.delivery.price))),
  })
  const debt = sumOf(({ tons, paid }) => tons - paid)
  const prepaid = isUnit || unitId || product ? 0 : surplus
  const lastPrice = bills.at(-1)?.delivery.price ?? 1
  const unpaid = { tons: round(debt.tons - prepaid / lastPrice), money: round(debt.money - prepaid) }
  const monthsSinceShipment = ({ delivery }: Bill) =>
    Math.min(2, Math.max(0, dayjs(day).diff(delivery.shipTime, 'month')))
  const ages = [0, 1, 2].map(months =>
    round(
      total(
        bills
          .filter(bill => monthsSinceShipment(bill) === months)
          .map(({ tons, paid, delivery }) => (tons - paid) * delivery.price),
      ),
    ),
  ) as Standing['ages']

  // --- Credit

  const payerAndUnits = [payerId ?? customerId, ...unitsOf(String(payerId)).map(({ id }) => id)]
  const idsInScope = receiverId ? [receiverId] : payerAndUnits
  const creditRequests = approvedUntil(endOfDay, 'userAccountExpand', 'userId', payerId).map(
    ({ fields, settleTime }) => ({
      customerId: Number(fields.subUserId || fields.userId),
      product: Number(fields.productType),
      isForGood: Number(fields.editType) === 1,
      tons: Number(fields.quantity),
      settleTime,
    }),
  )
  const usageOf = (ids: number[], products: ProductType[]) =>
    total(
      ids.flatMap(id =>
        products.map(type => {
          const lastChange = creditRequests.findLast(
            request => request.isForGood && request.customerId === id && request.product === type,
          )
          const firstUsage = customers.get(id)?.expandDto.find(({ productType }) => productType === type)
          return lastChange?.tons ?? firstUsage?.monthUsage ?? 0
        }),
      ),
    )
  const usage = usageOf(idsInScope, product ? [product] : [1, 2])
  const months = creditMonths(approvedUntil(endOfDay, salesContracts.path, 'customerId', payerId).at(-1))
  const extraCredit = total(
    creditRequests
      .filter(
        request =>
          !request.isForGood &&
          idsInScope.includes(request.customerId) &&
          (!product || request.product === product),
      )
      .filter(({ settleTime }) => dayjs(day).diff(settleTime, 'day') < 30)
      .map(({ tons }) => tons),
  )
  const unshippedDeliveries = soldDeliveries
    .filter(isInScope)
    .filter(({ shipTime = '', addTime }) => addTime <= endOfDay && (!shipTime || shipTime > endOfDay))
  const usable = round(
    months * usage +
      extraCredit -
      unpaid.tons -
      total(unshippedDeliveries.map(({ buyCapacity }) => buyCapacity)),
  )
  const payerDebt =
    total(allBills.map(({ tons, paid }) => tons - paid)) - surplus / (allBills.at(-1)?.delivery.price ?? 1)

  return {
    bills,
    unpaid,
    uninvoiced: sumOf(({ delivery, tons, invoiced }) =>
      delivery.confirmTime && delivery.confirmTime <= endOfDay ? tons - invoiced : 0,
    ),
    invoicedUnpaid: sumOf(({ invoiced, paid }) => Math.max(0, invoiced - paid)),
    ages,
    usage,
    months,
    ...rate(round(payerDebt), usageOf(payerAndUnits, [1, 2]), months),
    usable,
  }
}

/**
 * The usage of how many months a customer may owe by the contract. 0: the customer pays before the shipment.
 */
function creditMonths(contract?: Document): number {
  if (!contract || Number(contract.fields.settlementType) === 0) return 0
  const plans = (contract.fields.contractPayPlans ?? []) as { cycleNum?: number; cycleType?: number }[]
  const [plan] = plans
  const cycle = plan?.cycleNum ?? 1
  return Math.max(
    1,
    Math.ceil(plan?.cycleType === 1 ? cycle / 30 : plan?.cycleType === 2 ? cycle / 4 : cycle),
  )
}

/**
 * Rates a debt in tons. Up to the usage of the contract's `months` the level is 1; each further month is one
 * level worse. The score falls evenly within a level.
 */
export function rate(debt: number, usage: number, months: number): Pick<Standing, 'level' | 'score'> {
  if (debt <= 0) return { level: 1, score: 1000 }
  if (!usage) return { level: 4, score: 0 }
  const extraMonths = debt / usage - months
  if (extraMonths <= 0) return { level: 1, score: Math.round(1000 - (250 * debt) / (months * usage)) }
  const level = Math.min(4, 1 + Math.ceil(extraMonths)) as Standing['level']
  const partOfLevel = Math.min(1, extraMonths - (level - 2))
  return { level, score: Math.round(1000 - 250 * (level - 1 + partOfLevel)) }
}
