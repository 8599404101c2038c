/*
 * Declares the confidentiality agreement application as plain data: its screens, its requests, and
 * the layout of its list, form and detail page. The strings under `key`, `value`, `heading` and
 * `nameKey` name fields of `ConfidentialAgreement`, so the interface and the object have to change
 * together. What the form gathers under a key comes back in the detail page under the same key,
 * while the number, applicant, department and time are shown there without being asked for.
 * Company options come from the shared lookup, and nothing is computed here.
 */
import { severalAtOnce } from '@/api/files'
import { groupCompanies } from '@/api/lookups'
import type { DocumentKind } from '@/documents/shapes'

/**
 * `remarks` is a plain string here although its form row isn't required, so it may well be blank.
 */
export interface ConfidentialAgreement {
  id: number
  /** The company of the group that signs. */
  signId: number
  /**
   * Travels with `signId`: the company row picks the id and names this field as its `nameKey`. The
   * detail page shows this name and not the id, so one without the other leaves the company
   * untold.
   */
  signName: string
  companyName?: string
  reason: string
  contractParty: string
  contractPeriod: string
  contractTitle: string
  remarks: string
  /**
   * One string stands for all uploads. The form's file row and the last detail section both use
   * it.
   */
  fileKey: string
  status: string
  applicationCode?: string
  employeeName?: string
  departmentName?: string
  applyTime?: string
}

/**
 * A first submission, the submission of a stored draft and the draft itself go to three different
 * addresses. In the form's file row `severalAtOnce` is spread before `required`, `hint` and
 * `accept`, so these three win should it bring the same keys.
 */
export const confidentialAgreement: DocumentKind<ConfidentialAgreement> = {
  name: '保密协议申请',
  flowType: 'confidentialApplication',
  screens: {
    list: '/pages/confidentialAgreement/index',
    form: '/pages/confidentialAgreement/add',
    detail: '/pages/confidentialAgreement/detail',
  },
  requests: {
    list: 'GET datamanager/confidential/list',
    detail: 'GET datamanager/confidential/{id}',
    submit: 'POST datamanager/confidential/add',
    update: 'POST datamanager/confidential/commitAfterTemporaryStorage',
    draft: 'POST datamanager/confidential/temporaryStorage',
    remove: 'DELETE datamanager/confidential/{id}',
    withdraw: 'POST datamanager/confidential/withdraw/{id}',
  },

  list: {
    heading: 'reason',
    rows: [
      { label: '签约单位', value: 'contractParty' },
      { label: '合同期限', value: 'contractPeriod' },
    ],
    filters: [{ key: 'reason', label: '申请事由', kind: 'text', placeholder: '请输入申请事由关键词' }],
  },

  form: {
    missing: '请填写必填项',
    sections: [
      {
        title: '基本信息',
        rows: [
          {
            key: 'signId',
            label: '所属主体',
            kind: 'choice',
            required: true,
            options: groupCompanies,
            nameKey: 'signName',
          },
          { key: 'reason', label: '申请事由', kind: 'text', required: true },
          { key: 'contractParty', label: '签约单位', kind: 'text', required: true },
          { key: 'contractPeriod', label: '合同期限', kind: 'date', required: true },
        ],
      },
      {
        title: '合同名称及内容',
        rows: [{ key: 'contractTitle', kind: 'area', required: true, placeholder: '请输入合同名称及内容' }],
      },
      {
        title: '申请备注',
        rows: [{ key: 'remarks', kind: 'area', placeholder: '请输入申请备注（非必填项）' }],
      },
      {
        title: '协议文件',
        rows: [
          {
            key: 'fileKey',
            kind: 'files',
            ...severalAtOnce,
            required: true,
            hint: '请上传协议文件',
            accept: ['pdf', 'doc', 'docx', 'xls', 'xlsx', 'jpg', 'jpeg', 'png'],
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
        { label: '申请编号', value: 'applicationCode' },
        { label: '申请事由', value: 'reason' },
        { label: '签约单位', value: 'contractParty' },
        { label: '合同期限', value: 'contractPeriod' },
        { label: '申请人', value: 'employeeName' },
        { label: '申请时间', value: 'applyTime', kind: 'time' },
        { label: '所属主体', value: 'signName' },
        { label: '发起部门', value: 'departmentName' },
      ],
    },
    { title: '合同名称及内容', none: '无', rows: [{ value: 'contractTitle', kind: 'block' }] },
    { title: '申请备注', none: '无', rows: [{ value: 'remarks', kind: 'block' }] },
    { title: '协议文件', showsEmpty: true },
    { title: '相关附件', rows: [{ value: 'fileKey', kind: 'files' }] },
  ],
}
