import dayjs from 'dayjs'
import { documentsOf, type Document } from '../documents'
import { invoiceLines, receipts, salesContracts, salesInvoices } from './kinds'
import { customers, deliveriesOf, productOf, unitsOf, type Delivery, type ProductType } from './tables'

interface Scope {
  /** Of one using unit alone. */
  unitId?: number
  product?: ProductType
  /** "YYYY-MM-DD": as it was at the end of that day. */
  day?: string
}
interface Sum {
  tons: number
  money: number
}
/** What a delivery came to, and how much of it is invoiced and paid, in tons. */
export interface Bill {
  delivery: Delivery
  tons: number
  invoiced: number
  paid: number
}
export interface Standing {
  bills: Bill[]
  /** Debt begins when a truck leaves. Below 0 the customer has paid ahead. */
  unpaid: Sum
  /** Invoicing begins when the load was signed for. */
  uninvoiced: Sum
  invoicedUnpaid: Sum
  /** What is unpaid for less than one month, less than two, and longer, since the shipment. */
  ages: [number, number, number]
  /** Tons a month, and for how many months the contract lets them owe. */
  usage: number
  months: number
  /** Of whoever signs and pays: the same for each of its units, and whatever product is looked at. */
  level: 1 | 2 | 3 | 4
  /** 1000 to 0, 250 for each level. */
  score: number
  /** The tons that may still be ordered. */
  usable: number
}

/** Written out first: what is left of a sum, such as 4e-15, would be no number with another exponent. */
export const round = (value: number, decimals = 2) =>
  Number(`${Math.round(Number(`${value.toFixed(8)}e${decimals}`))}e-${decimals}`)
export const total = (values: number[]) => values.reduce((sum, value) => sum + value, 0)

/** The documents of each customer, who is named by a field of their own. */
const indexes = new Map<string, (id: string) => Document[]>()
function approvedBy(until: string, path: string, key: string, id?: number): Document[] {
  const of = indexes.get(path) ?? documentsOf({ path }).indexBy(document => String(field(document, key)))
  indexes.set(path, of)
  return of(String(id)).filter(({ state, settleTime = '' }) => state === 'approved' && settleTime <= until)
}
const field = ({ fields }: Document, key: string) => fields[key] as string | number | undefined

/** Trial goods, gifts and the like aren't sold; transfers are, unless they stay in the company. */
export const isSold = ({ orderType, status, customerId }: Delivery) =>
  [0, 3].includes(orderType) && status !== 202 && !!customerId

/**
 * How a customer stands on any day. Arrears, credit, invoicing and their histories are all this one function, on
 * other days and summed over other customers.
 */
