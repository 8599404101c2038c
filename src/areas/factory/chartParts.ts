// What the charts of this area have in common.

/** More than the chart can show at once is dragged into view; the screen still scrolls up and down. */
export const drag = { type: 'inside', zoomLock: true, preventDefaultMouseMove: false } as const

/** Long names stand in several lines below their columns, so that neighbours don't touch. */
export const namesBelow = (length: number) => ({
  interval: 0,
  fontSize: 10,
  lineHeight: 14,
  formatter: (name: string) =>
    name
      .replace(/(股份)?有限(责任)?公司$/m, '')
      .replace(new RegExp(`([一-龥]{${length}})(?=[一-龥])`, 'g'), '$1\n'),
})
