/*
 * Stores inspections of delivered lime and of lime taken from the belt, and serves them through
 * serveRecords. Whether a sample passes isn't stored: the view works it out from the effective CaO
 * whenever a row is read. inspectorsOf decides who may be offered as a sampler, for the route
 * here, for the samples, and for the product inspections that import it.
 */
import { day, now } from '../../clock'
import { route, type Fields } from '../../http'
import { staff } from '../../people'
import { serveRecords } from '../../records'
import { table, type Row } from '../../store'
import { suppliers } from './prices'

/**
 * A sample from the belt can't be traced to a delivery, so its supplier and licence plate are
 * null.
 */
interface Inspection extends Row {
  factoryId: number
  sampleTime: string
  samplePerson: string
  beltInspection: number
  supplierId: number | null
  supplierName: string | null
  licensePlate: string | null
  effectiveCao: number
  createBy: number
  createTime: string
}
const inspections = table<Inspection>('materialinspection')

/** The people who take samples in a factory: its own staff and the quality department. */
export const inspectorsOf = (factoryId: unknown) =>
  staff().filter(
    user =>
      user.deptName === '质检部' || (user.vroFactoryId && String(user.vroFactoryId) === String(factoryId)),
  )

route('GET', 'datamanager/materialinspection/listSupplier', () => ({
  data: suppliers.map(({ id, name }) => ({ id, name })),
}))
route('GET', 'datamanager/materialinspection/inspectors/:factoryId', ({ params }) => ({
  data: inspectorsOf(params.factoryId)
    .slice(0, 4)
    .map(({ userId, nickName }) => ({ userId, nickName })),
}))

/** Lime with less effective CaO than this fails the inspection. */
const minimumCao = 75

serveRecords<Inspection>({
  path: 'datamanager/materialinspection',
  table: inspections,
  filters: {
    factoryId: true,
    supplierName: true,
    // Times are texts with the date first, so comparing them as text follows the calendar.
    startTime: (row, start) => row.sampleTime >= start,
    // Cut to the date so that the whole last day counts: uncut, '2024-05-01 09:05:00' would be
    // greater than '2024-05-01' and drop out.
    endTime: (row, end) => row.sampleTime.slice(0, 10) <= end,
  },
  fieldTypes: { sampleTime: 'text', effectiveCao: 'number' },
  fieldsIn: (sent, _, former) => ({ createTime: former?.createTime ?? now(), ...sent }),
  // 1 means failed and 0 passed; exactly 75 passes. Changing the limit also changes the result of
  // older rows.
  view: row => ({ ...row, checkResult: Number(row.effectiveCao < minimumCao) }) as unknown as Fields,
})

export function addSampleInspections(): void {
  const [inspector] = inspectorsOf(201)
  for (let number = 0; number < 46; number++) {
    // Numbers 0, 3, 6 and so on come from the belt, the others from a supplier. effectiveCao runs
    // from 82 down to 74, so one in nine samples fails, first number 8.
    const fromBelt = number % 3 === 0
    const supplier = suppliers[number % suppliers.length]!
    inspections.add({
      factoryId: 201,
      sampleTime: `${day(number - 46)} ${number % 2 ? '14:20' : '09:05'}:00`,
      samplePerson: String((number % 3) + 1),
      beltInspection: Number(fromBelt),
      supplierId: fromBelt ? null : supplier.id,
      supplierName: fromBelt ? null : supplier.name,
      supplierSample: fromBelt ? null : 1,
      licensePlate: fromBelt ? null : `冀B${String(31_208 + number * 17)}`,
      caoContent: 88 - (number % 5),
      effectiveCao: 82 - (number % 9),
      activityAcidBase: 312 - number,
      temperatureRise: 61.5,
      createBy: inspector?.userId ?? 0,
      remark: '',
      createTime: now(),
    } as Omit<Inspection, 'id'>)
  }
}
