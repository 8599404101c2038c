import { node, nodes, post, type Approvers, type FlowType } from '../../approvers'
import type { User } from '../../people'
import { headsOf, identityOf, leaderOf } from './organisation'

/** People can choose who signs their targets first. Otherwise it is their leader. */
const chosenOr = (fields: Record<string, unknown>, leaders: string[]) =>
  fields.selfReviewer ? [String(fields.selfReviewer)] : leaders

const teamLeader: Approvers = (user, fields) =>
  identityOf(user) === 2 ? chosenOr(fields, [leaderOf(user)!.nickName]) : []
const department: Approvers = (user, fields) =>
  identityOf(user) === 3 && headsOf(user).length ? chosenOr(fields, headsOf(user)) : headsOf(user)
/** The general manager signs the targets of leaders, and of people whose department has no head. */
const needsGeneralManager = (user: User) => identityOf(user) === 1 || !headsOf(user).length
const general: Approvers = (user, fields) => (needsGeneralManager(user) ? post('总经理')(user, fields) : [])

const targetNodes = [node('团队负责人', teamLeader), node('部门负责人', department), node('总经理', general)]

export const flowTypes: Record<string, FlowType> = {
  pbctargetAdjust: { name: '个人PBC绩效目标调整', namesApplicant: true, nodes: targetNodes },
  pbctargetReview: { name: '个人PBC绩效目标', namesApplicant: true, nodes: targetNodes },
  examineSumup: { name: '个人PBC绩效目标结果', nodes: [nodes.general] },
  pbcTask: {
    name: '发展潜力评估',
    nodes: [node('评估人', (_, { evaluator }) => [String(evaluator)])],
  },
}
