/*
 * Describes how each personnel document is served: its path, its requests, the field that gives
 * its title, and the shape of its reply. The flowType of an entry must equal a key in the approval
 * table, which supplies the nodes. Opinions are picked by node name, so these entries and the node
 * lists have to change together. Two kinds also reshape the finished reply with a view of their
 * own.
 */
import type { Fields } from '../../http'
import type { ServedKind } from '../../kind'
import type { Opinion } from '../../opinions'

/**
 * Reply fields on the left, keys of the department's JSON opinion on the right: {"opinion":"同意"}
 * fills deptOpinion. Two node names below share it.
 */
const departmentOpinion = {
  lastWorkingDate: 'lastWorkingDate',
  handoverPerson: 'handoverPerson',
  deptOpinion: 'opinion',
}

export const kinds: ServedKind[] = [
  {
    flowType: 'resignApplication',
    path: 'resign',
    title: 'subject',
    adds: { applicationNo: 'number', nickName: 'applicant', deptName: 'department' },
    list: { search: 'reason' },
    opinions: {
      部门: departmentOpinion,
      部门意见: departmentOpinion,
      业务部门分管领导: { deptLeaderOpinion: '' },
      综合管理部: { managementLeaderOpinion: '' },
      综合部分管领导: { generalLeaderOpinion: '' },
      公司领导: { bossOpinion: '' },
    },
  },
  {
    flowType: 'handoverApplication',
    path: 'handover',
    requests: {
      submit: 'POST add',
      resubmit: 'POST temporaryStorage/commit',
      withdraw: 'POST withdraw/:id',
    },
    adds: { applicationNumber: 'number', employeeName: 'applicant' },
    list: { status: 'staus' },
    opinions: {
      系统人员: { assetCoa: 'content', assetCoaHandler: 'signer' },
      行政人员: { assetOffice: 'content', assetOfficeHandler: 'signer' },
      法务人员: { assetCse: 'content', assetCseHandler: 'signer' },
      财务经办人: { financeHandover: 'remark', financeHandoverHandler: 'signer' },
      薪酬人员: { gaHandover: 'remark', gaHandoverHandler: 'signer' },
    },
  },
  {
    flowType: 'trainApplication',
    path: 'train',
    requests: {
      submit: 'POST add',
      resubmit: 'POST temporaryStorage/commit',
      withdraw: 'POST withdraw/:id',
    },
    title: 'trainName',
    adds: { applicationCode: 'number', applyTime: 'time' },
  },
  {
    flowType: 'confidentialApplication',
    path: 'confidential',
    requests: {
      submit: 'POST add',
      resubmit: 'POST commitAfterTemporaryStorage',
      withdraw: 'POST withdraw/:id',
    },
    title: 'reason',
    adds: {
      applicationCode: 'number',
      applyTime: 'time',
      employeeName: 'applicant',
      departmentName: 'department',
    },
  },
  {
    flowType: 'postChange',
    path: 'postchange',
    requests: 'read',
    opinionsIn: 'signFlowDetails',
    title: 'employeeName',
  },
  {
    flowType: 'onboardingApplication',
    path: 'onboardingApplication',
    requests: 'read',
    opinionsIn: 'signFlowDetails',
    title: 'employeeName',
    // The department writes both values into its opinion. The reply also has them as fields.
    view(reply) {
      // The name must match opinionsIn above, which decides where the reply holds its opinions.
      const opinions = reply.signFlowDetails as Opinion[]
      // Undefined until this department has signed, so the next step must accept a missing remark.
      const remark = opinions.find(({ auditPointName }) => auditPointName === '试用部门负责人')?.auditRemark
      // "[督导员]王伟|||[工作计划]熟悉产品|||[意见]同意" gives 王伟 and 熟悉产品. The s flag lets a plan run over several
      // lines, and each lazy group stops at the next |||. Without a match, the empty array leaves
      // both values undefined.
      const [, supervisor, workPlan] =
        /^\[督导员\](.*?)\|\|\|\[工作计划\](.*?)\|\|\|/s.exec(remark ?? '') ?? []
      return { ...reply, supervisor, workPlan }
    },
  },
  {
    flowType: 'employeeConfirmation',
    path: 'confirmation',
    requests: 'read',
    opinionsIn: 'signFlowDetails',
    title: 'nickName',
  },
  {
    flowType: 'contractRenewal',
    path: 'employeecontract',
    requests: 'read',
    opinionsIn: 'signFlowDetails',
    title: 'nickName',
  },
  {
    flowType: 'employeeContractStop',
    path: 'contractstop',
    requests: 'read',
    opinionsIn: 'signFlowDetails',
    title: 'employeeName',
  },
  {
    flowType: 'publicArticle',
    path: 'article',
    requests: 'read',
    title: 'reason',
    adds: { submitAuditUser: 'applicant' },
    // What remains after the two named fields are taken out becomes the nested article, so a new
    // document field lands there by itself.
    view: ({ submitAuditUser, flowDetails, ...article }) => ({
      article,
      submitAuditUser,
      signList: flowDetails,
      files: [],
    }),
    // Undoes that nesting for tasks: the article's fields move to the top level, and a field of
    // the outer reply wins over one with the same name.
    taskFields: ({ article, ...reply }) => ({ ...(article as Fields), ...reply }),
  },
  {
    flowType: 'extraHeadcountApplication',
    path: 'extraHeadcountApplication',
    requests: 'read',
    opinionsIn: 'signFlowDetails',
    title: 'recruitReason',
  },
]
