import { documentsOf, viewDocument } from '../documents'
import type { Fields } from '../http'
import type { ServedKind } from '../kind'
import { salesContracts } from './kinds'
import { standing } from './standing'
import { customers, customerName, partyOf, type ProductType } from './tables'

/** The contract that a customer, or its party, signed last. */
const latestContract = (customerId: number): Fields | undefined => {
  const found = documentsOf(salesContracts)
    .filter(({ state, fields }) => state === 'approved' && Number(fields.customerId) === customerId)
    .at(-1)
  return found && viewDocument(salesContracts, found)
}

/** What is looked at before a customer, or one of its units, gets more credit for a product. */
export function creditOf(id: unknown, product?: ProductType) {
  const receiver = customers.get(id)
  if (!receiver) return
  const party = partyOf(receiver)
  const unitId = receiver === party ? undefined : receiver.id
  const { unpaid, level, usage } = standing(party.id, { unitId, product })
  const { contractNo, salesType, settlementType, contractPayPlans, prepaymentType, prePayMoney, fileList } =
    latestContract(party.id) ?? {}
  return {
    userId: party.id,
    userName: party.companyname,
    subUserId: unitId,
    subUserName: unitId && receiver.companyname,
    creditLevel: level,
    monthUsage: usage,
    basicType: receiver.expandDto.find(({ productType }) => !product || productType === product)?.basicType,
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

/** More credit for a while (0), or another monthly usage (1). */
export const creditRequests: ServedKind = {
  flowType: 'userAccountExpand',
  otherFlows: { field: 'editType', flowTypes: { 1: 'adjustBasic' } },
  path: 'userAccountExpand',
  title: 'userName',
  requests: { submit: 'POST addAudit' },
  fieldTypes: { quantity: 'number' },
  list: { shows: 'all', filter: 'userId' },
  // Whoever decides on it sees the customer's level of today.
  view: ({ creditLevel, ...answer }) => ({
    ...creditOf(answer.subUserId || answer.userId, Number(answer.productType) as ProductType),
    ...answer,
    companyName: customerName(answer.userId),
    customerName: customerName(answer.userId),
    customerId: answer.userId,
    kvtFlag: answer.productType,
    sourceMonthUsage: answer.monthUsage,
    changeMonthUsage: answer.quantity,
  }),
}
