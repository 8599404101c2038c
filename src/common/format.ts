import dayjs from 'dayjs'

export type DateValue = Date | number | string | null | undefined

/** A date text by its pattern. An empty or unreadable date shows nothing. */
export function formatDate(value: DateValue, pattern = 'YYYY-MM-DD HH:mm:ss'): string {
  const date = dayjs(value || null)
  return date.isValid() ? date.format(pattern) : ''
}

/** A point in time; stored texts may end at the hour. What can't be read stays as written. */
export function formatTime(text: string): string {
  const whole = text.replace(/^(\d{4}-\d{1,2}-\d{1,2} \d{1,2})$/, '$1:00')
  return formatDate(whole) || text
}

/** How long ago something happened, in the words people use. */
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

/** A number with "," between groups of three digits of its whole part. */
export function thousand(value: number | string | null | undefined): string {
  const [whole = '', ...fraction] = String(value ?? '').split('.')
  return [whole.replace(/\B(?=(\d{3})+(?!\d))/g, ','), ...fraction].join('.')
}
