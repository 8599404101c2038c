import dayjs from 'dayjs'
import type { EChartsOption } from 'echarts'
import { getList } from '@/api/requests'
import { withFigures } from '@/common/json'
import { round, sum } from '@/common/money'
import { tooltip, tooltipOf } from '@/components/chartTips'
import { isNone } from '@/components/fields/fields'
import type { Id, Shown } from '@/documents/shapes'
import { drag } from './chartParts'
import type { Months } from './prices'

/** One delivery that was taken into stock. */
export interface StockInAnalysisRow {
  factoryId?: Id | null
  factoryName?: string
  supplierId?: Id | null
  supplierName?: string
  /** In tons. */
  inAmount?: number | null
  inStockTime: string
}

export async function listForAnalyze(query: {
  factoryId?: Id
  inStockStartTime?: string
  inStockEndTime?: string
}): Promise<StockInAnalysisRow[]> {
  const path = 'datamanager/factoryRawMaterialReceipt/listForAnalyze'
  const rows = await getList<StockInAnalysisRow>(path, query)
  return rows.map(row => withFigures(row, 'inAmount'))
}

export const listOfMonths = ({ startMonth, endMonth }: Months) =>
  listForAnalyze({
    inStockStartTime: `${startMonth}-01 00:00:00`,
    inStockEndTime: `${dayjs(endMonth).endOf('month').format('YYYY-MM-DD')} 23:59:59`,
  })

/** Who has the columns, the factories or the suppliers; the others are stacked in them. */
export type Side = 'factory' | 'supplier'
const other = (side: Side): Side => (side === 'factory' ? 'supplier' : 'factory')

export interface Bars {
  categories: string[]
  /** A value or none for each category. */
  series: { name: string; data: (number | null)[] }[]
}

const monthOf = ({ inStockTime }: StockInAnalysisRow) => dayjs(inStockTime).format('YYYY-MM')

export function stackedBars(rows: StockInAnalysisRow[], side: Side): Bars {
  const stacked = other(side)
  const kept = rows.filter(
    row => row.factoryName && row.supplierName && !isNone(row.inAmount) && !isNone(row[`${side}Id`]),
  )
  const months = [...new Set(kept.map(monthOf))].sort()
  const owners = [...new Set(kept.map(row => row[`${side}Id`]))]

  const columns = owners.flatMap(owner =>
    months.flatMap(month => {
      const own = kept.filter(row => row[`${side}Id`] === owner && monthOf(row) === month)
      const parts = new Map<string, number>()
      for (const name of new Set(own.map(row => row[`${stacked}Name`]!))) {
        const amount = sum(own.filter(row => row[`${stacked}Name`] === name).map(row => row.inAmount))
        if (amount > 0) parts.set(name, round(amount))
      }
      const name = own[0]?.[`${side}Name`] ?? ''
      const label = months.length > 1 ? `${name}\n${month.slice(5)}月` : name
      return parts.size ? [{ label, parts }] : []
    }),
  )
  const names = [...new Set(columns.flatMap(({ parts }) => [...parts.keys()]))]
  return {
    categories: columns.map(({ label }) => label),
    series: names.map(name => ({ name, data: columns.map(({ parts }) => parts.get(name) ?? null) })),
  }
}

/** What each supplier delivered in each month of a year, December first. */
export function yearBars(rows: StockInAnalysisRow[]): Bars {
  const months = Array.from({ length: 12 }, (_, place) => 12 - place)
  // An object lists ids in rising order, so that each supplier keeps its place and with it its colour.
  const suppliers: Record<string, StockInAnalysisRow[]> = {}
  for (const row of rows) (suppliers[String(row.supplierId)] ??= []).push(row)
  const series = Object.values(suppliers).map(own => ({
    name: own.find(({ supplierName }) => supplierName)?.supplierName ?? '',
    data: months.map(month => {
      const amounts = own.filter(row => monthNumber(row) === month).map(({ inAmount }) => inAmount)
      return sum(amounts) > 0 ? sum(amounts) : null
    }),
  }))
  return {
    categories: months.map(month => `${month}月`),
    series: series.filter(({ data }) => data.some(Boolean)),
  }
}
export const monthNumber = ({ inStockTime }: StockInAnalysisRow) => dayjs(inStockTime).month() + 1

