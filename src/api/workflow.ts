import { figureOf } from '@/common/json'
import type { Id } from '@/common/options'
import { mainClient, type Data } from '@/common/request'
import { getList, getRows, newestFirst } from './requests'

/** One step of a document's approval. */
export interface FlowStep {
  nickName: string
  nodeName?: string
  /** 1 passed, 2 rejected, 3 waiting, 4 entrusted, 5 taken back; anything else is the submission. */
  operateType?: number | string
  reason?: string
  operateTime?: string
  /** The document's business id. */
  relationCode?: Id
}

/** An approval task: a document and the progress of its approval. */
export interface FlowRecord<Variables = Record<string, unknown>> {
  /** The task's id. */
  id: Id
  /** The current node. */
  name: string
  /** The people who can decide now, all names in one text. */
  assignee: string
  isCopy?: boolean
  /** The last decision is the signed-in user's own, and can be taken back. */
  isRevocable?: boolean
  businessId: Id
  flowType: string
  /** The document's own fields, with `flowType` and `relationCode`. */
  variables: Variables
  /** Newest first. */
  flowProcessList: FlowStep[]
  visualObject?: string
  /** 1 while the task waits at its current node. */
  currentStep?: number
  auditUser?: string
  submitUser?: string
  /** The applicant and their department, for tasks whose variables lack them. */
  submitAuditUser?: string
  deptName?: string
  createTime?: string
}

/** Tells the flow engine which document is meant. */
interface FlowDocument {
  relationCode: Id
  flowType: string
}

interface Decision {
  /** The token of an approval session; empty in the app itself. */
  token: string
  taskId: Id
  reason: string
}
interface Page {
  pageNum: number
  pageSize: number
  queryText: string
}
export interface HandledFilter {
  signId?: Id
  submitUser?: string
  flowType?: string
}
export interface Requisition {
  id: Id
  planMoney: number | string
  recommendSupplierIds: string
  applyRemark: string
}

// --- Tasks

/** A step that the flow engine took by itself has no name. */
const withName = (step: FlowStep, at: number, { length }: FlowStep[]): FlowStep => ({
  ...step,
  // The last one is the submission, which a person makes.
  nickName: step.nickName || (at === length - 1 ? '' : '系统'),
})
/** Fills in the fields that tasks of old documents lack. */
const complete = (task: FlowRecord): FlowRecord => ({
  ...task,
  name: task.name ?? '',
  assignee: task.assignee ?? '',
  variables: task.variables ?? {},
  flowProcessList: (task.flowProcessList ?? []).map(withName),
})

export async function list(page: Page): Promise<{ rows: FlowRecord[]; total?: number }> {
  const reply = await getRows<FlowRecord>('datamanager/homePage/needToDealtWith', { ...page, type: 0 })
  return { ...reply, rows: reply.rows.map(complete) }
}
/** Without a `total`: the server counts the rows of this page alone. The list goes on while pages come back full. */
export async function workflowList(page: Page, filter: HandledFilter = {}): Promise<{ rows: FlowRecord[] }> {
  const query = { ...page, type: 1, precise: 0, status: 1, keyword: page.queryText, ...filter }
  return { rows: (await getRows<FlowRecord>('elasticSearch/global/workflowList', query)).rows.map(complete) }
}
export const getSubmitUserList = () => getList<string>('elasticSearch/global/getSubmitUserList')
/** The reply repeats a type for each document that used it. Its first name counts. */
export async function getFlowTypes(): Promise<{ value: string; label: string }[]> {
  const types = await getList<{ key: string; value: string }>('datamanager/gather/dict/flowTypeDistinct')
  return types
    .filter(({ key }, index) => key && types.findIndex(type => type.key === key) === index)
    .map(({ key, value }) => ({ value: key, label: value }))
}

// --- One document's approval

