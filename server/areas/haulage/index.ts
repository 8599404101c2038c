import type { Area } from '../area'
import './drivers'
import './papers'
import { layHaulage } from './sample'
import './waybills'

export const haulage: Area = { samples: { haulage: layHaulage } }
