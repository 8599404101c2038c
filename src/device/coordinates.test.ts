/*
 * Checks the shift of satellite positions onto Chinese maps with three cities inside its range and
 * one outside.
 */
import { expect, test } from 'vitest'
import { toMapDatum } from './coordinates'

test.each([
  ['Shanghai', [121.5272106, 31.1774276], [121.531541859215, 31.17530398364597]],
  ['Shenzhen', [113.912316, 22.543847], [113.9171764808363, 22.540796131694766]],
  ['Beijing', [116.377817, 39.911954], [116.38404722455657, 39.91334545536069]],
  ['Paris, where both datums are the same', [2.35, 48.85], [2.35, 48.85]],
])('a satellite position in %s gets its place on the map', (_, [east = 0, north = 0], [x = 0, y = 0]) => {
  const { longitude, latitude } = toMapDatum({ longitude: east, latitude: north })
  // Five digits allow a difference below 0.000005 degrees, about half a metre.
  expect(longitude).toBeCloseTo(x, 5)
  expect(latitude).toBeCloseTo(y, 5)
})
