import type { Fields } from '../../http'
import type { DocumentKind } from '../../kind'

interface TravelClaim {
  payment: Fields
  details: Fields[]
}

export const kinds: DocumentKind[] = [
  {
    flowType: 'officePayment',
    path: 'officepayment',
    requests: { submit: 'POST', resubmit: 'PUT' },
    title: 'officeReason',
    isDraft: sent => Number((sent as unknown as TravelClaim).payment.auditStatus) === 0,
    take: sent => {
      const { payment, details } = sent as unknown as TravelClaim
      return { ...payment, details }
    },
    status: { key: 'auditStatus', codes: { draft: 0, review: 1, approved: 2, rejected: 3, withdrawn: 0 } },
    files: { files: 'fileKey' },
    list: {
      suits: (row, { employeeName = '', officeReason = '' }) =>
        String(row.employeeName).includes(employeeName) && String(row.officeReason).includes(officeReason),
    },
    // The list reads the claim's fields, the form and the detail find them under `payment`.
    view: answer => {
      const { details, ...payment } = answer
      return { ...answer, payment }
    },
  },
]
