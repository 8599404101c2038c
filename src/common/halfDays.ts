import dayjs from 'dayjs'

export type Edge = 'start' | 'end'

/** The times at which a period may start or end if it is counted in half days. */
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

/** Splits a stored time, such as "2025-03-04 10:00:00", into its day and the nearest time that the user can choose. */
export function readMoment(
  moment: string,
  edge: Edge,
  allHours = false,
): { day: string; time: string } | undefined {
  const date = dayjs(moment)
  if (!/\d[ T]\d/.test(moment) || !date.isValid()) return
  const times = timesOf(edge, allHours)
  const index = allHours ? date.hour() : Number(date.hour() >= (edge === 'start' ? 12 : 13))
  return { day: date.format('YYYY-MM-DD'), time: times[index]!.time }
}
