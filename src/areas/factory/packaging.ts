import { getRows, send } from '@/api/requests'
import { formatDate } from '@/common/format'
import { sum } from '@/common/money'
import type { Id, List, Page, Row } from '@/documents/shapes'
import { agentAmounts, agentRows, total, type AgentAmount } from './agents'
import { factoryField, factoryTabs, ownFactory, productName } from './factory'

/** How many packages of each kind of agent a factory filled. */
interface StoredPackaging {
  id: Id
  packDate?: string
  productData?: Record<string, Id>
}
interface Packaging {
  factoryId: Id
  packDate: string
  agents: AgentAmount[]
}

const requests = 'datamanager/productpackaging'
const today = () => formatDate(new Date(), 'YYYY-MM-DD')

export const packagings: List<StoredPackaging> = {
  title: '包装管理',
  tabs: factoryTabs,
  heading: ({ packDate }) => packDate?.split(' ')[0] || '-',
  rows: [
    {
      label: '包装数量',
      value: ({ productData }) =>
        Object.entries(productData ?? {})
          .map(([code, count]) => `${productName(code)} ${count || 0}`)
          .join('，'),
    },
    { label: '总包数', value: ({ productData }) => sum(Object.values(productData ?? {})) },
  ],
  filters: [{ key: 'startDate', endKey: 'endDate', label: '生产日期', kind: 'date', required: true }],
  initial: () => ({ startDate: today(), endDate: today() }),
  request: ({ startDate, endDate, ...query }) =>
    getRows(`${requests}/list`, {
      orderByColumn: 'id',
      isAsc: 'desc',
      startTime: `${startDate} 00:00:00`,
      endTime: `${endDate} 23:59:59`,
      ...query,
    }),
  add: '/pages/packaging/add',
}

export const packaging: Page<Packaging> = {
  title: '新增包装记录',
  initial: async () => ({ agents: await agentAmounts(ownFactory()) }),
  sections: [
    {
      title: '基本信息',
      rows: [
        // Each factory makes kinds of its own.
        {
          ...factoryField,
          fills: async (_: unknown, { factoryId }: Packaging) => ({ agents: await agentAmounts(factoryId) }),
        },
        { key: 'packDate', label: '包装日期', kind: 'date', required: true },
      ],
    },
    {
      title: '包装数量',
      rows: [
        {
          ...(agentRows() as unknown as Row<Packaging>),
          checks: ({ agents }: Packaging) => [
            [agents.some(({ amount }) => Number(amount) > 0), '请至少输入一个产品的包装数量'],
          ],
        } as Row<Packaging>,
        { label: '总包数', value: ({ agents }) => total(agents), tone: () => 'info' },
      ],
    },
  ],
  actions: [
    {
      label: '保 存',
      question: '请确认数量是否正确，提交后无法修改',
      run: ({ factoryId, packDate, agents }) =>
        send(`POST ${requests}`, {
          factoryId: Number(ownFactory() || factoryId),
          packDate: `${packDate} ${formatDate(new Date(), 'HH:mm:ss')}`,
          productData: Object.fromEntries(
            agents
              .filter(({ amount }) => Number(amount) > 0)
              .map(({ code, amount }) => [code, Number(amount)]),
          ),
        }),
      done: '保存成功',
    },
  ],
  leave: '/pages/packaging/index',
}
