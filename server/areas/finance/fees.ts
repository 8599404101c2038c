import { documentsOf } from '../../documents'
import { flowOf, openTaskFor, pass } from '../../flows'
import { refuse, route } from '../../http'
import { unionFees } from './kinds'

/** A person says that the union fee is paid. This passes the person's task. */
route('POST', 'datamanager/fee/confirmPay/:id{[0-9]+}', ({ user, params }) => {
  if (!documentsOf(unionFees).get(params.id)) refuse('会费记录不存在')
  const task = openTaskFor(flowOf(unionFees.flowType, params.id), user) ?? refuse('该会费已缴纳或不属于您')
  pass(task.id, user, '已缴费')
})
