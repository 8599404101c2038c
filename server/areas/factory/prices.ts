/*
 * Holds the price quotes and the fixed list of suppliers, and adds readable names to a quote.
 */
import { factoryName } from '../../company'
import { table, type Row } from '../../store'

/** A supplier's price for a ton of quicklime, for one factory on one day. */
export interface PriceQuote extends Row {
  supplierId: number
  factoryId: number
  price: number
  remark: string
  actualDate: string
}

export const prices = table<PriceQuote>('prices')

/**
 * Ids follow the position, 301 to 306, so reordering the names would reassign stored quotes.
 */
export const suppliers = ['青石灰业', '云岭钙业', '北辰灰业', '岷岳矿业', '江畔钙业', '南溪钙业'].map(
  (name, index) => ({ id: 301 + index, name }),
)
export const supplierName = (id: number) => suppliers.find(supplier => supplier.id === id)?.name

/**
 * The short name drops the first two characters.
 */
export const withNames = (quote: PriceQuote) => ({
  ...quote,
  supplierName: supplierName(quote.supplierId),
  factoryName: factoryName(quote.factoryId),
  factoryShortName: factoryName(quote.factoryId)?.slice(2),
})
