/*
 * Describes how three claim forms map to paths, request methods, fields and status codes, so that
 * shared document code can serve them. Functions in an entry handle what plain settings can't:
 * drafts, nested form data, list filters and the shape of replies.
 */
import type { ServedKind } from '../../kind'
import { hasRole } from '../../people'
import { recordIn } from '../../input'
import { withPayments } from './payments'

export const kinds: ServedKind[] = [
  {
    flowType: 'officePayment',
    path: 'officepayment',
    requests: { submit: 'POST', resubmit: 'PUT' },
    title: 'officeReason',
    // Both `0` and `'0'` mean a draft. A missing `auditStatus` becomes NaN, so such a claim is not
    // a draft.
    isDraft: ({ payment }) => Number(recordIn(payment).auditStatus) === 0,
    fieldsIn: ({ payment, details }) => ({ ...recordIn(payment), details }),
    fieldTypes: { details: 'rows', applyMoney: 'number' },
    status: { key: 'auditStatus', codes: { draft: 0, review: 1, approved: 2, rejected: 3, withdrawn: 0 } },
    files: { files: 'fileKey' },
    list: {
      // Empty search texts match every row.
      matches: (row, { employeeName = '', officeReason = '' }) =>
        String(row.employeeName).includes(employeeName) && String(row.officeReason).includes(officeReason),
    },
    // The list reads the claim's fields directly. The form and the detail read them from `payment`.
    view: reply => {
      const { details, ...payment } = reply
      return { ...reply, payment }
    },
  },
  {
    flowType: 'reimbursement',
    otherFlows: { field: 'type', flowTypes: { 3: 'unionReimbursement', 4: 'unionReimbursement' } },
    path: 'reimbursement',
    requests: { submit: 'POST', resubmit: 'POST temporaryStorage/commit' },
    title: 'title',
    fieldTypes: { details: 'rows', requestedAmount: 'number' },
    adds: {
      reimbursementNo: 'number',
      nickName: 'applicant',
      deptName: 'department',
      approvedTime: 'approvedTime',
    },
    files: { files: 'fileKeys' },
    list: {
      // Finance staff see all claims only when they ask with code 1; otherwise they get their own.
      shows: ({ code }, user) => (code === '1' && hasRole(user, 'finance') ? 'all' : 'own'),
      // The time is matched from its start, so `2025-03` finds the whole month.
      matches: (row, { nickName = '', approvedTime = '' }) =>
        String(row.nickName).includes(nickName) && String(row.approvedTime ?? '').startsWith(approvedTime),
    },
    view: withPayments,
  },
  {
    flowType: 'receptionApplication',
    path: 'reception',
    requests: {
      submit: 'POST add',
      resubmit: 'POST temporaryStorage/commit',
      withdraw: 'POST withdraw/:id',
    },
    title: 'reason',
    adds: { employeeName: 'applicant', deptName: 'department', applyCode: 'number' },
  },
]
