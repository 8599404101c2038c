import dayjs from 'dayjs'
import type { Months } from '@/api/prices'

/** The last twelve months, this one included. */
export const lastYear = (): Months => ({
  startMonth: dayjs().subtract(11, 'month').format('YYYY-MM'),
  endMonth: dayjs().format('YYYY-MM'),
})
