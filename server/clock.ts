import dayjs from 'dayjs'

const timeFormat = 'YYYY-MM-DD HH:mm:ss'
let sampleTime: string | undefined

/** The time, such as "2025-03-04 09:00:00". */
export const now = () => sampleTime ?? dayjs().format(timeFormat)

/** Runs a function as if it were another time. Sample data gets its times in this way. */
export function atTime<T>(time: string, run: () => T): T {
  const previous = sampleTime
  sampleTime = time
  try {
    return run()
  } finally {
    sampleTime = previous
  }
}

// --- Days and times of sample data

/** The date in so many days. A number below 0 gives a date in the past. */
export const day = (days: number) => dayjs().add(days, 'day').format('YYYY-MM-DD')
export const hourOn = (days: number, hour: '09' | '12' | '13' | '17') => `${day(days)} ${hour}:00:00`

/** Early in the day some sample times are still to come: the present time replaces them. */
export const untilNow = (time: dayjs.Dayjs) => (time.isAfter(dayjs()) ? dayjs() : time).format(timeFormat)
/** The time at such an hour so many days ago. */
export const timeAgo = (days: number, time: string) => untilNow(dayjs(`${day(-days)} ${time}`))
