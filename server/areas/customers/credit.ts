/*
 * Answers requests about what customers owe and how they are rated, with replies worked out afresh
 * each time. Some routes list many customers, others follow one customer through time, and the
 * last ones sum up twelve months or rank a single month. Past figures come from calling `standing`
 * with an earlier day, so no history is stored here. Days and months are kept as `YYYY-MM-DD` and
 * `YYYY-MM` text, which lets the code compare and sort them without parsing.
 */
import dayjs from 'dayjs'
import { now } from '../../clock'
import { labelOf } from '../../dictionaries'
import { documentsOf } from '../../documents'
import { nodesOf } from '../../approvers'
import { page, refuse, route, type Fields } from '../../http'
import { creditOf, creditRequests } from '../../ledger/credit'
import { receipts } from '../../ledger/kinds'
import { round, standing, type Standing } from '../../ledger/standing'
import { customers, isParty, partyOf, unitsOf, type Customer, type ProductType } from '../../ledger/tables'
import { nextStepFor } from './letters'
import { customerOf } from './records'

// Debts and credit of customers, today and in the past. All figures come from the ledger's `standing`.

const path = 'datamanager/userCredit'
/**
 * The level is the index, and levels start at 1, hence the empty first name. A higher number is a
 * worse level.
 */
const levelNames = ['', '合同信用(AAA)', '宽限信用(A)', '控制信用(BBB)', '审批信用(B)']
const today = () => dayjs().format('YYYY-MM-DD')
/** Some replies count money in units of 10,000 yuan. */
const inTenThousands = (money: number) => round(money / 10_000)
/**
 * Missing text, empty text, 0 and text that is no number all become undefined, which stands for no
 * choice of product.
 */
const productIn = (text?: string) => (Number(text) || undefined) as ProductType | undefined

/**
 * Narrows a standing to one unit, one product or both. An undefined field sets no limit.
 */
interface Scope {
  unitId?: number
  product?: ProductType
}
/**
 * With `userId` 7, a `subUserId` of 7 gives no unit, while 12 gives unit 12.
 */
const scopeOf = (query: Record<string, string>): Scope => ({
  // For a customer without units the app sends the customer's own id as the unit.
  unitId: query.subUserId && query.subUserId !== query.userId ? Number(query.subUserId) : undefined,
  product: productIn(query.productType),
})

/**
 * A party is matched by the payer of a receipt, a unit by the customer named on it. Receipts that
 * are not approved don't count.
 */
const receiptsOf = (customer: Customer) =>
  documentsOf(receipts).filter(
    ({ state, fields }) =>
      state === 'approved' && Number(isParty(customer) ? fields.payUserId : fields.userId) === customer.id,
  )

/** A customer's standing on each day on which the debt changed, from a first day to today. */
function history(id: number, firstDay: string): { day: string; standing: Standing }[] {
  // Debt can change when goods are shipped or confirmed and when a receipt is settled. Times that
  // are not set yet drop out through the empty array.
  const changeDays = [
    ...standing(id).bills.flatMap(({ delivery }) => [delivery.shipTime, delivery.confirmTime]),
    ...receiptsOf(customerOf(id)).map(({ settleTime }) => settleTime),
  ].flatMap(time => time?.slice(0, 10) ?? [])
  // The first day and today are added even if nothing changed then, so a chart has both its ends.
  // The set removes days on which several things happened, and sorting the text puts the days in
  // order of time.
  const days = [...new Set([firstDay, ...changeDays, today()])]
    .filter(day => day >= firstDay && day <= today())
    .sort()
  // Each day costs a full calculation of the standing, so a long period with many deliveries takes
  // more work.
  return days.map(day => ({ day, standing: standing(id, { day }) }))
}

// --- The list of debtors

interface Debtor {
  /**
   * In a party's own row this is the same object as `party`. The list below compares the two to
   * decide whether to send a `subUserId`.
   */
  customer: Customer
  party: Customer
  standing: Standing
}
/** All customers, each with its units after it. */
const debtors = (): Debtor[] =>
  customers.filter(isParty).flatMap(party =>
    [party, ...unitsOf(String(party.id))].map(customer => ({
      customer,
      party,
      standing: standing(customer.id),
    })),
  )

