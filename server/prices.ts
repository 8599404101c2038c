import dayjs from 'dayjs'
import { factories } from './company'
import { table, type Row } from './store'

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

export const suppliers = [
  '宜兴石灰',
  '湖州钙业',
  '唐山冀东灰业',
  '峨眉矿业',
  '芜湖海创钙业',
  '溧阳天目钙业',
].map((name, place) => ({ id: 301 + place, name }))

/** Each supplier serves two factories and quotes every month; the last one has stopped. */
export function layPrices(): void {
  for (let ago = 14; ago >= 0; ago--) {
    suppliers.forEach((supplier, place) => {
      if (place === suppliers.length - 1 && ago < 3) return
      for (const turn of [0, 1]) {
        const { id, name } = factories[(place + turn) % factories.length]
        prices.add({
          supplierId: supplier.id,
          supplierName: supplier.name,
          factoryId: id,
          factoryName: name,
          factoryShortName: name.slice(2),
          price: 430 + place * 14 + turn * 20 + Math.round(Math.sin(ago / 3 + place) * 30),
          remark: ago % 6 === place ? '量大可议' : '',
          actualDate: dayjs().subtract(ago, 'month').date(1).add(place, 'day').format('YYYY-MM-DD'),
        })
      }
    })
  }
}
