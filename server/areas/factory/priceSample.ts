import dayjs from 'dayjs'
import { factories } from '../../company'
import { prices, suppliers } from './prices'

/** Each supplier serves two factories and quotes every month; the last one has stopped. */
export function addSamplePrices(): void {
  for (let ago = 14; ago >= 0; ago--) {
    suppliers.forEach((supplier, place) => {
      if (place === suppliers.length - 1 && ago < 3) return
      for (const turn of [0, 1]) {
        prices.add({
          supplierId: supplier.id,
          factoryId: factories[(place + turn) % factories.length]!.id,
          price: 430 + place * 14 + turn * 20 + Math.round(Math.sin(ago / 3 + place) * 30),
          remark: ago % 6 === place ? '量大可议' : '',
          actualDate: dayjs().subtract(ago, 'month').date(1).add(place, 'day').format('YYYY-MM-DD'),
        })
      }
    })
  }
}
