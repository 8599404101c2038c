import dayjs from 'dayjs'

let pretended: string | undefined

/** 2025-03-04 09:00:00 */
export const now = () => pretended ?? dayjs().format('YYYY-MM-DD HH:mm:ss')

/** Sample records are laid through the engines themselves, as if it were that time. */
export function at<T>(time: string, act: () => T): T {
  const before = pretended
  pretended = time
  try {
    return act()
  } finally {
    pretended = before
  }
}
