import type { Area } from '../area'
import './lookups'
import './routes'
import { layOrders } from './sample'

export const logistics: Area = { samples: { orders: layOrders } }
