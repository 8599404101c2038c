/*
 * Registers the haulage routes by importing them and offers their samples.
 */
import type { Area } from '../area'
import './drivers'
import './papers'
import { addSampleHaulage } from './sample'
import './waybills'

export const haulage: Area = { samples: { haulage: addSampleHaulage } }
