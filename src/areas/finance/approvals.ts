/*
 * Gives each kind of finance approval a function that imports its view when called, so the code of
 * a view is loaded only once it is needed.
 */
import { approvalView, type Approvals } from '@/documents/approval/approvalView'

/**
 * Both kinds of loan are approved in the same view.
 */
const loan = async () => (await import('./loanView')).loanView

export const approvals: Approvals<'finance'> = {
  personLoan: loan,
  factoryLoan: loan,
  // This view is assembled here from the document kind and separate sections.
  otherInvoice: async () =>
    approvalView((await import('./invoicing')).invoicing, {
      sections: (await import('./invoicingView')).invoicingSections,
      fills: (_, doc) => ({ deptName: doc.deptName || '-' }), // not the applicant's own department
    }),
  payment: async () => (await import('./paymentView')).paymentView,
  companyReceive: async () => (await import('./receiptView')).receiptView,
  externalInvoice: async () => (await import('./salesViews')).externalInvoice,
  nonSaleOrder: async () => (await import('./salesViews')).nonSaleOrder,
  refundApply: async () => (await import('./refundView')).refundView,
  unionFee: async () => (await import('./unionFee')).unionFee,
}
