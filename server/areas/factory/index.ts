import type { Area } from '../area'
import { layPrices } from './priceSample'
import './routes'

export const factory: Area = { samples: { prices: layPrices } }
