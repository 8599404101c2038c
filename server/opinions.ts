import { now } from './clock'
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
}

const signDetails = table<SignDetail>('signDetails')

/** A node has one opinion on a document: the latest. */
export function keepOpinion(sent: Omit<SignDetail, 'id' | 'createTime'>): void {
  const former = signDetails.find(
    detail =>
      detail.flowType === sent.flowType &&
      String(detail.businessId) === String(sent.businessId) &&
      detail.auditPointName === sent.auditPointName,
  )
  if (former) signDetails.remove(former.id)
  signDetails.add({ ...sent, createTime: now() })
}

/** The opinions on a document, and the fields that are read from them. */
export function opinionsOn(
  flowType: string,
  businessId: number,
  parts: Record<string, Record<string, string>>,
) {
  const flowDetails = signDetails.filter(
    detail => detail.flowType === flowType && String(detail.businessId) === String(businessId),
  )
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
