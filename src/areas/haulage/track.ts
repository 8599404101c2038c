import type { Position } from '@/device/position'

interface Step {
  polyline?: string
}

/** The points of all steps, in their order: "116.4,39.9;116.5,39.8". */
export const pointsOf = (steps: Step[] = []): Position[] =>
  steps
    .flatMap(({ polyline = '' }) => polyline.split(';').filter(Boolean))
    .map(point => {
      const [longitude = NaN, latitude = NaN] = point.split(',').map(Number)
      return { longitude, latitude }
    })
    .filter(({ longitude, latitude }) => Number.isFinite(longitude + latitude))

/** Positions come in 1/600000 of a degree; one with a zero has no fix. */
export const trackOf = (recorded: Position[] = []): Position[] => {
  const degrees = (units: number) => Number((units / 600_000).toFixed(6))
  return recorded
    .filter(({ longitude, latitude }) => longitude && latitude)
    .map(({ longitude, latitude }) => ({ longitude: degrees(longitude), latitude: degrees(latitude) }))
}

/** 1小时2分钟 */
export const durationText = (seconds: number) =>
  `${Math.floor(seconds / 3600)}小时${Math.floor((seconds % 3600) / 60)}分钟`