export function standing(
  customerId: number,
  { unitId, product, day = dayjs().format('YYYY-MM-DD') }: Scope = {},
): Standing {
  const until = `${day} 23:59:59`
  const customer = customers.get(customerId)
  const isUnit = customer?.userIdentity === 3
  const payer = isUnit ? customer.partnerUserId : customerId
  const receiver = isUnit ? customerId : unitId
  const isMeant = (delivery: Delivery) =>
    (!receiver || delivery.unitId === receiver) && (!product || productOf(delivery)?.productType === product)
  const sold = deliveriesOf(String(payer)).filter(isSold)

  // --- Bills, the oldest first

  const all: Bill[] = sold
    .filter(({ shipTime = '' }) => shipTime && shipTime <= until)
    .sort((a, b) => (a.shipTime ?? '').localeCompare(b.shipTime ?? ''))
    .map(delivery => {
      const isSigned = !!delivery.confirmTime && delivery.confirmTime <= until
      return {
        delivery,
        tons: (isSigned ? delivery.confirmQuantity : delivery.sendQuantity) ?? 0,
        invoiced: 0,
        paid: 0,
      }
    })
  const billOf = new Map(all.map(bill => [bill.delivery.id, bill]))

  for (const invoice of approvedBy(until, salesInvoices.path, 'customerId', payer)) {
    for (const line of invoiceLines(invoice)) {
      const bill = billOf.get(line.deliveryId)
      if (bill) bill.invoiced += line.tons
    }
  }

  // Money goes to the deliveries of its contract first, then to the oldest.
  let surplus = 0
  for (const receipt of approvedBy(until, receipts.path, 'payUserId', payer)) {
    let money = Number(field(receipt, 'receiveMoney'))
    const contractNo = field(receipt, 'contractCode')
    const ofContract = all.filter(({ delivery }) => delivery.contractNo === contractNo)
    for (const bill of [...ofContract, ...all]) {
      const { price } = bill.delivery
      const part = Math.min(money, (bill.tons - bill.paid) * price)
      if (part <= 0) continue
      bill.paid += part / price
      money -= part
    }
    surplus += money
  }
  const bills = all.filter(({ delivery }) => isMeant(delivery))

  const sumOf = (tonsOf: (bill: Bill) => number): Sum => ({
    tons: round(total(bills.map(tonsOf))),
    money: round(total(bills.map(bill => tonsOf(bill) * bill.delivery.price))),
  })
  const owed = sumOf(({ tons, paid }) => tons - paid)
  const ahead = isUnit || unitId || product ? 0 : surplus
  const lastPrice = bills.at(-1)?.delivery.price ?? 1
  const unpaid = { tons: round(owed.tons - ahead / lastPrice), money: round(owed.money - ahead) }
  const age = ({ delivery }: Bill) => Math.min(2, Math.max(0, dayjs(day).diff(delivery.shipTime, 'month')))
  const ages = [0, 1, 2].map(months =>
    round(
      total(
        bills
          .filter(bill => age(bill) === months)
          .map(({ tons, paid, delivery }) => (tons - paid) * delivery.price),
      ),
    ),
  ) as Standing['ages']

  // --- Credit

  const family = [payer ?? customerId, ...unitsOf(String(payer)).map(({ id }) => id)]
  const meant = receiver ? [receiver] : family
  const requests = approvedBy(until, 'userAccountExpand', 'userId', payer).map(({ fields, settleTime }) => ({
    id: Number(fields.subUserId || fields.userId),
    type: Number(fields.productType),
    isForGood: Number(fields.editType) === 1,
    tons: Number(fields.quantity),
    settleTime,
  }))
  const usageOf = (ids: number[], types: ProductType[]) =>
    total(
      ids.flatMap(id =>
        types.map(type => {
          const changed = requests.findLast(each => each.isForGood && each.id === id && each.type === type)
          const stored = customers.get(id)?.expandDto.find(({ productType }) => productType === type)
          return changed?.tons ?? stored?.monthUsage ?? 0
        }),
      ),
    )
  const usage = usageOf(meant, product ? [product] : [1, 2])
  const months = monthsOf(approvedBy(until, salesContracts.path, 'customerId', payer).at(-1))
  const lent = total(
    requests
      .filter(each => !each.isForGood && meant.includes(each.id) && (!product || each.type === product))
      .filter(({ settleTime }) => dayjs(day).diff(settleTime, 'day') < 30)
      .map(({ tons }) => tons),
  )
  const ordered = sold
    .filter(isMeant)
    .filter(({ shipTime = '', addTime }) => addTime <= until && (!shipTime || shipTime > until))
  const usable = round(
    months * usage + lent - unpaid.tons - total(ordered.map(({ buyCapacity }) => buyCapacity)),
  )
  const owedByAll =
    total(all.map(({ tons, paid }) => tons - paid)) - surplus / (all.at(-1)?.delivery.price ?? 1)

  return {
    bills,
    unpaid,
    uninvoiced: sumOf(({ delivery, tons, invoiced }) =>
      delivery.confirmTime && delivery.confirmTime <= until ? tons - invoiced : 0,
    ),
    invoicedUnpaid: sumOf(({ invoiced, paid }) => Math.max(0, invoiced - paid)),
    ages,
    usage,
    months,
    ...rate(round(owedByAll), usageOf(family, [1, 2]), months),
    usable,
  }
}

/** For how many months of its usage a contract lets its customer owe: none where money comes first. */
function monthsOf(contract?: Document): number {
  if (!contract || Number(contract.fields.settlementType) === 0) return 0
  const plans = (contract.fields.contractPayPlans ?? []) as { cycleNum?: number; cycleType?: number }[]
  const [plan] = plans
  const cycle = plan?.cycleNum ?? 1
  return Math.max(
    1,
    Math.ceil(plan?.cycleType === 1 ? cycle / 30 : plan?.cycleType === 2 ? cycle / 4 : cycle),
  )
}

/** Up to n months of usage it is level 1, then a level worse for each month more; within a level the score falls. */
export function rate(unpaid: number, usage: number, months: number): Pick<Standing, 'level' | 'score'> {
  if (unpaid <= 0) return { level: 1, score: 1000 }
  if (!usage) return { level: 4, score: 0 }
  const over = unpaid / usage - months
  if (over <= 0) return { level: 1, score: Math.round(1000 - (250 * unpaid) / (months * usage)) }
  const level = Math.min(4, 1 + Math.ceil(over)) as Standing['level']
  const within = Math.min(1, over - (level - 2))
  return { level, score: Math.round(1000 - 250 * (level - 1 + within)) }
}
