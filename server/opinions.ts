import { now } from './clock'
import type { Flow } from './flows'
import type { Fields } from './http'
import { table, type Row } from './store'

/** A text or a signature that an approver adds to the document. The decision itself is stored in the task. */
export interface Opinion extends Row {
  businessId: number | string
  flowType: string
  /** The name under which the app files the opinion, mostly that of the node. */
  auditPointName: string
  signName?: string
  /** A text, or a JSON object with several texts. */
  auditRemark?: string
  /** The picture of a drawn signature. */
  fileKey?: string
  plateFlag?: number
  createTime: string
  /** The node at which the document was when the opinion came. */
  node: string
}

const opinions = table<Opinion>('signDetails')

const byDocument = opinions.indexBy(({ flowType, businessId }) => `${flowType}:${businessId}`)
const opinionRows = (flowType: string, businessId: unknown) => byDocument(`${flowType}:${String(businessId)}`)

/** Stores an opinion. It replaces the same person's earlier opinion at this node. */
export function saveOpinion(sent: Omit<Opinion, 'id' | 'createTime'>): void {
  const former = opinionRows(sent.flowType, sent.businessId).find(
    opinion => opinion.auditPointName === sent.auditPointName && opinion.signName === sent.signName,
  )
  if (former) opinions.remove(former.id)
  opinions.add({ ...sent, createTime: now() })
}

/** Removes opinions of approvers who will decide again. */
export function removeOpinions(flow: Flow, test: (opinion: Opinion) => boolean): void {
  opinionRows(flow.flowType, flow.businessId)
    .filter(test)
    .forEach(({ id }) => opinions.remove(id))
}

/** All opinions on a document, and the fields of its reply that hold parts of them (see `ServedKind`). */
export function opinionsOf(
  flowType: string,
  businessId: number,
  parts: Record<string, Record<string, string>> = {},
): Fields & { flowDetails: Opinion[] } {
  const flowDetails = opinionRows(flowType, businessId)
  const fields = flowDetails.flatMap(opinion =>
    Object.entries(parts[opinion.auditPointName] ?? {}).map(([key, part]) => [key, partOf(opinion, part)]),
  )
  return { ...Object.fromEntries(fields), flowDetails }
}

function partOf({ signName, auditRemark = '' }: Opinion, part: string): unknown {
  if (part === 'signer') return signName
  if (!part) return auditRemark
  try {
    return (JSON.parse(auditRemark) as Fields)[part]
  } catch {
    return undefined
  }
}
