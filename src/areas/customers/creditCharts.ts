import type { EChartsOption } from 'echarts'
import { levels } from '@/business/credit/levels'

/** How many customers had which level in a month, and their average score. */
export interface LevelMonth {
  /** "YYYY-MM" */
  actualMonth: string
  avgGrade?: number | null
  reportVoList?: { level: number | string; amount?: number | null }[]
}

/** The average scores of each area, month by month. */
export interface ScoreTrend {
  months?: string[]
  result?: Record<string, (number | null)[]>[]
}

const areaColours: Record<string, string> = {
  JD: '#A3CB0A',
  SS: '#FFE100',
  PY: '#FAB12B',
  XB: '#D01620',
  XN: '#1890FF',
  HD: '#9C27B0',
}

const nameOf = (month: string) => `${month.slice(5)}月`
/** Of a whole year there is room for the figures of the months alone, but for the first. */
const monthAxis = (months: string[]) => ({
  type: 'category' as const,
  data: months,
  axisLabel: {
    interval: 0,
    fontSize: 10,
    formatter: (month: string, place: number) =>
      place && months.length > 8 ? month.slice(5) : nameOf(month),
  },
})
/** Six areas stand on one line, also on a narrow phone. */
const legend = { top: 'auto', bottom: 0, padding: 0, itemWidth: 10, itemGap: 5, textStyle: { fontSize: 11 } }

export const inOrder = (months: LevelMonth[]) =>
  [...months].sort((one, other) => one.actualMonth.localeCompare(other.actualMonth))

interface Extent {
  min: number
  max: number
}
/** A column for each month, the best level at the bottom, under the line of the average score. */
export function levelOptions(given: LevelMonth[]): EChartsOption {
  const months = inOrder(given)
  const amount = (month: LevelMonth, code: number) =>
    Number(month.reportVoList?.find(({ level }) => Number(level) === code)?.amount) || 0
  return {
    legend,
    grid: { left: 4, right: 8, top: 30, bottom: 34, containLabel: true },
    xAxis: monthAxis(months.map(({ actualMonth }) => actualMonth)),
    yAxis: [
      // The line has the upper third to itself, so that its figures don't lie on those of the columns.
      {
        type: 'value',
        name: '客户数量',
        minInterval: 1,
        max: ({ max }: Extent) => Math.ceil(max * 1.5),
        axisLabel: { showMaxLabel: false },
        splitLine: { showMaxLine: false },
      },
      {
        type: 'value',
        show: false,
        min: ({ min, max }: Extent) => min - 3 * (max - min || 1),
        max: ({ min, max }: Extent) => max + (max - min || 1) / 4,
      },
    ],
    series: [
      ...levels.map(({ code, short, colour, ink }) => ({
        type: 'bar' as const,
        name: short,
        stack: '客户等级',
        color: colour,
        data: months.map(month => amount(month, code)),
        label: {
          show: true,
          color: ink,
          // A thin part is lower than its figure.
          textBorderColor: colour,
          textBorderWidth: 2,
          fontSize: 10,
          formatter: ({ value }: { value?: unknown }) => (value ? String(value) : ''),
        },
      })),
      {
        type: 'line',
        name: '信用分数',
        yAxisIndex: 1,
        color: '#1890FF',
        symbol: 'circle',
        symbolSize: 4,
        data: months.map(({ avgGrade }) => Number(avgGrade) || 0),
        label: {
          show: true,
          fontSize: 9,
          color: '#0b6bc2',
          formatter: ({ value }) => String(Math.round(Number(value))),
        },
      },
    ],
  }
}

/** A line for each area; a month without a score leaves a gap. */
export function trendOptions(
  { months = [], result = [] }: ScoreTrend,
  names: Record<string, string>,
): EChartsOption {
  const areas = result.flatMap(entry => Object.entries(entry)).filter(([code]) => names[code])
  return {
    legend,
    grid: { left: 4, right: 14, top: 30, bottom: 34, containLabel: true },
    xAxis: { ...monthAxis(months), boundaryGap: false },
    yAxis: { type: 'value', name: '信用分数', scale: true },
    tooltip: {
      trigger: 'axis',
      renderMode: 'richText',
      formatter: points => {
        const all = [points].flat()
        const lines = all.flatMap(({ seriesName, value }) =>
          typeof value === 'number' ? `  ${seriesName}: ${value.toFixed(1)}` : [],
        )
        return [nameOf(months[all[0]?.dataIndex ?? 0] ?? ''), ...lines].join('\n')
      },
    },
    series: areas.map(([code, data]) => ({
      type: 'line',
      name: names[code],
      color: areaColours[code] ?? '#666',
      symbol: 'circle',
      symbolSize: 4,
      data,
    })),
  }
}
