import type { Area } from '../area'
import { layInspections } from './laboratory'
import { layPrices } from './priceSample'
import './routes'

export const factory: Area = { samples: { prices: layPrices, inspections: layInspections } }
