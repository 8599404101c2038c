import { documentsOf, read } from '../../documents'
import { mayRead } from '../../flowRecords'
import { flowOf } from '../../flows'
import { refuse, route } from '../../http'
import { paymentRequests } from './kinds'
import { contractNumbered, standingOf } from './purchases'

/** A payment request with its lines, as its approvers read it: one for each contract. */
route('GET', 'datamanager/settlement/getByIdWithChild', ({ user, query }) => {
  const document = documentsOf(paymentRequests).get(query.id) ?? refuse('单据不存在')
  const flow = flowOf(paymentRequests.flowType, document.id)
  if (document.applicant !== user.id && !(flow && mayRead(flow, user))) refuse('您无权查看该单据')
  const request = read(paymentRequests, document)
  const { contractId, contractName, contractNo, applyMoney, payType, payWay } = request
  const line = {
    contractId,
    contractName,
    contractNo,
    contractTypeId: 1,
    contractMoney: contractNumbered(contractNo)?.fields.contractMoney,
    ...standingOf(contractNo, document.id),
    applyMoney,
    payType,
    receiveDraft: payWay,
    payMoney: 0,
  }
  return { data: { ...request, settlementList: [line] } }
})
