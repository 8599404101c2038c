import dayjs from 'dayjs'

/** A range of days with its name. */
export interface Period {
  name: string
  startDate: string
  endDate: string
}

export const ownChoice = '自定义'

/** The periods that have a tab. */
export function periods(today = dayjs()): Period[] {
  const lastMonth = today.subtract(1, 'month')
  const ranges: [name: string, start: dayjs.Dayjs, end: dayjs.Dayjs][] = [
    ['今日', today, today],
    ['昨日', today.subtract(1, 'day'), today.subtract(1, 'day')],
    ['前天', today.subtract(2, 'day'), today.subtract(2, 'day')],
    ['近一周', today.subtract(7, 'day'), today],
    ['当月', today.startOf('month'), today.endOf('month')],
    ['上月', lastMonth.startOf('month'), lastMonth.endOf('month')],
    ['当年', today.startOf('year'), today.endOf('year')],
  ]
  return ranges.map(([name, start, end]) => ({
    name,
    startDate: start.format('YYYY-MM-DD'),
    endDate: end.format('YYYY-MM-DD'),
  }))
}

/** The period as of today: a tab that was chosen yesterday now has other days. */
export const renewed = <Chosen extends Period>(period: Chosen, today = dayjs()): Chosen => ({
  ...period,
  ...periods(today).find(({ name }) => name === period.name),
})

/** Tells which charts fit a period. The year's target needs days of one year, and the plans need days of one month. */
export function scopeOf({ name, startDate, endDate }: Period) {
  const isOneYear = startDate.slice(0, 4) === endDate.slice(0, 4)
  return {
    isOneYear,
    isOneMonth: startDate.slice(5, 7) === endDate.slice(5, 7),
    /** The charts show ten thousands of tons in place of tons. */
    inTenThousands: !isOneYear || name === '当年',
  }
}
