/*
 * Gathers the credit figures of a customer from its standing and its newest approved contract, and
 * describes the requests for more credit. The view of a request lays the request's own fields over
 * these figures, so a sent `monthUsage` wins over the calculated one. Only `creditLevel` is taken
 * out first, so that the calculated one stays.
 */
import { documentsOf, viewDocument } from '../documents'
import type { Fields } from '../http'
import type { ServedKind } from '../kind'
import { salesContracts } from './kinds'
import { standing } from './standing'
import { customerName, customers, partyOf, type ProductType } from './tables'

/**
 * The last approved contract counts as the newest. It is read as a reply, because `fileList` is
 * added there from `signedKeys`.
 */
const latestContract = (customerId: number): Fields | undefined => {
  const contract = documentsOf(salesContracts)
    .filter(({ state, fields }) => state === 'approved' && Number(fields.customerId) === customerId)
    .at(-1)
  return contract && viewDocument(salesContracts, contract)
}

/** The figures that approvers check before a customer gets more credit. */
export function creditOf(id: unknown, product?: ProductType) {
  const customer = customers.get(id)
  // For an unknown id the result is undefined, which the view below spreads as no fields at all.
  if (!customer) return
  const party = partyOf(customer)
  // Stays undefined if the customer is itself the party to the contract; the reply then names no
  // unit.
  const unitId = customer === party ? undefined : customer.id
  const { unpaid, level, usage } = standing(party.id, { unitId, product })
  // Without an approved contract these all become undefined, and the other figures still come
  // through.
  const { contractNo, salesType, settlementType, contractPayPlans, prepaymentType, prePayMoney, fileList } =
    latestContract(party.id) ?? {}
  return {
    userId: party.id,
    userName: party.companyname,
    subUserId: unitId,
    subUserName: unitId && customer.companyname,
    creditLevel: level,
    monthUsage: usage,
    basicType: customer.expandDto.find(({ productType }) => !product || productType === product)?.basicType,
    noBackQuantity: Math.max(0, unpaid.tons),
    contractNo,
    contractType: salesType,
    settlementType,
    contractPayPlans,
    prepaymentType,
    prePayMoney,
    contractFiles: fileList,
  }
}

/** Requests for more credit. `editType` 0: for thirty days; 1: for good, by a larger monthly usage. */
export const creditRequests: ServedKind = {
  flowType: 'userAccountExpand',
  otherFlows: { field: 'editType', flowTypes: { 1: 'adjustBasic' } },
  path: 'userAccountExpand',
  title: 'userName',
  requests: { submit: 'POST addAudit' },
  fieldTypes: { quantity: 'number' },
  list: { shows: 'all', filter: 'userId' },
  // Approvers see the customer's present level, not the one that was sent.
  view: ({ creditLevel, ...reply }) => ({
    ...creditOf(reply.subUserId || reply.userId, Number(reply.productType) as ProductType),
    ...reply,
    companyName: customerName(reply.userId),
    customerName: customerName(reply.userId),
    customerId: reply.userId,
    kvtFlag: reply.productType,
    sourceMonthUsage: reply.monthUsage,
    changeMonthUsage: reply.quantity,
  }),
}
