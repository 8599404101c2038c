/** Another approval document that a document refers to. Records keep a list of them as JSON text. */
export interface RelatedApproval {
  /** The document's business id. */
  id: number | string
  flowType: string
  title: string
}

/** Reads a stored list, or its text. Old records hold bare numbers, "BX2024001,BX2024002", which lead nowhere: none. */
export function readApprovals(stored: unknown): RelatedApproval[] {
  let list = stored
  try {
    if (typeof stored === 'string') list = JSON.parse(stored)
  } catch {
    return []
  }
  if (!Array.isArray(list)) return []
  return list
    .filter(each => each?.id !== undefined)
    .map(({ id, flowType, title, name }) => ({ id, flowType: flowType ?? '', title: title ?? name ?? '' }))
}

/** No choice is the empty text. */
export const writeApprovals = (approvals: RelatedApproval[]) =>
  approvals.length ? JSON.stringify(approvals) : ''

/** Documents of different types may have the same number. */
export const approvalKey = ({ id, flowType }: Pick<RelatedApproval, 'id' | 'flowType'>) => `${flowType}:${id}`
