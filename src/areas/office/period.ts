import { formatTime } from '@/common/format'

/** From when until when, as the lists tell it. */
export const period = ({ startDate, endDate }: { startDate?: string; endDate?: string }) =>
  startDate && endDate ? `${formatTime(startDate)} 至 ${formatTime(endDate)}` : '-'
