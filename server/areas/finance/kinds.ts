import type { DocumentKind } from '../../kind'

export const kinds: DocumentKind[] = [
  {
    flowType: 'personLoan',
    otherFlows: { field: 'loanType', flowTypes: { 2: 'factoryLoan' } },
    path: 'loan',
    requests: { submit: 'POST', resubmit: 'PUT' },
    isDraft: sent => Number(sent.auditStatus) === 0,
    title: 'purpose',
    adds: { loanBy: 'applicant', deptName: 'department', statusStr: 'stateName', flowId: 'flowId' },
    files: { fileList: 'fileKey' },
    status: { key: 'auditStatus', codes: { draft: 0, review: 1, approved: 2, rejected: 3, withdrawn: 0 } },
    list: { filter: 'loanType' },
    // A withdrawn loan is a draft again.
    view: answer => ({ ...answer, statusStr: answer.auditStatus === 0 ? '暂存' : answer.statusStr }),
  },
]
