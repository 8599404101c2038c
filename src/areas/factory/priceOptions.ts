/*
 * Builds the ECharts options for two price charts: lines over time for each supplier, and bars for
 * each factory. Both functions take data that is already grouped and keep no state. With whole
 * they show everything at once in a few repeating colours; otherwise a long range or many
 * factories get a window to drag. The words of the line tooltip come from the caller through
 * describe, while the bar chart writes its own and places its bars by hand.
 */
import dayjs from 'dayjs'
import type { CustomSeriesRenderItem, EChartsOption } from 'echarts'
import type { Months } from './prices'
import { thousand } from '@/common/format'
import { tooltip, tooltipOf, type TooltipLine } from '@/components/chartTips'
import { drag, namesBelow } from './chartParts'
import type { FactoryBars, Line, Quote } from './quotes'

/**
 * Places 0 to 9 take these; colourOf computes the rest. Place 10 gets hue 1375.08 % 360 = 295.08,
 * saturation 75% and lightness 65%.
 */
const colours = [
  '#e74c3c', '#3498db', '#2ecc71', '#f39c12', '#9b59b6', '#1abc9c', '#e91e63', '#00bcd4', '#ff5722', '#607d8b',
] // prettier-ignore
/** However many suppliers there are, no two look alike. */
const colourOf = (place: number) =>
  colours[place] ?? `hsl(${(137.508 * place) % 360}, ${60 + (place % 3) * 15}%, ${45 + (place % 4) * 10}%)`

/** A whole year's charts repeat a few colours. */
const yearLines = ['#7cb5ec', '#434348', '#f7a35c', '#90ed7d', '#8085e9']
const yearBars = ['#c5d926', '#5b5e7d', '#f7a35c', '#90ed7d', '#8085e9', '#7cb5ec']
/**
 * Wraps round at the end of the list: with the five colours of yearLines, place 5 looks like place
 * 0.
 */
const oneOf = (few: string[]) => (place: number) => few[place % few.length]!

/**
 * The word stands inside the brackets, before the remark, and is dropped along with them when
 * there is no remark. False works like an empty word.
 */
export const priceOf = ({ price, remark }: Pick<Quote, 'price' | 'remark'>, word: string | false = '') =>
  thousand(price) + (remark ? ` (${word || ''}${remark})` : '')

/** What a supplier quoted on one day. */
interface Found {
  name: string
  colour: string
  quotes: Quote[]
}
/** A line for each supplier, of which the latest six months are in view, or the whole range. */
export function lineOptions(
  lines: Line[],
  { startMonth, endMonth }: Months,
  describe: (day: { date: string; found: Found[] }) => TooltipLine[],
  whole = false,
): EChartsOption {
  const colour = whole ? oneOf(yearLines) : colourOf
  // The end of the month, not its start, or quotes from the last month would fall off the axis.
  const end = dayjs(endMonth).endOf('month')
  // Counts the steps between the months, not the months: January to June is 5 and fits, January to
  // July is 6 and gets a window from February on.
  const isLong = dayjs(endMonth).diff(startMonth, 'month') >= 6
  const prices = lines.flatMap(({ days }) => days.map(day => day.price))
  // Years of many suppliers: a mark for every quote would make an old phone stutter.
  const isDense = prices.length > 300
  // Rounds down to a full hundred: prices from 512 to 688 give an axis from 500 to 700. If all are
  // 500, the maximum below still lies 100 higher, so the axis keeps some height.
  const lowest = Math.floor(Math.min(...prices) / 100) * 100
  return {
    animation: !isDense,
    color: lines.map((_, place) => colour(place)),
    ...(whole
      ? { legend: { top: 'auto', bottom: 0, type: 'scroll' }, grid: { bottom: 44 } }
      : { legend: {} }),
    xAxis: {
      type: 'time',
      min: +dayjs(startMonth),
      max: +end,
      minInterval: 28 * 24 * 3600 * 1000,
      axisLabel: {
        hideOverlap: true,
        showMinLabel: true,
        // Place 0 and January, whose month() is 0, are both falsy, so the first label and every
        // January show the year; the others show only the month, unless whole is set.
        formatter: (time: number, place: number) =>
          dayjs(time).format(!whole && place && dayjs(time).month() ? 'MM' : 'YYYY-MM'),
      },
    },
    yAxis: {
      type: 'value',
      min: lowest,
      max: Math.max(lowest + 100, Math.ceil(Math.max(...prices) / 100) * 100),
    },
    dataZoom:
      whole || !isLong
        ? []
        : [
            {
              ...drag,
              // Lines run on to the edges; with many quotes that shows anyway, and only those in view are drawn.
              filterMode: isDense ? 'filter' : 'none',
              startValue: Math.max(+dayjs(startMonth), +end.subtract(5, 'month').startOf('month')),
              endValue: +end,
            },
          ],
    tooltip: {
      ...tooltip,
      // ECharts may pass one point or an array of them, and flat copes with both. Only the date is
      // read from the point; the quotes are looked up in lines by the same date string.
      formatter(points) {
        const date = String(([points].flat()[0]!.value as string[])[0])
        // Suppliers without a quote on that day drop out, but place still counts all lines, so the
        // colours match those of the series.
        const found = lines.flatMap(({ name, days }, place) => {
          const day = days.find(each => each.date === date)
          return day ? [{ name, colour: colour(place), quotes: day.quotes }] : []
        })
        return tooltipOf(describe({ date, found }))
      },
    },
    series: lines.map(({ name, days }) => ({
      type: 'line',
      name,
      showSymbol: !isDense,
      data: days.map(({ date, price }) => [date, price]),
    })),
  }
}

