import { round, sum } from '@/common/money'
import type { PbcDimensionCategory, PbcDimensionSet, PbcScoreEntry, SavedScore } from './api'
import type { Id } from '@/common/options'

/** What stands in the fields, by the id of the question: the one record of what was given. */
export type Scores = Record<string, string>

/** Points with at most one decimal, and no more than the question carries. What doesn't fit is not taken in. */
export function enterScore(typed: string, maxScore: PbcDimensionSet['maxScore']): string {
  const [whole = '', ...rest] = typed.replace(/[^\d.]/g, '').split('.')
  const text = rest.length ? `${whole}.${rest.join('').slice(0, 1)}` : whole
  const hasLimit = maxScore !== null && maxScore !== undefined && maxScore !== ''
  return hasLimit && Number(text) > Number(maxScore) ? String(Number(maxScore)) : text
}

export const scoreOf = (text: string | undefined): number | undefined =>
  text && !isNaN(Number(text)) ? Number(text) : undefined

/** Once the field is left: 5 for "5.", nothing for a lone point. */
export const tidyScore = (text: string) => String(scoreOf(text) ?? '')

export const savedScores = (subjects: SavedScore[]): Scores =>
  Object.fromEntries(
    subjects.flatMap(({ id, score }) => (score === null || score === undefined ? [] : [[id, String(score)]])),
  )

const tenths = (numbers: (number | string | undefined)[]) => round(sum(numbers), 1)
export const subtotal = ({ vroPbcDimensionSets }: PbcDimensionCategory, scores: Scores) =>
  tenths(vroPbcDimensionSets.map(({ id }) => scoreOf(scores[id])))
export const totals = (categories: PbcDimensionCategory[], scores: Scores) => ({
  most: tenths(categories.map(({ categoryScore }) => categoryScore)),
  given: tenths(categories.map(category => subtotal(category, scores))),
})

const itemsOf = (categories: PbcDimensionCategory[]) => categories.flatMap(each => each.vroPbcDimensionSets)
/** Without questions there is nothing to submit. */
export const isComplete = (categories: PbcDimensionCategory[], scores: Scores) => {
  const items = itemsOf(categories)
  return !!items.length && items.every(({ id, itemName }) => !itemName || scoreOf(scores[id]) !== undefined)
}
export const entriesOf = (
  categories: PbcDimensionCategory[],
  scores: Scores,
  of: { employeeId: Id; pbcYear: Id },
): PbcScoreEntry[] =>
  itemsOf(categories)
    .filter(({ id }) => id)
    .map(({ id }) => ({ dimensionSetId: id, ...of, score: scoreOf(scores[id]) ?? 0 }))
