import { flowOfDocument } from '../documents'
import { flowRecord, flowsHandledBy, matchesText, mayRead, titleOf, toDoOf } from '../flowRecords'
import {
  appendOpinion,
  copy,
  documentFields,
  entrust,
  flowOf,
  flows,
  isAssigned,
  mustChooseNext,
  openTaskOf,
  pass,
  reject,
  rejectableNodes,
  stepsOf,
  takeBack,
  withdraw,
  type Flow,
} from '../flows'
import { page, refuse, route } from '../http'
import { flowTypeName } from '../approvers'
import { saveOpinion, type Opinion } from '../opinions'
import { byNickName } from '../people'
import { latestFirst } from '../store'

// --- Lists

route('GET', 'datamanager/homePage/needToDealtWith', ({ user, query }) => {
  const waitingFlows = toDoOf(user)
    .flatMap(task => flows.get(task.flowId) ?? [])
    .filter(flow => matchesText(flow, query.queryText))
  return page(waitingFlows, query, flow => flowRecord(flow, user))
})

// `total` counts the rows of this page only. The app asks for further pages until one isn't full.
route('GET', 'elasticSearch/global/workflowList', ({ user, query }) => {
  const flows = flowsHandledBy(user).filter(
    flow => matchesText(flow, query.keyword) && matchesFilter(flow, query),
  )
  const { rows } = page(flows, query, flow => flowRecord(flow, user))
  return { data: { data: rows, total: rows.length } }
})

const companyOf = (flow: Flow) => documentFields(flow)?.signId ?? byNickName(flow.applicant)?.companyId

const matchesFilter = (flow: Flow, { signId, submitUser, flowType }: Record<string, string>) =>
  (!submitUser || flow.applicant === submitUser) &&
  (!flowType || flow.flowType === flowType) &&
  (!signId || String(companyOf(flow)) === signId)

route('GET', 'elasticSearch/global/getSubmitUserList', () => ({
  data: [...new Set(flows.all().map(flow => flow.applicant))],
}))

// One entry for each approval, so types stand here several times. The first one means all types.
route('GET', 'datamanager/gather/dict/flowTypeDistinct', () => ({
  data: [
    { key: '', value: '全部' },
    ...flows.all().map(({ flowType }) => ({ key: flowType, value: flowTypeName(flowType) })),
  ],
}))

/** The documents that a person can link to a new one: their own ones that are in review or approved. */
route('GET', 'datamanager/gather/list', ({ user, query }) => {
  const ownFlows = flows
    .filter(flow => flow.applicant === user.nickName && ['review', 'approved'].includes(flow.state))
    .sort(latestFirst('createTime'))
  return page(ownFlows, query, linkableDocument)
})

function linkableDocument(flow: Flow) {
  const fields = documentFields(flow) ?? {}
  const { remark: description = '', totalAmount } = fields
  const reason = titleOf(flow)
  const title = `${flowTypeName(flow.flowType)}：${reason}`
  const { id, businessId, flowType } = flow
  return { id, businessId, flowType, title, reason, description, totalAmount }
}

// --- One document's approval

// The app shows `total` as the number of waiting tasks, whichever document it asked for.
route('GET', 'datamanager/homePage/getFlowData', ({ user, query }) => {
  const flow = flowOf(query.flowType, query.relationCode)
  if (flow && !mayRead(flow, user)) refuse('您无权查看该单据')
  return { data: flow && flowRecord(flow, user), total: toDoOf(user).length }
})

route('GET', 'datamanager/homePage/getFlowDataAndProcessList', ({ user, query }) => {
  const flow = flowOfDocument(query.flowType, query.relationCode) ?? refuse('流程不存在')
  if (!mayRead(flow, user)) refuse('您无权查看该单据')
  return {
    data: { formData: documentFields(flow) ?? {}, flowProcessList: stepsOf(flow) },
  }
})

route('GET', 'camunda/flowProcess/list', ({ query }) => {
  const flow = flowOfDocument(query.flowType, query.relationCode)
  return page(flow ? stepsOf(flow) : [], query)
})

// --- Decisions

route('GET', 'camunda/task/checkNextNodeNeedAssign', ({ user, query }) => ({
  data: mustChooseNext(query.taskId, user),
}))

route('GET', 'camunda/task/getRejectableNodes', ({ user, query }) => ({
  data: rejectableNodes(query.taskId, user),
}))

route('PUT', 'camunda/task/documentReview', ({ user, query }) => {
  if (query.type !== '1') refuse('未知的审批操作')
  pass(query.taskId, user, query.reason ?? '', query.nextAssignUsers)
})

route('PUT', 'camunda/task/rejectWithOptions', ({ user, body }) => {
  if (Number(body.type) !== 2 || body.rejectType !== 'TO_NODE') refuse('未知的审批操作')
  reject(body.taskId, user, String(body.reason ?? ''), String(body.targetNodeId))
})

route('PUT', 'datamanager/homePage/documentEntrust', ({ user, query }) =>
  entrust(query.taskId, user, query.entrustUser ?? '', query.reason ?? ''),
)

route('PUT', 'camunda/task/documentCopy', ({ user, query }) =>
  copy(query.taskId, user, query.copyUsers ?? ''),
)

route('PUT', 'camunda/task/withdrawReview', ({ user, body }) =>
  takeBack(body.flowType, body.relationCode, user),
)

route('PUT', 'camunda/task/appendComment', ({ user, body }) =>
  appendOpinion(body.flowType, body.relationCode, user, String(body.reason ?? '')),
)

/** Whether the document is back with its applicant, who signs it again before sending it again. */
const isBack = (flow: Flow) => flow.state === 'rejected' || flow.state === 'withdrawn'

// The app sends an approver's text or signature just before the decision.
route('POST', 'datamanager/signdetail', ({ user, body }) => {
  const flow = flowOf(body.flowType, body.businessId)
  const task = flow && openTaskOf(flow)
  const mayWrite = task ? isAssigned(task, user.nickName) : flow?.applicant === user.nickName && isBack(flow)
  if (flow && !mayWrite) refuse('该任务已处理，请刷新后查看')
  const { token: _, ...opinion } = body
  saveOpinion({ ...(opinion as unknown as Opinion), signName: user.nickName, node: task?.node ?? '' })
})

// --- An applicant withdraws a document: the app asks for the approval's id first, and then sends that

route('GET', 'datamanager/gather/getFlowExecutionId', ({ query }) => {
  const flow = flowOfDocument(query.flowType, query.businessId)
  return flow ? { data: flow.id } : { msg: '未找到该单据的流程' }
})

// Some screens send this request with GET.
route('PUT', 'datamanager/homePage/documentWithdraw', ({ user, body }) =>
  withdraw(flows.get(body.processExecutionId), user),
)
route('GET', 'datamanager/homePage/documentWithdraw', ({ user, query }) =>
  withdraw(flows.get(query.processExecutionId), user),
)
