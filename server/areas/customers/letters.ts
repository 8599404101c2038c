/*
 * Defines two kinds of documents, letters to customers and disputes, and stores a customer's
 * answer in the letter it belongs to. The answer's followUpPlan then feeds nextStepFor, which
 * prefers it to the standard step for the customer's level.
 */
import { documentsOf } from '../../documents'
import { refuse, route } from '../../http'
import type { ServedKind } from '../../kind'
import { standing } from '../../ledger/standing'
import { customerName } from '../../ledger/tables'
import { mustHaveTile } from '../../menus'

/** Letters to customers with debts, with the customers' answers. */
export const letters: ServedKind = {
  flowType: 'userCollectionPlan',
  path: 'collectionPlan',
  requests: 'read',
  title: 'userName',
  status: { key: 'auditStatus', codes: { draft: 0, review: 1, approved: 2, rejected: 3, withdrawn: 4 } },
  files: { fileList: 'fileKey' },
  list: { shows: 'all', filter: 'userId' },
  // The name is looked up for each reply, so a renamed customer shows its present name.
  view: reply => ({ ...reply, userName: customerName(reply.userId) }),
}

export const disputes: ServedKind = {
  flowType: 'performanceDispute',
  path: 'performanceDispute',
  requests: 'read',
  title: 'applyDesc',
  files: { files: 'fileKey' },
  list: { shows: 'all' },
  view: reply => ({
    ...reply,
    companyName: customerName(reply.userId),
    otherCompanyName: customerName(reply.subUserId),
  }),
}

/**
 * Indexed by level: level 3 gives '发催款函', and level 0 gives an empty text.
 */
const measures = ['', '自动履约', '督促回款', '发催款函', '发律师函']
/** The next step against a customer's debt: that after the last letter, or else that for the level. */
export const nextStepFor = (customerId: number): string => {
  const latest = documentsOf(letters)
    .filter(({ state, fields }) => state === 'approved' && Number(fields.userId) === customerId)
    .at(-1)
  // `||` also skips a blank plan, so a last letter without an answer falls back to the level.
  return String(latest?.fields.followUpPlan || measures[standing(customerId).level])
}

route('POST', 'datamanager/collectionPlanReply', ({ user, body }) => {
  mustHaveTile(user, 'customer/demandPayment')
  const { collectionPlanId, replyContent, replyDate, followUpPlan } = body
  const letter = documentsOf(letters).get(collectionPlanId)
  // A missing letter gets the same refusal as one that isn't approved.
  if (letter?.state !== 'approved') refuse('催款方案不存在或未通过审批')
  if (!replyContent || !replyDate) refuse('请输入客户回复内容')
  // The spread keeps the letter's other fields. A second answer replaces the first.
  documentsOf(letters).change(letter.id, {
    fields: { ...letter.fields, replyContent, replyDate, followUpPlan },
  })
})
