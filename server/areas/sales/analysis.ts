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
  type Range,
  type DeliveryTest,
} from '../../ledger/sales'
import { total } from '../../ledger/standing'
import { permissionsOf } from '../../people'
import { areaOfPlan, plansOf } from './plans'
import { leadsSales } from './team'

const day = (text = '') => (/^\d{4}-\d\d-\d\d$/.test(text) ? text : refuse('请选择日期'))
const rangeOf = ({ startTime, endTime }: Record<string, string>): Range => ({
  start: day(startTime),
  end: day(endTime),
})

const path = 'datamanager/businessAnalysis'
const analysis = (name: string, answer: (call: Call) => Record<string, unknown>) =>
  route('GET', `${path}/${name}`, call => {
    if (!permissionsOf(call.user).includes('datamanager:business:list')) refuse('您无权查看经营分析')
    return answer(call)
  })

const inArea =
  (area?: string): DeliveryTest =>
  (_, customer) =>
    customer?.salesArea === area
const inIndustry =
  (industry?: string): DeliveryTest =>
  (_, customer) =>
    customer?.industryType === industry
const fromFactory =
  (factory?: string): DeliveryTest =>
  ({ factoryId }) =>
    String(factoryId) === factory

analysis('getBusinessAnalysis', ({ query }) => {
  const range = rangeOf(query)
  const all = shippedDeliveries(range)
  const year = shippedDeliveries(yearToDate())
  const month = monthOf(range.end)
  const areas = dictionary('sales_area').map(({ dictValue, dictLabel }) => ({
    salesArea: dictValue,
    salesAreaStr: dictLabel,
  }))
  return {
    data: {
      deliveringAmount: { buyCapacity: tonsOf(all), carNum: new Set(all.map(({ truckId }) => truckId)).size },
      yearTarget: {
        buyCapacity: tonsOf(year.filter(ofType(1))),
        buyCapacity_li: tonsOf(year.filter(ofType(2))),
      },
      salesAreaContrast: areas.map(area => {
        const own = shippedDeliveries(range, inArea(area.salesArea))
        return { ...area, kvt: tonsOf(own.filter(ofType(1))), gs: tonsOf(own.filter(ofType(2))) }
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

/** The customers behind a bar: those that were sent something. */
const behind = (name: string, suits: (query: Record<string, string>) => DeliveryTest) =>
  analysis(name, ({ query }) =>
    page(
      byCustomer(rangeOf(query), suits(query)).filter(({ sendQuantity }) => sendQuantity),
      query,
    ),
  )
behind('clickSalesAreaContrast', ({ salesArea }) => inArea(salesArea))
behind('clickIndustry', ({ industryType }) => inIndustry(industryType))
behind('clickProductionDeliveringAmount', ({ factoryId }) => fromFactory(factoryId))

/** What the customers of a sales manager ordered; a director sees all. */
route('GET', 'datamanager/salesorder/appHomeTotal', ({ user, query }) => {
  const { userId, industryType } = query
  const range = { start: day(query.startDate), end: day(query.endDate) }
  const suits: DeliveryTest = ({ customerId, unitId }, customer) =>
    (leadsSales(user) || customer?.salesId === user.id) &&
    (!userId || [customerId, unitId].map(String).includes(userId)) &&
    (!industryType || customer?.industryType === industryType)
  return { data: byCustomer(range, suits) }
})