// A name that matches the party also brings in its units. The debt range applies only if `debtTo`
// is given, and leaves out its upper end: from 10000 to 50000 takes 10000 but not 50000. Sorting
// by debt comes last, so units need not stand next to their party.
route('GET', `${path}/listForApp`, ({ query }) => {
  const { salesArea, companyName = '', customerLevel, debtFrom, debtTo } = query
  const rows = debtors()
    .filter(({ party }) => !salesArea || party.salesArea === salesArea)
    .filter(({ party, customer }) =>
      [party, customer].some(({ companyname }) => companyname.includes(companyName)),
    )
    .filter(({ standing: { level } }) => !customerLevel || String(level) === customerLevel)
    .filter(
      ({ standing: { unpaid } }) =>
        !debtTo || (unpaid.money >= Number(debtFrom) && unpaid.money < Number(debtTo)),
    )
    .sort((a, b) => b.standing.unpaid.money - a.standing.unpaid.money)
  return page(rows, query, ({ customer, party, standing: { level, unpaid } }) => {
    // Undefined for a customer without approved receipts; the two receipt fields then stay
    // undefined as well.
    const lastReceipt = receiptsOf(customer).at(-1)
    return {
      userId: party.id,
      subUserId: customer === party ? undefined : customer.id,
      companyName: customer.companyname,
      customerLevel: level,
      unReceiveMoney: unpaid.money,
      unOpenInvoiceQuantity: unpaid.tons,
      receiveTime: lastReceipt?.fields.receiveTime,
      companyReceiveMoney: lastReceipt?.fields.receiveMoney,
    }
  })
})

/** The age of a customer's debt today, and at the end of each of the last months. */
route('GET', `${path}/clickListForApp`, ({ query }) => {
  const { id } = customerOf(query.userId)
  // Today comes first, then eleven month ends going back: on 31 March the next ones are the ends
  // of February and January. Day.js shortens the date to fit a shorter month when it subtracts, so
  // no month is skipped.
  const days = [
    today(),
    ...Array.from({ length: 11 }, (_, index) =>
      dayjs()
        .subtract(index + 1, 'month')
        .endOf('month')
        .format('YYYY-MM-DD'),
    ),
  ]
  const rows = days.flatMap(day => {
    const { unpaid, ages, level } = standing(id, { day })
    // An empty array makes `flatMap` drop the day, so days without debt don't appear.
    if (!unpaid.money) return []
    return {
      title: day === today() ? '截至今日' : `${day.slice(0, 7)} 月末`,
      arrearsMoney: unpaid.money,
      oneMonthNotReceiveMoney: ages[0],
      twoMonthNotReceiveMoney: ages[1],
      threeMonthNotReceiveMoney: ages[2],
      createTime: day,
      status: level === 4 ? 'danger' : level === 3 ? 'warning' : undefined,
    }
  })
  return { rows, total: rows.length }
})

// Lists parties only, not their units; a `userId` narrows the list to that one party.
route('GET', `${path}/list`, ({ query }) => {
  const parties = customers.filter(isParty).filter(({ id }) => !query.userId || String(id) === query.userId)
  return page(parties, query, customer => {
    const { level, uninvoiced, unpaid, invoicedUnpaid, ages } = standing(customer.id)
    return {
      id: customer.id,
      companyReferred: customer.companyReferred,
      salesArea: labelOf('sales_area', customer.salesArea),
      creditLevel: level,
      actionPlan: nextStepFor(customer.id),
      notOpenInvoiceQuantity: uninvoiced.tons,
      receiveMoney: unpaid.money,
      openInvoiceNotReceiveMoney: invoicedUnpaid.money,
      oneMonthNotReceiveMoney: ages[0],
      twoMonthNotReceiveMoney: ages[1],
      threeMonthNotReceiveMoney: ages[2],
      createTime: `${today()} 06:00:00`,
    }
  })
})

