/** Another approval document that a document refers to. Records keep a list of them as JSON text. */
export interface RelatedApproval {
  /** The document's business id. */
  id: number | string
  flowType: string
  title: string
}

/** Reads a stored list or its JSON text. The plain numbers of old records, "BX2024001,BX2024002", are ignored. */
export function readApprovals(stored: unknown): RelatedApproval[] {
  let list = stored
  try {
    if (typeof stored === 'string') list = JSON.parse(stored)
  } catch {
    return []
  }
  if (!Array.isArray(list)) return []
  return list
    .filter(approval => approval?.id !== undefined)
    .map(({ id, flowType, title, name }) => ({ id, flowType: flowType ?? '', title: title ?? name ?? '' }))
}

/** The JSON text of the list; an empty list gives an empty text. */
export const writeApprovals = (approvals: RelatedApproval[]) =>
  approvals.length ? JSON.stringify(approvals) : ''

/** Tells documents apart: those of different types may have the same id. */
export const approvalKey = ({ id, flowType }: Pick<RelatedApproval, 'id' | 'flowType'>) => `${flowType}:${id}`
