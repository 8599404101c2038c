import type { EChartsOption, LineSeriesOption } from 'echarts'
import { currency } from '@/common/money'
import type { Level } from './levels'
import { levelOf } from './levels'
import { monthsBetween, scaleOf, trackOf, type HistoryEntry, type Point } from './track'

const soft = '#646a73'

/** The options of the gauge: a half circle with the score from 0 to 1000. */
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
        pointer: {
          icon: 'roundRect',
          length: 24,
          width: 4,
          offsetCenter: [0, '-83%'],
          itemStyle: { color },
        },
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

export interface TrackData {
  startDate: string
  endDate: string
  monthUsage: number
  monthNum: number
  histories: HistoryEntry[]
}

const line: LineSeriesOption = { type: 'line', showSymbol: false, silent: true, lineStyle: { width: 2 } }
const pairs = (points: Point[]) => points.map(({ x, quantity }) => [x, quantity])

/** Splits the line where the level changes. Each part begins at the point where the part before it ends. */
function splitByLevel(points: Point[]): Point[][] {
  const parts: Point[][] = []
  for (const [index, point] of points.entries()) {
    const previous = points[index - 1]
    parts.at(-1)?.push(point)
    if (!previous || previous.level !== point.level) parts.push([point])
  }
  return parts.filter(({ length }) => length > 1)
}

/**
 * The options of the line of unpaid tons, with larger amounts further down. `byLevel` gives each part of the line the
 * colour of the customer's level at that time; otherwise coloured bands show the limits of the levels.
 */
export function trackOptions(data: TrackData, byLevel: boolean): EChartsOption {
  const months = monthsBetween(data.startDate, data.endDate)
  const interval = Math.ceil(months.length / 12)
  const points = trackOf(data.histories, months)
  const { bands, min, max } = scaleOf(
    points.map(({ quantity }) => quantity),
    data.monthUsage,
    data.monthNum,
  )
  const isNearEnd = (value: number) => !max || Math.min(value - min, max - value) < (max - min) * 0.05
  const withBands = bands.length > 0 && !byLevel
  const level = levelOf(points.at(-1)?.level)

  return {
    // Fixed edges instead of `containLabel`, with which an inverse axis can leave the chart no height.
    grid: { left: 40, right: withBands ? 60 : 14, top: 10, bottom: 34 },
    xAxis: {
      type: 'value',
      min: 0,
      max: months.length,
      interval,
      axisLine: { show: false, onZero: false },
      splitLine: { lineStyle: { type: 'dashed' } },
      axisLabel: {
        fontSize: 10,
        showMinLabel: true,
        // The last month has its year too. Among many months it needs the room of the label before it.
        formatter(index: number) {
          const month = months[index] ?? ''
          const labelsAfter = Math.ceil((months.length - index) / interval) - 1
          if (!labelsAfter) return month
          return labelsAfter === 1 && months.length > 6 ? '' : month.slice(5)
        },
      },
    },
    yAxis: {
      type: 'value',
      inverse: true,
      min,
      max,
      // The labels at both ends are hidden, as they are no round numbers.
      axisLabel: {
        show: byLevel,
        showMinLabel: false,
        showMaxLabel: false,
        formatter: (value: number) => currency(value, Number.isInteger(value) ? 0 : 1),
      },
      splitLine: { show: !withBands },
    },
    visualMap: withBands
      ? {
          type: 'piecewise',
          show: false,
          dimension: 1,
          seriesIndex: 0,
          // Every piece has both limits. Without them the library finds no colours if there are only two bands.
          pieces: bands.map(({ from, to, level }, index) => ({
            ...(index ? { gt: from } : { gte: from }),
            lte: to,
            color: level.colour,
          })),
        }
      : undefined,
    series: byLevel
      ? splitByLevel(points).map(part => ({
          ...line,
          data: pairs(part),
          lineStyle: { width: 3, color: levelOf(part[0]!.level)?.colour ?? soft },
        }))
      : [
          {
            ...line,
            data: pairs(points),
            lineStyle: { width: 3, ...(!withBands && { color: level?.colour ?? soft }) },
            markLine: {
              silent: true,
              symbol: 'none',
              data: bands.flatMap(({ from, to, level }, index) => [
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
                ...(index < 3
                  ? [
                      {
                        yAxis: to,
                        lineStyle: { color: level.colour, type: 'dashed' as const, width: 2 },
                        label: {
                          show: index < 2 || !isNearEnd(to),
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
