import type { AnyDoc, AnyField } from '@/components/fields/fields'
import type { AnySection } from '../rows'
import type { Opinion } from '../shapes'

type AnyOpinion = Opinion<AnyDoc>

/** A filed opinion, as it comes with the document. */
interface SavedOpinion {
  auditPointName?: string
  nodeName?: string
  signName?: string
  auditRemark?: string
  createTime?: string
}

export const savedOpinions = (doc: AnyDoc): SavedOpinion[] =>
  [doc.flowDetails, doc.signFlowDetails, doc.signList].find(list => Array.isArray(list) && list.length) ?? []

export const nodeOf = (saved: SavedOpinion) => saved.auditPointName || saved.nodeName || ''
export const opinionsIn = (sections: AnySection[]) => sections.flatMap(({ opinions = [] }) => opinions)

/** The opinion that belongs to a node: the one with its exact name, else with the longest name within the node's. */
export function opinionAt(opinions: AnyOpinion[], node: string): AnyOpinion | undefined {
  if (!node) return
  const names = opinions.flatMap(opinion => opinion.nodes.map(name => ({ opinion, name })))
  const exact = names.find(({ name }) => name === node)
  const similar = names.filter(({ name }) => node.includes(name))
  const [longest] = similar.sort((first, second) => second.name.length - first.name.length)
  return (exact ?? longest)?.opinion
}

const plainOpinion = (node: string): AnyField => ({
  key: 'opinion',
  kind: 'area',
  max: 500,
  placeholder: `请输入${node.replace(/意见$/, '')}意见...`,
})
export const fieldsOf = (opinion: AnyOpinion) => opinion.fields ?? [plainOpinion(opinion.nodes[0] ?? '')]

/** How a filed remark is shown: in the fields of its opinion, or as the text that it is. */
export function shownRemark(opinion: AnyOpinion | undefined, remark = ''): { doc: AnyDoc; rows: AnyField[] } {
  const fields = opinion?.read?.(remark)
  const text: AnyField[] = [{ key: 'opinion', kind: 'text' }]
  const isText = !fields && (!opinion?.fields || opinion.read)
  return { doc: fields ?? { opinion: remark }, rows: isText ? text : (opinion?.fields ?? text) }
}
/** The fields for the node's approver, as a section beside the document's. */
export const fieldsAt = (sections: AnySection[], node: string): AnySection[] => {
  const opinion = opinionAt(opinionsIn(sections), node)
  return opinion ? [{ rows: fieldsOf(opinion) }] : []
}

type DecisionKind = 'pass' | 'reject' | 'entrust'
interface Filing {
  decision: DecisionKind
  user: string
  /** What has been filed at this node already, by anybody. */
  filed: SavedOpinion[]
  /** What the user has entered and not filed yet. */
  written?: AnyDoc
}
/** The remark that is filed with a decision; empty where nothing has to be filed. */
export function remarkFor(opinion: AnyOpinion, doc: AnyDoc, filing: Filing): string {
  const { decision, user, filed, written = {} } = filing
  const filedByUser = filed.filter(saved => isBy(user, saved))
  const fields = fieldsOf(opinion)
  const hasWritten = fields.some(({ key }) => key in written)
  if (!hasWritten) {
    if (decision !== 'pass' || (fields.length && filedByUser.length)) return ''
    // The figures of a former approver stand: empty ones aren't filed beside them.
    if (fields.length && filed.length && !opinion.continues) return opinion.defaultText ?? ''
  }
  const remark = opinion.write?.(doc, decision) ?? String(doc.opinion ?? '')
  // A pass without a text is filed with the default text; a refusal without a text isn't filed.
  const wholeRemark = remark || (decision === 'pass' ? (opinion.defaultText ?? '') : '')
  const isFiled = filedByUser.some(saved => saved.auditRemark === wholeRemark)
  return isFiled ? '' : wholeRemark
}

/** The user who reads the opinions. `node` is the node at which they decide now; empty if they don't. */
export interface OpinionReader {
  /** All opinions of the document's view. */
  all: AnyOpinion[]
  node: string
  user: string
}
export interface OpinionCard {
  opinion?: AnyOpinion
  title: string
  signedAs: string
  saved: SavedOpinion[]
  isCurrent: boolean
}

export const savedFor = (doc: AnyDoc, all: AnyOpinion[], opinion?: AnyOpinion) =>
  savedOpinions(doc).filter(saved => opinionAt(all, nodeOf(saved)) === opinion)
const isBy = (user: string, { signName }: SavedOpinion) => !!signName && signName === user

/** The cards of a section: those with a filed opinion, and the one whose approver decides now. */
export function cardsOf({ opinions = [], emptyOpinions }: AnySection, doc: AnyDoc, reader: OpinionReader) {
  const { all, node, user } = reader
  const current = opinionAt(all, node)
  const isBefore = (opinion?: AnyOpinion) =>
    !!emptyOpinions && !!current && !!opinion && all.indexOf(opinion) < all.indexOf(current)
  const cards = opinions.map((opinion): OpinionCard => ({
    opinion,
    title: opinion.title ?? opinion.nodes[0] ?? '',
    signedAs: opinion.signedAs ?? '',
    // The user's own opinion at this node stands in the fields, where it can still be changed.
    saved: savedFor(doc, all, opinion).filter(saved => opinion !== current || !isBy(user, saved)),
    isCurrent: opinion === current,
  }))
  // Opinions that were filed under an unknown name stand below the last card.
  const atUnknownNodes = opinions.includes(all.at(-1)!) ? savedFor(doc, all) : []
  return [
    ...cards.filter(({ opinion, saved, isCurrent }) => saved.length || isCurrent || isBefore(opinion)),
    ...atUnknownNodes.map((saved): OpinionCard => ({
      title: nodeOf(saved),
      signedAs: '负责人',
      saved: [saved],
      isCurrent: false,
    })),
  ]
}

/** The fields with which a node's approver begins: what they have filed here before, or whom they go on for. */
export function filedBy(user: string | undefined, doc: AnyDoc, sections: AnySection[], node: string): AnyDoc {
  const all = opinionsIn(sections)
  const opinion = opinionAt(all, node)
  const filed = opinion ? savedFor(doc, all, opinion) : []
  const filedByUser = filed.find(saved => user && isBy(user, saved))
  const begun = filedByUser ?? (opinion?.continues ? filed.at(-1) : undefined)
  if (begun) return shownRemark(opinion, begun.auditRemark).doc
  // A choice that a pass files by itself is marked from the start.
  return opinion?.defaultText && opinion.fields?.length ? { opinion: opinion.defaultText } : {}
}
