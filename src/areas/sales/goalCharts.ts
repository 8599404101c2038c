import type { EChartsOption } from 'echarts'
import type { BusinessAnalysis } from '@/api/common'
import { round } from '@/common/money'

// The charts of what was delivered, from the figures as the server sends them.

const blue = '#1890ff'
const pale = '#d7ecff'

type Rows<Key extends keyof BusinessAnalysis> = NonNullable<BusinessAnalysis[Key]>
/** In tons, or in ten thousands of them. */
export type Scale = (tons: number | undefined) => number
export const scaleFor =
  (inTenThousands: boolean): Scale =>
  (tons = 0) =>
    inTenThousands ? round(tons / 10000) : tons

const short = (name = '') => name.slice(0, 2)
const label = { show: true, fontSize: 11 }
const columns = (names: string[]): EChartsOption => ({
  grid: { left: 4, right: 8, top: 24, bottom: 4, containLabel: true },
  xAxis: { type: 'category', data: names, axisLabel: { interval: 0 } },
  yAxis: { type: 'value', min: 0 },
})

/** How far the year's target is reached. */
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
            [1, '#d5d8dc'],
          ],
        },
      },
      splitLine: { length: 12, distance: -12, lineStyle: { color: '#fff', width: 1 } },
      axisTick: { show: false },
      axisLabel: { distance: 16, fontSize: 10 },
      pointer: { width: 4, length: '60%' },
      title: { offsetCenter: [0, '80%'], fontSize: 13 },
      detail: { offsetCenter: [0, '52%'], fontSize: 20, formatter: () => `${(ratio * 100).toFixed(1)}%` },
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
    ...series,
    type: 'bar',
    stack: 'tons',
    // Wide enough for the figures within.
    barCategoryGap: '16%',
    // A zero in the middle of nothing only hides its neighbour.
    label: { ...label, fontSize: 10, formatter: ({ value }) => (value ? String(value) : '') },
  })),
})

/** What was delivered fills the frame of what was planned. */
export function monthOptions(rows: Rows<'monthSalesCompleteProgress'>, scale: Scale): EChartsOption {
  const isCrowded = rows.some(({ buyCapacity = 0, planNum = 0 }) => buyCapacity > 0.9 * planNum)
  const above = { ...label, position: 'top' } as const
  return {
    ...columns(rows.map(({ salesArea }) => short(salesArea))),
    grid: { left: 4, right: 8, top: 44, bottom: 4, containLabel: true },
    legend: {},
    series: [
      {
        type: 'bar',
        name: '目标值',
        data: rows.map(({ planNum }) => scale(planNum)),
        barWidth: 28,
        itemStyle: { color: pale, borderColor: blue, borderWidth: 2 },
        label: { ...above, show: !isCrowded },
      },
      {
        type: 'bar',
        name: '完成量',
        data: rows.map(({ buyCapacity }) => scale(buyCapacity)),
        barWidth: 20,
        barGap: '-86%',
        color: blue,
        label: above,
      },
    ],
  }
}

export const industryOptions = (rows: Rows<'industry'>, scale: Scale): EChartsOption => ({
  ...columns(rows.map(({ industryTypeStr = '' }) => industryTypeStr)),
  dataZoom:
    rows.length > 6
      ? [{ type: 'inside', zoomLock: true, preventDefaultMouseMove: false, startValue: 0, endValue: 5 }]
      : [],
  series: {
    type: 'bar',
    color: blue,
    data: rows.map(({ buyCapacity }) => scale(buyCapacity)),
    label: { ...label, position: 'top' },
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
