/*
 * Describes a training request as data: the record, its requests, and the rows of its list, form
 * and detail page. The form's keys and the detail page's values name the same fields of the
 * record, so what is entered in one is read back in the other. The number, applicant, department
 * and time of application are optional and have no row in the form.
 */
import { severalAtOnce } from '@/api/files'
import { groupCompanies } from '@/api/lookups'
import type { DocumentKind } from '@/documents/shapes'

export interface Training {
  id: number
  /** The company of the group that applies. */
  signId: number
  /**
   * Named by the form as the `nameKey` of the choice for `signId`. The detail page shows this
   * name, not the id.
   */
  signName: string
  reason: string
  trainName: string
  trainerOrAgency: string
  startTime: string
  /**
   * Has no row of its own in the form: the row of `startTime` covers both dates through its
   * `endKey`.
   */
  endTime: string
  location: string
  cost: number
  targetAudience: string
  /**
   * The form asks for a whole number from 1 up, by `decimals` 0 and `min` 1.
   */
  participantCount: number
  applicationReason: string
  content: string
  expectedGoal: string
  fileKey: string
  status: string
  applicationCode?: string
  applyTime?: string
  submitAuditUser?: string
  deptName?: string
}

/**
 * Three requests store a training: `submit`, `draft`, and `update`, whose path continues the one
 * of the draft. The list's row for the period is a chain of &&, so it has a text only if both
 * dates are there. The file types in the form are two lists, documents and pictures, spread into
 * one.
 */
export const training: DocumentKind<Training> = {
  name: '培训申请',
  flowType: 'trainApplication',
  screens: { list: '/pages/training/index', form: '/pages/training/add', detail: '/pages/training/info' },
  requests: {
    list: 'GET datamanager/train/list',
    detail: 'GET datamanager/train/{id}',
    submit: 'POST datamanager/train/add',
    update: 'POST datamanager/train/temporaryStorage/commit',
    draft: 'POST datamanager/train/temporaryStorage',
    remove: 'DELETE datamanager/train/{id}',
    withdraw: 'POST datamanager/train/withdraw/{id}',
  },
  states: { 1: { label: '审核中' } },

  list: {
    heading: 'trainName',
    rows: [{ value: ({ startTime, endTime }) => startTime && endTime && `${startTime} 至 ${endTime}` }],
    filters: [{ key: 'trainName', label: '培训名称', kind: 'text', placeholder: '请输入培训名称关键词' }],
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
            listTitle: '请选择所属主体',
            options: groupCompanies,
            nameKey: 'signName',
          },
          { key: 'reason', label: '申请事由', kind: 'area', required: true },
          { key: 'trainName', label: '培训名称', kind: 'text', required: true },
          { key: 'trainerOrAgency', label: '培训机构/讲师', kind: 'text', required: true },
          { key: 'startTime', endKey: 'endTime', label: '起止时间', kind: 'date', required: true },
          { key: 'location', label: '培训地点', kind: 'text', required: true },
          { key: 'cost', label: '培训费用（元）', kind: 'money', required: '请输入培训费用' },
          { key: 'targetAudience', label: '培训对象', kind: 'text', required: true },
          {
            key: 'participantCount',
            label: '培训人数（人）',
            kind: 'number',
            decimals: 0,
            min: 1,
            required: '请输入培训人数',
          },
          { key: 'applicationReason', label: '申请原因', kind: 'area', required: true },
        ],
      },
      {
        title: '培训内容',
        rows: [{ key: 'content', kind: 'area', required: true, placeholder: '请输入培训内容' }],
      },
      {
        title: '预期目标',
        rows: [{ key: 'expectedGoal', kind: 'area', required: true, placeholder: '请输入培训预期目标' }],
      },
      {
        title: '相关附件',
        rows: [
          {
            key: 'fileKey',
            kind: 'files',
            ...severalAtOnce,
            accept: [
              ...['pdf', 'doc', 'docx', 'xls', 'xlsx', 'ppt', 'pptx', 'txt'],
              ...['jpg', 'jpeg', 'png', 'gif'],
            ],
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
        { label: '所属主体', value: 'signName' },
        { label: '申请事由', value: 'reason' },
        { label: '培训名称', value: 'trainName' },
        { label: '培训机构/讲师', value: 'trainerOrAgency' },
        { label: '培训地点', value: 'location' },
        {
          label: '起止时间',
          // Unlike the list, this also shows a period with one date: '2025-03-01' and '' give
          // '2025-03-01', while both dates give '2025-03-01 至 2025-03-03'. Empty dates are removed
          // before joining, or a loose 至 would remain.
          value: ({ startTime, endTime }) => [startTime, endTime].filter(Boolean).join(' 至 '),
        },
        {
          label: '培训费用',
          value: 'cost',
          kind: 'money',
          unit: '¥',
          none: '¥',
          // Ignores the document, so the cost has the same tone whatever the amount.
          tone: () => 'info',
        },
        { label: '培训对象', value: 'targetAudience' },
        { label: '培训人数', value: 'participantCount' },
        { label: '申请原因', value: 'applicationReason' },
      ],
    },
    { title: '培训内容', none: '无', rows: [{ value: 'content', kind: 'block' }] },
    { title: '预期目标', none: '无', rows: [{ value: 'expectedGoal', kind: 'block' }] },
    { title: '相关附件', rows: [{ value: 'fileKey', kind: 'files' }] },
  ],
}
