import { now } from './clock'
import { refuse, type Fields } from './http'
import { flowTypeName, isNumbered, nodesOf } from './approvers'
import { sendMessage } from './messages'
import { removeOpinions } from './opinions'
import { byNickName, type User } from './people'
import { save, table, type Row } from './store'

export type State = 'draft' | 'review' | 'approved' | 'rejected' | 'withdrawn'

const operation = { submit: 0, pass: 1, reject: 2, wait: 3, entrust: 4, withdraw: 5 }

interface FlowStep {
  nickName: string
  nodeName: string
  operateType: number
  reason: string
  operateTime: string
  relationCode: number
}

/** The approval of one document. It begins with the first submission and lives as long as the document. */
export interface Flow extends Row {
  flowType: string
  /** The document's id. */
  businessId: number
  /**
   * Some types have a number of their own: the app then names the approval by it, not by the document's id.
   */
  number?: number
  applicant: string
  createTime: string
  state: State
  /** What people did, the newest step first. The open task says who has to decide next. */
  steps: FlowStep[]
  /** The ids of the decided tasks, the latest last. Its approver can take that decision back. */
  decided: number[]
}

export interface Task extends Row {
  flowId: number
  node: string
  /** Nicknames joined by ",": any one of them decides. */
  assignee: string
  state: 'waiting' | 'decided' | 'copied' | 'void'
  /** The person who decided. */
  by?: string
  /** When the task began to wait; once it is decided, the time of the decision. */
  time: string
}

export const flows = table<Flow>('flows')
export const tasks = table<Task>('tasks')

/** How approvals of a type read and change their documents. */
interface FlowDocuments {
  fieldsOf(businessId: unknown): Fields | undefined
  titleOf(businessId: unknown): string
  setState(businessId: unknown, state: State): void
}

const flowDocuments = new Map<string, FlowDocuments>()
export const connectFlow = (flowType: string, documents: FlowDocuments) =>
  void flowDocuments.set(flowType, documents)
export const documentFields = ({ flowType, businessId }: Flow) =>
  flowDocuments.get(flowType)?.fieldsOf(businessId)
export const documentTitle = ({ flowType, businessId }: Flow) =>
  flowDocuments.get(flowType)?.titleOf(businessId)

const flowsByDocument = flows.indexBy(({ flowType, businessId }) => `${flowType}:${businessId}`)
const flowsByNumber = flows.indexBy(({ flowType, number }) => `${flowType}:${number}`)
const tasksByFlow = tasks.indexBy(({ flowId }) => String(flowId))
/** Finds an approval by its document's id, or by the approval's own number. */
export function flowOf(flowType: unknown, id: unknown): Flow | undefined {
  const key = `${String(flowType)}:${String(id)}`
  return flowsByDocument(key)[0] ?? flowsByNumber(key)[0]
}
export const tasksOf = (flow: Flow) => tasksByFlow(String(flow.id))
export const openTaskOf = (flow: Flow) => tasksOf(flow).find(task => task.state === 'waiting')
/** Compares whole names: 王伟 must not decide for 王伟明. */
export const isAssigned = (task: Task, nickName: string) => task.assignee.split(',').includes(nickName)
export function openTaskFor(flow: Flow | undefined, user: User): Task | undefined {
  const task = flow && openTaskOf(flow)
  return task && isAssigned(task, user.nickName) ? task : undefined
}
export const isRevocable = (flow: Flow, nickName: string) => tasks.get(flow.decided.at(-1))?.by === nickName

export function startFlow(flowType: string, businessId: number, applicant: User): Flow {
  let flow = flowOf(flowType, businessId)
  if (flow?.state === 'review') refuse('单据正在审核中，请勿重复提交')
  flow ??= flows.add({
    flowType,
    businessId,
    applicant: applicant.nickName,
    createTime: now(),
    state: 'draft',
    steps: [],
    decided: [],
  })
  if (isNumbered(flowType)) flows.change(flow.id, { number: 700_000 + flow.id })
  flow.decided = []
  addStep(flow, applicant.nickName, '', operation.submit)
  setState(flow, 'review')
  continueFlow(flow, nextNode(flow))
  return flow
}

export function pass(taskId: unknown, user: User, reason: string, chosen?: string): void {
  const { flow, task } = taskToDecide(taskId, user)
  const next = nextNode(flow, task.node)
  if (next && !chosen && !next.assignee) refuse('请选择下一节点审批人')
  const assignee = chosen ? mustExist(chosen) : next?.assignee
  saveDecision(flow, task, user, operation.pass, reason)
  continueFlow(flow, next && { ...next, assignee })
}

