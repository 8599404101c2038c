/*
 * Checks calculateFees with amounts and prices given as numbers, as text, as empty strings and as
 * unreadable text.
 */
import { expect, test } from 'vitest'
import { calculateFees } from './trialFees'

const prices = {
  semiDryCalciumUnivalent: 1000,
  dryCalciumUnivalent: '1200',
  bakingSodaUnivalent: 2000,
  semiDryHighCalciumUnivalent: 1500,
  dryHighCalciumUnivalent: 1800,
  flyAshTreatmentUnivalent: 500,
  steamUnivalent: 300,
}
const day = {
  furnaceGarbageAmount: 500,
  semiDryCalciumUsage: 2,
  dryCalciumUsage: '1',
  dryBakingSodaUsage: 1,
  semiDryHighCalciumUsage: 1.5,
  dryHighCalciumUsage: 1,
  flyAshAmount: 20,
  steamUsage: 10,
}
/**
 * Three ways to count as 0: empty, zero and not a number. Their sum is 0, which must not be
 * divided by.
 */
const noOrdinary = { semiDryCalciumUsage: '', dryCalciumUsage: 0, dryBakingSodaUsage: 'x' }

// For the whole day, 4 t of ordinary agents against 2.5 t of high-calcium ones gives 37.5 percent.
// The agents cost 9250 yuan, which over 500 t of refuse is 18.5.
test.each([
  ['a whole day', day, prices, [37.5, 18.5, 20, 6, 44.5]],
  ['a day without refuse', { ...day, furnaceGarbageAmount: '' }, prices, [37.5, 0, 0, 0, 0]],
  ['a day without ordinary agents', { ...day, ...noOrdinary }, prices, [0, 8.1, 20, 6, 34.1]],
  [
    'a day with more high-calcium agents than ordinary ones',
    { ...day, dryHighCalciumUsage: 4.5 },
    prices,
    [-50, 31.1, 20, 6, 57.1],
  ],
  ['a day with a missing price', day, { ...prices, steamUnivalent: '' }, [37.5, 18.5, 20, 0, 38.5]],
])('the fees of %s', (_, amounts, unitPrices, expected) => {
  const fees = calculateFees(amounts, unitPrices)
  const { usageRelativeDifference, deacidifierFee, flyAshTreatmentFee, steamFee, totalFee } = fees
  const results = [usageRelativeDifference, deacidifierFee, flyAshTreatmentFee, steamFee, totalFee]
  // Rounding to six decimals removes floating-point noise before the exact comparison.
  expect(results.map(value => Number(value.toFixed(6)))).toEqual(expected)
})
