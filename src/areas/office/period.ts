import { formatDate } from '@/common/format'
import { readMoment, type Edge } from '@/common/halfDays'

/** A stored time in full: it may end after the hour or the minute. An unreadable text stays as it is. */
export const fullTime = (text?: string) =>
  formatDate(text?.replace(/^(\S+ \d{1,2})$/, '$1:00').replace(/^(\S+ \d{1,2}:\d\d)$/, '$1:00')) || text

/** From when until when, as the lists tell it. */
export const period = ({ startDate, endDate }: { startDate?: string; endDate?: string }) =>
  startDate && endDate ? `${fullTime(startDate)} 至 ${fullTime(endDate)}` : '-'

/** A chosen half day by its hour: 2025年3月4日 9点. */
export const byHour = (edge: Edge) => (moment: string) => {
  const half = readMoment(moment, edge)
  return half ? `${formatDate(half.day, 'YYYY年M月D日')} ${parseInt(half.time)}点` : moment
}
