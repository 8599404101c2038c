/*
 * Checks how deliveries turn into stacked bars, a year's bars and sorted table rows. `row` builds
 * a delivery whose names follow from its ids, so an expected `F1` or `S8` leads straight back to
 * its rows. Where a test needs a missing name or id, it overrides that field with a spread.
 */
import { expect, test } from 'vitest'
import { stackedBars, stockRows, yearBars, type StockInAnalysisRow } from './stockAnalysis'

const row = (
  factory: number,
  supplier: number,
  inAmount: number | null,
  day: string,
): StockInAnalysisRow => ({
  factoryId: factory,
  factoryName: `F${factory}`,
  supplierId: supplier,
  supplierName: `S${supplier}`,
  inAmount,
  inStockTime: `${day} 10:00:00`,
})

// Factory 3 delivered 0 and the last row has no factory name, so neither gets a column.
test('factories have columns for their months, and suppliers the same with the roles swapped', () => {
  const rows = [
    row(1, 8, 10, '2026-03-01'),
    row(1, 9, 5, '2026-03-02'),
    row(2, 8, 7, '2026-04-01'),
    row(3, 8, 0, '2026-04-01'),
    { ...row(4, 8, 3, '2026-04-01'), factoryName: '' },
  ]
  expect(stackedBars(rows, 'factory')).toEqual({
    categories: ['F1\n03月', 'F2\n04月'],
    series: [
      { name: 'S8', data: [10, 7] },
      { name: 'S9', data: [5, null] },
    ],
  })
  expect(stackedBars(rows, 'supplier')).toEqual({
    categories: ['S8\n03月', 'S8\n04月', 'S9\n03月'],
    series: [
      { name: 'F1', data: [10, null, 5] },
      { name: 'F2', data: [null, 7, null] },
    ],
  })
})

// 10.125 + 5 is 15.125, rounded to 15.13 only after adding.
test('amounts add up exactly; one month needs no name', () => {
  const rows = [row(1, 8, 10.125, '2026-03-01'), row(1, 8, 5, '2026-03-31')]
  expect(stackedBars(rows, 'factory')).toEqual({
    categories: ['F1'],
    series: [{ name: 'S8', data: [15.13] }],
  })
})

// Factory 3 shows 4 before 1 because the newer delivery comes first.
test('the deliveries of a factory stand together, those without one at the end', () => {
  const rows = [
    row(3, 8, 1, '2026-03-01'),
    { ...row(0, 8, 2, '2026-03-02'), factoryId: undefined },
    row(1, 8, 3, '2026-03-03'),
    row(3, 8, 4, '2026-03-04'),
  ]
  expect(stockRows(rows, 'factory').map(({ inAmount }) => inAmount)).toEqual([3, 4, 1, 2])
})

// S15 is first in the rows but follows S3, as 3 is the lower id. S4 adds up to 0 and is left out.
test('a year has a bar for each supplier and month, by rising ids', () => {
  const rows = [
    row(1, 15, 10, '2026-01-05'),
    row(1, 15, 5, '2026-01-20'),
    row(1, 3, 4, '2026-03-01'),
    row(1, 4, 0, '2026-03-01'),
  ]
  const { categories, series } = yearBars(rows)
  const found = series.map(({ name, data }) => [
    name,
    data.flatMap((value, place) => (value ? [[categories[place], value]] : [])),
  ])
  expect(found).toEqual([
    ['S3', [['3月', 4]]],
    ['S15', [['1月', 15]]],
  ])
})
