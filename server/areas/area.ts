import type { FlowType } from '../flowTypes'
import type { ServedKind } from '../kind'

/** What an area of the business adds to the company's server. Its routes register themselves. */
export interface Area {
  /** Its types of approval documents, and who decides on them. */
  flowTypes?: Record<string, FlowType>
  /** The documents that its screens file and read. */
  kinds?: ServedKind[]
  /** Sets of sample data by their names, in the order in which they are laid; each is laid once for a company. */
  samples?: Record<string, () => void>
}
