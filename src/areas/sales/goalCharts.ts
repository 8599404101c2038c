import type { EChartsOption } from 'echarts'
import { round } from '@/common/money'

// The options of the charts about deliveries.

/** The deliveries in a range of days, in tons. */
export interface BusinessAnalysis {
  deliveringAmount?: { buyCapacity: number; carNum: number }
  /** The year's deliveries so far: powder, and granules under `buyCapacity_li`. */
  yearTarget?: { buyCapacity: number; buyCapacity_li: number }
  monthSalesCompleteProgress?: { salesArea: string; planNum: number; buyCapacity: number }[]
  /** `kvt` powder, `gs` granules. */
  salesAreaContrast?: { salesArea: string; salesAreaStr?: string; kvt: number; gs: number }[]
  industry?: { industryType: string; industryTypeStr?: string; buyCapacity: number }[]
  productionDeliveringAmount?: { factoryId: number; factoryName?: string; buyCapacity: number }[]
}

const blue = '#1890ff'
const pale = '#d7ecff'

type Rows<Key extends keyof BusinessAnalysis> = NonNullable<BusinessAnalysis[Key]>
/** Converts tons to the unit of a chart: tons, or ten thousands of tons. */
export type Scale = (tons: number | undefined) => number
export const scaleFor =
  (inTenThousands: boolean): Scale =>
  (tons = 0) =>
    round(inTenThousands ? tons / 10000 : tons)

const short = (name = '') => name.slice(0, 2)
/** Breaks a long name into two lines, so that it fits below its column. */
function onTwoLines(name = '') {
  const half = Math.ceil(name.length / 2)
  return name.length > 3 ? `${name.slice(0, half)}\n${name.slice(half)}` : name
}
/** Figures from 1000 on have no decimals, as the columns have no room for them. */
const figure = ({ value }: { value?: unknown }) => String(round(Number(value), Number(value) < 1000 ? 2 : 0))

const label = { show: true, fontSize: 11, formatter: figure }
/** The label inside a column. It leaves out a 0, which would cover other figures. */
const innerLabel = {
  ...label,
  fontSize: 10,
  formatter: (item: { value?: unknown }) => (item.value ? figure(item) : ''),
}
const wide = { type: 'bar', barCategoryGap: '16%', barMaxWidth: 48 } as const
const plot = { left: 4, right: 4, top: 16, bottom: 4, containLabel: true }
const columns = (names: string[]) => ({
  grid: plot,
  xAxis: { type: 'category', data: names, axisLabel: { interval: 0, lineHeight: 14 } } as const,
  yAxis: { type: 'value', min: 0, splitNumber: 4, axisLabel: { fontSize: 10 } } as const,
})

/** The gauge that shows the share of the year's target. */
export function gaugeOptions(total: number, target: number): EChartsOption {
  const ratio = total / target
  return {
    series: {
      type: 'gauge',
      startAngle: 225,
      endAngle: -45,
      min: 0,
      max: 100,
      splitNumber: 10,
      radius: '100%',
      center: ['50%', '56%'],
      axisLine: {
        lineStyle: {
          width: 12,
          color: [
            [Math.min(1, ratio), blue],
            [1, '#999999'],
          ],
        },
      },
      splitLine: { length: 12, distance: -12, lineStyle: { color: '#fff', width: 1 } },
      axisTick: { splitNumber: 5, length: 6, distance: -12, lineStyle: { color: '#fff', width: 1 } },
      axisLabel: { distance: 16, fontSize: 10, color: '#646a73' },
      pointer: { width: 4, length: '56%', itemStyle: { color: blue } },
      anchor: { show: true, size: 10, itemStyle: { color: '#fff', borderColor: blue, borderWidth: 3 } },
      title: { offsetCenter: [0, '80%'], fontSize: 13, color: '#646a73' },
      detail: {
        offsetCenter: [0, '52%'],
        fontSize: 22,
        color: '#1f2329',
        formatter: () => `${(ratio * 100).toFixed(1)}%`,
      },
      data: [{ value: Math.min(100, ratio * 100), name: ratio >= 1 ? '已完成' : '未完成' }],
    },
  }
}

export const areaOptions = (rows: Rows<'salesAreaContrast'>, scale: Scale): EChartsOption => ({
  ...columns(rows.map(({ salesAreaStr }) => short(salesAreaStr))),
  series: [
    { name: '粉剂', color: blue, data: rows.map(({ kvt }) => scale(kvt)) },
    { name: '粒剂', color: pale, data: rows.map(({ gs }) => scale(gs)) },
  ].map(series => ({
    ...wide,
    ...series,
    stack: 'tons',
    label: innerLabel,
  })),
})

/** The planned tons are a frame, and the delivered ones a column inside it. Their figure stands below the column. */
export function monthOptions(rows: Rows<'monthSalesCompleteProgress'>, scale: Scale): EChartsOption {
  const isCrowded = rows.some(({ buyCapacity = 0, planNum = 0 }) => buyCapacity > 0.9 * planNum)
  const { xAxis, yAxis } = columns(rows.map(({ salesArea }) => short(salesArea)))
  return {
    // With an axis of its own, each of the two stands in the middle above its name.
    xAxis: [xAxis, { ...xAxis, show: false }],
    yAxis,
    grid: { left: 4, right: 4, bottom: 22, containLabel: true },
    legend: { selectedMode: false },
    series: [
      {
        ...wide,
        name: '目标值',
        data: rows.map(({ planNum }) => ({
          value: scale(planNum),
          itemStyle: { borderWidth: scale(planNum) ? 2 : 0 },
        })),
        barWidth: '64%',
        itemStyle: { color: pale, borderColor: blue, borderWidth: 2 },
        label: { ...label, position: 'top', show: !isCrowded },
      },
      {
        ...wide,
        name: '完成量',
        data: rows.map(({ buyCapacity }) => scale(buyCapacity)),
        xAxisIndex: 1,
        barWidth: '44%',
        color: blue,
        label: { ...label, fontSize: 10, position: 'bottom', distance: 24, color: '#0b6bc2' },
      },
    ],
  }
}

export const industryOptions = (rows: Rows<'industry'>, scale: Scale): EChartsOption => ({
  ...columns(rows.map(({ industryTypeStr }) => onTwoLines(industryTypeStr))),
  grid: { ...plot, bottom: 14 },
  dataZoom:
    rows.length > 6
      ? [{ type: 'inside', zoomLock: true, preventDefaultMouseMove: false, startValue: 0, endValue: 5 }]
      : [],
  series: {
    ...wide,
    color: blue,
    data: rows.map(({ buyCapacity }) => scale(buyCapacity)),
    label: innerLabel,
  },
})

export const factoryOptions = (rows: Rows<'productionDeliveringAmount'>, scale: Scale): EChartsOption => ({
  grid: { left: 4, right: 64, top: 4, bottom: 4, containLabel: true },
  xAxis: { type: 'value', min: 0, show: false },
  yAxis: { type: 'category', inverse: true, data: rows.map(({ factoryName = '' }) => factoryName) },
  series: {
    type: 'bar',
    color: blue,
    data: rows.map(({ buyCapacity }) => scale(buyCapacity)),
    label: { ...label, position: 'right' },
  },
})
