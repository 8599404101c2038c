/*
 * Checks how raw positions, the text of route steps and seconds are turned into points and words,
 * including input that has to be dropped.
 */
import { expect, test } from 'vitest'
import { durationText, pointsOf, trackOf } from './track'

test('a track leaves out positions without a fix', () => {
  const recorded = [
    { longitude: 0, latitude: 24_000_000 },
    { longitude: 69_312_345, latitude: 23_845_678 },
  ]
  // 69,312,345 / 600,000 is 115.520575; 23,845,678 / 600,000 is rounded to six places.
  expect(trackOf(recorded)).toEqual([{ longitude: 115.520575, latitude: 39.742797 }])
})

test('a way joins the points of its steps, and leaves out what is none', () => {
  const steps = [{ polyline: '1,2;3,4' }, {}, { polyline: '3,4;x' }]
  // The repeated point stays, while 'x' isn't a number and goes.
  expect(pointsOf(steps).map(({ longitude, latitude }) => [longitude, latitude])).toEqual([[1, 2], [3, 4], [3, 4]]) // prettier-ignore
})

test.each([
  [3725, '1小时2分钟'],
  [59, '0小时0分钟'],
  [7200, '2小时0分钟'],
])('%d seconds are %s', (seconds, text) => expect(durationText(seconds)).toBe(text))
