import { now } from './clock'
import type { Flow } from './flows'
import type { Fields } from './http'
import { table, type Row } from './store'

/** What an approver wrote or signed at a node, kept beside the decision itself. */
export interface Opinion extends Row {
  businessId: number | string
  flowType: string
  /** The node, or the name under which the opinion is filed. */
  auditPointName: string
  signName?: string
  /** A text, or several as a JSON object. */
  auditRemark?: string
  /** Of a drawn signature. */
  fileKey?: string
  plateFlag?: number
  createTime: string
  /** Where the document stood. */
  node: string
}

const opinions = table<Opinion>('signDetails')

const byDocument = opinions.indexBy(({ flowType, businessId }) => `${flowType}:${businessId}`)
const opinionRows = (flowType: string, businessId: unknown) => byDocument(`${flowType}:${String(businessId)}`)

/** Everyone has one opinion at a node: the latest. */
export function saveOpinion(sent: Omit<Opinion, 'id' | 'createTime'>): void {
  const former = opinionRows(sent.flowType, sent.businessId).find(
    detail => detail.auditPointName === sent.auditPointName && detail.signName === sent.signName,
  )
  if (former) opinions.remove(former.id)
  opinions.add({ ...sent, createTime: now() })
}

/** Opinions go when their document goes back. */
export function removeOpinions(flow: Flow, goes: (opinion: Opinion) => boolean): void {
  opinionRows(flow.flowType, flow.businessId)
    .filter(goes)
    .forEach(({ id }) => opinions.remove(id))
}

/** The opinions on a document, and the fields that are read from them. */
export function opinionsOf(
  flowType: string,
  businessId: number,
  parts: Record<string, Record<string, string>> = {},
): Fields & { flowDetails: Opinion[] } {
  const flowDetails = opinionRows(flowType, businessId)
  const fields = flowDetails.flatMap(detail =>
    Object.entries(parts[detail.auditPointName] ?? {}).map(([key, part]) => [key, partOf(detail, part)]),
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
