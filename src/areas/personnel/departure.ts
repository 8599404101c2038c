/*
 * Declares the handover that somebody files before leaving: the record's type, its screens and
 * requests, and the layout of list, form and detail page. The applicant fills in dates, receiver,
 * tasks, remarks and files; the asset, finance and payroll fields aren't in the form and show in
 * the detail page once something stands in them. `read` evens out the spelling of the status
 * between replies. The type also serves the approval view, which builds some field names from
 * others.
 */
import { severalAtOnce } from '@/api/files'
import type { DocumentKind } from '@/documents/shapes'

export interface DepartureHandover {
  id: number
  lastWorkDate: string
  receiver: string
  handoverDate: string
  /**
   * Rich text: the form edits it with a `rich` row and the detail page shows it as `html`, as it
   * does with `remark`. A plain text row would show the markup.
   */
  toDoList: string
  /** Files and contacts that are handed over. */
  remark: string
  fileKey: string
  /**
   * List rows carry this as `staus`, and `read` moves it here.
   */
  status: string
  applicationNumber?: string
  /** Who has filed it; only the task tells. */
  submitAuditUser?: string
  /**
   * Not asked for in the form, yet it heads the entries of the list.
   */
  employeeName?: string
  deptName?: string
  createTime?: string
  // What the departments take back
  assetCoa?: string
  /**
   * The approval view finds this field by adding `Handler` to the name of the part, as in
   * `assetCoa` and `assetCoaHandler`. The three asset pairs must keep that pattern when one is
   * renamed or added.
   */
  assetCoaHandler?: string
  assetOffice?: string
  assetOfficeHandler?: string
  assetCse?: string
  assetCseHandler?: string
  financeHandover?: string
  financeHandoverHandler?: string
  gaHandover?: string
  gaHandoverHandler?: string
  /** Where it waits for a decision. */
  taskNode?: string
}

/**
 * In `read` the order matters: `status` is set from `staus` first and the rest is spread over it.
 * A reply with `staus: '1'` ends with `status: '1'`, and one that has its own `status: '2'` keeps
 * '2', because the spread comes last. The misspelt key is gone from the result, while `stateKey`
 * still uses the list's spelling.
 */
export const departure: DocumentKind<DepartureHandover> = {
  name: '离职交接申请',
  flowType: 'handoverApplication',
  screens: {
    list: '/pages/departure/index',
    form: '/pages/departure/add',
    detail: '/pages/departure/detail',
  },
  requests: {
    list: 'GET datamanager/handover/list',
    detail: 'GET datamanager/handover/{id}',
    submit: 'POST datamanager/handover/add',
    update: 'POST datamanager/handover/temporaryStorage/commit',
    draft: 'POST datamanager/handover/temporaryStorage',
    remove: 'DELETE datamanager/handover/{id}',
    withdraw: 'POST datamanager/handover/withdraw/{id}',
  },
  // The list has its own name for the status.
  read: ({ staus, ...doc }) => ({ status: staus, ...doc }),

  list: {
    stateKey: 'staus',
    heading: 'employeeName',
    rows: [
      { label: '最后工作日', value: 'lastWorkDate' },
      { label: '交接日期', value: 'handoverDate' },
    ],
  },

  form: {
    missing: '请填写必填项',
    sections: [
      {
        title: '基本信息',
        rows: [
          { key: 'lastWorkDate', label: '最后工作日', kind: 'date', required: true },
          { key: 'receiver', label: '交接人', kind: 'text', required: true },
          { key: 'handoverDate', label: '交接日期', kind: 'date', required: true },
        ],
      },
      {
        title: '待办事项',
        rows: [{ key: 'toDoList', kind: 'rich', required: true, placeholder: '请输入待办事项' }],
      },
      {
        title: '工作交接',
        rows: [
          {
            key: 'remark',
            kind: 'rich',
            required: true,
            placeholder: '请输入部门内部文件资料、对外联络部门及联系方式等',
          },
        ],
      },
      {
        title: '相关附件',
        rows: [
          { key: 'fileKey', kind: 'files', ...severalAtOnce, accept: ['pdf', 'doc', 'docx', 'xls', 'xlsx'] },
        ],
      },
    ],
  },

  detail: [
    {
      title: '基本信息',
      none: '无',
      rows: [
        { label: '申请编号', value: 'applicationNumber' },
        { label: '申请时间', value: 'createTime', kind: 'time' },
        { label: '最后工作日', value: 'lastWorkDate' },
        { label: '交接人', value: 'receiver' },
        { label: '交接日期', value: 'handoverDate' },
      ],
    },
    { title: '待办事项', none: '无', rows: [{ value: 'toDoList', kind: 'html' }] },
    { title: '工作交接', none: '无', rows: [{ value: 'remark', kind: 'html' }] },
    {
      title: '综合管理部（资产交接）',
      none: '无',
      // One filled field out of six is enough for the whole section: with just `assetCseHandler`
      // set, all three parts appear and the blank ones have 无 to fall back on. The result is the
      // first filled text, not a boolean, so it's good for a truth test and nothing more.
      when: doc =>
        doc.assetCoa ||
        doc.assetCoaHandler ||
        doc.assetOffice ||
        doc.assetOfficeHandler ||
        doc.assetCse ||
        doc.assetCseHandler,
      rows: [
        { value: 'assetCoa', kind: 'block' },
        { label: '经办人（系统人员）', value: 'assetCoaHandler' },
        { value: 'assetOffice', kind: 'block' },
        { label: '经办人（行政人员）', value: 'assetOfficeHandler' },
        { value: 'assetCse', kind: 'block' },
        { label: '经办人（法务人员）', value: 'assetCseHandler' },
      ],
    },
    {
      title: '财务部（财务交接）',
      none: '无',
      // A handler without any text also counts, so a clearance that was signed without remarks
      // still shows.
      when: doc => doc.financeHandover || doc.financeHandoverHandler,
      rows: [
        { value: 'financeHandover', kind: 'block' },
        { label: '经办人', value: 'financeHandoverHandler' },
      ],
    },
    {
      title: '综合管理部（工资等结算）',
      none: '无',
      when: doc => doc.gaHandover || doc.gaHandoverHandler,
      rows: [
        { value: 'gaHandover', kind: 'block' },
        { label: '经办人', value: 'gaHandoverHandler' },
      ],
    },
    { title: '相关附件', rows: [{ value: 'fileKey', kind: 'files' }] },
  ],
}