export const mustChooseNext = (taskId: unknown, user: User) => {
  const { flow, task } = taskToDecide(taskId, user)
  const next = nextNode(flow, task.node)
  return !!next && !next.assignee
}

const backToApplicant = 'start'

/** Where a document can be sent back to: the applicant, and each node that has passed it. */
export function rejectableNodes(taskId: unknown, user: User): { nodeId: string; assignee: string }[] {
  const { flow, task } = taskToDecide(taskId, user)
  const names = nodesOf(flow.flowType).map(node => node.name)
  const passedNodes = names.slice(0, names.indexOf(task.node)).flatMap(nodeId => {
    const passedTask = tasksOf(flow)
      .filter(({ id, node }) => node === nodeId && flow.decided.includes(id))
      .at(-1)
    return passedTask ? [{ nodeId, assignee: passedTask.by ?? passedTask.assignee }] : []
  })
  return [{ nodeId: backToApplicant, assignee: flow.applicant }, ...passedNodes]
}

export function reject(taskId: unknown, user: User, reason: string, nodeId: string): void {
  const { flow, task } = taskToDecide(taskId, user)
  if (!reason.trim()) refuse('请填写审核意见')
  const target = rejectableNodes(taskId, user).find(node => node.nodeId === nodeId)
  if (!target) refuse('不能驳回到该节点')
  saveDecision(flow, task, user, operation.reject, reason)
  // Approvers who have to decide again also write their opinions again.
  const names = nodesOf(flow.flowType).map(node => node.name)
  const nodesBefore = nodeId === backToApplicant ? [] : names.slice(0, names.indexOf(nodeId))
  removeOpinions(flow, opinion => !nodesBefore.includes(opinion.node))
  if (nodeId === backToApplicant) setState(flow, 'rejected')
  else createTask(flow, nodeId, target.assignee)
}

export function entrust(taskId: unknown, user: User, colleague: string, reason: string): void {
  const { flow, task } = taskToDecide(taskId, user)
  if (colleague === user.nickName) refuse('不能委托给自己')
  const assignee = mustExist(colleague)
  // The app shows the text after the colon as the reason.
  saveDecision(
    flow,
    task,
    user,
    operation.entrust,
    reason ? `委托给${colleague}：${reason}` : `委托给${colleague}`,
  )
  createTask(flow, task.node, assignee)
}

export function copy(taskId: unknown, user: User, names: string): void {
  const { flow, task } = taskToDecide(taskId, user)
  for (const name of mustExist(names).split(',')) {
    tasks.add({ flowId: flow.id, node: task.node, assignee: name, state: 'copied', time: now() })
    notify(name, `${user.nickName}向您抄送了${flowName(flow)}`, flow)
  }
}

/** An approver takes back a decision. This works until the next approver has decided. */
export function takeBack(flowType: unknown, businessId: unknown, user: User): void {
  const flow = flowOf(flowType, businessId) ?? refuse('流程不存在')
  const task = tasks.get(flow.decided.at(-1))
  if (!task || task.by !== user.nickName) refuse('单据已进入下一环节，无法撤回')
  flow.decided.pop()
  task.state = 'void'
  cancelOpenTask(flow)
  removeOpinions(flow, opinion => opinion.node === task.node && opinion.signName === user.nickName)
  addStep(flow, user.nickName, task.node, operation.withdraw)
  // The approver gets a new task, so that a late repetition of the old decision is refused.
  tasks.add({ flowId: flow.id, node: task.node, assignee: user.nickName, state: 'waiting', time: now() })
  if (flow.state !== 'review') setState(flow, 'review')
}

/** The applicant takes the document back. */
export function withdraw(flow: Flow | undefined, user: User): void {
  if (!flow) refuse('流程不存在')
  if (flow.applicant !== user.nickName) refuse('只能撤回本人提交的单据')
  if (flow.state !== 'review') refuse('单据不在审核中，无法撤回')
  cancelOpenTask(flow)
  flow.decided = []
  removeOpinions(flow, () => true)
  addStep(flow, user.nickName, '', operation.withdraw)
  setState(flow, 'withdrawn')
}

/** An approver adds a sentence to an earlier decision. */
export function appendOpinion(flowType: unknown, businessId: unknown, user: User, opinion: string): void {
  const flow = flowOf(flowType, businessId) ?? refuse('流程不存在')
  const step = flow.steps.find(
    ({ nickName, operateType }) =>
      nickName === user.nickName &&
      [operation.pass, operation.reject, operation.entrust].includes(operateType),
  )
  if (!step) refuse('您未审批过该单据，无法追加意见')
  if (!opinion.trim()) refuse('请输入追加意见')
  step.reason += `【追加意见】${opinion}`
  save()
}

