import { factories } from '../../company'
import { refuse, route, type Call, type Fields } from '../../http'
import { serveRecords } from '../../records'
import { textIn } from '../../input'
import { prices, suppliers, withNames, type PriceQuote } from './prices'

/** The quotes between two days or months, the oldest first. */
const quotesBetween = (start = '', end = '9999') =>
  prices
    .filter(({ actualDate }) => actualDate >= start && actualDate.slice(0, end.length) <= end)
    .sort((a, b) => a.actualDate.localeCompare(b.actualDate))

/** Groups quotes by factory or supplier. Without ids in the query it takes those of `defaultIds`, or all. */
function chart(
  { query, context }: Call,
  key: 'factoryId' | 'supplierId',
  defaultIds?: (quotes: PriceQuote[]) => number[],
) {
  const quotes = quotesBetween(query.startMonth, query.endMonth)
  const ids = context.req.queries(key)?.map(Number) ?? defaultIds?.(quotes)
  const groups: Record<number, Fields[]> = {}
  for (const quote of quotes) {
    if (ids?.includes(quote[key]) ?? true) (groups[quote[key]] ??= []).push(withNames(quote))
  }
  return { data: groups }
}

route('GET', 'datamanager/price/getAllFactoryList', () => ({ data: factories }))
route('GET', 'datamanager/price/getAllSupplierList', ({ query }) => {
  const quotes = quotesBetween(query.startDate, query.endDate)
  return { data: suppliers.filter(({ id }) => quotes.some(quote => quote.supplierId === id)) }
})
route('GET', 'datamanager/price/getFactoryChart', call => chart(call, 'factoryId'))
/** By default the five suppliers with the latest quotes. */
route('GET', 'datamanager/price/getSupplierLineChart', call =>
  chart(call, 'supplierId', quotes =>
    [...new Set([...quotes].reverse().map(quote => quote.supplierId))].slice(0, 5),
  ),
)

/** Stores a quote. If it names several factories, each gets a record of its own. */
route('POST', 'datamanager/price', ({ body }) => {
  const { supplierId, factoryId, actualDate, price, remark } = body
  const supplier = suppliers.find(({ id }) => String(id) === String(supplierId)) ?? refuse('请选择供应商')
  const ids = [factoryId].flat().map(String)
  const chosenFactories = factories.filter(({ id }) => ids.includes(String(id)))
  if (!chosenFactories.length || !textIn(actualDate) || !(Number(price) >= 0)) refuse('报价信息不完整')
  for (const { id } of chosenFactories) {
    prices.add({
      supplierId: supplier.id,
      factoryId: id,
      price: Number(price),
      remark: textIn(remark),
      actualDate: String(actualDate),
    })
  }
})
serveRecords({
  path: 'datamanager/price',
  table: prices,
  fieldTypes: { actualDate: 'text', price: 'number' },
  view: withNames,
  filters: {
    factoryId: true,
    supplierId: true,
    startDate: (quote, start) => quote.actualDate >= start,
    endDate: (quote, end) => quote.actualDate <= end,
  },
})
