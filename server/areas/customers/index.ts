import type { Area } from '../area'
import { flowTypes } from './flowTypes'
import './routes'

export const customers: Area = { flowTypes }
