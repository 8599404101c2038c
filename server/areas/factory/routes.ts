import { factories } from '../../company'
import { route, type Call } from '../../http'
import { prices, suppliers, type PriceQuote } from './prices'

const within = (from = '', until = '9999') =>
  prices
    .filter(({ actualDate }) => actualDate >= from && actualDate.slice(0, until.length) <= until)
    .sort((one, other) => one.actualDate.localeCompare(other.actualDate))

/** The quotes of some factories or suppliers, by their ids. */
function chart(
  { query, context }: Call,
  key: 'factoryId' | 'supplierId',
  usual?: (quotes: PriceQuote[]) => number[],
) {
  const quotes = within(query.startMonth, query.endMonth)
  const wanted = context.req.queries(key)?.map(Number) ?? usual?.(quotes)
  const groups: Record<number, PriceQuote[]> = {}
  for (const quote of quotes) {
    if (wanted?.includes(quote[key]) ?? true) (groups[quote[key]] ??= []).push(quote)
  }
  return { data: groups }
}

route('GET', 'datamanager/price/getAllFactoryList', () => ({ data: factories }))
route('GET', 'datamanager/price/getAllSupplierList', ({ query }) => {
  const quotes = within(query.startDate, query.endDate)
  return { data: suppliers.filter(({ id }) => quotes.some(quote => quote.supplierId === id)) }
})
route('GET', 'datamanager/price/getFactoryChart', call => chart(call, 'factoryId'))
/** Unasked, the five who have quoted most recently. */
route('GET', 'datamanager/price/getSupplierLineChart', call =>
  chart(call, 'supplierId', quotes =>
    [...new Set([...quotes].reverse().map(quote => quote.supplierId))].slice(0, 5),
  ),
)
