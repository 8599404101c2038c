import { formatDate } from '@/common/format'
import type { Field, Filters } from '@/documents/shapes'

/** The days that a list shows. */
export interface Period {
  startDate: string
  endDate: string
}

const today = () => formatDate(new Date(), 'YYYY-MM-DD')
export const dayOf = (day = ''): Period => ({ startDate: day || today(), endDate: day || today() })
export const yearOf = (day = ''): Period => {
  const year = (day || today()).slice(0, 4)
  return { startDate: `${year}-01-01`, endDate: `${year}-12-31` }
}

export const periodFilter: Field<Filters> = {
  key: 'startDate',
  endKey: 'endDate',
  label: '生产日期',
  kind: 'date',
  required: true,
  placeholder: '选择日期范围',
}

/** Where a form ends: its list, with what was saved in sight. */
export const listWith = (list: string, { startDate, endDate }: Period) =>
  `${list}?startDate=${startDate}&endDate=${endDate}`
