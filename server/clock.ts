import dayjs from 'dayjs'

let sampleTime: string | undefined

/** 2025-03-04 09:00:00 */
export const now = () => sampleTime ?? dayjs().format('YYYY-MM-DD HH:mm:ss')

/** Sample records are laid through the engines themselves, as if it were that time. */
export function atTime<T>(time: string, act: () => T): T {
  const before = sampleTime
  sampleTime = time
  try {
    return act()
  } finally {
    sampleTime = before
  }
}
