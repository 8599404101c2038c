import { factories } from '../../company'
import { dictionary } from '../../dictionaries'
import { page, refuse, route, type Fields } from '../../http'
import { serveRecords } from '../../records'
import { day } from '../../samples'
import { rowsIn, withTypes } from '../../sent'
import { table, type Row } from '../../store'

interface Production extends Row {
  factoryId: number
  productionDate: string
  inventoryList: { productCode: string; inventoryProductTanker: number | null }[]
}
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

/** What a factory makes; an agent's own name is its code. */
const kindsOf = (factoryId: unknown) =>
  dictionary(`factory_${factoryId}`).map(entry => ({ ...entry, dictValue: entry.dictLabel }))
const factoryNamed = (id: unknown) =>
  factories.find(factory => String(factory.id) === String(id)) ?? refuse('请先选择工厂')

// --- What was made in a day

const path = 'datamanager/productionrecord'
route('GET', `${path}/getTypes`, ({ query }) => ({ data: kindsOf(query.factoryId) }))
route('GET', `${path}/list`, ({ query }) => {
  const { factoryId, startDate = '', endDate = '9' } = query
  const found = productions
    .filter(
      row =>
        String(row.factoryId) === factoryId &&
        row.productionDate >= startDate &&
        row.productionDate <= endDate,
    )
    .sort((a, b) => b.id - a.id)
  return page(found, query)
})
route('GET', `${path}/:id{[0-9]+}`, ({ params }) => {
  const row = productions.get(params.id) ?? refuse('记录不存在')
  const kinds = kindsOf(row.factoryId)
  const inventoryList = row.inventoryList.map(line => ({
    ...line,
    dictLabel: kinds.find(({ dictValue }) => dictValue === line.productCode)?.dictLabel,
  }))
  return { data: { ...row, inventoryList } }
})

function write({ id: _, ...sent }: Fields): Omit<Production, 'id'> {
  const factoryId = factoryNamed(sent.factoryId).id
  const fields = withTypes(sent, { productionDate: 'text', inventoryList: 'rows' })
  if (!fields.productionDate) refuse('请选择生产日期')
  return { ...fields, factoryId } as unknown as Omit<Production, 'id'>
}
route('POST', `${path}/addWithInventory`, ({ body }) => ({ data: productions.add(write(body)).id }))
route('PUT', `${path}/updateWithInventory`, ({ body }) => {
  if (!productions.change(body.id, write(body))) refuse('记录不存在')
})

// --- What was packed

serveRecords<Packaging>({
  path: 'datamanager/productpackaging',
  table: packagings,
  filters: {
    factoryId: true,
    startTime: (row, from) => row.packDate >= from,
    endTime: (row, until) => row.packDate <= until,
  },
  fieldTypes: { packDate: 'text' },
  fieldsIn: sent => ({ ...sent, factoryId: factoryNamed(sent.factoryId).id }),
})

// --- Who works when: a factory's shifts are saved together

route('GET', 'datamanager/shifts/list', ({ query }) => {
  const { rows, total } = page(
    shifts.filter(({ factoryId }) => String(factoryId) === query.factoryId),
    query,
  )
  return { data: rows, total }
})
route('POST', 'datamanager/shifts/add', ({ body }) => {
  const sent = rowsIn(body) as unknown as Omit<Shift, 'id'>[]
  const factoryId = factoryNamed(sent[0]?.factoryId).id
  if (sent.some(shift => Number(shift.factoryId) !== factoryId)) refuse('只能保存同一工厂的班次')
  for (const { id } of shifts.filter(shift => shift.factoryId === factoryId)) shifts.remove(id)
  for (const { shiftName, startTime, endTime } of sent) {
    shifts.add({ factoryId, shiftName, startTime, endTime })
  }
})
route('DELETE', 'datamanager/shifts/:id', ({ params }) => {
  if (!shifts.remove(params.id)) refuse('班次不存在')
})

/** Two weeks of work, today's packages among them. */
export function addSampleProduction(): void {
  for (const { id: factoryId } of factories) {
    for (let ago = 14; ago >= 0; ago--) {
      const limestone = 118 + ((ago * 7 + factoryId) % 23)
      const shares = [0.5, 0.3, 0.2]
      const kinds = kindsOf(factoryId)
      productions.add({
        factoryId,
        productionDate: day(-ago),
        engineeringWater: 260 + ago * 3,
        engineeringElectricity: 5400 + ago * 40,
        engineeringGas: 820 + ago * 5,
        auxiliaryAgent1: 1.2,
        auxiliaryAgent2: 0.8,
        materialConsumption: limestone,
        remark: ago % 6 === 4 ? '2#磨机检修两小时' : '',
        inventoryList: kinds.map(({ dictValue }, place) => ({
          productCode: dictValue,
          inventoryProductTanker: Math.round(limestone * 13 * shares[place % 3]!) / 10,
        })),
      } as unknown as Omit<Production, 'id'>)
      packagings.add({
        factoryId,
        packDate: `${day(-ago)} 17:30:00`,
        productData: Object.fromEntries(
          kinds.map(({ dictValue }, place) => [dictValue, 60 - place * 18 + ago]),
        ),
      })
    }
    const turns = [
      ['早班', 8, 16],
      ['中班', 16, 0],
      ['夜班', 0, 8],
    ] as const
    for (const [shiftName, from, until] of turns) {
      // The company's clocks are eight hours ahead.
      const moment = (hour: number) => `${day(0)}T${String((hour + 16) % 24).padStart(2, '0')}:00:00.000Z`
      shifts.add({ factoryId, shiftName, startTime: moment(from), endTime: moment(until) })
    }
  }
}
