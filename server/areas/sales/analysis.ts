/*
 * Works out the figures of the business analysis and the customer lists that open from its bars. A
 * request passes the permission check, then its two days become a range, and the ledger adds up
 * the shipped deliveries that fit. A bar and its list are built from the same DeliveryTest makers,
 * so their tons agree as long as both go on using them. The last route stands apart: it needs no
 * such permission but narrows the deliveries to what the user may see.
 */
import { factories } from '../../company'
import { dictionary } from '../../dictionaries'
import { page, refuse, route, type Call } from '../../http'
import {
  byCustomer,
  monthOf,
  ofType,
  shippedDeliveries,
  tonsOf,
  yearToDate,
  type DeliveryTest,
  type Range,
} from '../../ledger/sales'
import { total } from '../../ledger/standing'
import { permissionsOf } from '../../people'
import { areaOfPlan, plansOf } from './plans'
import { leadsSales } from './team'

/**
 * A missing day defaults to the empty text, fails the pattern and is refused like a malformed one.
 * Month and day need two digits, so 2024-5-1 is refused. The ledger therefore gets days of equal
 * length.
 */
const dayIn = (text = '') => (/^\d{4}-\d\d-\d\d$/.test(text) ? text : refuse('请选择日期'))
const rangeOf = ({ startTime, endTime }: Record<string, string>): Range => ({
  start: dayIn(startTime),
  end: dayIn(endTime),
})

const path = 'datamanager/businessAnalysis'
/** Registers a route for people who may see the business analysis. */
const analysisRoute = (name: string, handler: (call: Call) => Record<string, unknown>) =>
  route('GET', `${path}/${name}`, call => {
    if (!permissionsOf(call.user).includes('datamanager:business:list')) refuse('您无权查看经营分析')
    return handler(call)
  })

const inArea =
  (area?: string): DeliveryTest =>
  (_, customer) =>
    customer?.salesArea === area
const inIndustry =
  (industry?: string): DeliveryTest =>
  (_, customer) =>
    customer?.industryType === industry
/**
 * The ledger holds the factory as a number and a query brings text, so both are compared as text.
 */
const fromFactory =
  (factory?: string): DeliveryTest =>
  ({ factoryId }) =>
    String(factoryId) === factory

analysisRoute('getBusinessAnalysis', ({ query }) => {
  const range = rangeOf(query)
  // The truck count below is taken from a Set, so a truck that drove three times in the range
  // counts once.
  const deliveries = shippedDeliveries(range)
  // The yearly figures ignore the requested range.
  const yearDeliveries = shippedDeliveries(yearToDate())
  // Plan progress covers the month of the range's last day: for 2024-03-20 to 2024-04-05 that is
  // April.
  const month = monthOf(range.end)
  const areas = dictionary('sales_area').map(({ dictValue, dictLabel }) => ({
    salesArea: dictValue,
    salesAreaStr: dictLabel,
  }))
  // The field salesArea holds the dictionary value in salesAreaContrast, which the bar's list
  // needs as its key, but the label in monthSalesCompleteProgress. The progress leaves out areas
  // with neither a plan nor tons, while the other charts keep their empty bars.
  return {
    data: {
      deliveringAmount: {
        buyCapacity: tonsOf(deliveries),
        carNum: new Set(deliveries.map(({ truckId }) => truckId)).size,
      },
      yearTarget: {
        buyCapacity: tonsOf(yearDeliveries.filter(ofType(1))),
        buyCapacity_li: tonsOf(yearDeliveries.filter(ofType(2))),
      },
      salesAreaContrast: areas.map(area => {
        const areaDeliveries = shippedDeliveries(range, inArea(area.salesArea))
        return {
          ...area,
          kvt: tonsOf(areaDeliveries.filter(ofType(1))),
          gs: tonsOf(areaDeliveries.filter(ofType(2))),
        }
      }),
      monthSalesCompleteProgress: areas
        .map(({ salesArea, salesAreaStr }) => ({
          salesArea: salesAreaStr,
          planNum: total(
            plansOf(month.start.slice(0, 7))
              .filter(plan => areaOfPlan(plan) === salesArea)
              .map(({ tankerNum, tonpackageNum }) => tankerNum + tonpackageNum),
          ),
          buyCapacity: tonsOf(shippedDeliveries(month, inArea(salesArea))),
        }))
        .filter(({ planNum, buyCapacity }) => planNum || buyCapacity),
      industry: dictionary('industry_type').map(({ dictValue, dictLabel }) => ({
        industryType: dictValue,
        industryTypeStr: dictLabel,
        buyCapacity: tonsOf(shippedDeliveries(range, inIndustry(dictValue))),
      })),
      productionDeliveringAmount: factories.map(({ id, name }) => ({
        factoryId: id,
        factoryName: name,
        buyCapacity: tonsOf(shippedDeliveries(range, fromFactory(String(id)))),
      })),
    },
  }
})

/** Registers the list that opens from a bar of a chart: the customers who were sent something. */
const barRoute = (name: string, testOf: (query: Record<string, string>) => DeliveryTest) =>
  analysisRoute(name, ({ query }) =>
    page(
      byCustomer(rangeOf(query), testOf(query)).filter(({ sendQuantity }) => sendQuantity),
      query,
    ),
  )
// The query keys of these three routes are the field names that the chart rows carry, so renaming
// one means renaming both.
barRoute('clickSalesAreaContrast', ({ salesArea }) => inArea(salesArea))
barRoute('clickIndustry', ({ industryType }) => inIndustry(industryType))
barRoute('clickProductionDeliveringAmount', ({ factoryId }) => fromFactory(factoryId))

/** The orders of a sales manager's customers. The head of sales and directors see all customers. */
route('GET', 'datamanager/salesorder/appHomeTotal', ({ user, query }) => {
  const { userId, industryType } = query
  const range = { start: dayIn(query.startDate), end: dayIn(query.endDate) }
  // An empty filter lets everything pass. The userId may name the customer or the unit of a
  // delivery.
  const test: DeliveryTest = ({ customerId, unitId }, customer) =>
    (leadsSales(user) || customer?.salesId === user.id) &&
    (!userId || [customerId, unitId].map(String).includes(userId)) &&
    (!industryType || customer?.industryType === industryType)
  return { data: byCustomer(range, test) }
})