/** The changes of a customer's level in the last year, and all approved credit requests. */
route('GET', 'datamanager/customer/clickLineCreditCapacitySurplus', ({ query }) => {
  const customer = customerOf(query.userId)
  const days = history(customer.id, dayjs().subtract(1, 'year').format('YYYY-MM-DD'))
  // Compares each day with the one before it in `history`, and keeps the days on which the level
  // differs.
  const changes = days.flatMap(({ day, standing: { level, unpaid } }, index) => {
    // The first day has no predecessor, so it only serves as the starting point and is never
    // reported as a change.
    const formerLevel = days[index - 1]?.standing.level
    if (!formerLevel || formerLevel === level) return []
    return {
      title: level > formerLevel ? '信用等级下调' : '信用等级上调',
      creditLevel: level,
      description: `由${levelNames[formerLevel]}调整为${levelNames[level]}，当日未回款${unpaid.tons}吨`,
      // A change of today has just been noticed.
      createTime: day === today() ? now() : `${day} 23:00:00`,
      status: level === 4 ? 'danger' : level === 3 ? 'warning' : undefined,
    }
  })
  // These are not limited to the last year. A non-zero `editType` marks a change of monthly usage,
  // and zero a temporary increase.
  const approvedRequests = documentsOf(creditRequests)
    .filter(({ state, fields }) => state === 'approved' && Number(fields.userId) === customer.id)
    .map(({ fields, settleTime = '' }) => ({
      title: Number(fields.editType) ? '月使用量调整' : '临时增加信用量',
      creditLevel: fields.creditLevel,
      description: Number(fields.editType)
        ? `月使用量由${String(fields.monthUsage)}吨调整为${String(fields.quantity)}吨`
        : `增加${String(fields.quantity)}吨，30天内有效`,
      remark: fields.remark,
      createTime: settleTime,
    }))
  // Both lists carry times that start with year, month and day, so comparing text in reverse puts
  // the newest first. A request without a settle time sorts to the end.
  const rows = [...changes, ...approvedRequests].sort((a, b) => b.createTime.localeCompare(a.createTime))
  return { rows, total: rows.length }
})

// --- One customer

const figures = ({ invoicedUnpaid, unpaid, uninvoiced }: Standing) => ({
  openInvoiceUnBackMoney: inTenThousands(invoicedUnpaid.money),
  openInvoiceUnBackQuantity: invoicedUnpaid.tons,
  unReceiveMoney: inTenThousands(unpaid.money),
  unBackQuantity: unpaid.tons,
  unOpenInvoiceMoney: inTenThousands(uninvoiced.money),
  unOpenInvoiceQuantity: uninvoiced.tons,
})

// Mixes two views: the amounts follow the unit and product asked for, while level, score, usage
// and history come from the whole party.
route('GET', `${path}/getUserPortrait`, ({ query }) => {
  const customer = customerOf(query.userId)
  const scope = scopeOf(query)
  // Level, score and history belong to the party to the contract, also when the app asks for a unit.
  const party = partyOf(customer)
  const partyStanding = standing(party.id)
  // Eleven months back plus the present one make twelve: in March 2025 the start is 1 April 2024.
  const start = dayjs().subtract(11, 'month').startOf('month')
  // `product` stands after the spread, so it replaces the product in the scope. The flag is still
  // 0 when the app asked for product 1.
  const hasGranules = !!standing(customer.id, { ...scope, product: 2 }).bills.length
  return {
    data: {
      companyName: party.companyname,
      customerLevel: partyStanding.level,
      grade: partyStanding.score,
      monthNum: partyStanding.months,
      monthUsage: partyStanding.usage,
      startDate: start.format('YYYY-MM'),
      endDate: dayjs().format('YYYY-MM'),
      hasGsm: hasGranules && scope.product !== 1 ? 1 : 0,
      ...figures(standing(customer.id, scope)),
      histories: partyStanding.bills.length
        ? history(party.id, start.format('YYYY-MM-DD')).map(({ day, standing: { unpaid, level } }) => ({
            adate: day,
            quantity: unpaid.tons,
            clevel: level,
          }))
        : [],
    },
  }
})

route('GET', `${path}/getUserPortraitDetail`, ({ query }) => {
  const customer = customerOf(query.userId)
  // Works out each product on its own, whatever `productType` the query holds. A product without
  // bills is left out of the reply.
  const products = ([1, 2] as const).map(kvtFlag => ({
    kvtFlag,
    standing: standing(customer.id, { ...scopeOf(query), product: kvtFlag }),
  }))
  return {
    data: products
      .filter(({ standing: { bills } }) => bills.length)
      .map(({ kvtFlag, standing }) => ({ kvtFlag, ...figures(standing) })),
  }
})

/** A customer's credit, and the first approver of a request for more. */
route('GET', 'datamanager/salesorder/getUserCreditInfo', ({ user, query }) => {
  // A node whose approvers are chosen by hand gives an empty list, so the reply names the
  // approvers of the first node that has some. If no node has any, `nextApprover` is undefined.
  const approvers = nodesOf('userAccountExpand').map(({ approvers }) =>
    approvers === 'chosen' ? [] : approvers(user, query),
  )
  return {
    data: {
      ...creditOf(customerOf(query.userId).id, productIn(query.productType)),
      nextApprover: approvers.find(names => names.length)?.join('、'),
    },
  }
})

// --- All customers, month by month

const lastMonths = () =>
  Array.from({ length: 12 }, (_, index) =>
    dayjs()
      .subtract(11 - index, 'month')
      .format('YYYY-MM'),
  )