export async function flowProcessList(document: FlowDocument): Promise<FlowStep[]> {
  const query = { ...document, pageNum: 1, pageSize: 1000 }
  return (await getList<FlowStep>('camunda/flowProcess/list', query)).map(withName)
}
export async function getPendingApprovalByFlowId(document: FlowDocument) {
  type Reply = Data<FlowRecord | null | undefined> & { total?: number }
  const { data, total } = await mainClient.get<Reply>('datamanager/homePage/getFlowData', { ...document })
  return { task: data ? complete(data) : undefined, total: figureOf(total) }
}

/** A document that a new document may refer to. */
interface ApprovalCandidate {
  id: Id
  businessId?: Id
  flowType?: string
  title?: string
  name?: string
  reason?: string
  /** The reason of a journey. */
  officeReason?: string
}
/** All of the user's own documents, the newest first. */
export const getApprovalList = () =>
  getRows<ApprovalCandidate>('datamanager/gather/list', {
    type: 1,
    pageNum: 1,
    pageSize: 1000000000,
    ...newestFirst,
  })

// --- An approver's decisions

export const toExamine = ({
  token,
  taskId,
  reason,
  nextAssignUsers,
}: Decision & { nextAssignUsers?: string }) =>
  decide('camunda/task/documentReview', { token, taskId, type: 1, reason, nextAssignUsers })
export const documentEntrust = ({ token, taskId, entrustUser, reason }: Decision & { entrustUser: string }) =>
  decide('datamanager/homePage/documentEntrust', { token, taskId, entrustUser, reason })
export const documentCopy = ({
  token,
  taskId,
  copyUsers,
}: Omit<Decision, 'reason'> & { copyUsers: string }) =>
  decide('camunda/task/documentCopy', { token, taskId, copyUsers })

/** The flow engine reads the values of a decision from the address, not from the body. Undefined ones are left out. */
function decide(path: string, values: Record<string, Id | undefined>) {
  const query = Object.entries(values)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${name}=${encodeURIComponent(value!)}`)
  return mainClient.putForm(`${path}?${query.join('&')}`, { isProcess: true })
}

export const getRejectableNodes = (taskId: Id) =>
  mainClient.get<Data<{ nodeId: string; assignee?: string }[]>>('camunda/task/getRejectableNodes', { taskId })
export const camundaTaskRejectWithOptions = (rejection: {
  taskId: Id
  reason: string
  targetNodeId: string
  targetAssignee: string
}) => mainClient.putJson('camunda/task/rejectWithOptions', { ...rejection, type: 2, rejectType: 'TO_NODE' })
/** Answers true if the approver who passes the task must choose the next approvers. */
export const checkNextNodeNeedAssign = (taskId: Id) =>
  mainClient.get<Data<boolean>>('camunda/task/checkNextNodeNeedAssign', { taskId })
export const getUserByKeyword = (query: Record<string, unknown> = {}) =>
  mainClient.get<Data<{ userId: number; nickName: string }[]>>('system/user/getUserByKeyword', {
    ...query,
    isProcess: true,
  })
export const documentWithdrawReview = (document: FlowDocument) =>
  mainClient.putForm('camunda/task/withdrawReview', document)
export const appendComment = (document: FlowDocument, reason: string) =>
  mainClient.putForm('camunda/task/appendComment', { ...document, reason })
/** Marks the union fee of a document as paid. */
export const confirmFeePayment = (id: Id) => mainClient.postForm(`datamanager/fee/confirmPay/${id}`)
/** Stores the fields of a requisition that its approver filled in. */
export const updateApplyMoneny = (requisition: Requisition) =>
  mainClient.postJson('datamanager/apply/updateApply', requisition)

// --- The applicant takes a document back

export const getFlowExecutionId = (flowType: string, businessId: Id) =>
  mainClient.get<Data<string>>('datamanager/gather/getFlowExecutionId', { flowType, businessId })
export const documentWithdraw = (processExecutionId: string) =>
  mainClient.putForm('datamanager/homePage/documentWithdraw', { processExecutionId })
