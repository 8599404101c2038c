/** A shift of a factory: times of day as "HH:mm". It may run past midnight. */
export interface Turn {
  name: string
  startTime: string
  endTime: string
}

const minutes = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))
const day = 24 * 60

/** Whether two shifts share a minute. One that ends when it begins lasts all day. */
export function overlap(one: Turn, other: Turn): boolean {
  if (![one, other].every(({ startTime, endTime }) => startTime && endTime)) return false
  const lasts = ({ startTime, endTime }: Turn) => (minutes(endTime) - minutes(startTime) + day) % day || day
  const after = (minutes(other.startTime) - minutes(one.startTime) + day) % day
  return after < lasts(one) || (day - after) % day < lasts(other)
}

/** Says which other shift the one at this place overlaps first, by their numbers. */
export function clash(turns: Turn[], place: number): string {
  const other = turns.findIndex((turn, at) => at !== place && overlap(turn, turns[place]!))
  return other < 0 ? '' : `班次${place + 1}与班次${other + 1}时间冲突`
}
