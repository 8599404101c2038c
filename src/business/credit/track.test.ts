/*
 * Checks the geometry of the unpaid-tons chart with hand-made histories: where the line bends, and
 * which bands and limits the axis gets.
 */
import { describe, expect, test } from 'vitest'
import { monthsBetween, scaleOf, trackOf, type HistoryEntry } from './track'

const history: HistoryEntry[] = [
  { adate: '2025-06-10', quantity: 100, clevel: 1 },
  { adate: '2025-07-15', quantity: 250, clevel: 2 },
  { adate: '2025-07-20', quantity: 200, clevel: '2' },
]
/**
 * Rounds x to two decimals, so that day fractions such as 9/29 can be compared exactly.
 */
const points = (history: HistoryEntry[], months = monthsBetween('2025-06', '2025-11')) =>
  trackOf(history, months).map(({ x, quantity, level }) => [Number(x.toFixed(2)), quantity, level])

describe('The line of unpaid tons', () => {
  // 1 July lies 21 of 35 days after 10 June, so the line has reached 100 + 150 × 0.6 = 190 there.
  // The payment on 20 July gives two points at the same x, from 250 down to 200. The text '2'
  // counts as the same level as the number 2.
  test('rises between deliveries, drops on the day of a payment, and changes its level on the first of a month', () => {
    expect(points(history)).toEqual([
      [0.31, 100, 1],
      [1, 190, 2],
      [1.47, 250, 2],
      [1.63, 250, 2],
      [1.63, 200, 2],
    ])
  })

  test.each<[string, HistoryEntry[], unknown[]]>([
    [
      'the last day of a month comes before the next month',
      [{ adate: '2025-06-30', quantity: 5 }],
      [[0.98, 5, 0]],
    ],
    ['days outside the months are left out', [{ adate: '2025-05-31', quantity: 5 }], []],
    [
      'the debt stays the same until the day of a payment, also if the level has changed before',
      [
        { adate: '2025-06-20', quantity: 80, clevel: 1 },
        { adate: '2025-07-05', quantity: 10, clevel: 2 },
      ],
      [
        [0.66, 80, 1],
        [1, 80, 2],
        [1.13, 80, 2],
        [1.13, 10, 2],
      ],
    ],
  ])('%s', (_, entries, expected) => expect(points(entries)).toEqual(expected))
})

// In the first case the limits are 100, 200 and 300; 250 falls in the third band, and the axis
// ends 5% above it at 315. When 900 exceeds all limits, the fourth band reaches up to the axis end
// instead.
test.each([
  ['three bands', [100, 250], 100, 1, [0, 100, 200, 300], 315],
  ['a contract without credit', [20], 50, 0, [-50, 0, 50], 53],
  ['more than all bands', [900], 100, 1, [0, 100, 200, 300, 945], 945],
  ['a customer that has paid in advance', [-30], 100, 1, [-130, 100], 105],
])('the scale of %s', (_, quantities, usage, months, limits, max) => {
  const { bands, ...scale } = scaleOf(quantities, usage, months)
  expect([bands[0]!.from, ...bands.map(({ to }) => to)]).toEqual(limits)
  expect(scale).toEqual({ min: limits[0], max })
})

// The result has no `max`, and `min` is the lowest quantity because it is below 0.
test('without a usage there are no bands', () => {
  expect(scaleOf([-5, 30], 0, 1)).toEqual({ bands: [], min: -5 })
})
