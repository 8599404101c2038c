import {
  flows,
  isAssigned,
  isRevocable,
  flowName,
  openTaskOf,
  stepsOf,
  subjectOf,
  tasks,
  tasksOf,
  type Flow,
  type Task,
} from './flows'
import type { Fields } from './http'
import { flowTypeName, namesApplicant } from './flowTypes'
import { byNickName, hasRole, type User } from './people'
import { latestFirst } from './store'

/** The tasks that wait for a person, newest first. */
export const toDoOf = (user: User): Task[] =>
  tasks.filter(task => task.state === 'waiting' && isAssigned(task, user.nickName)).sort(latestFirst('time'))

/** The flows in which a person has decided or was informed, the latest first; not those that wait for them. */
export function flowsHandledBy(user: User): Flow[] {
  const waiting = new Set(toDoOf(user).map(task => task.flowId))
  const last = new Map<number, Task>()
  for (const task of tasks.filter(each => isHandledBy(each, user) && !waiting.has(each.flowId))) {
    const known = last.get(task.flowId)
    if (!known || known.time <= task.time) last.set(task.flowId, task)
  }
  return [...last.values()].sort(latestFirst('time')).flatMap(task => flows.get(task.flowId) ?? [])
}

const isHandledBy = (task: Task, user: User) =>
  task.state === 'decided'
    ? task.by === user.nickName
    : task.state === 'copied' && isAssigned(task, user.nickName)

export const titleOf = (flow: Flow) => subjectOf(flow)?.titleOf(flow.businessId) || flowName(flow)

/** A document's approval as the approval screens read it. */
export function flowRecord(flow: Flow, user: User): Fields {
  const open = openTaskOf(flow)
  const own = tasksOf(flow).filter(task => isHandledBy(task, user))
  const task = open ?? tasksOf(flow).at(-1)
  return {
    id: task?.id ?? flow.id,
    name: task?.node ?? '',
    // Whom it waits for now: the buttons of the approval screen follow from it.
    assignee: open?.assignee ?? '',
    isCopy:
      !(open && isAssigned(open, user.nickName)) &&
      own.length > 0 &&
      own.every(each => each.state === 'copied'),
    isRevocable: isRevocable(flow, user.nickName),
    businessId: flow.number ?? flow.businessId,
    flowType: flow.flowType,
    variables: variablesOf(flow),
    flowProcessList: stepsOf(flow),
    visualObject: titleOf(flow),
    currentStep: open ? 1 : 2,
    auditUser: open?.assignee ?? '',
    submitUser: flow.applicant,
    submitAuditUser: namesApplicant(flow.flowType) ? flow.applicant : undefined,
    createTime: flow.createTime,
  }
}

/** The document's own fields, and what every flow knows about its document. */
function variablesOf(flow: Flow): Fields {
  const applicant = byNickName(flow.applicant)
  return {
    signName: applicant?.companyName,
    deptName: applicant?.deptName,
    ...subjectOf(flow)?.fieldsOf(flow.businessId),
    submitAuditUser: flow.applicant,
    previousReviewer: tasks.get(flow.decided.at(-1))?.by ?? '',
    flowType: flow.flowType,
    relationCode: flow.number ?? flow.businessId,
  }
}

/** The heads of the company and of its finances see everything. */
const seesAll = (user: User) => hasRole(user, 'director') || hasRole(user, 'finance')
const takesPart = (flow: Flow, user: User) =>
  flow.applicant === user.nickName ||
  tasksOf(flow).some(task => task.by === user.nickName || isAssigned(task, user.nickName))

/** Its applicant, whoever decides on it or was informed, and those who read a document that refers to it. */
export function mayRead(flow: Flow, user: User): boolean {
  if (seesAll(user) || takesPart(flow, user)) return true
  const named = new RegExp(`"id":"?${flow.businessId}"?[,}]`)
  return flows
    .filter(other => takesPart(other, user))
    .some(other => {
      const { relationIds, approvalNos } = subjectOf(other)?.fieldsOf(other.businessId) ?? {}
      return [relationIds, approvalNos].some(text => typeof text === 'string' && named.test(text))
    })
}

export function matchesText(flow: Flow, text = ''): boolean {
  const wanted = text.trim().toLowerCase()
  if (!wanted) return true
  return [titleOf(flow), flow.applicant, flowTypeName(flow.flowType)].some(each =>
    each.toLowerCase().includes(wanted),
  )
}
