/*
 * Describes a resignation as data: the record, the requests that load and store it, and the rows
 * of its list, form and detail page. The form writes the subject, date, reason, remark and file.
 * What the approvers add is only read here, on the detail page, from optional fields of the same
 * record. The approval view takes the record type and the attachment section from here, so a
 * renamed field affects both.
 */
import { severalAtOnce } from '@/api/files'
import type { DocumentKind, Section } from '@/documents/shapes'

export interface Resignation {
  id: number
  subject: string
  proposedDate: string
  reason: string
  remark: string
  fileKey: string
  status: string
  applicationNo?: string
  nickName?: string
  deptName?: string
  createTime?: string
  // What its approvers add
  lastWorkingDate?: string
  handoverPerson?: string
  deptOpinion?: string
  deptLeaderOpinion?: string
  managementLeaderOpinion?: string
  generalLeaderOpinion?: string
  bossOpinion?: string
  // What an approver is writing
  lastDay?: string
  /**
   * Kept apart from `handoverPerson`, which holds what was stored. The approval view maps
   * `lastDay` and `successor` to `lastWorkingDate` and `handoverPerson` when it writes the remark.
   */
  successor?: string
  opinion?: string
}

/**
 * The same object serves the detail page below and the approval view, so a change here shows in
 * both.
 */
export const files: Section<Resignation> = { title: '相关附件', rows: [{ value: 'fileKey', kind: 'files' }] }

/**
 * In the form, the attachment's own entries stand after the spread of `severalAtOnce`, so they win
 * over entries of the same name in it.
 */
export const resignation: DocumentKind<Resignation> = {
  name: '辞职申请',
  flowType: 'resignApplication',
  screens: {
    list: '/pages/resignation/index',
    form: '/pages/resignation/add',
    detail: '/pages/resignation/info',
  },
  requests: {
    list: 'GET datamanager/resign/list',
    detail: 'GET datamanager/resign/{id}',
    submit: 'POST datamanager/resign/submit',
    draft: 'POST datamanager/resign/temporaryStorage',
    remove: 'DELETE datamanager/resign/{id}',
    withdraw: 'PUT datamanager/resign/withdraw/{id}',
  },

  list: {
    heading: 'subject',
    rows: [{ label: '辞职原因', value: 'reason', kind: 'folded' }],
    filters: [{ key: 'reason', label: '申请事由', kind: 'text', placeholder: '请输入申请事由关键词' }],
  },

  form: {
    missing: '请填写必填项',
    sections: [
      {
        title: '基本信息',
        rows: [
          { key: 'subject', label: '事由', kind: 'text', required: true },
          { key: 'proposedDate', label: '拟离职日期', kind: 'date', required: true },
        ],
      },
      {
        title: '辞职原因',
        rows: [{ key: 'reason', kind: 'area', required: true, placeholder: '请输入辞职原因' }],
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
            required: '请上传word格式辞职申请',
            hint: '请上传word格式辞职申请',
            accept: ['doc', 'docx'],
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
        { label: '申请编号', value: 'applicationNo' },
        { label: '申请人', value: 'nickName' },
        { label: '所在部门', value: 'deptName' },
        { label: '申请时间', value: 'createTime', kind: 'time' },
        { label: '事由', value: 'subject' },
        { label: '拟离职日期', value: 'proposedDate' },
      ],
    },
    { title: '辞职原因', none: '无', rows: [{ value: 'reason', kind: 'block' }] },
    { title: '申请备注', none: '无', rows: [{ value: 'remark', kind: 'block' }] },
    {
      title: '部门意见',
      none: '无',
      // One filled field is enough for the section. With `deptOpinion` '同意' alone the condition
      // yields that text, which counts as true; with all three empty or absent it is falsy.
      when: doc => doc.lastWorkingDate || doc.handoverPerson || doc.deptOpinion,
      rows: [
        { label: '最后工作日', value: 'lastWorkingDate' },
        { label: '指定交接人', value: 'handoverPerson' },
        { value: 'deptOpinion', kind: 'block' },
      ],
    },
    { title: '业务部门分管领导', rows: [{ value: 'deptLeaderOpinion', kind: 'block' }] },
    { title: '综合管理部领导', rows: [{ value: 'managementLeaderOpinion', kind: 'block' }] },
    { title: '综合部分管领导', rows: [{ value: 'generalLeaderOpinion', kind: 'block' }] },
    { title: '公司领导', rows: [{ value: 'bossOpinion', kind: 'block' }] },
    files,
  ],
}
