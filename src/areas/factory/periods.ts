import { formatDate } from '@/common/format'

/** The days that a list shows. */
export interface Period {
  startDate: string
  endDate: string
}

const today = () => formatDate(new Date(), 'YYYY-MM-DD')
export const dayOf = (day = today()): Period => ({ startDate: day, endDate: day })
export const yearOf = (day = today()): Period => {
  const year = day.slice(0, 4)
  return { startDate: `${year}-01-01`, endDate: `${year}-12-31` }
}

/** Where a form ends: its list, with what was saved in sight. */
export const listWith = (list: string, { startDate, endDate }: Period) =>
  `${list}?startDate=${startDate}&endDate=${endDate}`
