import type { Fields } from './http'
import { staff, withPost, type User } from './people'

/** Finds the nicknames of those who may decide at a node. If there are none, the approval skips the node. */
export type Approvers = (applicant: User, fields: Fields) => string[]

interface FlowNode {
  name: string
  /** 'chosen': the approver before chooses who decides here. */
  approvers: Approvers | 'chosen'
}

/** How documents of one type are approved. */
export interface FlowType {
  name: string
  /** Each approval has a number of its own, which the app gets in place of the document's id. */
  numbered?: boolean
  /** The task has a field with the applicant's name; other types have it among the task's variables only. */
  namesApplicant?: boolean
  /** The nodes in their order. By default the department's manager, then the general manager. */
  nodes?: FlowNode[]
}

const leadingPosts = ['总经理', '部门经理', '人事经理', '财务主管', '销售总监', '厂长']
export const isLeader = (user: User) => user.postList.some(post => leadingPosts.includes(post.postName))

export const leadersOf = (department: string) =>
  staff()
    .filter(user => user.deptName === department && isLeader(user))
    .map(user => user.nickName)
export const departmentManager: Approvers = applicant =>
  isLeader(applicant) ? [] : leadersOf(applicant.deptName)

export const post =
  (name: string): Approvers =>
  () =>
    withPost(name).map(user => user.nickName)

export const person =
  (nickName: string): Approvers =>
  applicant =>
    applicant.nickName === nickName ? [] : [nickName]

export const node = (name: string, approvers: FlowNode['approvers']): FlowNode => ({ name, approvers })

/** Nodes that many types share. */
export const nodes = {
  department: node('部门经理', departmentManager),
  personnel: node('人事审核', post('人事经理')),
  finance: node('财务审核', post('财务主管')),
  general: node('总经理', post('总经理')),
  archive: node('归档', post('财务主管')),
  receipt: node('上传回单', post('财务主管')),
}
const usualNodes = [nodes.department, nodes.general]

const flowTypes = new Map<string, FlowType>()
export const registerFlowTypes = (types: Record<string, FlowType>) =>
  Object.entries(types).forEach(([flowType, type]) => flowTypes.set(flowType, type))

/**
 * Stops the server if a type has no row. Its documents would otherwise get a wrong approval without a name.
 */
export function mustHaveFlowType(flowType: string): void {
  if (!flowTypes.has(flowType)) throw new Error(`No approvers.ts of the server has a row for ${flowType}`)
}
export const flowTypeName = (flowType: string) => flowTypes.get(flowType)?.name ?? flowType
export const isNumbered = (flowType: string) => !!flowTypes.get(flowType)?.numbered
export const namesApplicant = (flowType: string) => !!flowTypes.get(flowType)?.namesApplicant
export const nodesOf = (flowType: string) => flowTypes.get(flowType)?.nodes ?? usualNodes
