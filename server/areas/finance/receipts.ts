import { documentsOf } from '../../documents'
import { flowOf, openTaskFor } from '../../flows'
import { refuse, route } from '../../http'
import { receipts, salesContracts } from '../../ledger/kinds'
import { customers, isParty } from '../../ledger/tables'

/** The contracts that one of the companies has with a customer, or with the party that buys for it. */
function contractsOf(userId: unknown, signId: unknown) {
  const payer = customers.get(userId)?.partnerUserId ?? userId
  return documentsOf(salesContracts).filter(
    ({ state, fields }) =>
      state === 'approved' &&
      String(fields.customerId) === String(payer) &&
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

/** Whoever sells to the customer says what the money was for. */
route('PUT', 'datamanager/companyReceive/auditUpdate', ({ user, body }) => {
  const { id, contractCode, receiveType, paymentNature, remark } = body
  const receipt = documentsOf(receipts).get(id) ?? refuse('收款单不存在')
  if (openTaskFor(flowOf(receipts.flowType, id), user)?.node !== '业务人员') refuse('您不能修改该收款单')
  const { fields } = receipt
  if (!contractsOf(fields.userId, fields.deptId).some(each => each.fields.contractNo === contractCode)) {
    refuse('请选择该客户的合同')
  }
  documentsOf(receipts).change(id, {
    fields: { ...fields, contractCode, receiveType, paymentNature, remark },
  })
})
