import { figureOf } from '@/common/json'
import type { FactoryComparison, PriceChartGroups, PriceChartQuote } from './prices'

export type Quote = PriceChartQuote & { price: number }
export interface Line {
  name: string
  /** In their order; a day's price is the highest of its quotes. */
  days: { date: string; price: number; quotes: Quote[] }[]
}
export interface FactoryBars {
  name: string
  bars: { supplier: number; quote: Pick<Quote, 'supplierName' | 'price' | 'remark'> }[]
}

// Suppliers are collected in objects by their ids. An object lists these in rising order, whatever the order of
// the reply, so that each supplier keeps its place and with it its colour.

const priced = (quotes: PriceChartQuote[]) =>
  quotes.flatMap((quote): Quote[] => {
    const price = figureOf(quote.price)
    return price === undefined ? [] : [{ ...quote, price }]
  })
const groupsIn = (groups: PriceChartGroups) => Object.entries(groups).filter(([, quotes]) => quotes?.length)

export const factoryName = (quote?: PriceChartQuote) => quote?.factoryShortName || quote?.factoryName || ''

/** The suppliers' prices over time; with `last`, only the last quote of a day counts. */
export function priceLines(groups: PriceChartGroups, { last = false } = {}): Line[] {
  const suppliers: Record<string, { name: string; days: Record<string, Quote[]> }> = {}
  for (const [group, quotes] of groupsIn(groups)) {
    for (const quote of priced(quotes)) {
      const date = quote.actualDate?.split(' ')[0]
      if (!date) continue
      const supplier = quote.supplierId ?? group
      const { days } = (suppliers[supplier] ??= {
        name: quote.supplierName || `供应商${supplier}`,
        days: {},
      })
      days[date] = last ? [quote] : [...(days[date] ?? []), quote]
    }
  }
  return Object.values(suppliers).map(({ name, days }) => ({
    name,
    days: Object.keys(days)
      .sort()
      .map(date => ({
        date,
        quotes: days[date]!,
        price: Math.max(...days[date]!.map(({ price }) => price)),
      })),
  }))
}

const isCompared = (data: PriceChartGroups | FactoryComparison): data is FactoryComparison =>
  'factoryNames' in data && 'factoryComparison' in data

/** Side by side for each factory: what its suppliers asked last. */
export function factoryBars(data: PriceChartGroups | FactoryComparison): FactoryBars[] {
  if (isCompared(data)) {
    return data.factoryNames.map((name, place) => ({
      name,
      bars: data.factoryComparison.flatMap(({ name: supplierName = '', values = [] }, supplier) => {
        const given = values[place]
        const { value: price, remark } = typeof given === 'object' ? (given ?? {}) : { value: given }
        return priced([{ supplierName, price, remark }]).map(quote => ({ supplier, quote }))
      }),
    }))
  }
  const lists = groupsIn(data).map(([, quotes]) => quotes)
  const named = (quotes: PriceChartQuote[]) =>
    quotes.filter(({ supplierId, supplierName }) => supplierId && supplierName)
  const suppliers = Object.keys(
    Object.fromEntries(named(lists.flat()).map(({ supplierId }) => [supplierId, true])),
  )
  return lists.map(quotes => {
    const last = Object.fromEntries(priced(named(quotes)).map(quote => [quote.supplierId, quote]))
    return {
      name: factoryName(quotes[0]),
      bars: suppliers.flatMap((id, supplier) => (last[id] ? [{ supplier, quote: last[id] }] : [])),
    }
  })
}
