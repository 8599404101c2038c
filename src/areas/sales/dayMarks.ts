import dayjs from 'dayjs'

/** The texts below the days with a report (`filled`) and without one. */
export interface Words {
  filled?: string
  unfilled?: string
}

/** Marks the days of a month "YYYY-MM" up to today. */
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
    const text = day.format('YYYY-MM-DD')
    marks[text] = days.has(text) ? filled : unfilled
  }
  return marks
}
