/*
 * Importing the route modules registers their requests; the export offers the sample orders.
 */
import type { Area } from '../area'
import './lookups'
import './routes'
import { addSampleOrders } from './sample'

export const logistics: Area = { samples: { orders: addSampleOrders } }
