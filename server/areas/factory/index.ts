import type { Area } from '../area'
import { layInspections } from './laboratory'
import { layPrices } from './priceSample'
import { layProductInspections } from './productLaboratory'
import './routes'
import { layReceipts } from './stock'

export const factory: Area = {
  samples: {
    prices: layPrices,
    inspections: layInspections,
    productInspections: layProductInspections,
    materialReceipts: layReceipts,
  },
}
