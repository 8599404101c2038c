import dayjs from 'dayjs'

/** What is written under the days of a month that have a report, and under those that lack one. */
export interface Words {
  filled?: string
  unfilled?: string
}

/** Marks the days of a month "YYYY-MM" up to today; a month to come has none. */
export function dayMarks(
  month: string,
  reported: string[],
  { filled = '', unfilled = '' }: Words,
  today = dayjs(),
): Record<string, string> {
  const first = dayjs(`${month}-01`)
  const end = first.endOf('month')
  const last = end.isAfter(today) ? today : end
  const days = new Set(reported.map(day => dayjs(day).format('YYYY-MM-DD')))
  const marks: Record<string, string> = {}
  for (let day = first; !day.isAfter(last); day = day.add(1, 'day')) {
    const written = day.format('YYYY-MM-DD')
    marks[written] = days.has(written) ? filled : unfilled
  }
  return marks
}
