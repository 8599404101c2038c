/*
 * Checks how a stored time is fitted to the times on offer, in half days or in full hours.
 */
import { expect, it } from 'vitest'
import { readMoment } from './halfDays'

// A start turns to the afternoon at 12, an end only at 13, so 12:59 still ends at 12:00. With all
// hours the minutes are cut off: 08:30 gives 08:00.
it.each([
  ['2025-03-04 10:00:00', 'start', false, '09:00'],
  ['2025-03-04 12:00:00', 'start', false, '13:00'],
  ['2025-03-04 12:59:00', 'end', false, '12:00'],
  ['2025-03-04 13', 'end', false, '17:00'],
  ['2025-03-04T08:30:00', 'start', true, '08:00'],
] as const)('reads %s as a %s', (moment, edge, allHours, time) => {
  expect(readMoment(moment, edge, allHours)).toEqual({ day: '2025-03-04', time })
})

it('reads nothing from a day without a time', () => {
  expect(readMoment('2025-03-04', 'start')).toBeUndefined()
})
