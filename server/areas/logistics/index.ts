import type { Area } from '../area'
import './routes'

export const logistics: Area = {}