/** The applicant changes the document: decisions about the old text can't be taken back any more. */
export function reopen(flowType: string, businessId: unknown): void {
  const flow = flowOf(flowType, businessId)
  if (flow) flows.change(flow.id, { state: 'draft', decided: [] })
}

export function removeFlow(flowType: string, businessId: unknown): void {
  const flow = flowOf(flowType, businessId)
  if (!flow) return
  for (const task of [...tasksOf(flow)]) tasks.remove(task.id)
  flows.remove(flow.id)
}

/** All steps, the newest first. The step that an approver still has to take stands on top. */
export function stepsOf(flow: Flow): FlowStep[] {
  const openTask = openTaskOf(flow)
  if (!openTask) return flow.steps
  const nextStep = {
    nickName: openTask.assignee,
    nodeName: openTask.node,
    operateType: operation.wait,
    reason: '',
    operateTime: openTask.time,
    relationCode: flow.businessId,
  }
  return [nextStep, ...flow.steps]
}

/** Finds the task that this person wants to decide, or refuses the request. */
function taskToDecide(taskId: unknown, user: User): { flow: Flow; task: Task } {
  const task = tasks.get(taskId) ?? refuse('审批任务不存在')
  if (task.state === 'decided' || task.state === 'void') refuse('该任务已处理，请刷新后查看')
  if (task.state === 'copied' || !isAssigned(task, user.nickName)) refuse('您不是该任务的审批人')
  return { flow: flows.get(task.flowId) ?? refuse('流程不存在'), task }
}

interface NextNode {
  name: string
  /** Missing if the approver before must choose who decides here. */
  assignee?: string
}

/** Finds the next node that has an approver. */
function nextNode(flow: Flow, after?: string): NextNode | undefined {
  const nodes = nodesOf(flow.flowType)
  const applicant = byNickName(flow.applicant) ?? refuse('申请人不存在')
  const start = after === undefined ? 0 : nodes.findIndex(node => node.name === after) + 1
  for (const { name, approvers } of nodes.slice(start)) {
    if (approvers === 'chosen') {
      // The first node has no approver before it who could choose.
      if (after === undefined) continue
      return { name }
    }
    const names = approvers(applicant, documentFields(flow) ?? {})
    if (names.length) return { name, assignee: names.join(',') }
  }
}

function continueFlow(flow: Flow, next: NextNode | undefined): void {
  if (next?.assignee) createTask(flow, next.name, next.assignee)
  else setState(flow, 'approved')
}

function createTask(flow: Flow, node: string, assignee: string): void {
  tasks.add({ flowId: flow.id, node, assignee, state: 'waiting', time: now() })
  for (const name of assignee.split(',')) notify(name, `${flowName(flow)}待您审批`, flow)
}

function saveDecision(flow: Flow, task: Task, user: User, operateType: number, reason: string): void {
  tasks.change(task.id, { state: 'decided', by: user.nickName, time: now() })
  flow.decided.push(task.id)
  addStep(flow, user.nickName, task.node, operateType, reason)
}

const outcomes: Partial<Record<State, string>> = { approved: '已通过', rejected: '已被驳回' }

function setState(flow: Flow, state: State): void {
  flows.change(flow.id, { state })
  flowDocuments.get(flow.flowType)?.setState(flow.businessId, state)
  const outcome = outcomes[state]
  if (outcome) notify(flow.applicant, `您的${flowTypeName(flow.flowType)}${outcome}`, flow)
}

/** Sends a message that names the document's title: a person may have several documents of this kind. */
function notify(nickName: string, text: string, flow: Flow): void {
  const title = documentTitle(flow)
  sendMessage(nickName, title ? `${text}：${title}` : text, flow)
}

function cancelOpenTask(flow: Flow): void {
  const openTask = openTaskOf(flow)
  if (openTask) tasks.change(openTask.id, { state: 'void' })
}

function addStep(flow: Flow, nickName: string, nodeName: string, operateType: number, reason = ''): void {
  const step = { nickName, nodeName, operateType, reason, operateTime: now(), relationCode: flow.businessId }
  flow.steps.unshift(step)
  save()
}

/** 林晓的请假申请 */
export const flowName = (flow: Flow) => `${flow.applicant}的${flowTypeName(flow.flowType)}`

/** Refuses the request if somebody of these names doesn't work here. */
function mustExist(names: string): string {
  const wrongName = names.split(',').find(name => byNickName(name)?.status !== 0)
  if (wrongName !== undefined) refuse(`用户不存在或已停用：${wrongName}`)
  return names
}
