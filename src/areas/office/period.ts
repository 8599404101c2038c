import { formatTime } from '@/common/format'

/** From when until when, as the lists tell it. */
export const period = ({ startDate, endDate }: { startDate?: string; endDate?: string }) =>
  startDate && endDate ? `${toMinute(startDate)} 至 ${toMinute(endDate)}` : '-'
const toMinute = (moment: string) => formatTime(moment).slice(0, 16)
