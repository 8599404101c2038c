import { optionsFrom } from '@/api/lookups'
import { multiply, round, subtract, sum, type Amount } from '@/common/money'
import type { Id, Lines } from '@/documents/shapes'
import { productName } from './factory'

/** So much of one kind of agent: tons that were made, or packages that were filled. */
export interface AgentAmount {
  code: string
  name: string
  amount: Id
  /** The factory no longer makes it: it counts, but isn't asked for. */
  isFormer?: boolean
}

interface Kind {
  dictLabel?: string
  dictValue?: string
  productCode?: string
  code?: string
}

/** Every kind that a factory makes, with what is known of it. */
export async function agentAmounts(
  factoryId: Id,
  stored: { productCode: string; inventoryProductTanker?: number | null }[] = [],
): Promise<AgentAmount[]> {
  if (!factoryId) return []
  const path = 'datamanager/productionrecord/getTypes'
  const kinds = (await optionsFrom(path, 'dictValue', 'dictLabel', { factoryId })).map(
    ({ label, record }) => {
      const { productCode, code, dictValue } = record as Kind
      return { code: String(productCode ?? code ?? dictValue), name: productName(label) }
    },
  )
  const amountOf = (code: string) =>
    stored.find(line => line.productCode === code)?.inventoryProductTanker ?? ''
  const former = stored.filter(({ productCode }) => !kinds.some(({ code }) => code === productCode))
  return [
    ...kinds.map(kind => ({ ...kind, amount: amountOf(kind.code) })),
    ...former.map(({ productCode }) => ({
      code: productCode,
      name: productName(productCode),
      amount: amountOf(productCode),
      isFormer: true,
    })),
  ]
}

export const agentRows = (unit?: string): Lines<{ agents: AgentAmount[] }> => ({
  key: 'agents',
  kind: 'lines',
  fixed: true,
  rows: [
    {
      key: 'amount',
      label: ({ name }) => name,
      kind: 'number',
      unit,
      placeholder: '请输入',
      when: ({ isFormer }) => !isFormer,
    },
  ],
})

export const total = (agents: AgentAmount[] = []) => sum(agents.map(({ amount }) => amount))

// --- What limestone gives

export const productOf = (limestone: Amount) => round(multiply(limestone, 1.3))

/** The agents that were made should be about what the limestone gives. */
export function difference(agents: AgentAmount[], limestone: Amount): string {
  const gap = subtract(total(agents), productOf(limestone))
  return Math.abs(gap) > 10
    ? `剂种数量合计${gap > 0 ? '多于' : '少于'}成品量${Math.abs(gap).toFixed(2)}吨`
    : ''
}
