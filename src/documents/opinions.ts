import type { ComputedRef, InjectionKey } from 'vue'
import type { AnyDoc, AnyField } from '@/components/fields/fields'
import type { AnySection } from './rows'
import type { Opinion } from './shapes'

export type AnyOpinion = Opinion<AnyDoc>

/** What an approver wrote at a node, as the document brings it along. */
export interface SavedOpinion {
  auditPointName?: string
  nodeName?: string
  signName?: string
  auditRemark?: string
  createTime?: string
}

export const savedOpinions = (doc: AnyDoc): SavedOpinion[] =>
  [doc.flowDetails, doc.signFlowDetails, doc.signList].find(Array.isArray) ?? []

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

export const plainOpinion = (node: string): AnyField => ({
  key: 'opinion',
  kind: 'area',
  max: 500,
  placeholder: `请输入${node.replace(/意见$/, '')}意见...`,
})
export const fieldsOf = (opinion: AnyOpinion) => opinion.fields ?? [plainOpinion(opinion.nodes[0] ?? '')]
export const readRemark = (opinion: AnyOpinion, remark = ''): AnyDoc =>
  opinion.read?.(remark) ?? { opinion: remark }
export const writeRemark = (opinion: AnyOpinion, doc: AnyDoc): string =>
  opinion.write?.(doc) ?? String(doc.opinion ?? '')

/** All cards of a document: a node belongs to the one that names it best. */
export const allOpinionsKey: InjectionKey<ComputedRef<AnyOpinion[]>> = Symbol('opinions')
