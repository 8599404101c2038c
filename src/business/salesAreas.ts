import { coded } from '@/api/lookups'

/** Customers and what is written about them are looked through by these areas. */
export const salesAreas = coded({
  SS: '山陕',
  JD: '冀东',
  PY: '平原',
  HD: '华东',
  XB: '西北',
  XN: '西南',
})
