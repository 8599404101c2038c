/*
 * Provides the list of packaging records and the form that adds one. The server keeps the counts
 * as productData, an object from code to count; the list spreads it into packed lines, while the
 * form works on agents, one row per kind, which saving folds back into productData. Kinds differ
 * between factories, so they are fetched at the start, again when another factory is chosen, and
 * for each earlier record shown. Leaving the form leads to the list for the packed day.
 */
import { getRows, newestFirst, send } from '@/api/requests'
import { formatDate } from '@/common/format'
import { sum } from '@/common/money'
import { idNumber } from '@/common/options'
import type { Id, List, Page } from '@/documents/shapes'
import { agentAmounts, agentRows, total, type AgentAmount } from './agents'
import { factoryField, firstFactory, productName } from './factory'
import { dayOf, listWith, periodFilter } from './periods'

/** How many packages of each kind of agent a factory filled. */
interface StoredPackaging {
  id: Id
  factoryId: Id
  packDate?: string
  productData?: Record<string, Id>
}
interface Packed {
  code: string
  count: Id
}
const packedIn = ({ productData }: StoredPackaging): Packed[] =>
  Object.entries(productData ?? {}).map(([code, count]) => ({ code, count }))

interface Packaging {
  id?: Id
  factoryId: Id
  packDate: string
  /** When the day was chosen. */
  chosenAt?: string
  agents: AgentAmount[]
}

const requests = 'datamanager/productpackaging'
/**
 * Widens the days to full timestamps, so that a single day runs from 00:00:00 to 23:59:59. Both
 * dates have to be there, as a missing one would be sent as the word "undefined"; dayOf fills in
 * today where no day is given.
 */
const listed = ({ startDate, endDate, ...query }: Record<string, unknown>) =>
  getRows<StoredPackaging>(`${requests}/list`, {
    ...newestFirst,
    startTime: `${startDate as string} 00:00:00`,
    endTime: `${endDate as string} 23:59:59`,
    ...query,
  })

export const packagings: List<StoredPackaging & { packed: Packed[] }> = {
  title: '包装管理',
  rows: [
    { label: '包装日期', value: ({ packDate }) => packDate?.split(' ')[0], none: '-' },
    {
      key: 'packed',
      kind: 'lines',
      fixed: true,
      rows: [{ label: ({ code }) => productName(code), value: ({ count }) => count || 0 }],
    },
    { label: '总包数', value: ({ productData }) => sum(Object.values(productData ?? {})) },
  ],
  filters: [periodFilter],
  initial: () => dayOf(),
  pageSize: 20,
  endAfter: 20,
  // The lines on a card need an array under the key packed, so each stored record gets one beside
  // its productData.
  async request(query) {
    const { rows, total } = await listed(query)
    return { rows: rows.map(row => ({ ...row, packed: packedIn(row) })), total }
  },
  add: '/pages/packaging/add',
}

/** Each factory makes kinds of its own. */
const agentsOf = async (factoryId: Id) => ({ agents: await agentAmounts(factoryId, 'packed') })

export const packaging: Page<Packaging> = {
  title: '新增包装记录',
  async initial() {
    const factoryId = await firstFactory()
    return { factoryId, ...(await agentsOf(factoryId)) }
  },
  // Finds what the factory already packed on that day, ten records at most. Codes that it no
  // longer makes follow the current kinds as former ones. Promise.all keeps the order of the
  // records, but a single failed lookup fails them all.
  async newestRecords({ factoryId, packDate }) {
    const { rows } = await listed({ factoryId, ...dayOf(packDate), pageNum: 1, pageSize: 10 })
    return Promise.all(
      rows.map(async ({ id, productData }) => ({
        id,
        agents: await agentAmounts(factoryId, 'packed', productData),
      })),
    )
  },
  sections: [
    {
      title: '基本信息',
      rows: [
        {
          ...factoryField,
          listTitle: '请选择工厂',
          // Counts of another factory's kinds must not be saved for this one.
          fills: (_: unknown, { factoryId }: Packaging) => agentsOf(factoryId).catch(() => ({ agents: [] })),
        },
        {
          key: 'packDate',
          label: '包装日期',
          kind: 'date',
          required: true,
          // The field yields only a day, and the server gets a time as well. It is the moment of
          // choosing, not of saving, and is joined to packDate when the form is sent.
          fills: () => ({ chosenAt: formatDate(new Date(), 'HH:mm:ss') }),
        },
      ],
    },
    {
      title: '包装数量',
      rows: [
        agentRows({
          // Blank amounts count as 0, so one positive number is enough. Saving picks its rows by
          // the same test, which is why productData can't be empty once this has passed.
          checks: ({ agents }) => [
            [agents.some(({ amount }) => Number(amount) > 0), '请至少输入一个产品的包装数量'],
          ],
        }),
        { label: '总包数', value: ({ agents }) => total(agents), tone: () => 'info' },
      ],
    },
  ],
  actions: [
    {
      label: '保 存',
      question: '请确认数量是否正确，提交后无法修改',
      agree: '确认提交',
      // Blank and zero rows are left out and the rest become numbers: "12" for kvt_j and "" for
      // kvt_s send only kvt_j with 12.
      run: ({ factoryId, packDate, chosenAt, agents }) =>
        send(`POST ${requests}`, {
          factoryId: idNumber(factoryId),
          packDate: `${packDate} ${chosenAt}`,
          productData: Object.fromEntries(
            agents.filter(({ amount }) => Number(amount) > 0).map(({ id, amount }) => [id, Number(amount)]),
          ),
        }),
      done: '保存成功',
      waiting: '保存中...',
    },
  ],
  // listWith writes nothing but the two dates, so the factory is appended here.
  leave: ({ factoryId, packDate }) =>
    `${listWith('/pages/packaging/index', dayOf(packDate))}&factoryId=${factoryId}`,
}
