/*
 * Decides who signs the personnel documents. Small resolver constants each return a list of names,
 * and the table below puts them in order, one approval node after another, for each flow type. A
 * resolver gets the applicant and the document's fields, so a node can depend on the person who
 * files, on a department named in the document, or on neither. Several nodes share a resolver, so
 * a change to one constant reroutes all the flows that use it.
 */
import {
  departmentManager,
  leadersOf,
  node,
  nodes,
  person,
  post,
  type Approvers,
  type FlowType,
} from '../../approvers'

/** The leaders of the department that the document names. */
const namedDepartment: Approvers = (_, { deptName }) => leadersOf(String(deptName))
/**
 * Always the leaders of this one department, whatever department the document names.
 */
const office: Approvers = () => leadersOf('综合管理部')
const director = post('总经理')
/** Two departments have a leader between their manager and the general manager. */
const divisionLeader: Approvers = (_, { deptName }) =>
  ['销售部', '工程部'].includes(String(deptName)) ? ['吴刚'] : []
const personnel = post('人事经理')
/**
 * Also fills the legal nodes (法务人员, 法务主管). In the handover it signs three separate nodes.
 */
const finance = post('财务主管')

/**
 * The order of the nodes is the order of signing, and the sample opinions in papers.ts follow it.
 * Node names are also keys: kinds.ts looks up opinions by names such as 系统人员 and 试用部门负责人, so
 * rename them in both places. In a renewal the last node takes nickName from the document, because
 * another person files it for the employee; 发起人 takes the applicant's own. postChange passes
 * changeDeptName on as deptName, since divisionLeader reads only that field: 销售部 gives 吴刚, 综合管理部
 * gives an empty list.
 */
export const flowTypes: Record<string, FlowType> = {
  confidentialApplication: { name: '保密协议申请' },
  trainApplication: { name: '培训申请', nodes: [nodes.department, nodes.personnel, nodes.general] },
  resignApplication: {
    name: '辞职申请',
    nodes: [node('部门', departmentManager), node('综合管理部', personnel), node('公司领导', director)],
  },
  handoverApplication: {
    name: '离职交接申请',
    nodes: [
      node('部门部长', departmentManager),
      node('系统人员', person('刘洋')),
      node('行政人员', person('林晓')),
      node('法务人员', finance),
      node('综合管理部负责人', office),
      node('财务经办人', finance),
      node('财务负责人', finance),
      node('薪酬人员', personnel),
      node('综合管理部负责人（工资结算）', office),
      node('发起人', ({ nickName }) => [nickName]),
    ],
  },
  contractRenewal: {
    name: '合同续签',
    nodes: [
      node('用人部门意见', namedDepartment),
      node('业务部门分管领导意见', divisionLeader),
      node('综合管理部意见', office),
      node('综合管理部分管领导意见', personnel),
      node('公司领导意见', director),
      node('本人确认意见', (_, { nickName }) => [String(nickName)]),
    ],
  },
  employeeContractStop: {
    name: '合同终止',
    nodes: [
      node('部门部长', namedDepartment),
      node('业务部门分管领导意见', divisionLeader),
      node('综合管理部意见', office),
      node('综合管理部分管领导意见', personnel),
      node('公司领导意见', director),
    ],
  },
  employeeConfirmation: {
    name: '新员工转正申请表',
    nodes: [
      node('人力资源', personnel),
      node('督导员', (_, { supervisor }) => [String(supervisor)]),
      node('部门部长', namedDepartment),
      node('综合管理部', office),
      node('业务部门分管领导', divisionLeader),
      node('综合管理部分管领导', personnel),
      node('公司领导', director),
    ],
  },
  onboardingApplication: {
    name: '新员工入职审批单',
    nodes: [
      node('综合管理部领导', office),
      node('试用部门负责人', namedDepartment),
      node('督导员', 'chosen'),
      node('业务部门分管领导', divisionLeader),
      node('综合部分管领导', personnel),
      node('公司领导', director),
    ],
  },
  publicArticle: {
    name: '发文审批单',
    nodes: [
      node('综合部分管领导', personnel),
      node('总经理', director),
      node('行政管理', office),
      node('法务主管', finance),
    ],
  },
  postChange: {
    name: '人员岗位变动审批表',
    nodes: [
      node('原部门意见', departmentManager),
      node('现部门意见', (_, { changeDeptName }) => leadersOf(String(changeDeptName))),
      node('现部门副总', (applicant, { changeDeptName }) =>
        divisionLeader(applicant, { deptName: changeDeptName }),
      ),
      node('综合管理部', office),
      node('综合管理部分管领导', personnel),
      node('人事', personnel),
      node('发起人', ({ nickName }) => [nickName]),
      node('总经理', director),
    ],
  },
  extraHeadcountApplication: {
    name: '计划外增员',
    nodes: [
      node('用人部门', departmentManager),
      node('综合管理部', office),
      node('分管领导', personnel),
      node('公司领导', director),
    ],
  },
}
