import dayjs from 'dayjs'
import { round } from '@/common/money'
import { levels } from './levels'

// A customer's unpaid tons over the months, against the bands of its credit.

/** How much was unpaid on a day, and the level that it gave. The oldest comes first. */
export interface Past {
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

const levelIn = ({ clevel }: Past) => Number(clevel) || 0
const monthOf = ({ adate }: Past) => adate.slice(0, 7)

/**
 * Between deliveries the line climbs; a payment lets it fall upright on its day. A level counts from the first of
 * its month: one that has changed since the month before begins there.
 */
const withCorners = (past: Past[]): Past[] =>
  past.flatMap((entry, place) => {
    const before = past[place - 1]
    if (!before || before.adate === entry.adate) return [entry]
    const isFall = entry.quantity < before.quantity
    const first = `${monthOf(entry)}-01`
    const isChange = first > before.adate && first < entry.adate && levelIn(before) !== levelIn(entry)
    const share = dayjs(first).diff(before.adate, 'day') / dayjs(entry.adate).diff(before.adate, 'day')
    const onWay = round(before.quantity + (entry.quantity - before.quantity) * share)
    const { clevel } = isChange ? entry : before
    return [
      ...(isChange ? [{ adate: first, quantity: isFall ? before.quantity : onWay, clevel }] : []),
      ...(isFall ? [{ ...before, adate: entry.adate, clevel }] : []),
      entry,
    ]
  })

export function monthsBetween(start: string, end: string): string[] {
  const count = dayjs(`${end}-01`).diff(`${start}-01`, 'month') + 1
  return Array.from({ length: Math.max(0, count) }, (_, place) =>
    dayjs(`${start}-01`).add(place, 'month').format('YYYY-MM'),
  )
}

/** The points of the line; a month's last day stands just before the next month begins. */
export const trackOf = (past: Past[], months: string[]): Point[] =>
  withCorners(past).flatMap(entry => {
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
 * The bands down to the deepest that the line reaches: the first is the usage of the months that the contract
 * allows, each further one a month more. Without a usage there are none.
 */
export function scaleOf(quantities: number[], usage: number, months: number): Scale {
  const [lowest, highest] = [Math.min(...quantities), Math.max(...quantities)]
  if (!usage || !quantities.length) return { bands: [], min: Math.min(0, lowest) }
  const limits = [0, 1, 2].map(more => round((months + more) * usage))
  const deepest = limits.findIndex(limit => highest <= limit)
  const reached = deepest < 0 ? 3 : deepest
  const min = round(Math.min(lowest, limits[0]!) - usage)
  const max = Math.ceil(Math.max(highest, (months + reached) * usage) * 1.05)
  const bands = levels.slice(0, reached + 1).map((level, place) => ({
    level,
    from: limits[place - 1] ?? min,
    to: limits[place] ?? max,
  }))
  return { bands, min, max }
}
