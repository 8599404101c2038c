import { now } from './clock'
import type { Document, DocumentKind } from './documents'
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

/**
 * Answers a document with the opinions on it, and with fields read from them: for each node the field
 * and the part of its opinion; "" is the whole text, "signer" who wrote it.
 */
export const withOpinions =
  (flowType: string, parts: Record<string, Record<string, string>>): DocumentKind['view'] =>
  (answer: Fields, { id }: Document) => {
    const flowDetails = signDetails.filter(
      detail => detail.flowType === flowType && String(detail.businessId) === String(id),
    )
    const fields = flowDetails.flatMap(detail =>
      Object.entries(parts[detail.auditPointName] ?? {}).map(([key, part]) => [key, partOf(detail, part)]),
    )
    return { ...answer, ...Object.fromEntries(fields), flowDetails }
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
