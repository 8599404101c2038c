/*
 * Describes the 请示报签 document as data for the shared document screens: its routes, requests, list,
 * form and detail. The form's choices build on each other, as signId comes first and the
 * departments are then fetched for it, while the countersigners come from the employee lookup,
 * narrowed by a setting. Rows refer to RequestReport's properties by key, and nameKey names the
 * one that holds a choice's wording. The detail leaves the whole display to one component,
 * RequestReportPaper.
 */
import { employees, groupCompanies, onePage, optionsFrom } from '@/api/lookups'
import { path } from '@/api/requests'
import { settings } from '@/common/settings'
import type { DocumentKind } from '@/documents/shapes'
import RequestReportPaper from './RequestReportPaper.vue'

/** A written request for a leader's instruction. */
export interface RequestReport {
  id: number
  signId: number
  signName: string
  deptId: number
  deptName: string
  sendDate: string
  sendTo: string
  author: string
  deptLeader: string
  /** The countersigners' names. */
  auditUsers: string
  title: string
  content: string
  fileKey?: string
  status: string
}

/** Everyone, while nobody is named. */
async function countersigners() {
  // Dropping empty pieces matters: an empty setting splits into one empty string, which would
  // count as a name and match nobody. "A,,B" gives two names, A and B; spaces around a comma stay
  // part of a name.
  const named = settings.countersigners.split(',').filter(Boolean)
  // Compares whole labels, so a configured name that is missing from the employee list yields no
  // option, and two employees with the same label are both offered.
  return (await employees()).filter(({ label }) => !named.length || named.includes(label))
}

export const requestReport: DocumentKind<RequestReport> = {
  name: '请示报签',
  flowType: 'signatureApplication',
  screens: {
    list: '/pages/requestReport/index',
    form: '/pages/requestReport/add',
    detail: '/pages/requestReport/detail',
  },
  requests: {
    list: 'GET datamanager/signature/list',
    detail: 'GET datamanager/signature/{id}',
    submit: 'POST datamanager/signature/submit',
    draft: 'POST datamanager/signature/temporaryStorage',
    remove: 'DELETE datamanager/signature/{id}',
    withdraw: 'PUT datamanager/signature/withdraw/{id}',
  },

  list: {
    heading: 'title',
    rows: [{ value: 'content', kind: 'folded' }],
    filters: [{ key: 'title', label: '请示内容', kind: 'text', placeholder: '请输入请示内容关键词' }],
  },

  form: {
    missing: '请填写必填项',
    sections: [
      {
        title: '基本信息',
        rows: [
          {
            key: 'signId',
            label: '报签主体',
            kind: 'choice',
            required: true,
            placeholder: '请选择',
            options: groupCompanies,
            nameKey: 'signName',
          },
          {
            key: 'deptId',
            label: '部门',
            kind: 'choice',
            required: true,
            placeholder: '请选择',
            after: 'signId',
            // The departments depend on the chosen signId, which goes into the request path; until
            // there is one, the list is empty and no request is made.
            options: ({ signId }) =>
              signId ? optionsFrom(path`datamanager/signature/depts/${signId}`, 'id', 'name', onePage) : [],
            nameKey: 'deptName',
          },
          { key: 'sendDate', label: '报签日期', kind: 'date', required: true, placeholder: '请选择' },
          { key: 'sendTo', label: '呈送', kind: 'text', required: true, placeholder: '请输入' },
          { key: 'author', label: '拟稿', kind: 'text', required: true, placeholder: '请输入' },
          {
            key: 'deptLeader',
            label: '部门/组织负责人',
            kind: 'text',
            required: true,
            placeholder: '请输入',
          },
          {
            key: 'auditUsers',
            label: '选择会签人员',
            kind: 'choices',
            placeholder: '请选择会签人员',
            options: countersigners,
            nameKey: 'auditUsers', // the names themselves are stored
          },
        ],
      },
      {
        title: '请示内容',
        rows: [
          { key: 'title', label: '请示内容标题', kind: 'text', required: true, placeholder: '请输入' },
          { key: 'content', kind: 'area', required: true, placeholder: '请输入请示内容' },
        ],
      },
    ],
  },

  detail: [{ rows: [{ component: RequestReportPaper }] }],
}
