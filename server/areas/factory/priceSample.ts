import dayjs from 'dayjs'
import { factories } from '../../company'
import { prices, suppliers } from './prices'

/** Adds monthly quotes of each supplier for two factories. The last supplier has stopped three months ago. */
export function addSamplePrices(): void {
  for (let monthsAgo = 14; monthsAgo >= 0; monthsAgo--) {
    suppliers.forEach((supplier, index) => {
      if (index === suppliers.length - 1 && monthsAgo < 3) return
      for (const factoryIndex of [0, 1]) {
        prices.add({
          supplierId: supplier.id,
          factoryId: factories[(index + factoryIndex) % factories.length]!.id,
          price: 430 + index * 14 + factoryIndex * 20 + Math.round(Math.sin(monthsAgo / 3 + index) * 30),
          remark: monthsAgo % 6 === index ? '量大可议' : '',
          actualDate: dayjs().subtract(monthsAgo, 'month').date(1).add(index, 'day').format('YYYY-MM-DD'),
        })
      }
    })
  }
}
