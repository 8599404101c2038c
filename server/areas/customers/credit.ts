import dayjs from 'dayjs'
import { labelOf } from '../../dictionaries'
import { documentsOf } from '../../documents'
import { nodesOf } from '../../flowTypes'
import { page, refuse, route, type Fields } from '../../http'
import { creditOf, creditRequests } from '../../ledger/credit'
import { receipts } from '../../ledger/kinds'
import { round, standing, type Standing } from '../../ledger/standing'
import { customers, isParty, partyOf, unitsOf, type Customer, type ProductType } from '../../ledger/tables'
import { planOf } from './plans'
import { customerOf } from './records'

// What customers owe and what their credit is worth, today and in the past: all of it asked of the ledger.

const path = 'datamanager/userCredit'
const levelNames = ['', '合同信用(AAA)', '宽限信用(A)', '控制信用(BBB)', '审批信用(B)']
const today = () => dayjs().format('YYYY-MM-DD')
/** Portraits and the analysis count money in ten-thousands. */
const inWan = (money: number) => round(money / 10_000)
const productIn = (text?: string) => (Number(text) || undefined) as ProductType | undefined

interface Scope {
  unitId?: number
  product?: ProductType
}
const scopeOf = (query: Record<string, string>): Scope => ({
  // A customer that uses what it buys is no unit of its own.
  unitId: query.subUserId && query.subUserId !== query.userId ? Number(query.subUserId) : undefined,
  product: productIn(query.productType),
})

const receiptsOf = (customer: Customer) =>
  documentsOf(receipts).filter(
    ({ state, fields }) =>
      state === 'approved' && Number(isParty(customer) ? fields.payUserId : fields.userId) === customer.id,
  )

/** The days on which a customer's debt has moved since then, and how it stood. */
function history(id: number, since: string): { day: string; standing: Standing }[] {
  const moved = [
    ...standing(id).bills.flatMap(({ delivery }) => [delivery.shipTime, delivery.confirmTime]),
    ...receiptsOf(customerOf(id)).map(({ settleTime }) => settleTime),
  ].flatMap(time => time?.slice(0, 10) ?? [])
  const days = [...new Set([since, ...moved, today()])].filter(day => day >= since && day <= today()).sort()
  return days.map(day => ({ day, standing: standing(id, { day }) }))
}

// --- The list of debtors

interface Debtor {
  customer: Customer
  party: Customer
  standing: Standing
}
/** Customers, each followed by its units. */
const debtors = (): Debtor[] =>
  customers.filter(isParty).flatMap(party =>
    [party, ...unitsOf(String(party.id))].map(customer => ({
      customer,
      party,
      standing: standing(customer.id),
    })),
  )

route('GET', `${path}/listForApp`, ({ query }) => {
  const { salesArea, companyName = '', customerLevel, debtFrom, debtTo } = query
  const rows = debtors()
    .filter(({ party }) => !salesArea || party.salesArea === salesArea)
    .filter(({ party, customer }) => [party, customer].some(each => each.companyname.includes(companyName)))
    .filter(({ standing: { level } }) => !customerLevel || String(level) === customerLevel)
    .filter(
      ({ standing: { unpaid } }) =>
        !debtTo || (unpaid.money >= Number(debtFrom) && unpaid.money < Number(debtTo)),
    )
    .sort((a, b) => b.standing.unpaid.money - a.standing.unpaid.money)
  return page(rows, query, ({ customer, party, standing: { level, unpaid } }) => {
    const last = receiptsOf(customer).at(-1)
    return {
      userId: party.id,
      subUserId: customer === party ? undefined : customer.id,
      companyName: customer.companyname,
      customerLevel: level,
      unReceiveMoney: unpaid.money,
      unOpenInvoiceQuantity: unpaid.tons,
      receiveTime: last?.fields.receiveTime,
      companyReceiveMoney: last?.fields.receiveMoney,
    }
  })
})