/** The last day of a month; of the present month it is today. */
const lastDayOf = (month: string) => {
  // For the present month the last day lies ahead or is today, so today is used: on 10 March,
  // `2025-03` gives 10 March and `2025-02` gives 28 February.
  const lastDay = dayjs(`${month}-01`).endOf('month').format('YYYY-MM-DD')
  return lastDay < today() ? lastDay : today()
}

/** The customers of a product and an area, with their standings at the end of a month. */
const standingsIn = (month: string, product?: ProductType, area?: string) =>
  customers
    .filter(isParty)
    .filter(({ salesArea, createTime }) => (!area || salesArea === area) && createTime.slice(0, 7) <= month)
    .map(customer => ({ customer, standing: standing(customer.id, { product, day: lastDayOf(month) }) }))
    .filter(({ standing: { bills, usage } }) => bills.length || usage)
/**
 * Null means that there was nothing to average, which a score of 0 would hide. It also avoids a
 * division by zero.
 */
const average = (values: number[]) =>
  values.length ? round(values.reduce((sum, value) => sum + value, 0) / values.length, 1) : null

// Each month lists all four levels, with an amount of 0 where no customer has that level.
route('GET', `${path}/analyseUserCredit`, ({ query }) => ({
  data: lastMonths().map(actualMonth => {
    const standings = standingsIn(actualMonth, productIn(query.productType), query.areaCode)
    return {
      actualMonth,
      avgGrade: average(standings.map(({ standing: { score } }) => score)),
      reportVoList: [1, 2, 3, 4].map(level => ({
        level,
        amount: standings.filter(({ standing }) => standing.level === level).length,
      })),
    }
  }),
}))

// The standings are worked out once per month and then shared by the areas. Each list of scores
// has the same order and length as `months`, with null for a month in which the area had no
// customers.
route('GET', `${path}/getAvgGradeBySalesArea`, ({ query }) => {
  const months = lastMonths()
  const standingsByMonth = months.map(month =>
    standingsIn(month, productIn(query.productType), query.areaCode),
  )
  // Collected over all the months, so an area that had customers in just one of them still gets
  // its row.
  const areas = [...new Set(standingsByMonth.flat().map(({ customer }) => customer.salesArea))]
  const scores = (area: string) =>
    standingsByMonth.map(standings =>
      average(
        standings.filter(({ customer }) => customer.salesArea === area).map(({ standing }) => standing.score),
      ),
    )
  return { data: { months, result: areas.map(area => ({ [area]: scores(area) })) } }
})

route('POST', `${path}/getUserCreditByGradeAndMonth`, ({ body }) => {
  // Turns the body into text values, as in a query string, so that the filters and `page` can work
  // as in the GET routes. Null becomes empty text, which the filters read as not set.
  const query = Object.fromEntries(Object.entries(body).map(([key, value]) => [key, String(value ?? '')]))
  const { month = '', areaCode, level, orderColumn = '', orderType } = query
  if (!/^\d{4}-\d\d$/.test(month)) refuse('请选择月份')
  const product = productIn(query.productType)
  // Subtracting from the first day also crosses the year: `2025-01` gives `2024-12`.
  const monthBefore = dayjs(`${month}-01`).subtract(1, 'month').format('YYYY-MM')
  const rows = standingsIn(month, product, areaCode)
    .filter(({ standing }) => !level || String(standing.level) === level)
    .map(({ customer, standing: { level, usage, months, unpaid, score } }) => {
      // The same product is used for both months, since scores of different products could not be
      // compared. In `upDown`, 1 is a rise, 2 a fall and 0 no change.
      const formerScore = standing(customer.id, { product, day: lastDayOf(monthBefore) }).score
      return {
        id: customer.id,
        customerName: customer.companyname,
        level,
        amount: round(usage * months),
        unReceiveMoney: inTenThousands(unpaid.money),
        upDown: score === formerScore ? 0 : score > formerScore ? 1 : 2,
      }
    })
  // Translates the app's column name into a field of the rows. An empty or unknown name leaves the
  // rows in customer order.
  const key = { amount: 'amount', money: 'unReceiveMoney', upDown: 'upDown' }[orderColumn]
  if (key) {
    // Any `orderType` other than `desc` sorts upwards. Sorting happens before `page`, so it covers
    // all rows and not just one page.
    const sign = orderType === 'desc' ? -1 : 1
    rows.sort((a: Fields, b: Fields) => sign * (Number(a[key]) - Number(b[key])))
  }
  return page(rows, query)
})
