import type { Area } from '../area'
import { flowTypes } from './flowTypes'

export const engineering: Area = { flowTypes }
