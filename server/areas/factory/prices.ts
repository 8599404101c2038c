import { table, type Row } from '../../store'

/** What a supplier asked a factory for a ton of quicklime on one day. */
export interface PriceQuote extends Row {
  supplierId: number
  supplierName: string
  factoryId: number
  factoryName: string
  factoryShortName: string
  price: number
  remark: string
  actualDate: string
}

export const prices = table<PriceQuote>('prices')

export const suppliers = ['青石灰业', '云岭钙业', '北辰灰业', '岷岳矿业', '江畔钙业', '南溪钙业'].map(
  (name, place) => ({ id: 301 + place, name }),
)
