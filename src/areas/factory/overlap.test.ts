/*
 * Tries each pair of shifts in both orders, since the answer must not depend on which comes first.
 */
import { expect, test } from 'vitest'
import { overlap } from './overlap'

/**
 * Cuts at fixed places, so times need two-digit hours; "08:00-" leaves endTime empty, and such a
 * shift overlaps nothing.
 */
const turn = (times: string) => ({ name: '', startTime: times.slice(0, 5), endTime: times.slice(6) })

test.each([
  ['08:00-16:00', '16:00-00:00', false],
  ['16:00-00:00', '00:00-08:00', false],
  ['20:00-08:00', '08:00-20:00', false],
  ['08:00-16:00', '12:00-20:00', true],
  ['08:00-16:00', '06:00-20:00', true],
  ['22:00-06:00', '05:00-07:00', true],
  ['22:00-06:00', '23:00-02:00', true],
  ['08:00-08:00', '12:00-13:00', true],
  ['08:00-', '08:00-16:00', false],
])('%s and %s overlap: %s', (one, other, expected) => {
  expect(overlap(turn(one), turn(other))).toBe(expected)
  expect(overlap(turn(other), turn(one))).toBe(expected)
})
