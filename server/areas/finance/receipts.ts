/*
 * Ties money received from customers to sales contracts. The dropdown routes offer customers and
 * contracts for a chosen company, and auditUpdate accepts only a contract that the same lookup,
 * contractsOf, finds for the receipt.
 */
import { documentsOf } from '../../documents'
import { flowOf, openTaskFor } from '../../flows'
import { refuse, route } from '../../http'
import { receipts, salesContracts } from '../../ledger/kinds'
import { customers, isParty } from '../../ledger/tables'

/** The contracts between one of the companies and a customer. A unit has those of its party. */
function contractsOf(userId: unknown, signId: unknown) {
  // A customer without a partnerUserId, or an unknown id, stands for itself.
  const partyId = customers.get(userId)?.partnerUserId ?? userId
  return documentsOf(salesContracts).filter(
    ({ state, fields }) =>
      state === 'approved' &&
      String(fields.customerId) === String(partyId) &&
      String(fields.signId) === String(signId),
  )
}

route('GET', 'datamanager/customer/getListByContractSignId', ({ query }) => ({
  data: customers
    .filter(customer => isParty(customer) && contractsOf(customer.id, query.signId).length > 0)
    .map(({ id, companyname }) => ({ id, companyname })),
}))

route('GET', 'datamanager/companyReceive/getContractDropdown', ({ query }) => ({
  data: contractsOf(query.userId, query.signId).map(({ fields }) => ({
    contractNo: fields.contractNo,
    programName: fields.name,
  })),
}))

/** Before passing a receipt, the customer's sales manager adds what the money was for. */
route('PUT', 'datamanager/companyReceive/auditUpdate', ({ user, body }) => {
  const { id, contractCode, receiveType, paymentNature, remark } = body
  const receipt = documentsOf(receipts).get(id) ?? refuse('收款单不存在')
  // Only someone whose open task on this receipt is at the 业务人员 step may change it.
  if (openTaskFor(flowOf(receipts.flowType, id), user)?.node !== '业务人员') refuse('您不能修改该收款单')
  const { fields } = receipt
  // The receipt's deptId plays the part of the contract's signId.
  if (
    !contractsOf(fields.userId, fields.deptId).some(contract => contract.fields.contractNo === contractCode)
  ) {
    refuse('请选择该客户的合同')
  }
  // The old fields are spread first, so the sender can replace these four and nothing else.
  documentsOf(receipts).change(id, {
    fields: { ...fields, contractCode, receiveType, paymentNature, remark },
  })
})
