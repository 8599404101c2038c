/*
 * Maps each personnel flow type to its displayed name and, for some types, to an ordered list of
 * approval nodes. A node pairs a label with a way to find its approvers: a post, the applicant's
 * department, a department named in the document, or 'chosen'.
 */
import { departmentManager, leadersOf, node, nodes, post, type FlowType } from '../../flowTypes'

/**
 * In postChange, the second node reads changeDeptName from the document, so the receiving
 * department signs there and not the applicant's.
 */
export const flowTypes: Record<string, FlowType> = {
  confidentialApplication: { name: '保密协议申请' },
  trainApplication: { name: '培训申请', nodes: [nodes.department, nodes.personnel, nodes.general] },
  resignApplication: {
    name: '辞职申请',
    nodes: [
      node('部门', departmentManager),
      node('综合管理部', post('人事经理')),
      node('公司领导', post('总经理')),
    ],
  },
  handoverApplication: {
    name: '离职交接申请',
    nodes: [
      node('部门部长', departmentManager),
      node('财务经办人', post('财务主管')),
      node('薪酬人员', post('人事经理')),
    ],
  },
  contractRenewal: { name: '合同续签' },
  employeeContractStop: { name: '合同终止' },
  employeeConfirmation: { name: '新员工转正申请表' },
  onboardingApplication: {
    name: '新员工入职审批单',
    nodes: [
      nodes.personnel,
      node('试用部门负责人', departmentManager),
      node('督导员', 'chosen'),
      nodes.general,
    ],
  },
  publicArticle: { name: '发文审批单' },
  postChange: {
    name: '人员岗位变动审批表',
    nodes: [
      node('原部门意见', departmentManager),
      node('现部门意见', (_, { changeDeptName }) => leadersOf(String(changeDeptName))),
      node('综合管理部', () => leadersOf('综合管理部')),
      node('人事', post('人事经理')),
      node('总经理', post('总经理')),
    ],
  },
  extraHeadcountApplication: { name: '计划外增员' },
}