/** Bars for each factory, packed: a supplier without a quote there takes no room. Six factories are in view, or all. */
export function barOptions(factories: FactoryBars[], whole = false): EChartsOption {
  const colour = whole ? oneOf(yearBars) : colourOf
  // At least 1 even without any bars, because renderItem divides by it.
  const most = Math.max(1, ...factories.map(({ bars }) => bars.length))
  // Each value holds the factory's place, the price and the bar's offset from the middle, counted
  // in bars: three bars get -1.5, -0.5 and 0.5.
  const bars = factories.flatMap((factory, place) =>
    factory.bars.map(({ supplier, quote }, turn) => ({
      value: [place, quote.price, turn - factory.bars.length / 2],
      itemStyle: { color: colour(supplier) },
    })),
  )
  const renderItem: CustomSeriesRenderItem = (_, api) => {
    // In pixels, x is the middle of the factory's column and y the top of the bar; the next call
    // finds its foot at price 0.
    const [x = 0, y = 0] = api.coord([api.value(0), api.value(1)])
    const [, bottom = 0] = api.coord([api.value(0), 0])
    const [column = 50] = [api.size!([1, 0])].flat()
    const room = Math.min(50, column - 4)
    // Sized for the fullest factory, so that all bars are equally wide, from 2 to 12 pixels. With
    // a room of 50 and five bars, the width is floor(46 / 5) = 9 and the gap floor(5 / 4) = 1.
    const width = Math.min(12, Math.max(2, Math.floor((room + 1 - most) / most)))
    const gap = most > 1 ? Math.max(1, Math.floor((room - most * width) / (most - 1))) : 1
    // Half a gap is added because the last bar has none after it. With width 9 and gap 1, three
    // bars start at x - 14.5, x - 4.5 and x + 5.5, and so end at x + 14.5.
    const left = x + Number(api.value(2)) * (width + gap) + gap / 2
    return {
      type: 'rect',
      shape: { x: left, y, width, height: bottom - y, r: [2, 2, 0, 0] },
      style: { fill: api.visual('color') },
    }
  }
  return {
    grid: { top: 12 },
    xAxis: {
      type: 'category',
      data: factories.map(({ name }) => name),
      axisLabel: namesBelow(factories.length > 4 ? 2 : 4),
    },
    yAxis: { type: 'value', min: 0 },
    dataZoom: whole || factories.length <= 6 ? [] : [{ ...drag, startValue: 0, endValue: 5 }],
    tooltip: {
      ...tooltip,
      axisPointer: { type: 'shadow' },
      formatter(points) {
        // The first number in a bar's value is its factory's place, so any bar leads to the whole
        // factory, and the tooltip can list all its quotes.
        const [place = 0] = [points].flat()[0]!.value as number[]
        const { name, bars } = factories[place]!
        return tooltipOf([
          name,
          ...bars.flatMap(({ supplier, quote: { supplierName, price, remark } }) => [
            { colour: colour(supplier), text: `${supplierName}: ${thousand(price)}` },
            ...(remark ? [`  备注: ${remark}`] : []),
          ]),
        ])
      },
    },
    series: [{ type: 'custom', renderItem, data: bars, encode: { x: 0, y: 1 } }],
  }
}
