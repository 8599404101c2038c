import dayjs from 'dayjs'
import { shallowRef, type ShallowRef } from 'vue'
import type { AnyField } from '@/components/fields/fields'
import { onShow } from '@/host'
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

/** The months that a chart begins with. If the app stays open into another month, the chart goes along. */
export function useFirstMonths(filters: ShallowRef<Months>, present: () => Months) {
  const months = shallowRef(present())
  onShow(() => {
    const { startMonth, endMonth } = months.value
    const next = present()
    if (next.endMonth === endMonth) return
    months.value = next
    if (filters.value.startMonth === startMonth && filters.value.endMonth === endMonth)
      filters.value = { ...filters.value, ...next }
  })
  return months
}

/** There is always a range of months. */
export const monthsField: AnyField = {
  kind: 'month',
  key: 'startMonth',
  endKey: 'endMonth',
  label: '报价日期',
  placeholder: '选择报价日期',
  required: true,
}
