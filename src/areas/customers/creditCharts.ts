import type { EChartsOption } from 'echarts'
import { levels } from '@/business/credit/levels'
import { round } from '@/common/money'
import { figureOf } from '@/common/json'
import { tooltipOf } from '@/components/chartTips'

/** The number of customers with each level in a month, and their average score. */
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
/** With more than eight months there is no room for the word 月 beside their numbers. */
const monthAxis = (months: string[]) => ({
  type: 'category' as const,
  data: months,
  axisLabel: {
    interval: 0,
    fontSize: 10,
    formatter: (month: string) => (months.length > 8 ? `${month.slice(5)}\n月` : nameOf(month)),
  },
})
/** With these sizes the six areas fit on one line, also on a narrow phone. */
const legend = { top: 'auto', bottom: 0, padding: 0, itemGap: 8, textStyle: { fontSize: 11 } }
/** Both charts begin at the same place, and the names of their axes at the edge of the card. */
const grid = { left: 40, right: 12, top: 30, bottom: 60, outerBoundsMode: 'none' as const }
const nameTextStyle = { align: 'left' as const, padding: [0, 0, 0, -40] }

export const sortByMonth = (months: LevelMonth[]) =>
  [...months].sort((first, second) => first.actualMonth.localeCompare(second.actualMonth))

interface Extent {
  min: number
  max: number
}
/** The chart of levels: a column for each month with the best level at the bottom, and a line for the average score. */
export function levelOptions(unsorted: LevelMonth[]): EChartsOption {
  const months = sortByMonth(unsorted)
  const amount = (month: LevelMonth, code: number) =>
    Number(month.reportVoList?.find(({ level }) => Number(level) === code)?.amount) || 0
  return {
    legend,
    grid,
    xAxis: monthAxis(months.map(({ actualMonth }) => actualMonth)),
    yAxis: [
      // The columns leave the upper third to the line, so that their figures don't overlap.
      {
        type: 'value',
        name: '客户数量',
        nameTextStyle,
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
          // The border keeps a figure readable that is higher than its part of the column.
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
          // With many months there is no room for decimals.
          formatter: ({ value }) => String(round(Number(value), months.length > 8 ? 0 : 2)),
        },
      },
    ],
  }
}

/** The chart of scores: a line for each area, with a gap for a month without a score. */
export function trendOptions(
  { months = [], result = [] }: ScoreTrend,
  names: Record<string, string>,
): EChartsOption {
  const areas = result.flatMap(entry => Object.entries(entry)).filter(([code]) => names[code])
  return {
    legend,
    grid,
    xAxis: { ...monthAxis(months), boundaryGap: false },
    yAxis: { type: 'value', name: '信用分数', nameTextStyle, scale: true },
    tooltip: {
      trigger: 'axis',
      formatter: points => {
        const all = [points].flat()
        const lines = all.flatMap(({ seriesName, color, value }) =>
          typeof value === 'number'
            ? { colour: String(color), text: `${seriesName}: ${value.toFixed(1)}` }
            : [],
        )
        return tooltipOf([nameOf(months[all[0]?.dataIndex ?? 0] ?? ''), ...lines])
      },
    },
    series: areas.map(([code, data]) => ({
      type: 'line',
      name: names[code],
      color: areaColours[code] ?? '#666',
      symbol: 'circle',
      symbolSize: 4,
      data: data.map(score => figureOf(score) ?? null),
    })),
  }
}
