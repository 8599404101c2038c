import type { FlowType } from '../approvers'
import type { ServedKind } from '../kind'

/** What an area of the business adds to the server, beside its routes. */
export interface Area {
  /** Its types of documents with their approvals. */
  flowTypes?: Record<string, FlowType>
  /** How the server handles these documents. */
  kinds?: ServedKind[]
  /** Functions that add sample data, by names. A store gets the data of each name only once. */
  samples?: Record<string, () => void>
}
