import dayjs from 'dayjs'
import type { AnyField } from '@/components/fields/fields'
import type { Months } from './prices'

/** The last twelve months, this one included. */
export const lastYear = (): Months => ({
  startMonth: dayjs().subtract(11, 'month').format('YYYY-MM'),
  endMonth: dayjs().format('YYYY-MM'),
})

export const thisYear = (): Months => ({
  startMonth: dayjs().format('YYYY-01'),
  endMonth: dayjs().format('YYYY-12'),
})

/** There is always a range of months. */
export const monthsField: AnyField = {
  kind: 'month',
  key: 'startMonth',
  endKey: 'endMonth',
  label: '报价日期',
  placeholder: '选择报价日期',
  required: true,
}
