/*
 * Decides who signs targets, results and evaluations. For targets, the applicant's place in the
 * organisation counts: a member of a team goes to the team's leader and then to the heads of the
 * department, and a person without a team starts at the heads. An approver function returns an
 * empty list where its step doesn't concern the applicant.
 */
import { nodes, node, post, type Approvers, type FlowType } from '../../flowTypes'
import type { User } from '../../people'
import { headsOf, identityOf, leaderOf } from './organisation'

/** The first to sign is the one whom the person named. */
const named = (fields: Record<string, unknown>, usual: string[]) =>
  fields.selfReviewer ? [String(fields.selfReviewer)] : usual

const teamLeader: Approvers = (user, fields) =>
  identityOf(user) === 2 ? named(fields, [leaderOf(user)!.nickName]) : []
/**
 * A named reviewer replaces the heads only for people without a team. For team members that choice
 * already replaced the team leader, so the heads still sign.
 */
const department: Approvers = (user, fields) =>
  identityOf(user) === 3 && headsOf(user).length ? named(fields, headsOf(user)) : headsOf(user)
/** For those who lead, and where a department has no head. */
const isForGeneral = (user: User) => identityOf(user) === 1 || !headsOf(user).length
const general: Approvers = (user, fields) => (isForGeneral(user) ? post('总经理')(user, fields) : [])

const signed = [node('团队负责人', teamLeader), node('部门负责人', department), node('总经理', general)]

export const flowTypes: Record<string, FlowType> = {
  pbctargetAdjust: { name: '个人PBC绩效目标调整', namesApplicant: true, nodes: signed },
  pbctargetReview: { name: '个人PBC绩效目标', namesApplicant: true, nodes: signed },
  examineSumup: { name: '个人PBC绩效目标结果', nodes: [nodes.general] },
  pbcTask: {
    name: '发展潜力评估',
    nodes: [node('评估人', (_, { evaluator }) => [String(evaluator)])],
  },
}
