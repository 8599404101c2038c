/*
 * Describes the application to borrow a licence: where its pages and requests are, what the form
 * asks for and what the detail page shows. The document travels almost unchanged, since write
 * copies it whole and only turns the number of days into text. No field depends on another here,
 * so neither form nor detail rows have conditions.
 */
import { severalAtOnce } from '@/api/files'
import type { DocumentKind } from '@/documents/shapes'

export interface LicenseBorrow {
  id: number
  reason: string
  licenseType: string
  /**
   * A text here, although the form edits it as a number; write converts it back, so 3 is sent as
   * "3".
   */
  borrowedDays: string
  usageContent: string
  remark: string
  /**
   * The form spreads severalAtOnce before it sets accept, so the extensions listed there win over
   * any that the spread brings.
   */
  fileKey: string
  status: string
  /**
   * Shown on the detail page but not asked for in the form.
   */
  applicationNo?: string
  submitAuditUser?: string
}

export const licenseBorrow: DocumentKind<LicenseBorrow> = {
  name: '证照外借申请',
  flowType: 'licenseBorrowApplication',
  screens: {
    list: '/pages/licenseBorrow/index',
    form: '/pages/licenseBorrow/add',
    detail: '/pages/licenseBorrow/detail',
  },
  requests: {
    list: 'GET datamanager/license-borrow/list',
    detail: 'GET datamanager/license-borrow/{id}',
    submit: 'POST datamanager/license-borrow/submit',
    draft: 'POST datamanager/license-borrow/temporaryStorage',
    remove: 'DELETE datamanager/license-borrow/{id}',
    withdraw: 'PUT datamanager/license-borrow/withdraw/{id}',
  },
  // The copy takes every field the document holds, the displayed ones included, so a field added
  // to the document is sent without a change here. The converted borrowedDays must follow the
  // spread, or the copied value would replace it.
  write: doc => ({ ...doc, borrowedDays: String(doc.borrowedDays) }),

  list: {
    heading: 'reason',
    rows: [{ value: 'licenseType' }],
    filters: [{ key: 'reason', label: '申请事由', kind: 'text', placeholder: '请输入申请事由关键词' }],
  },

  form: {
    missing: '请填写必填项',
    sections: [
      {
        title: '基本信息',
        rows: [
          { key: 'reason', label: '事由', kind: 'text', required: true },
          { key: 'licenseType', label: '证照类别', kind: 'text', required: true },
          {
            key: 'borrowedDays',
            label: '借用期限',
            kind: 'number',
            required: true,
            placeholder: '请输入借用天数',
          },
        ],
      },
      {
        title: '使用内容',
        rows: [
          { key: 'usageContent', kind: 'area', required: true, placeholder: '请详细描述使用内容和用途' },
        ],
      },
      {
        title: '申请备注',
        rows: [{ key: 'remark', kind: 'area', placeholder: '请输入申请备注（非必填项）' }],
      },
      {
        title: '相关附件',
        rows: [
          {
            key: 'fileKey',
            kind: 'files',
            ...severalAtOnce,
            accept: ['pdf', 'doc', 'docx', 'xls', 'xlsx', 'jpg', 'jpeg', 'png', 'gif'],
          },
        ],
      },
    ],
  },

  detail: [
    {
      title: '基本信息',
      none: '无',
      rows: [
        { label: '事由', value: 'reason' },
        { label: '申请编号', value: 'applicationNo' },
        { label: '证照类别', value: 'licenseType' },
        { label: '借用期限', value: 'borrowedDays' },
      ],
    },
    { title: '使用内容', none: '无', rows: [{ value: 'usageContent', kind: 'block' }] },
    { title: '申请备注', none: '无', rows: [{ value: 'remark', kind: 'block' }] },
    { title: '相关附件', rows: [{ value: 'fileKey', kind: 'files' }] },
  ],
}
