import { optionsFrom } from '@/api/lookups'
import { multiply, round, subtract, sum, type Amount } from '@/common/money'
import type { Check, Id, Lines, Row } from '@/documents/shapes'
import { productName } from './factory'

/** So much of one kind of agent: tons that were made, or packages that were filled. */
export interface AgentAmount {
  /** The code of the kind. */
  id: Id
  name: string
  amount: Id
  /** The factory no longer makes it: it counts, but isn't asked for. */
  isFormer?: boolean
}

/** Under which code a kind is counted: the first of these that it has. */
const codes = { made: ['productCode', 'code', 'dictValue'], packed: ['dictValue'] }

/** Every kind that a factory makes, with what is stored of it by code. */
export async function agentAmounts(
  factoryId: Id,
  counted: keyof typeof codes,
  stored: Record<string, Id | null | undefined> = {},
): Promise<AgentAmount[]> {
  if (!factoryId) return []
  const path = 'datamanager/productionrecord/getTypes'
  const names = ['dictLabel', ...codes[counted]]
  const kinds = await optionsFrom(path, codes[counted], names, { factoryId })
  const former = Object.keys(stored).filter(id => !kinds.some(({ value }) => String(value) === id))
  return [
    ...kinds.map(({ value: id, label }) => ({ id, name: productName(label), amount: stored[id] ?? '' })),
    ...former.map(id => ({ id, name: productName(id), amount: stored[id] ?? '', isFormer: true })),
  ]
}

/** A row to fill in for each kind. */
export const agentRows = <Doc extends { agents: AgentAmount[] }>({
  unit,
  padded,
  ...more
}: {
  unit?: string
  padded?: boolean
  hint?: (doc: Doc) => string
  checks?: (doc: Doc) => Check[]
}): Row<Doc> => {
  const lines: Lines<{ agents: AgentAmount[] }> = {
    key: 'agents',
    kind: 'lines',
    fixed: true,
    rows: [
      {
        key: 'amount',
        label: ({ name }) => name,
        kind: 'number',
        unit,
        padded,
        placeholder: '请输入',
        when: ({ isFormer }) => !isFormer,
      },
    ],
  }
  return { ...lines, ...more } as unknown as Row<Doc>
}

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
