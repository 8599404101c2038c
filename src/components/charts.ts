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

/** The chart library, in a chunk of its own that the first chart loads: only the parts that screens use. */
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

/** What every chart looks like unless its options say otherwise. */
registerTheme('app', {
  animation: !matchMedia('(prefers-reduced-motion: reduce)').matches,
  animationDuration: 400,
  color: ['#007ad7', '#2ba471', '#f5a623', '#7a5af8', '#e5484d', '#14b8c4', '#8d6e3f', '#7d8590'],
  // A canvas knows no 'inherit': it would draw every text in its own smallest size.
  textStyle: {
    fontFamily: "-apple-system, 'PingFang SC', 'Noto Sans CJK SC', 'Microsoft YaHei', sans-serif",
  },
  grid: { left: 8, right: 12, top: 40, bottom: 8 },
  categoryAxis: { ...axis, splitLine: { show: false } },
  valueAxis: { ...axis, axisLine: { show: false } },
  timeAxis: axis,
  legend: {
    type: 'scroll',
    top: 4,
    padding: 0,
    itemWidth: 12,
    itemHeight: 8,
    itemGap: 10,
    textStyle: { color: soft, fontSize: 12 },
  },
  tooltip: { confine: true, borderWidth: 0, textStyle: { color: '#1f2329', fontSize: 12 } },
  bar: { barMaxWidth: 28, itemStyle: { borderRadius: 2 } },
  line: { symbolSize: 5 },
  pie: { label: { color: soft }, labelLine: { length: 8, length2: 8 } },
})

/** The names of its series stand above a chart, all in sight; only a crowd of them is paged through. */
function withNames(options: EChartsOption, width: number): EChartsOption {
  const { legend } = options
  if (!legend || 'bottom' in legend) return options
  let rows = 1
  let end = 0
  for (const { name = '' } of [options.series ?? []].flat()) {
    const size = 17 + format.getTextRect(String(name), '12px sans-serif').width
    if (end && end + size > width) {
      rows++
      end = 0
    }
    end += size + 10
  }
  const isCrowd = rows > 4
  return {
    ...options,
    legend: { left: 0, type: isCrowd ? 'scroll' : 'plain', ...legend },
    grid: { top: 18 + 22 * (isCrowd ? 1 : rows), ...options.grid },
  }
}

export const createChart = (element: HTMLElement) => init(element, 'app')

const bar: DataZoomComponentOption = {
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
/** Where more can be dragged into view, a bar below shows that there is more, and where one is. */
function withBar(options: EChartsOption): EChartsOption {
  const zooms = [options.dataZoom ?? []].flat()
  if (!zooms.length) return options
  const grid = { ...options.grid, outerBounds: { left: 0, right: 0, top: 0, bottom: 12 } }
  return { ...options, grid, dataZoom: [...zooms, ...zooms.map(zoom => ({ ...zoom, ...bar }))] }
}

/** What a chart of this width shows beside its figures. */
export const complete = (options: EChartsOption, width: number) => withBar(withNames(options, width))