// --- How they are drawn

const amounts: EChartsOption['tooltip'] = {
  ...tooltip,
  axisPointer: { type: 'shadow' },
  formatter(points) {
    const found = [points].flat().filter(({ value }) => !isNone(value))
    return tooltipOf([
      found[0]?.name.replace('\n', ' ') ?? '',
      ...found.map(({ color, seriesName, value }) => ({
        colour: String(color),
        text: `${seriesName}: ${String(value)}吨`,
      })),
    ])
  },
}

const stackColours = [
  '#6b9bd1', '#7d8dc1', '#95b359', '#d19c47', '#5bb3d4', '#c87c7c', '#a885b8', '#82b366', '#d4a574', '#8c9cac',
] // prettier-ignore

export const stackedOptions = ({ categories, series }: Bars): EChartsOption => ({
  color: stackColours,
  tooltip: amounts,
  legend: {},
  xAxis: {
    type: 'category',
    data: categories,
    axisLabel: { interval: 0, rotate: 45, fontSize: 9 },
  },
  yAxis: { type: 'value', min: 0 },
  // Few columns fill the width, more are dragged into view.
  dataZoom: categories.length > 5 ? [{ ...drag, startValue: 0, endValue: 4 }] : [],
  series: series.map(({ name, data }) => ({
    type: 'bar',
    stack: 'all',
    name,
    data,
    barMaxWidth: 40,
    label: { show: true, color: '#fff', fontSize: 10 },
    labelLayout: { hideOverlap: true },
  })),
})

const yearColours = [
  '#5470c6', '#91cc75', '#fac858', '#ee6666', '#73c0de', '#3ba272', '#fc8452', '#9a60b4', '#ea7ccc', '#ff9f7f',
  '#ffdb5c', '#37a2ff',
] // prettier-ignore

export const yearOptions = ({ categories, series }: Bars): EChartsOption => ({
  color: yearColours,
  tooltip: amounts,
  legend: {},
  grid: { right: 40 },
  xAxis: { type: 'value', min: 0 },
  // The first category stands at the top, as the months are given.
  yAxis: {
    type: 'category',
    data: categories,
    inverse: true,
    // Bands keep the bars of a month together.
    splitArea: { show: true, areaStyle: { color: ['#f7f8fa', '#fff'] } },
  },
  series: series.map(({ name, data }) => ({
    type: 'bar',
    name,
    data,
    barWidth: 8,
    barGap: '50%',
    itemStyle: { borderRadius: [0, 4, 4, 0] },
    label: { show: true, position: 'right', fontSize: 10 },
  })),
})
/** Every supplier has a bar in every month. */
export const yearHeight = ({ series }: Bars) => Math.max(240, 60 + 12 * (12 * series.length + 8))

// --- The same in tables

const names: Record<Side, string> = { factory: '工厂名称', supplier: '供应商名称' }
export const stockColumns = (side: Side): Shown<StockInAnalysisRow>[] => [
  { label: names[side], value: `${side}Name` },
  { label: side === 'factory' ? '供应商' : '工厂名称', value: `${other(side)}Name` },
  { label: '入库量(吨)', value: ({ inAmount }) => (inAmount ? inAmount.toFixed(2) : '0') },
  { label: '入库时间', value: ({ inStockTime }) => inStockTime?.replace('T', ' '), kind: 'minute' },
]
/** Deliveries that don't say whose they are come last. */
const place = (id?: Id | null) => (isNone(id) ? Number.MAX_VALUE : Number(id))
/** Those of one factory, or of one supplier, stand together, the newest first. */
export const stockRows = (rows: StockInAnalysisRow[], side: Side) =>
  rows
    .filter(row => row[`${side}Name`])
    .sort(
      (one, two) =>
        place(one[`${side}Id`]) - place(two[`${side}Id`]) ||
        String(two.inStockTime).localeCompare(String(one.inStockTime)),
    )
