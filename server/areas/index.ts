import type { Area } from './area'
import { claims } from './claims'
import { customers } from './customers'
import { engineering } from './engineering'
import { factory } from './factory'
import { finance } from './finance'
import { haulage } from './haulage'
import { logistics } from './logistics'
import { office } from './office'
import { performance } from './performance'
import { personnel } from './personnel'
import { purchasing } from './purchasing'
import { sales } from './sales'

/** All areas, in the order in which they add their sample data. */
export const areas: Area[] = [
  office,
  personnel,
  claims,
  finance,
  customers,
  sales,
  logistics,
  haulage,
  purchasing,
  engineering,
  factory,
  performance,
]
