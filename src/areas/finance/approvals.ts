import { asView, type Approvals } from '@/documents/approvalView'

const loan = async () => asView((await import('./loanView')).loanView)

export const approvals: Approvals = { personLoan: loan, factoryLoan: loan }
