import dayjs from 'dayjs'

/**
 * The range of months "YYYY-MM" after the user has tapped one. The second tap ends the range, unless the month can't be
 * its end: then a new range begins there, and `notice` tells the user why.
 */
export function tapMonth(
  [start, end]: string[],
  month: string,
  most = Infinity,
): { range: string[]; notice?: string } {
  if (!start || end) return { range: [month] }
  if (month < start) return { range: [month], notice: '请选择结束月份' }
  const months = dayjs(month).diff(start, 'month') + 1
  if (months > most) return { range: [month], notice: `最多只能选择${most}个月` }
  return { range: [start, month] }
}
