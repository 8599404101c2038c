import type { Area } from '../area'
import { flowTypes } from './flowTypes'

export const claims: Area = { flowTypes }
