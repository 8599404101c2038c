import dayjs from 'dayjs'
import { round } from '@/common/money'
import { levels } from './levels'

// The chart of a customer's unpaid tons over the months, with a band for each credit level.

/** The unpaid tons on a day, and the customer's credit level. A history begins with the oldest entry. */
export interface HistoryEntry {
  adate: string
  quantity: number
  clevel?: number | string
}
export interface Point {
  /** In months from the start of the track. */
  x: number
  quantity: number
  level: number
}

const levelIn = ({ clevel }: HistoryEntry) => Number(clevel) || 0
const monthOf = ({ adate }: HistoryEntry) => adate.slice(0, 7)

/**
 * Adds the points where the line bends. Between deliveries it rises steadily, and on the day of a payment it drops. A
 * new level begins on the first of its month.
 */
const withCorners = (history: HistoryEntry[]): HistoryEntry[] =>
  history.flatMap((entry, index) => {
    const previous = history[index - 1]
    if (!previous || previous.adate === entry.adate) return [entry]
    const isPayment = entry.quantity < previous.quantity
    const first = `${monthOf(entry)}-01`
    const isNewLevel = first > previous.adate && first < entry.adate && levelIn(previous) !== levelIn(entry)
    const share = dayjs(first).diff(previous.adate, 'day') / dayjs(entry.adate).diff(previous.adate, 'day')
    const between = round(previous.quantity + (entry.quantity - previous.quantity) * share)
    const { clevel } = isNewLevel ? entry : previous
    return [
      ...(isNewLevel ? [{ adate: first, quantity: isPayment ? previous.quantity : between, clevel }] : []),
      ...(isPayment ? [{ ...previous, adate: entry.adate, clevel }] : []),
      entry,
    ]
  })

export function monthsBetween(start: string, end: string): string[] {
  const count = dayjs(`${end}-01`).diff(`${start}-01`, 'month') + 1
  return Array.from({ length: Math.max(0, count) }, (_, index) =>
    dayjs(`${start}-01`).add(index, 'month').format('YYYY-MM'),
  )
}

/** The points of the line. A month's last day lies just before the beginning of the next month. */
export const trackOf = (history: HistoryEntry[], months: string[]): Point[] =>
  withCorners(history).flatMap(entry => {
    const month = months.indexOf(monthOf(entry))
    if (month < 0) return []
    const day = dayjs(entry.adate)
    const share = Math.min((day.date() - 1) / (day.daysInMonth() - 1), 0.98)
    return { x: month + share, quantity: entry.quantity, level: levelIn(entry) }
  })

interface Band {
  level: (typeof levels)[number]
  from: number
  to: number
}
export interface Scale {
  bands: Band[]
  min: number
  max?: number
}

/**
 * The bands of the levels, as far as the line reaches. The first band covers the tons of `months`, the time that the
 * contract gives for paying, and each further band one month more. Without a monthly `usage` there are no bands.
 */
export function scaleOf(quantities: number[], usage: number, months: number): Scale {
  const [lowest, highest] = [Math.min(...quantities), Math.max(...quantities)]
  if (!usage || !quantities.length) return { bands: [], min: Math.min(0, lowest) }
  const limits = [0, 1, 2].map(moreMonths => round((months + moreMonths) * usage))
  const lastBand = limits.findIndex(limit => highest <= limit)
  const reached = lastBand < 0 ? 3 : lastBand
  const min = round(Math.min(lowest, limits[0]!) - usage)
  const max = Math.ceil(Math.max(highest, (months + reached) * usage) * 1.05)
  const bands = levels.slice(0, reached + 1).map((level, index) => ({
    level,
    from: limits[index - 1] ?? min,
    to: limits[index] ?? max,
  }))
  return { bands, min, max }
}
