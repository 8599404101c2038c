/** A line of a tooltip; a colour tells whose bar or line it is about. */
export type TooltipLine = string | { colour: string; text: string }

/** Names come from records: as texts they can't do any harm. Many lines may run on below the chart. */
export function tooltipOf(lines: TooltipLine[]): HTMLElement {
  const box = document.createElement('div')
  box.style.whiteSpace = 'pre'
  for (const line of lines) {
    const shown = document.createElement('div')
    if (typeof line !== 'string') {
      const mark = document.createElement('i')
      const round = 'display: inline-block; width: 8px; height: 8px; margin-right: 6px; border-radius: 4px'
      mark.style.cssText = `${round}; background: ${line.colour}`
      shown.append(mark)
    }
    shown.append(typeof line === 'string' ? line : line.text)
    box.append(shown)
  }
  return box
}
/** The tooltip opens with a tap. Dragging the chart doesn't open it. */
export const tooltip = { trigger: 'axis', renderMode: 'html', triggerOn: 'click' } as const
