/*
 * Checks how the days, the allowance and the totals of a journey are worked out, with dates in
 * either order or missing and with amounts as numbers or text.
 */
import { expect, test } from 'vitest'
import { allowance, costOf, daysOf, totalOf, type Leg } from './travelCosts'

const leg = (fields: Partial<Leg>) => fields as Leg

test.each([
  ['2025-01-30', '2025-02-02', 4],
  ['2025-02-02', '2025-01-30', 4],
  ['2025-03-07', '2025-03-07', 1],
  ['2025-03-07', '', undefined],
])('from %s to %s the first and the last day count', (startDate, endDate, days) => {
  expect(daysOf(leg({ startDate, endDate }))).toBe(days)
})

test('the costs of all legs add up to the cent', () => {
  // Mixes numbers, empty text and a thousands separator; 0.1 + 0.2 would show binary rounding
  // errors.
  const legs = [
    leg({ seatMoney: 0.1, roomMoney: '0.2', offDay: 2, standardMoney: 300, otherMoney: '' }),
    leg({ transportMoney: '1,000.05' }),
  ]
  expect(allowance(legs[0]!)).toBe(300)
  expect(costOf(legs[0]!)).toBe(300.3)
  expect(totalOf(legs)).toBe(1300.35)
})
