/*
 * Sets out what is shown for an invoice application: the applicant with the customer's data, then
 * the contents to invoice, then the attachments. For the middle section, contentsToRead is given a
 * callback that turns a label and a key into a row, and currency for amounts.
 */
import { currency } from '@/common/money'
import type { Section } from '@/documents/shapes'
import { contentsToRead, type Invoicing } from './invoicing'

/** What approvers read of an application for invoices. */
export const invoicingSections: Section<Invoicing>[] = [
  {
    none: '-',
    rows: [
      { label: '申请人', value: 'submitAuditUser' },
      { label: '申请事由', value: 'reason' },
      { label: '开票主体', value: 'signName' },
      { label: '部门', value: 'deptName' },
      { label: '项目名称', value: 'programName' },
      { label: '客户名称', value: 'companyName' },
      { label: '纳税识别号', value: 'taxIdentificationNo' },
      { label: '地址', value: 'address' },
      { label: '电话', value: 'phone' },
      { label: '开户行及账号', value: 'bankAccount' },
      { label: '申请备注', value: 'remark', kind: 'block', when: ({ remark }) => remark },
    ],
  },
  {
    ...contentsToRead(
      // A 0 counts as empty.
      (label, key) =>
        key === 'price'
          ? { label, value: key, kind: 'money' }
          : { label, value: line => (Number(line[key]) === 0 ? undefined : line[key]) },
      currency,
    ),
    // A missing list gives undefined and an empty one 0, both falsy, so the section depends on at
    // least one line.
    when: ({ detailList }) => detailList?.length,
  },
  { rows: [{ label: '相关附件', value: 'fileKey', kind: 'files' }] },
]
