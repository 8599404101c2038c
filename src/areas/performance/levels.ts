import type { EChartsOption } from 'echarts'
import type { Id } from '@/common/options'
import type { Tag } from '@/documents/shapes'
import type { PbcResultRow } from './api'

/** From 5, the best, to 1. */
export const levels = [
  { value: 5, label: 'A（杰出奋斗者）', colour: '#7C3AED' },
  { value: 4, label: 'B+（优秀奋斗者）', colour: '#2563EB' },
  { value: 3, label: 'B（积极奋斗者）', colour: '#0891B2' },
  { value: 2, label: 'C（一般奋斗者）', colour: '#059669' },
  { value: 1, label: 'D（不可接受者）', colour: '#64748B' },
]

/** "B+" of "B+（优秀奋斗者）". */
const letterOf = (label: string) => label.split('（')[0]!.trim()

/** A level as it is shown, perhaps by the company's own name; one that nobody knows is shown as it came. */
export function levelTag(level: Id | undefined | null, name?: string): Tag | undefined {
  if (!level) return
  const label = name ?? levels.find(({ value }) => value === Number(level))?.label ?? String(level)
  const colour = levels.find(known => letterOf(known.label) === letterOf(label))?.colour
  // As a text the colour itself would be too light.
  return { label, tone: 'plain', colour: colour && `color-mix(in srgb, ${colour} 75%, #000)` }
}

export const yearOf = ({ currPbcYear, yearly }: PbcResultRow) => Number(currPbcYear || yearly)

/** The year's level; where only another one is given, it stands as it came. */
export const levelOf = ({ currPbcLevel, pbcLevel }: PbcResultRow): Tag | undefined =>
  levelTag(currPbcLevel) ?? (pbcLevel ? { label: String(pbcLevel), tone: 'plain' } : undefined)

/** How many have reached each level, as a ring. */
export function levelRing(rows: PbcResultRow[]): EChartsOption {
  const slices = levels
    .map(({ value, label: name, colour: color }) => ({
      name,
      value: rows.filter(({ currPbcLevel }) => Number(currPbcLevel) === value).length,
      itemStyle: { color },
    }))
    .filter(({ value }) => value)
  return {
    legend: { type: 'plain', top: 'auto', bottom: 0, left: 'center' },
    tooltip: { trigger: 'item', formatter: '{b}: {c}人 ({d}%)' },
    series: [
      {
        name: '绩效等级分布',
        type: 'pie',
        radius: ['29%', '48%'],
        center: ['50%', '40%'],
        itemStyle: { borderRadius: 4, borderColor: '#fff', borderWidth: 2 },
        label: {
          // The legend has the whole names: these fit beside the ring, also on a narrow phone.
          formatter: ({ name, value, percent }) => `${letterOf(name)}\n${value}人(${Math.round(percent!)}%)`,
          // Of a closed ring the label would lie upon it.
          position: slices.length > 1 ? 'outside' : 'center',
          fontSize: 11,
          lineHeight: 15,
          bleedMargin: 0,
        },
        labelLine: { length: 12, length2: 0 },
        data: slices,
      },
    ],
  }
}
