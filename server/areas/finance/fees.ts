import { documentsOf } from '../../documents'
import { flowOf, isFor, openTaskOf, pass } from '../../flows'
import { refuse, route } from '../../http'
import { unionFees } from './kinds'

/** Whoever owes a union fee says that it was paid: that ends their task. */
route('POST', 'datamanager/fee/confirmPay/:id{[0-9]+}', ({ user, params }) => {
  if (!documentsOf(unionFees).get(params.id)) refuse('会费记录不存在')
  const flow = flowOf(unionFees.flowType, params.id)
  const task = flow && openTaskOf(flow)
  if (!task || !isFor(task, user.nickName)) refuse('该会费已缴纳或不属于您')
  pass(task.id, user, '已缴费')
})
