import type { Area } from '../area'

export const logistics: Area = {}
