import { codeOptions } from '@/api/lookups'

/** The sales areas, by which lists of customers and their records can be filtered. */
export const salesAreas = codeOptions({
  SS: '山陕',
  JD: '冀东',
  PY: '平原',
  HD: '华东',
  XB: '西北',
  XN: '西南',
})
