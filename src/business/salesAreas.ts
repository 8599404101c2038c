import { codeOptions } from '@/api/lookups'
import { get } from '@/api/requests'
import type { Id } from '@/common/options'

/** The sales areas, by which lists of customers and their records can be filtered. */
export const salesAreas = codeOptions({
  SS: '山陕',
  JD: '冀东',
  PY: '平原',
  HD: '华东',
  XB: '西北',
  XN: '西南',
})

interface SalesUsers {
  salesmanager?: { userId: Id; nickName: string; salesArea?: string }[]
  sales?: { userId: Id; nickName: string; bossId?: Id }[]
}
/** Loads the sales managers of all areas and their salespeople. */
export const getSalesUsers = () => get<SalesUsers>('system/user/getSalesUserList')
