import type { Position } from './native'

// Phones tell their position in the datum WGS-84. Maps of China use the datum GCJ-02, in which the same place lies some
// hundred metres away. The shift between them comes from the official formula.

const axis = 6378245
const eccentricity = 0.006693421622965943
const waves = (value: number, parts: [factor: number, turns: number][]) =>
  (parts.reduce((sum, [factor, turns]) => sum + factor * Math.sin(value * turns * Math.PI), 0) * 2) / 3

/** Turns a satellite position into one for Chinese maps. Outside China nothing changes. */
export function toMapDatum({ longitude, latitude }: Position): Position {
  if (longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271) {
    return { longitude, latitude }
  }
  const [x, y] = [longitude - 105, latitude - 35]
  const common = 0.1 * x * y + waves(x, [[20, 6], [20, 2]]) // prettier-ignore
  const north =
    -100 + 2 * x + 3 * y + 0.2 * y * y + 0.2 * Math.sqrt(Math.abs(x)) + common +
    waves(y, [[20, 1], [40, 1 / 3], [160, 1 / 12], [320, 1 / 30]]) // prettier-ignore
  const east =
    300 + x + 2 * y + 0.1 * x * x + 0.1 * Math.sqrt(Math.abs(x)) + common +
    waves(x, [[20, 1], [40, 1 / 3], [150, 1 / 12], [300, 1 / 30]]) // prettier-ignore

  const angle = (latitude / 180) * Math.PI
  const curve = 1 - eccentricity * Math.sin(angle) ** 2
  const perNorth = (((axis * (1 - eccentricity)) / curve ** 1.5) * Math.PI) / 180
  const perEast = ((axis / Math.sqrt(curve)) * Math.cos(angle) * Math.PI) / 180
  return { longitude: longitude + east / perEast, latitude: latitude + north / perNorth }
}
