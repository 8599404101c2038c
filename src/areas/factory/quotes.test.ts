/*
 * Tests how quotes become lines over time and bars by factory. Three of the four tests rest on the
 * order in which objects list numeric keys, and two share the same `groups`.
 */
import { expect, test } from 'vitest'
import type { PriceChartQuote } from './prices'
import { factoryBars, priceLines } from './quotes'

/**
 * An empty day stays empty and doesn't become " 08:00:00", which gives a quote without a date.
 */
const quote = (
  supplierId: number,
  factoryName: string,
  day: string,
  price: number | null,
): PriceChartQuote => ({
  supplierId,
  supplierName: `S${supplierId}`,
  factoryName,
  actualDate: day && `${day} 08:00:00`,
  price,
})
/**
 * Group 4 is visited before 12 although it is written after it, as whole-number keys are listed in
 * rising order.
 */
const groups = {
  12: [
    quote(7, '东', '2026-02-01', 480),
    quote(3, '东', '2026-01-05', 500),
    quote(7, '东', '2026-02-01', 470),
  ],
  4: [quote(7, '西', '2026-02-01', 460), quote(7, '西', '', 900), quote(9, '西', '2026-02-02', null)],
}

test('a line has the highest price of a day, or the last', () => {
  const days = (last: boolean) =>
    priceLines(groups, { last }).map(line => [
      line.name,
      ...line.days.map(({ date, price }) => [date, price]),
    ])
  // Supplier 7 has 460, 480 and 470 on one day, in the order visited: the highest is 480, the last
  // 470. The 900 has no date and supplier 9 no price, so neither appears.
  expect(days(false)).toEqual([
    ['S3', ['2026-01-05', 500]],
    ['S7', ['2026-02-01', 480]],
  ])
  expect(days(true)[1]).toEqual(['S7', ['2026-02-01', 470]])
})

// Without a `supplierId` the key of the group serves as id and, as the name is empty too, as part
// of the name.
test('quotes that don’t name their supplier are told by their group', () => {
  const nameless = (price: number) => ({ supplierName: '', actualDate: '2026-02-01', price })
  const lines = priceLines({ 12: [nameless(480)], 4: [nameless(460)] })
  expect(lines.map(({ name, days }) => [name, days[0]!.price])).toEqual([
    ['供应商4', 460],
    ['供应商12', 480],
  ])
})

test('a factory has a bar for each supplier with a price there', () => {
  const bars = factoryBars(groups).map(({ name, bars }) => [
    name,
    ...bars.map(bar => [bar.supplier, bar.quote.price]),
  ])
  // The numbers are places among the ids 3, 7 and 9. Dates don't matter here, so the undated 900
  // counts as the last quote; supplier 9 has a place but no bar.
  expect(bars).toEqual([
    ['西', [1, 900]],
    ['东', [0, 500], [1, 470]],
  ])
})

test('factories that the server has compared keep its prices', () => {
  const values = [null, { value: 510, remark: '含运费' }]
  const factoryComparison = [{ name: 'S1' }, { name: 'S2', values: [480] }, { name: 'S3', values }]
  const bars = factoryBars({ factoryNames: ['东', '西'], factoryComparison })
  // Values belong to factories by position. S1 has no bar but still takes place 0. `toEqual`
  // ignores the undefined remark of S2.
  expect(bars.map(({ bars }) => bars)).toEqual([
    [{ supplier: 1, quote: { supplierName: 'S2', price: 480 } }],
    [{ supplier: 2, quote: { supplierName: 'S3', price: 510, remark: '含运费' } }],
  ])
})
