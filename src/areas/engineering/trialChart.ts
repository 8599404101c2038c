import type { EChartsOption } from 'echarts'
import { thousand } from '@/common/format'
import { amountText, type TrialDay } from './trialDays'
import type { Fees } from './trialFees'

type Range = [min: number, max: number]

/** Round limits for an axis of percentages. It begins below 0 only if a value does. */
export function calculateNiceRangeForPercentage(values: number[]): Range {
  if (!values.length) return [0, 100]
  const max = Math.max(...values)
  const min = Math.min(...values)
  const step = max <= 10 ? 5 : max <= 50 ? 10 : 20
  return [min < 0 ? 5 * Math.floor(min / 5) : 0, max <= 1 ? 10 : step * Math.ceil(max / step)]
}

/** Round limits for an axis of fees. It begins at 0. */
export function calculateNiceRange(values: number[]): Range {
  if (!values.length) return [0, 100]
  const max = Math.max(...values)
  const min = Math.min(...values)
  if (max <= 0) return [0, 10]
  if (max === min) return [0, max + 10 ** Math.floor(Math.log10(max))]
  if (max - min < 1) return [0, Math.ceil(2 * max)]
  const raw = (max - min) / 5
  const magnitude = 10 ** Math.floor(Math.log10(raw))
  const step = magnitude * ([1, 2, 5].find(times => raw / magnitude <= times) ?? 10)
  const top = Math.ceil(max / step) * step
  return [0, top < 3 * step ? 5 * step : top]
}

/** Writes the month and day of a date. */
const formatDateLabel = (time = '') => (time.length < 10 ? time || '-' : time.slice(5, 10))

const blue = '#409EFF'
const green = '#67C23A'
/** Darker shades of these colours for texts, so that they can be read in the sun. */
const textColours: Record<string, string> = { [blue]: '#0b5cb5', [green]: '#2b6412' }
/** The number of days whose figures fit side by side on the phone. */
const visibleDays = innerWidth < 360 ? 5 : 6

/** The chart of a trial: a line for the saved agents in percent, and bars for the cost of a ton of refuse. */
export function progressOptions(days: (TrialDay & { fees: Fees })[]): EChartsOption {
  const reductions = days.map(({ fees }) => fees.usageRelativeDifference)
  const totals = days.map(({ fees }) => fees.totalFee)
  const axis = ([min, max]: Range, color: string) => ({
    type: 'value' as const,
    min,
    max,
    interval: (max - min) / 5,
    axisLabel: { color: textColours[color], formatter: (value: number) => thousand(Math.round(value)) },
  })
  const label = (color: string, unit = '') => ({
    show: true,
    color: textColours[color],
    fontSize: 11,
    formatter: ({ value }: { value?: unknown }) => amountText(value) + unit,
  })
  const [, most] = calculateNiceRangeForPercentage(reductions)
  /** The figure of a bar stands at its foot, or on top if the line is at the foot. */
  const labelPosition = (reduction: number) => (reduction < most / 4 ? 'top' : 'insideBottom')
  return {
    animation: false,
    legend: { data: ['转换率', '处理费'], top: 'auto', bottom: 12 },
    grid: { top: 24, bottom: 54 },
    xAxis: { type: 'category', data: days.map(({ recordTime }) => formatDateLabel(recordTime)) },
    yAxis: [
      axis(calculateNiceRangeForPercentage(reductions), blue),
      { ...axis(calculateNiceRange(totals), green), splitLine: { show: false } },
    ],
    dataZoom:
      days.length > visibleDays
        ? [
            {
              type: 'inside',
              zoomLock: true,
              preventDefaultMouseMove: false,
              startValue: days.length - visibleDays,
              endValue: days.length - 1,
            },
          ]
        : [],
    series: [
      {
        type: 'bar',
        name: '处理费',
        yAxisIndex: 1,
        // A day without costs has no bar. A very small bar is made high enough to see.
        data: totals.map((total, index) => ({
          value: total > 0 ? total : '-',
          label: { position: labelPosition(reductions[index]!) },
        })),
        barMinHeight: 5,
        // Pale, so that the line and its figures can be read before the bars.
        itemStyle: { color: `${green}59` },
        label: label(green),
      },
      {
        type: 'line',
        name: '转换率',
        data: reductions,
        symbol: 'circle',
        symbolSize: 8,
        itemStyle: { color: blue, borderColor: '#fff', borderWidth: 1.5 },
        lineStyle: { color: blue, width: 2 },
        label: { ...label(blue, '%'), position: 'top', fontSize: 10 },
      },
    ],
  }
}
