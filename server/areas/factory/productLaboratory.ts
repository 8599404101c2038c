/*
 * Stores inspections of finished and half-finished products and serves them through serveRecords.
 * As with the raw lime, the result is worked out on reading, here from the water content. The
 * samples take their sampling points and products from dictionaries, so these must have entries
 * before addSampleProductInspections runs.
 */
import { day, now } from '../../clock'
import { dictionary } from '../../dictionaries'
import type { Fields } from '../../http'
import { serveRecords } from '../../records'
import { table, type Row } from '../../store'
import { inspectorsOf } from './laboratory'

interface ProductInspection extends Row {
  factoryId: number
  sampleTime: string
  samplePoint: string
  goodsSn: string
  waterMeter: number
  createTime: string
}
const inspections = table<ProductInspection>('productinspection')

/** A product with more water than this fails the inspection: it would form lumps on the way. */
const maximumWater = 1.2

serveRecords<ProductInspection>({
  path: 'datamanager/productinspection',
  table: inspections,
  filters: {
    factoryId: true,
    goodsSn: true,
    startTime: (row, start) => row.sampleTime >= start,
    // Compares the date alone, so samples taken later on the last day are still included.
    endTime: (row, end) => row.sampleTime.slice(0, 10) <= end,
  },
  fieldTypes: { sampleTime: 'text', waterMeter: 'number' },
  fieldsIn: (sent, _, former) => ({ createTime: former?.createTime ?? now(), ...sent }),
  // 1 means failed. The limit itself passes: 1.2 gives 0 and 1.3 gives 1.
  view: row => ({ ...row, checkResult: Number(row.waterMeter > maximumWater) }) as unknown as Fields,
})

/**
 * Covers the 34 days up to yesterday, one sample a day, cycling through points and products by
 * remainder.
 */
export function addSampleProductInspections(): void {
  const points = dictionary('sample')
  const goods = dictionary('factory_201')
  const [inspector] = inspectorsOf(201)
  for (let number = 0; number < 34; number++) {
    const { dictCode, dictLabel } = points[number % points.length]!
    // Samples of early steps have fewer values.
    const isEarlyStep = dictLabel === '干燥' || dictLabel === '消化'
    // Drying and slaking both lack these values.
    const unlessEarly = (value: number) => (isEarlyStep ? null : value)
    // Slaking alone lacks these, so a drying sample still has its surface and pore values. Water
    // is present at every step; it runs from 0.5 to 1.3, and one sample in nine exceeds the limit.
    const unlessSlaking = (value: number) => (dictLabel === '消化' ? null : value)
    inspections.add({
      factoryId: 201,
      sampleTime: `${day(number - 34)} ${number % 2 ? '15:40' : '10:10'}:00`,
      samplePerson: String((number % 3) + 1),
      samplePoint: String(dictCode),
      goodsSn: String(goods[number % goods.length]!.dictCode),
      packageFlag: Number(number % 5 === 0),
      caoContent: unlessEarly(93 - (number % 4)),
      waterMeter: (5 + (number % 9)) / 10,
      electricOven: unlessEarly(0.6),
      sieveResidue: unlessEarly(1.8),
      bulkDensity: unlessEarly(0.42),
      surfaceArea: unlessSlaking(38 + (number % 6)),
      poreVolume: unlessSlaking(0.21),
      meanPoreSize: unlessSlaking(19.5),
      createBy: inspector?.userId ?? 0,
      remark: number % 11 ? '' : '复检一次，结果一致',
      createTime: now(),
    } as Omit<ProductInspection, 'id'>)
  }
}
