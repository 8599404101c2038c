import type { DocumentKind } from '../documents'

/** A made-up kind that takes the usual way through two approvers: tests file it. */
export const demo: DocumentKind = {
  flowType: 'testDocument',
  path: 'test-document',
  title: 'reason',
  adds: { applicationNo: 'number', nickName: 'applicant', deptName: 'department' },
  list: { search: 'reason' },
}
