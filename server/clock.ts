import dayjs from 'dayjs'

let sampleTime: string | undefined

/** The time, such as "2025-03-04 09:00:00". */
export const now = () => sampleTime ?? dayjs().format('YYYY-MM-DD HH:mm:ss')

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
