import type { FlowType } from '../flowTypes'
import type { ServedKind } from '../kind'

/** What an area of the business adds to the server, beside its routes. */
export interface Area {
  /** Its types of documents with their approvals. */
  flowTypes?: Record<string, FlowType>
  /** How the server handles these documents. */
  kinds?: ServedKind[]
  /**
   * Functions that add sample data, in their order. A store that already has the data of a name doesn't get
   * it again.
   */
  samples?: Record<string, () => void>
}
