import dayjs from 'dayjs'

/** What a tap on a month "YYYY-MM" makes of a range being chosen, with a word where the tap began it anew. */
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
