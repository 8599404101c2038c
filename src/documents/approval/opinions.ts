import type { AnyDoc, AnyField } from '@/components/fields/fields'
import type { AnySection } from '../rows'
import type { Opinion } from '../shapes'

type AnyOpinion = Opinion<AnyDoc>

/** What an approver wrote at a node, as the document brings it along. */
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

/** The card of a node: that of its very name, else the longest name that stands in the node's. */
export function opinionAt(opinions: AnyOpinion[], node: string): AnyOpinion | undefined {
  if (!node) return
  const named = opinions.flatMap(opinion => opinion.nodes.map(name => ({ opinion, name })))
  return (
    named.find(({ name }) => name === node) ??
    named
      .filter(({ name }) => node.includes(name))
      .sort((one, other) => other.name.length - one.name.length)[0]
  )?.opinion
}

const plainOpinion = (node: string): AnyField => ({
  key: 'opinion',
  kind: 'area',
  max: 500,
  placeholder: `请输入${node.replace(/意见$/, '')}意见...`,
})
export const fieldsOf = (opinion: AnyOpinion) => opinion.fields ?? [plainOpinion(opinion.nodes[0] ?? '')]

/** A stored remark as it is shown: in the fields of its card, or as the text that it is. */
export function shownRemark(opinion: AnyOpinion | undefined, remark = ''): { doc: AnyDoc; rows: AnyField[] } {
  const read = opinion?.read?.(remark)
  const plain: AnyField[] = [{ key: 'opinion', kind: 'text' }]
  const isText = !read && (!opinion?.fields || opinion.read)
  return { doc: read ?? { opinion: remark }, rows: isText ? plain : (opinion?.fields ?? plain) }
}
/** What the node's approver fills in, as a section beside the document's own. */
export const fieldsAt = (sections: AnySection[], node: string): AnySection[] => {
  const opinion = opinionAt(opinionsIn(sections), node)
  return opinion ? [{ rows: fieldsOf(opinion) }] : []
}
type Decided = 'pass' | 'reject' | 'entrust'
const writeRemark = (opinion: AnyOpinion, doc: AnyDoc, decision: Decided) =>
  (opinion.write?.(doc, decision) ?? String(doc.opinion ?? '')) ||
  // Only a pass says yes for those who wrote nothing.
  (decision === 'pass' ? (opinion.unsaid ?? '') : '')

/**
 * What somebody files with a decision, of what is in the document and what they have written; nothing where that
 * stands there already, or where there is nothing to say.
 */
export function remarkFor(
  opinion: AnyOpinion,
  doc: AnyDoc,
  { decision, user, filed, written = {} }: Filing,
): string {
  const own = filed.filter(saved => isBy(user, saved))
  const fields = fieldsOf(opinion)
  if (!fields.some(({ key }) => key in written)) {
    // Whoever writes nothing agrees with a pass, but files no empty figures beside those of somebody else.
    if (decision !== 'pass' || (fields.length && own.length)) return ''
    if (fields.length && filed.length && !opinion.goesOn) return opinion.unsaid ?? ''
  }
  const remark = writeRemark(opinion, doc, decision)
  return own.some(saved => saved.auditRemark === remark) ? '' : remark
}
interface Filing {
  decision: Decided
  user: string
  /** What stands at this node. */
  filed: SavedOpinion[]
  written?: AnyDoc
}

/** Who looks at the opinions, and at which node a task waits for them, if one does. */
export interface OpinionReader {
  /** All cards of the document: a node belongs to the one that names it best. */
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

/** The cards of a section that show: those that were written on, and that of whoever's turn it is. */
export function cardsOf({ opinions = [], allBefore }: AnySection, doc: AnyDoc, reader: OpinionReader) {
  const { all, node, user } = reader
  const current = opinionAt(all, node)
  const isBefore = (opinion: AnyOpinion) =>
    !!allBefore && !!current && all.indexOf(opinion) < all.indexOf(current)
  const named = opinions.map((opinion): OpinionCard => ({
    opinion,
    title: opinion.title ?? opinion.nodes[0] ?? '',
    signedAs: opinion.signedAs ?? opinion.nodes[0]?.replace(/(意见|评语)$/, '') ?? '',
    // One's own at the node that waits may still be changed.
    saved: savedFor(doc, all, opinion).filter(saved => opinion !== current || !isBy(user, saved)),
    isCurrent: opinion === current,
  }))
  // What was filed under a name that no card has stands with the last ones.
  const others = opinions.includes(all.at(-1)!) ? savedFor(doc, all) : []
  return [
    ...named.filter(({ opinion, saved, isCurrent }) => saved.length || isCurrent || isBefore(opinion!)),
    ...others.map((saved): OpinionCard => ({
      title: nodeOf(saved),
      signedAs: '负责人',
      saved: [saved],
      isCurrent: false,
    })),
  ]
}

/** What has been filed at this node already, and may still be changed. */
export function filedBy(user: string | undefined, doc: AnyDoc, sections: AnySection[], node: string): AnyDoc {
  const all = opinionsIn(sections)
  const opinion = opinionAt(all, node)
  const filed = opinion ? savedFor(doc, all, opinion) : []
  const own = filed.find(saved => user && isBy(user, saved)) ?? (opinion?.goesOn ? filed.at(-1) : undefined)
  return own ? shownRemark(opinion, own.auditRemark).doc : {}
}
