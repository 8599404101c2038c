/** What can be measured of the finished product, in the order of its forms. */
export const measures = {
  caoContent: 'Ca(OH)2含量',
  waterMeter: '水分仪',
  electricOven: '烘箱',
  sieveResidue: '筛余物',
  bulkDensity: '松装密度',
  surfaceArea: '比表面积',
  poreVolume: '孔容积',
  meanPoreSize: '平均孔径',
}
export type Measure = keyof typeof measures

const pores: Measure[] = ['surfaceArea', 'poreVolume', 'meanPoreSize']

/** Early in the process there is little to measure yet; a point without a name counts as the end of it. */
export function wants(point: string | undefined, measure: Measure): 'required' | 'optional' | undefined {
  const isEarly = point === '干燥' || point === '消化'
  if (!isEarly || measure === 'waterMeter') return 'required'
  return point === '干燥' && pores.includes(measure) ? 'optional' : undefined
}
