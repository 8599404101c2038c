import {
  documentFields,
  documentTitle,
  flowName,
  flows,
  isAssigned,
  isRevocable,
  openTaskOf,
  stepsOf,
  tasks,
  tasksOf,
  type Flow,
  type Task,
} from './flows'
import type { Fields } from './http'
import { flowTypeName, namesApplicant } from './approvers'
import { byNickName, hasRole, type User } from './people'
import { latestFirst } from './store'

/** The tasks that a person still has to decide, the newest first. */
export const toDoOf = (user: User): Task[] =>
  tasks.filter(task => task.state === 'waiting' && isAssigned(task, user.nickName)).sort(latestFirst('time'))

/** The approvals that a person has decided or got a copy of, except for those that wait for this person. */
export function flowsHandledBy(user: User): Flow[] {
  const waiting = new Set(toDoOf(user).map(task => task.flowId))
  const latestTasks = new Map<number, Task>()
  for (const task of tasks.filter(entry => isHandledBy(entry, user) && !waiting.has(entry.flowId))) {
    const latest = latestTasks.get(task.flowId)
    if (!latest || latest.time <= task.time) latestTasks.set(task.flowId, task)
  }
  return [...latestTasks.values()].sort(latestFirst('time')).flatMap(task => flows.get(task.flowId) ?? [])
}

const isHandledBy = (task: Task, user: User) =>
  task.state === 'decided'
    ? task.by === user.nickName
    : task.state === 'copied' && isAssigned(task, user.nickName)

export const titleOf = (flow: Flow) => documentTitle(flow) || flowName(flow)

/** Makes the reply for an approval, as the screens for approvers read it. */
export function flowRecord(flow: Flow, user: User): Fields {
  const openTask = openTaskOf(flow)
  const handledTasks = tasksOf(flow).filter(task => isHandledBy(task, user))
  const task = openTask ?? tasksOf(flow).at(-1)
  return {
    id: task?.id ?? flow.id,
    name: task?.node ?? '',
    // The person who has to decide now. The app shows its buttons to that person only.
    assignee: openTask?.assignee ?? '',
    isCopy:
      !(openTask && isAssigned(openTask, user.nickName)) &&
      handledTasks.length > 0 &&
      handledTasks.every(({ state }) => state === 'copied'),
    isRevocable: isRevocable(flow, user.nickName),
    businessId: flow.number ?? flow.businessId,
    flowType: flow.flowType,
    variables: variablesOf(flow),
    flowProcessList: stepsOf(flow),
    visualObject: titleOf(flow),
    currentStep: openTask ? 1 : 2,
    auditUser: openTask?.assignee ?? '',
    submitUser: flow.applicant,
    submitAuditUser: namesApplicant(flow.flowType) ? flow.applicant : undefined,
    createTime: flow.createTime,
  }
}

/** The document's own fields, and those that every approval adds. */
function variablesOf(flow: Flow): Fields {
  const applicant = byNickName(flow.applicant)
  return {
    signName: applicant?.companyName,
    deptName: applicant?.deptName,
    ...documentFields(flow),
    submitAuditUser: flow.applicant,
    previousReviewer: tasks.get(flow.decided.at(-1))?.by ?? '',
    flowType: flow.flowType,
    relationCode: flow.number ?? flow.businessId,
  }
}

/** Directors and the finance department may read every document. */
const mayReadAll = (user: User) => hasRole(user, 'director') || hasRole(user, 'finance')
const takesPart = (flow: Flow, user: User) =>
  flow.applicant === user.nickName ||
  tasksOf(flow).some(task => task.by === user.nickName || isAssigned(task, user.nickName))

/** Whether a person takes part in the approval, or in that of a document that links to this one. */
export function mayRead(flow: Flow, user: User): boolean {
  if (mayReadAll(user) || takesPart(flow, user)) return true
  const linkToDocument = new RegExp(`"id":"?${flow.businessId}"?[,}]`)
  return flows
    .filter(ownFlow => takesPart(ownFlow, user))
    .some(ownFlow => {
      const { relationIds, approvalNos } = documentFields(ownFlow) ?? {}
      return [relationIds, approvalNos].some(text => typeof text === 'string' && linkToDocument.test(text))
    })
}

/** Whether the title, the applicant or the type contains a text. */
export function matchesText(flow: Flow, text = ''): boolean {
  const search = text.trim().toLowerCase()
  if (!search) return true
  return [titleOf(flow), flow.applicant, flowTypeName(flow.flowType)].some(word =>
    word.toLowerCase().includes(search),
  )
}
