/*
 * Describes the leave application for the code that handles a DocumentKind: its requests, list,
 * form, detail page and the body it sends. The form fills a LeaveApplication, write turns that
 * into the request body, and the list and detail rows read the same fields back. The type's name
 * ties these together: typeOf finds it, and isOther uses it to decide whether the free text under
 * otherDesc is asked for, shown and sent. Stored times pass through the helpers of ./period before
 * anyone reads them.
 */
import { nameFrom, optionsFrom } from '@/api/lookups'
import { filesIn, filesUnder } from '@/common/files'
import { readApprovals } from '@/common/relatedApprovals'
import { byHour, fullTime, period } from './period'
import type { DocumentKind, Id } from '@/documents/shapes'

export interface LeaveApplication {
  id: number
  /**
   * Sent back only together with an id; a new application goes out without it.
   */
  employeeId?: Id
  delFlag?: string
  leaveTypeId: string
  /**
   * The form's choice names this as its nameKey. typeOf prefers it and looks the id up among the
   * leave types only when it is missing or empty.
   */
  leaveTypeName?: string
  /** What "其他" means. */
  otherDesc: string
  /**
   * May stop at the hour. The detail page completes it through fullTime: "2025-03-04 9" becomes
   * "2025-03-04 9:00" and then "2025-03-04 9:00:00" before it is formatted.
   */
  startDate: string
  endDate: string
  /**
   * Typed by hand in a text field; nothing here derives it from the two dates, so changing a date
   * leaves it alone.
   */
  calculatedDays: string
  reason: string
  /**
   * Written as '0' for a draft and '1' for a submission, whatever the document held before.
   */
  status: string
  attachmentIds: string
  relationIds: string
  createBy?: string
  deptName?: string
  postName?: string
  contactPhone?: string
  createTime?: string
}

/**
 * Kept as a function so that the lookup runs when someone needs it, not when the module loads. The
 * form's options and typeOf share it, so both draw on the same list.
 */
const leaveTypes = () => optionsFrom('datamanager/leave/type/list/name', 'id', 'name')
/** The name of a leave's type. */
export const typeOf = ({ leaveTypeName, leaveTypeId }: LeaveApplication, missing?: string) =>
  leaveTypeName || nameFrom(leaveTypes, leaveTypeId, missing)
/**
 * Compares the name, not the id, so it depends on the label the backend gives this type. While no
 * name can be found it is false, and the row for otherDesc stays hidden.
 */
export const isOther = (doc: LeaveApplication) => typeOf(doc) === '其他'

