import { now } from './clock'
import type { Flow } from './flows'
import type { Fields } from './http'
import { table, type Row } from './store'

/** What an approver wrote or signed at a node, kept beside the decision itself. */
export interface SignDetail extends Row {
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

const signDetails = table<SignDetail>('signDetails')

const byDocument = signDetails.by(({ flowType, businessId }) => `${flowType}:${businessId}`)
const on = (flowType: string, businessId: unknown) => byDocument(`${flowType}:${String(businessId)}`)

/** Everyone has one opinion at a node: the latest. */
export function keepOpinion(sent: Omit<SignDetail, 'id' | 'createTime'>): void {
  const former = on(sent.flowType, sent.businessId).find(
    detail => detail.auditPointName === sent.auditPointName && detail.signName === sent.signName,
  )
  if (former) signDetails.remove(former.id)
  signDetails.add({ ...sent, createTime: now() })
}

/** Opinions go when their document goes back. */
export function retireOpinions(flow: Flow, goes: (opinion: SignDetail) => boolean): void {
  on(flow.flowType, flow.businessId)
    .filter(goes)
    .forEach(({ id }) => signDetails.remove(id))
}

/** The opinions on a document, and the fields that are read from them. */
export function opinionsOn(
  flowType: string,
  businessId: number,
  parts: Record<string, Record<string, string>> = {},
): Fields & { flowDetails: SignDetail[] } {
  const flowDetails = on(flowType, businessId)
  const fields = flowDetails.flatMap(detail =>
    Object.entries(parts[detail.auditPointName] ?? {}).map(([key, part]) => [key, partOf(detail, part)]),
  )
  return { ...Object.fromEntries(fields), flowDetails }
}

function partOf({ signName, auditRemark = '' }: SignDetail, part: string): unknown {
  if (part === 'signer') return signName
  if (!part) return auditRemark
  try {
    return (JSON.parse(auditRemark) as Fields)[part]
  } catch {
    return undefined
  }
}
