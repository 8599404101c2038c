import { factories } from '../../company'
import { refuse, route, type Call, type Fields } from '../../http'
import { serveRecords } from '../../records'
import { textIn } from '../../sent'
import { prices, suppliers, withNames, type PriceQuote } from './prices'

const within = (from = '', until = '9999') =>
  prices
    .filter(({ actualDate }) => actualDate >= from && actualDate.slice(0, until.length) <= until)
    .sort((a, b) => a.actualDate.localeCompare(b.actualDate))

/** The quotes of some factories or suppliers, by their ids. */
function chart(
  { query, context }: Call,
  key: 'factoryId' | 'supplierId',
  usual?: (quotes: PriceQuote[]) => number[],
) {
  const quotes = within(query.startMonth, query.endMonth)
  const wanted = context.req.queries(key)?.map(Number) ?? usual?.(quotes)
  const groups: Record<number, Fields[]> = {}
  for (const quote of quotes) {
    if (wanted?.includes(quote[key]) ?? true) (groups[quote[key]] ??= []).push(withNames(quote))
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

/** A quote for several factories is one for each of them. */
route('POST', 'datamanager/price', ({ body }) => {
  const { supplierId, factoryId, actualDate, price, remark } = body
  const supplier = suppliers.find(({ id }) => String(id) === String(supplierId)) ?? refuse('请选择供应商')
  const wanted = [factoryId].flat().map(String)
  const chosen = factories.filter(({ id }) => wanted.includes(String(id)))
  if (!chosen.length || !textIn(actualDate) || !(Number(price) >= 0)) refuse('报价信息不完整')
  for (const { id } of chosen) {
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
    startDate: (quote, from) => quote.actualDate >= from,
    endDate: (quote, until) => quote.actualDate <= until,
  },
})
