import { approvalView, asView, type Approvals } from '@/documents/approval/approvalView'

const loan = async () => asView((await import('./loanView')).loanView)

export const approvals: Approvals<'finance'> = {
  personLoan: loan,
  factoryLoan: loan,
  otherInvoice: async () =>
    approvalView((await import('./invoicing')).invoicing, (_, doc) => ({
      deptName: doc.deptName || '-', // not the applicant's own department
    })),
  payment: async () => asView((await import('./paymentView')).paymentView),
  companyReceive: async () => asView((await import('./receiptView')).receiptView),
  externalInvoice: async () => asView((await import('./salesViews')).externalInvoice),
  nonSaleOrder: async () => asView((await import('./salesViews')).nonSaleOrder),
  refundApply: async () => asView((await import('./refundView')).refundView),
  unionFee: async () => asView((await import('./unionFee')).unionFee),
}
