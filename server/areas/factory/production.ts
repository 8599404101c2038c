/*
 * Serves a factory's daily production, its packaging and its shifts, each from a table of its own.
 * Requests that save go through factoryOfId, which refuses an unknown factory before anything is
 * written and supplies the id to store. Products come from the factory's dictionary, and their
 * names double as codes in the stored rows, so renaming a product there cuts the link to older
 * rows.
 */
import { factories } from '../../company'
import { dictionary } from '../../dictionaries'
import { page, refuse, route, type Fields } from '../../http'
import { serveRecords } from '../../records'
import { day } from '../../clock'
import { rowsIn, withTypes } from '../../input'
import { table, type Row } from '../../store'

/**
 * productCode holds the product's name, as productsOf sets it.
 */
interface Production extends Row {
  factoryId: number
  productionDate: string
  inventoryList: { productCode: string; inventoryProductTanker: number | null }[]
}
/**
 * productData maps a product's name to its amount.
 */
interface Packaging extends Row {
  factoryId: number
  packDate: string
  productData: Record<string, number>
}
interface Shift extends Row {
  factoryId: number
  shiftName: string
  startTime: string
  endTime: string
}
const productions = table<Production>('productionrecord')
const packagings = table<Packaging>('productpackaging')
const shifts = table<Shift>('shifts')

/** The products of a factory. The app uses their names as codes. */
const productsOf = (factoryId: unknown) =>
  dictionary(`factory_${factoryId}`).map(entry => ({ ...entry, dictValue: entry.dictLabel }))
/**
 * Accepts the id as number or text and returns the factory, so callers store its own numeric id
 * instead of what was sent.
 */
const factoryOfId = (id: unknown) =>
  factories.find(factory => String(factory.id) === String(id)) ?? refuse('请先选择工厂')

// --- Daily production

const path = 'datamanager/productionrecord'
route('GET', `${path}/getTypes`, ({ query }) => ({ data: productsOf(query.factoryId) }))
route('GET', `${path}/list`, ({ query }) => {
  // The defaults leave the range open: every text is at least '', and a date starting with '2'
  // sorts before '9'.
  const { factoryId, startDate = '', endDate = '9' } = query
  const rows = productions
    .filter(
      row =>
        String(row.factoryId) === factoryId &&
        row.productionDate >= startDate &&
        row.productionDate <= endDate,
    )
    .sort((a, b) => b.id - a.id)
  return page(rows, query)
})
route('GET', `${path}/:id{[0-9]+}`, ({ params }) => {
  const row = productions.get(params.id) ?? refuse('记录不存在')
  const products = productsOf(row.factoryId)
  // Labels are looked up on each reading. A product that has left the dictionary gets an undefined
  // label, but its line stays.
  const inventoryList = row.inventoryList.map(line => ({
    ...line,
    dictLabel: products.find(({ dictValue }) => dictValue === line.productCode)?.dictLabel,
  }))
  return { data: { ...row, inventoryList } }
})

/**
 * Drops the sent id so that it doesn't end up among the stored fields; an update reads it from the
 * body separately. factoryId comes after the spread, so the checked number replaces the sent
 * value.
 */
function productionIn({ id: _, ...sent }: Fields): Omit<Production, 'id'> {
  const factoryId = factoryOfId(sent.factoryId).id
  const fields = withTypes(sent, { productionDate: 'text', inventoryList: 'rows' })
  if (!fields.productionDate) refuse('请选择生产日期')
  return { ...fields, factoryId } as unknown as Omit<Production, 'id'>
}
route('POST', `${path}/addWithInventory`, ({ body }) => ({ data: productions.add(productionIn(body)).id }))
// The input is checked first, so a bad one is refused before the row is looked up. change gives a
// falsy result if no row has this id.
route('PUT', `${path}/updateWithInventory`, ({ body }) => {
  if (!productions.change(body.id, productionIn(body))) refuse('记录不存在')
})

// --- Daily packaging

