import type { DataZoomComponentOption, EChartsOption } from 'echarts'
import { BarChart, CustomChart, GaugeChart, LineChart, PieChart } from 'echarts/charts'
import {
  DataZoomInsideComponent,
  DataZoomSliderComponent,
  GridComponent,
  LegendComponent,
  MarkLineComponent,
  TooltipComponent,
  VisualMapPiecewiseComponent,
} from 'echarts/components'
import { format, init, registerTheme, use } from 'echarts/core'
import { LabelLayout } from 'echarts/features'
import { CanvasRenderer } from 'echarts/renderers'

// The first chart loads this module, with only those parts of the chart library that screens use.
use([
  BarChart,
  CustomChart,
  GaugeChart,
  LineChart,
  PieChart,
  DataZoomInsideComponent,
  DataZoomSliderComponent,
  GridComponent,
  LegendComponent,
  MarkLineComponent,
  TooltipComponent,
  VisualMapPiecewiseComponent,
  LabelLayout,
  CanvasRenderer,
])

const soft = '#646a73'
const line = '#e8eaed'
const axis = {
  axisLine: { lineStyle: { color: line } },
  axisTick: { show: false },
  axisLabel: { color: soft, fontSize: 11 },
  splitLine: { lineStyle: { color: line, type: 'dashed' } },
}

/** The default look of all charts. */
registerTheme('app', {
  animation: !matchMedia('(prefers-reduced-motion: reduce)').matches,
  animationDuration: 400,
  color: ['#007ad7', '#2ba471', '#f5a623', '#7a5af8', '#e5484d', '#14b8c4', '#8d6e3f', '#7d8590'],
  // On a canvas the font 'inherit' doesn't work: all texts would be tiny.
  textStyle: {
    fontFamily: "-apple-system, 'PingFang SC', 'Noto Sans CJK SC', 'Microsoft YaHei', sans-serif",
  },
  grid: { left: 0, right: 4, top: 40, bottom: 8 },
  categoryAxis: { ...axis, splitLine: { show: false } },
  valueAxis: { ...axis, axisLine: { show: false } },
  timeAxis: axis,
  legend: {
    type: 'scroll',
    top: 4,
    padding: 0,
    icon: 'circle',
    itemWidth: 8,
    itemHeight: 8,
    itemGap: 12,
    textStyle: { color: soft, fontSize: 12 },
  },
  tooltip: {
    confine: true,
    borderWidth: 0,
    textStyle: { color: '#1f2329', fontSize: 12 },
    axisPointer: { shadowStyle: { color: '#006ec214' } },
  },
  bar: { barMaxWidth: 28, itemStyle: { borderRadius: 2 } },
  line: { symbolSize: 5 },
  pie: { label: { color: soft }, labelLine: { length: 8, length2: 8 } },
})

/** Shows the names of all series above the chart. If they need more than four rows, the user pages through them. */
function withLegend(options: EChartsOption, width: number): EChartsOption {
  const { legend } = options
  if (!legend || 'bottom' in legend) return options
  let rows = 1
  let end = 0
  for (const { name = '' } of [options.series ?? []].flat()) {
    const size = 13 + format.getTextRect(String(name), '12px sans-serif').width
    if (end && end + size > width) {
      rows++
      end = 0
    }
    end += size + 12
  }
  const isPaged = rows > 4
  return {
    ...options,
    legend: { left: 0, type: isPaged ? 'scroll' : 'plain', ...legend },
    grid: { top: 12 + 22 * (isPaged ? 1 : rows), ...options.grid },
  }
}

export const createChart = (element: HTMLElement) => init(element, 'app')

const scrollbar: DataZoomComponentOption = {
  type: 'slider',
  height: 4,
  bottom: 0,
  borderRadius: 2,
  borderColor: 'transparent',
  backgroundColor: line,
  fillerColor: '#a9b0ba',
  handleSize: 0,
  moveHandleSize: 0,
  showDetail: false,
  showDataShadow: false,
  brushSelect: false,
}
/** If a chart can be dragged sideways, a scrollbar below it shows the place of the visible part. */
function withScrollbar(options: EChartsOption): EChartsOption {
  const zooms = [options.dataZoom ?? []].flat()
  if (!zooms.length) return options
  const grid = { ...options.grid, outerBounds: { left: 0, right: 0, top: 0, bottom: 12 } }
  return { ...options, grid, dataZoom: [...zooms, ...zooms.map(zoom => ({ ...zoom, ...scrollbar }))] }
}

/** Adds the legend and the scrollbar to a chart of this width. */
export const complete = (options: EChartsOption, width: number) => withScrollbar(withLegend(options, width))