export const leave: DocumentKind<LeaveApplication> = {
  name: '请假申请',
  flowType: 'leaveApplication',
  screens: {
    list: '/pages/askforleave/askforleave',
    form: '/pages/askforleave/leave-apply',
    detail: '/pages/askforleave/leave-detail',
  },
  requests: {
    list: 'GET datamanager/leave/application/list/nowEmployee',
    detail: 'GET datamanager/leave/application/{id}',
    submit: 'POST datamanager/leave/application',
    update: 'PUT datamanager/leave/application/temporaryStorage/resubmit',
    draft: 'PUT datamanager/leave/application/temporaryStorage/submit',
    remove: 'PUT datamanager/leave/application/delete/{id}',
    withdraw: 'PUT datamanager/leave/application/cancel/{id}',
  },
  actions: {
    submit: { label: '提交审核', done: ({ id }) => (id ? '提交成功' : '新增成功'), waiting: '处理中...' },
    draft: { waiting: '处理中...' },
    remove: { question: '确定要删除此请假记录吗？' },
    // The card tells it.
    withdraw: { question: '确定要撤回此请假申请吗？', done: () => '', waiting: '处理中...' },
  },
  states: { 1: { label: '审核中' }, 4: { filteredAs: null } },
  laterStates: { label: '未知状态', tone: 'plain' },

  // Builds the body field by field, so names that are only for display, such as deptName or
  // leaveTypeName, are not sent. Without an id the spread adds nothing, and a new application
  // carries neither id, employeeId nor delFlag. After a change from 其他 to another named type,
  // otherDesc goes out as '', which clears the old text.
  write: (doc, { draft }) => ({
    ...(doc.id && { id: doc.id, employeeId: doc.employeeId, delFlag: doc.delFlag ?? '0' }),
    leaveTypeId: String(doc.leaveTypeId),
    // Without its type's name nobody knows whether the text is still needed.
    otherDesc: isOther(doc) || !typeOf(doc) ? doc.otherDesc : '',
    startDate: doc.startDate,
    endDate: doc.endDate,
    calculatedDays: String(doc.calculatedDays),
    reason: doc.reason,
    status: draft ? '0' : '1',
    attachmentIds: doc.attachmentIds ?? '',
    relationIds: doc.relationIds ?? '',
  }),

  list: {
    always: { status: '' },
    title: '请假管理',
    heading: 'reason',
    rows: [{ value: period }],
  },

  form: {
    title: ({ id }) => (id ? '编辑请假申请' : '发起请假申请'),
    sections: [
      {
        rows: [
          {
            key: 'leaveTypeId',
            label: '请假类型',
            kind: 'choice',
            required: true,
            placeholder: '请选择',
            options: leaveTypes,
            listTitle: '请选择请假类型',
            nameKey: 'leaveTypeName',
          },
          { key: 'otherDesc', label: '其他说明', kind: 'text', required: true, when: isOther },
          {
            key: 'startDate',
            label: '开始时间',
            kind: 'halfDay',
            required: '请选择请假时间',
            placeholder: '请选择',
            shownAs: byHour('start'),
          },
          {
            key: 'endDate',
            label: '结束时间',
            kind: 'halfDay',
            required: '请选择请假时间',
            placeholder: '请选择',
            after: 'startDate',
            shownAs: byHour('end'),
          },
          {
            key: 'calculatedDays',
            label: '时长（天）',
            kind: 'text',
            required: '请输入时长',
            placeholder: '请输入',
          },
          { key: 'relationIds', label: '关联审批单', kind: 'approvals', placeholder: '请选择' },
        ],
      },
      {
        title: '请假事由',
        rows: [
          {
            key: 'reason',
            kind: 'area',
            required: true,
            placeholder: '请输入请假事由（病假、事假及其他假期须说明具体请假理由）',
          },
        ],
      },
      {
        title: '其他附件',
        rows: [{ key: 'attachmentIds', kind: 'files', hint: '请上传请假相关的证明资料' }],
      },
    ],
  },

  detail: [
    {
      title: '基本信息',
      none: '-',
      rows: [
        { label: '请假类型', value: doc => typeOf(doc), none: '请假类型' },
        { label: '请假天数', value: 'calculatedDays', none: '0' },
        { label: '提交人', value: 'createBy' },
        { label: '职务', value: 'postName' },
        { label: '开始时间', value: ({ startDate }) => fullTime(startDate) },
        { label: '结束时间', value: ({ endDate }) => fullTime(endDate) },
        { label: '申请时间', value: ({ createTime }) => fullTime(createTime) },
        { label: '联系电话', value: 'contactPhone', when: doc => doc.contactPhone },
        {
          label: '相关附件',
          value: 'attachmentIds',
          kind: 'files',
          // The length serves as the condition: with no files it is 0, and the row is left out
          // instead of showing an empty one.
          when: doc => filesIn(filesUnder(doc, 'attachmentIds')).length,
        },
        {
          label: '关联审批单',
          value: 'relationIds',
          kind: 'approvals',
          // Counts the approvals read from the stored text, so an application without related ones
          // gets no row.
          when: doc => readApprovals(doc.relationIds).length,
        },
      ],
    },
    { title: '请假事由', none: '-', rows: [{ value: 'reason', kind: 'block' }] },
    { title: '其他说明', none: '-', when: isOther, rows: [{ value: 'otherDesc', kind: 'block' }] },
  ],
}
