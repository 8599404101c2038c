import dayjs from 'dayjs'

export type Edge = 'start' | 'end'

/** The times of day at which a period may start or end, counted in half days. */
const halves: Record<Edge, { label: string; time: string }[]> = {
  start: [
    { label: '上午 9:00', time: '09:00' },
    { label: '下午 13:00', time: '13:00' },
  ],
  end: [
    { label: '上午 12:00', time: '12:00' },
    { label: '下午 17:00', time: '17:00' },
  ],
}
const hours = Array.from({ length: 24 }, (_, hour) => {
  const time = `${String(hour).padStart(2, '0')}:00`
  return { label: time, time }
})

export const timesOf = (edge: Edge, allHours = false) => (allHours ? hours : halves[edge])

/** Reads a stored moment, such as "2025-03-04 10:00:00", as a day and one of the times that can be chosen. */
export function readMoment(
  moment: string,
  edge: Edge,
  allHours = false,
): { day: string; time: string } | undefined {
  const read = dayjs(moment)
  if (!/\d[ T]\d/.test(moment) || !read.isValid()) return
  const times = timesOf(edge, allHours)
  const place = allHours ? read.hour() : Number(read.hour() >= (edge === 'start' ? 12 : 13))
  return { day: read.format('YYYY-MM-DD'), time: times[place]!.time }
}
