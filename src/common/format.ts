import dayjs from 'dayjs'

export type DateValue = Date | number | string | null | undefined

/** Writes a date in this pattern. An empty or unreadable date gives an empty text. */
export function formatDate(value: DateValue, pattern = 'YYYY-MM-DD HH:mm:ss'): string {
  const date = dayjs(value || null)
  return date.isValid() ? date.format(pattern) : ''
}

/** Writes a stored time to the minute. It may end after the hour. A day alone and an unreadable text stay as they are. */
export function toMinute(text = ''): string {
  if (/^\d{4}-\d{1,2}-\d{1,2}$/.test(text)) return text
  const whole = text.replace(/^(\d{4}-\d{1,2}-\d{1,2} \d{1,2})$/, '$1:00')
  return formatDate(whole, 'YYYY-MM-DD HH:mm') || text
}

/** The time since a date in everyday words, such as 3分钟前. */
export function timeAgo(value: DateValue): string {
  const date = dayjs(value || null)
  if (!date.isValid()) return ''
  const now = dayjs()
  const minutes = now.diff(date, 'minute')
  if (minutes < 1) return '刚刚'
  if (minutes < 60) return `${minutes}分钟前`
  const hours = now.diff(date, 'hour')
  if (hours < 24) return `${hours}小时前`
  const today = now.startOf('day')
  if (!date.isBefore(today.subtract(1, 'day'))) return '昨天'
  if (!date.isBefore(today.subtract(2, 'day'))) return '前天'
  const days = now.diff(date, 'day')
  if (days < 7) return `${days}天前`
  return date.format(date.isSame(now, 'year') ? 'M月D日' : 'YYYY年M月D日')
}

/** Writes a number with "," between the thousands: 1,234.5. */
export function thousand(value: number | string | null | undefined): string {
  const [whole = '', ...fraction] = String(value ?? '').split('.')
  return [whole.replace(/\B(?=(\d{3})+(?!\d))/g, ','), ...fraction].join('.')
}