serveRecords<Packaging>({
  path: 'datamanager/productpackaging',
  table: packagings,
  filters: {
    factoryId: true,
    startTime: (row, start) => row.packDate >= start,
    endTime: (row, end) => row.packDate <= end,
  },
  fieldTypes: { packDate: 'text' },
  fieldsIn: sent => ({ ...sent, factoryId: factoryOfId(sent.factoryId).id }),
})

// --- Shifts: the app saves all shifts of a factory together

route('GET', 'datamanager/shifts/list', ({ query }) => {
  const { rows, total } = page(
    shifts.filter(({ factoryId }) => String(factoryId) === query.factoryId),
    query,
  )
  return { data: rows, total }
})
// Replaces the factory's shifts as a whole. The checks must come before the removal, or a refused
// request would already have lost the old shifts. An empty list has no factory and is refused too,
// so it can't clear them.
route('POST', 'datamanager/shifts/add', ({ body }) => {
  const sent = rowsIn(body) as unknown as Omit<Shift, 'id'>[]
  const factoryId = factoryOfId(sent[0]?.factoryId).id
  if (sent.some(shift => Number(shift.factoryId) !== factoryId)) refuse('只能保存同一工厂的班次')
  for (const { id } of shifts.filter(shift => shift.factoryId === factoryId)) shifts.remove(id)
  // Copies four fields and ignores sent ids, so shifts get new ids each time they are saved.
  for (const { shiftName, startTime, endTime } of sent) {
    shifts.add({ factoryId, shiftName, startTime, endTime })
  }
})
route('DELETE', 'datamanager/shifts/:id', ({ params }) => {
  if (!shifts.remove(params.id)) refuse('班次不存在')
})

/** Adds production and packaging of two weeks, up to today, and three shifts for each factory. */
export function addSampleProduction(): void {
  for (const { id: factoryId } of factories) {
    for (let daysAgo = 14; daysAgo >= 0; daysAgo--) {
      // Between 118 and 140, shifted by factory so that their figures differ. Factory 201 today:
      // 201 % 23 = 17, which gives 135.
      const limestone = 118 + ((daysAgo * 7 + factoryId) % 23)
      // The shares add up to 1 for three products, and a ton of limestone yields 1.3 tons in
      // total. From 135 tons the first product gets 135 × 13 × 0.5 = 877.5, rounded to 878 and
      // divided by 10: 87.8.
      const shares = [0.5, 0.3, 0.2]
      const products = productsOf(factoryId)
      productions.add({
        factoryId,
        productionDate: day(-daysAgo),
        engineeringWater: 260 + daysAgo * 3,
        engineeringElectricity: 5400 + daysAgo * 40,
        engineeringGas: 820 + daysAgo * 5,
        auxiliaryAgent1: 1.2,
        auxiliaryAgent2: 0.8,
        materialConsumption: limestone,
        remark: daysAgo % 6 === 4 ? '2#磨机检修两小时' : '',
        inventoryList: products.map(({ dictValue }, index) => ({
          productCode: dictValue,
          inventoryProductTanker: Math.round(limestone * 13 * shares[index % 3]!) / 10,
        })),
      } as unknown as Omit<Production, 'id'>)
      packagings.add({
        factoryId,
        packDate: `${day(-daysAgo)} 17:30:00`,
        productData: Object.fromEntries(
          products.map(({ dictValue }, index) => [dictValue, 60 - index * 18 + daysAgo]),
        ),
      })
    }
    // Hours are in China's time; 0 stands for midnight, both as an end and as a start.
    const shiftHours = [
      ['早班', 8, 16],
      ['中班', 16, 0],
      ['夜班', 0, 8],
    ] as const
    for (const [shiftName, start, end] of shiftHours) {
      // The app sends and reads UTC. China's time is eight hours ahead of it.
      const utcTime = (hour: number) => `${day(0)}T${String((hour + 16) % 24).padStart(2, '0')}:00:00.000Z`
      // Adding 16 and taking the remainder by 24 equals subtracting 8 without going negative: 8
      // becomes 00:00Z, 16 becomes 08:00Z and 0 becomes 16:00Z.
      shifts.add({ factoryId, shiftName, startTime: utcTime(start), endTime: utcTime(end) })
    }
  }
}
