/*
 * Keeps the sellers' monthly plans and compares them with what was shipped. A plan line holds
 * seller, month, factory, product and two quantities, one for tankers and one for ton packages.
 * Saving replaces a seller's lines for the month that planMonth gives, and the reading routes
 * group lines and add them up. The area isn't part of a line but is looked up through the seller,
 * and the business analysis uses the same lookup.
 */
import dayjs from 'dayjs'
import { factories, factoryName } from '../../company'
import { labelOf } from '../../dictionaries'
import { refuse, route } from '../../http'
import { groupBy, monthOf, shippedDeliveries, tonsOf } from '../../ledger/sales'
import { round, total } from '../../ledger/standing'
import { plans, productOf, products, type Plan } from '../../ledger/tables'
import { rolesOf, users } from '../../people'
import { rowsIn } from '../../input'
import { areaOf } from './team'

/** The month that sellers plan now: from the 25th on it is the next month. */
export const planMonth = (today = dayjs()) => today.add(today.date() >= 25 ? 1 : 0, 'month').format('YYYY-MM')

export const plansOf = (month: string) => plans.filter(plan => plan.month === month)
export const areaOfPlan = ({ userId }: Plan) => areaOf(users.get(userId))

const path = 'datamanager/salesPlan'
/**
 * Lists the products a factory makes. The form offers this list and batchAdd checks against it, so
 * the two can't drift apart.
 */
const codesOf = (factoryId: number) =>
  products.filter(product => product.factories.includes(factoryId)).map(({ code }) => code)

route('GET', `${path}/getAddFactory`, () => ({
  data: factories.map(({ id, name }) => ({ id, shortName: name, productCodeUpcases: codesOf(id) })),
}))

const sumOf = (rows: Plan[], key: 'tankerNum' | 'tonpackageNum') => total(rows.map(row => row[key]))

/** A seller's own plan. The staff of a factory gets the sum of all plans, by month, factory and product. */
route('GET', `${path}/getNextMonthPlan`, ({ user, query }) => {
  const { planMonth: month, factoryId } = query
  // This role lifts the limit to one's own lines, so the groups below then add up several sellers.
  const isFactoryStaff = rolesOf(user).some(({ roleKey }) => roleKey === 'factory_sales_plan')
  const rows = plans.filter(
    plan =>
      (isFactoryStaff || plan.userId === user.id) &&
      (!month || plan.month === month) &&
      (!factoryId || String(plan.factoryId) === factoryId),
  )
  // The joined key, such as 2024-05,201,KVT-F, puts lines with the same month, factory and product
  // into one row. A seller who sent the same product twice gets the sum of both.
  const groups = groupBy(rows, plan => [plan.month, plan.factoryId, plan.productCode].join())
  return {
    data: groups.map(group => ({
      id: group[0].id,
      planMonth: group[0].month,
      factoryId: group[0].factoryId,
      factoryName: factoryName(group[0].factoryId),
      productCodeUpcase: group[0].productCode,
      tankerNum: sumOf(group, 'tankerNum'),
      tonpackageNum: sumOf(group, 'tonpackageNum'),
    })),
  }
})

route('GET', `${path}/getPlanGroupBySalesAres`, ({ query }) => {
  const { salesArea, planMonth: month, factoryId } = query
  const plannedTons = (rows: Plan[]) => sumOf(rows, 'tankerNum') + sumOf(rows, 'tonpackageNum')
  // The month is left out here on purpose of reuse: the same test also picks the lines of the
  // month before.
  const matches = (plan: Plan) =>
    (!salesArea || areaOfPlan(plan) === salesArea) && (!factoryId || String(plan.factoryId) === factoryId)
  const groups = groupBy(
    plans.filter(plan => matches(plan) && (!month || plan.month === month)),
    plan => [plan.month, areaOfPlan(plan), plan.productCode].join(),
  )
  const data = groups.map(group => {
    const [first] = group
    const area = areaOfPlan(first)
    // Starting from the first of the month makes the step back exact, also over New Year: 2024-01
    // gives 2023-12.
    const monthBefore = dayjs(`${first.month}-01`).subtract(1, 'month').format('YYYY-MM')
    const formerTons = plannedTons(
      plansOf(monthBefore).filter(
        plan => matches(plan) && areaOfPlan(plan) === area && plan.productCode === first.productCode,
      ),
    )
    // The shipped tons must be narrowed by the same area, product and factory as the plan, or
    // completeNum and planNum couldn't be compared.
    const deliveries = shippedDeliveries(
      monthOf(`${first.month}-01`),
      (delivery, customer) =>
        customer?.salesArea === area &&
        productOf(delivery)?.code === first.productCode &&
        (!factoryId || String(delivery.factoryId) === factoryId),
    )
    // The change is a percentage of the month before: 120 tons after 100 give 20, and 90 after 120
    // give -25. Without former tons it is 0, which avoids dividing by zero.
    return {
      id: first.id,
      planMonth: first.month,
      salesArea: labelOf('sales_area', area),
      productCodeUpcase: first.productCode,
      planNum: plannedTons(group),
      planQoq: formerTons ? round(((plannedTons(group) - formerTons) / formerTons) * 100, 1) : 0,
      completeNum: tonsOf(deliveries),
    }
  })
  // Months written as YYYY-MM sort by time when sorted as text, so the latest comes first.
  return { data: data.sort((a, b) => b.planMonth.localeCompare(a.planMonth)) }
})

const tonsIn = (value: unknown): number => {
  // A field left blank in the form means no tons, so empty text, null and a missing value become
  // 0.
  const tons = value === null || value === undefined || value === '' ? 0 : Number(value)
  // The text 60 becomes 60, while -5, 2.5 and words, which turn into NaN, are refused.
  return Number.isInteger(tons) && tons >= 0 ? tons : refuse('销售计划须为正整数')
}
/** Stores a seller's plan. It replaces all lines of the seller's former plan for this month. */
route('POST', `${path}/batchAdd`, ({ user, body }) => {
  if (!rolesOf(user).some(({ roleKey }) => roleKey === 'sales_plan')) refuse('您无权填报销售计划')
  // The server picks the month; a month in the request is not read.
  const month = planMonth()
  // Checks all lines before anything is removed, so one bad line refuses the request and the
  // former plan stays.
  const lines = rowsIn(body).map(line => {
    const factoryId = Number(line.factoryId)
    const productCode = String(line.productCodeUpcase)
    if (!codesOf(factoryId).includes(productCode)) refuse('该工厂没有此剂种')
    const quantities = { tankerNum: tonsIn(line.tankerNum), tonpackageNum: tonsIn(line.tonpackageNum) }
    return { userId: user.id, month, factoryId, productCode, ...quantities }
  })
  // Without this, an empty request would delete the seller's plan and store nothing in its place.
  if (!lines.length) refuse('请至少填写一项销售计划数据')
  for (const { id } of plansOf(month).filter(({ userId }) => userId === user.id)) plans.remove(id)
  lines.forEach(line => plans.add(line))
})
