import { figureOf } from '@/common/json'
import type { Id } from '@/common/options'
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

const isPriced = (quote: PriceChartQuote): quote is Quote => typeof quote.price === 'number'

export const factoryName = (quote?: PriceChartQuote) => quote?.factoryShortName || quote?.factoryName || ''

/** The suppliers' prices over time; with `last`, only the last quote of a day counts. */
export function priceLines(groups: PriceChartGroups, { last = false } = {}): Line[] {
  const suppliers: Record<Id, { name: string; days: Record<string, Quote[]> }> = {}
  const quotes = Object.entries(groups).flatMap(([group, quotes]) => quotes.map(quote => ({ group, quote })))
  for (const { group, quote } of quotes) {
    const date = quote.actualDate?.split(' ')[0]
    if (!date || !isPriced(quote)) continue
    const supplierId = quote.supplierId || group
    const name = quote.supplierName || `供应商${supplierId}`
    const { days } = (suppliers[supplierId] ??= { name, days: {} })
    days[date] = last ? [quote] : [...(days[date] ?? []), quote]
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
      bars: data.factoryComparison.flatMap(({ name: supplierName, values = [] }, supplier) => {
        const given = values[place]
        const { value: price, remark } = typeof given === 'object' ? (given ?? {}) : { value: given }
        const figure = figureOf(price)
        return figure === undefined ? [] : [{ supplier, quote: { supplierName, price: figure, remark } }]
      }),
    }))
  }
  const lists = Object.values(data).filter(quotes => quotes.length)
  const byId = (quotes: PriceChartQuote[]) =>
    Object.fromEntries(quotes.flatMap(quote => (quote.supplierId ? [[quote.supplierId, quote]] : [])))
  const suppliers = Object.keys(byId(lists.flat()))
  return lists.map(quotes => {
    const last = byId(quotes.filter(isPriced)) as Record<string, Quote>
    return {
      name: factoryName(quotes[0]),
      bars: suppliers.flatMap((id, supplier) => (last[id] ? [{ supplier, quote: last[id] }] : [])),
    }
  })
}