/** How old a customer's debt was at the end of each month, and is today. */
route('GET', `${path}/clickListForApp`, ({ query }) => {
  const { id } = customerOf(query.userId)
  const days = [
    today(),
    ...Array.from({ length: 11 }, (_, back) =>
      dayjs()
        .subtract(back + 1, 'month')
        .endOf('month')
        .format('YYYY-MM-DD'),
    ),
  ]
  const rows = days.flatMap(day => {
    const { unpaid, ages, level } = standing(id, { day })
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

/** The evaluation of every customer. */
route('GET', `${path}/list`, ({ query }) => {
  const all = customers.filter(isParty).filter(({ id }) => !query.userId || String(id) === query.userId)
  return page(all, query, customer => {
    const { level, uninvoiced, unpaid, invoicedUnpaid, ages } = standing(customer.id)
    return {
      id: customer.id,
      companyReferred: customer.companyReferred,
      salesArea: labelOf('sales_area', customer.salesArea),
      creditLevel: level,
      actionPlan: planOf(customer.id),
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

/** Each change of a customer's level, and what was granted on request. */
route('GET', 'datamanager/customer/clickLineCreditCapacitySurplus', ({ query }) => {
  const customer = customerOf(query.userId)
  const past = history(customer.id, dayjs().subtract(1, 'year').format('YYYY-MM-DD'))
  const changes = past.flatMap(({ day, standing: { level, unpaid } }, place) => {
    const former = past[place - 1]?.standing.level
    if (!former || former === level) return []
    return {
      title: level > former ? '信用等级下调' : '信用等级上调',
      creditLevel: level,
      description: `由${levelNames[former]}调整为${levelNames[level]}，当日未回款${unpaid.tons}吨`,
      createTime: `${day} 23:00:00`,
      status: level === 4 ? 'danger' : level === 3 ? 'warning' : undefined,
    }
  })
  const granted = documentsOf(creditRequests)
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
  const rows = [...changes, ...granted].sort((a, b) => b.createTime.localeCompare(a.createTime))
  return { rows, total: rows.length }
})

// --- The portrait of one customer

const figures = ({ invoicedUnpaid, unpaid, uninvoiced }: Standing) => ({
  openInvoiceUnBackMoney: inWan(invoicedUnpaid.money),
  openInvoiceUnBackQuantity: invoicedUnpaid.tons,
  unReceiveMoney: inWan(unpaid.money),
  unBackQuantity: unpaid.tons,
  unOpenInvoiceMoney: inWan(uninvoiced.money),
  unOpenInvoiceQuantity: uninvoiced.tons,
})

route('GET', `${path}/getUserPortrait`, ({ query }) => {
  const customer = customerOf(query.userId)
  const scope = scopeOf(query)
  const now = standing(customer.id, scope)
  // Whoever signs and pays has the credit, so the track and its bands are theirs, as the level is.
  const party = partyOf(customer)
  const credit = standing(party.id)
  const start = dayjs().subtract(11, 'month').startOf('month')
  const hasGranules = !!standing(customer.id, { ...scope, product: 2 }).bills.length
  return {
    data: {
      companyName: party.companyname,
      customerLevel: credit.level,
      grade: credit.score,
      monthNum: credit.months,
      monthUsage: credit.usage,
      startDate: start.format('YYYY-MM'),
      endDate: dayjs().format('YYYY-MM'),
      hasGsm: hasGranules && scope.product !== 1 ? 1 : 0,
      ...figures(now),
      histories: credit.bills.length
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
  const kinds = ([1, 2] as const).map(kvtFlag => ({
    kvtFlag,
    standing: standing(customer.id, { ...scopeOf(query), product: kvtFlag }),
  }))
  return {
    data: kinds
      .filter(({ standing: { bills } }) => bills.length)
      .map(({ kvtFlag, standing }) => ({ kvtFlag, ...figures(standing) })),
  }
})

/** How the receiver of an order stands; its seller may ask for more. */
route('GET', 'datamanager/salesorder/getUserCreditInfo', ({ user, query }) => {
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
  Array.from({ length: 12 }, (_, place) =>
    dayjs()
      .subtract(11 - place, 'month')
      .format('YYYY-MM'),
  )
/** A month that isn't over counts up to today. */
const endOf = (month: string) => {
  const last = dayjs(`${month}-01`).endOf('month').format('YYYY-MM-DD')
  return last < today() ? last : today()
}

/** Those of an area who use a product, as they stood at the end of a month. */
const rated = (month: string, product?: ProductType, area?: string) =>
  customers
    .filter(isParty)
    .filter(({ salesArea, createTime }) => (!area || salesArea === area) && createTime.slice(0, 7) <= month)
    .map(customer => ({ customer, standing: standing(customer.id, { product, day: endOf(month) }) }))
    .filter(({ standing: { bills, usage } }) => bills.length || usage)
const average = (values: number[]) =>
  values.length ? round(values.reduce((sum, value) => sum + value, 0) / values.length, 1) : null

route('GET', `${path}/analyseUserCredit`, ({ query }) => ({
  data: lastMonths().map(actualMonth => {
    const all = rated(actualMonth, productIn(query.productType), query.areaCode)
    return {
      actualMonth,
      avgGrade: average(all.map(({ standing: { score } }) => score)),
      reportVoList: [1, 2, 3, 4].map(level => ({
        level,
        amount: all.filter(each => each.standing.level === level).length,
      })),
    }
  }),
}))

route('GET', `${path}/getAvgGradeBySalesArea`, ({ query }) => {
  const months = lastMonths()
  const byMonth = months.map(month => rated(month, productIn(query.productType), query.areaCode))
  const areas = [...new Set(byMonth.flat().map(({ customer }) => customer.salesArea))]
  const scores = (area: string) =>
    byMonth.map(all =>
      average(
        all.filter(({ customer }) => customer.salesArea === area).map(({ standing }) => standing.score),
      ),
    )
  return { data: { months, result: areas.map(area => ({ [area]: scores(area) })) } }
})

route('POST', `${path}/getUserCreditByGradeAndMonth`, ({ body }) => {
  const query = Object.fromEntries(Object.entries(body).map(([key, value]) => [key, String(value ?? '')]))
  const { month = '', areaCode, level, orderColumn = '', orderType } = query
  if (!/^\d{4}-\d\d$/.test(month)) refuse('请选择月份')
  const product = productIn(query.productType)
  const before = dayjs(`${month}-01`).subtract(1, 'month').format('YYYY-MM')
  const rows = rated(month, product, areaCode)
    .filter(({ standing }) => !level || String(standing.level) === level)
    .map(({ customer, standing: { level, usage, months, unpaid, score } }) => {
      const former = standing(customer.id, { product, day: endOf(before) }).score
      return {
        id: customer.id,
        customerName: customer.companyname,
        level,
        amount: round(usage * months),
        unReceiveMoney: inWan(unpaid.money),
        upDown: score === former ? 0 : score > former ? 1 : 2,
      }
    })
  const key = { amount: 'amount', money: 'unReceiveMoney', upDown: 'upDown' }[orderColumn]
  if (key) {
    const sign = orderType === 'desc' ? -1 : 1
    rows.sort((a: Fields, b: Fields) => sign * (Number(a[key]) - Number(b[key])))
  }
  return page(rows, query)
})
