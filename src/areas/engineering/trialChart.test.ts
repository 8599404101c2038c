/*
 * Checks the limits of both chart axes, for no values, equal values, small spans and negative
 * values.
 */
import { expect, test } from 'vitest'
import { calculateNiceRange, calculateNiceRangeForPercentage } from './trialChart'

test.each([
  [[], 0, 100],
  [[0.5], 0, 10],
  [[3], 0, 5],
  [[37.5, 12], 0, 40],
  [[65], 0, 80],
  [[-12, 30], -15, 30],
])('the axis for the percentages %j goes from %d to %d', (values, ...range) => {
  expect(calculateNiceRangeForPercentage(values)).toEqual(range)
})

// For 10 and 20.5 a fifth of the span is 2.1, so the step is 5 and the top 25.
test.each([
  [[], 100],
  [[0, 0], 10],
  [[44.5], 54.5],
  [[0.3, 0.8], 2],
  [[44.5, 60], 60],
  [[10, 20.5], 25],
  [[100, 350], 350],
  [[-100, 10], 250],
  // Stored fees may be negative, but an axis always needs a maximum above 0.
  [[-5], 10],
  [[-0.5, 0], 10],
])('the axis for the fees %j goes from 0 to %d', (values, max) => {
  expect(calculateNiceRange(values)).toEqual([0, max])
})
