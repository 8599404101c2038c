import type { EChartsOption, LineSeriesOption } from 'echarts'
import { currency } from '@/common/money'
import type { Level } from './levels'
import { levelOf } from './levels'
import { monthsBetween, scaleOf, trackOf, type Past, type Point } from './track'

const soft = '#646a73'

/** The score from 0 to 1000 on half a circle. */
export function gaugeOptions(score: number, level: Level | undefined, day: string): EChartsOption {
  const color = level?.colour ?? '#67C23A'
  return {
    series: [
      {
        type: 'gauge',
        startAngle: 180,
        endAngle: 0,
        min: 0,
        max: 1000,
        center: ['50%', '82%'],
        radius: '150%',
        progress: { show: true, width: 14, roundCap: true, itemStyle: { color } },
        axisLine: { roundCap: true, lineStyle: { width: 14, color: [[1, '#edf0f3']] } },
        axisTick: { show: false },
        splitLine: { show: false },
        axisLabel: { show: false },
        pointer: { show: false },
        title: { offsetCenter: [0, '6%'], color: soft, fontSize: 12 },
        detail: {
          offsetCenter: [0, '-26%'],
          color: level?.strong ?? soft,
          fontSize: 38,
          fontWeight: 600,
          formatter: value => String(Math.round(value)),
        },
        data: [{ value: score, name: `更新日期：${day}` }],
      },
    ],
  }
}

export interface TrackGiven {
  startDate: string
  endDate: string
  monthUsage: number
  monthNum: number
  histories: Past[]
}

const line: LineSeriesOption = { type: 'line', showSymbol: false, silent: true, lineStyle: { width: 2 } }
const pairs = (points: Point[]) => points.map(({ x, quantity }) => [x, quantity])

/** Neighbouring points of one level; each stretch begins where the former ends. */
function stretches(points: Point[]): Point[][] {
  const found: Point[][] = []
  for (const [place, point] of points.entries()) {
    const before = points[place - 1]
    found.at(-1)?.push(point)
    if (!before || before.level !== point.level) found.push([point])
  }
  return found.filter(({ length }) => length > 1)
}

/**
 * The unpaid tons, more of them further down: against the bands of the monthly usage, or each stretch in the
 * colour of the level that the customer had.
 */
export function trackOptions(given: TrackGiven, byLevel: boolean): EChartsOption {
  const months = monthsBetween(given.startDate, given.endDate)
  const points = trackOf(given.histories, months)
  const { bands, min, max } = scaleOf(
    points.map(({ quantity }) => quantity),
    given.monthUsage,
    given.monthNum,
  )
  const isNearEnd = (value: number) => !max || Math.min(value - min, max - value) < (max - min) * 0.05
  const withBands = bands.length > 0 && !byLevel
  const level = levelOf(points.at(-1)?.level)

  return {
    // Not `containLabel`: with an inverse axis the library can leave the chart no height at all.
    grid: { left: 40, right: withBands ? 60 : 14, top: 10, bottom: 34 },
    xAxis: {
      type: 'value',
      min: 0,
      max: months.length,
      interval: Math.ceil(months.length / 12),
      axisLine: { show: false, onZero: false },
      splitLine: { lineStyle: { type: 'dashed' } },
      axisLabel: {
        fontSize: 10,
        showMinLabel: true,
        // The year stands where it begins.
        formatter(place: number) {
          const [year, month] = (months[place] ?? '').split('-')
          return month ? `${month}${place && month === '01' ? `\n${year}` : ''}` : ''
        },
      },
      // As part of the first label it would push the second one out.
      name: months[0]?.slice(0, 4),
      nameLocation: 'start',
      nameGap: 0,
      nameTextStyle: {
        align: 'center',
        verticalAlign: 'top',
        padding: [20, 0, 0, 0],
        fontSize: 10,
        color: soft,
      },
    },
    yAxis: {
      type: 'value',
      inverse: true,
      min,
      max,
      // Its ends are no round numbers.
      axisLabel: withBands
        ? { show: false }
        : { showMinLabel: false, showMaxLabel: false, formatter: (value: number) => currency(value, 0) },
      splitLine: { show: !withBands },
    },
    visualMap: withBands
      ? {
          type: 'piecewise',
          show: false,
          dimension: 1,
          seriesIndex: 0,
          // With open ends the library finds no colours for two bands alone.
          pieces: bands.map(({ from, to, level }, place) => ({
            ...(place ? { gt: from } : { gte: from }),
            lte: to,
            color: level.colour,
          })),
        }
      : undefined,
    series: byLevel
      ? stretches(points).map(stretch => ({
          ...line,
          data: pairs(stretch),
          lineStyle: { width: 3, color: levelOf(stretch[0]!.level)?.colour ?? soft },
        }))
      : [
          {
            ...line,
            data: pairs(points),
            lineStyle: { width: 3, ...(!withBands && { color: level?.colour ?? soft }) },
            markLine: {
              silent: true,
              symbol: 'none',
              data: bands.flatMap(({ from, to, level }, place) => [
                {
                  yAxis: (from + to) / 2,
                  lineStyle: { color: 'transparent' },
                  label: {
                    formatter: level.name,
                    position: 'end' as const,
                    fontSize: 11,
                    color: level.ink,
                    backgroundColor: level.colour,
                    padding: [3, 4],
                    borderRadius: 3,
                  },
                },
                ...(place < 3
                  ? [
                      {
                        yAxis: to,
                        lineStyle: { color: level.colour, type: 'dashed' as const, width: 2 },
                        label: {
                          show: !isNearEnd(to),
                          formatter: currency(to, Number.isInteger(to) ? 0 : 2),
                          position: 'start' as const,
                          fontSize: 11,
                          color: soft,
                        },
                      },
                    ]
                  : []),
              ]),
            },
          },
        ],
  }
}
