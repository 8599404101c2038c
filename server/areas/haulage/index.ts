import type { Area } from '../area'

export const haulage: Area = {}
