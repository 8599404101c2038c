/*
 * Describes the overtime application: its requests, the form with its checks, the list and the
 * detail page. The form's document goes through write, which picks the fields to send and sets the
 * status from the draft flag. The kind of overtime is a fixed code from types, and isOther lets
 * that code govern the explanation in the form, the detail page and the request. Company and
 * department depend on each other, as do the start and end times, so those fields refer to one
 * another by key.
 */
import dayjs from 'dayjs'
import { companies, departments } from '@/api/lookups'
import { filesIn, filesUnder } from '@/common/files'
import { toMinute } from '@/common/format'
import { isSame, optionOf } from '@/common/options'
import { fullTime, period } from './period'
import type { DocumentKind } from '@/documents/shapes'

export interface OvertimeApplication {
  id: number
  /**
   * Also decides which departments the form offers; signName is only its label and isn't sent.
   */
  signId: number
  signName?: string
  deptId: number
  deptName?: string
  /**
   * One of the values in types. 0 is a real kind, so a test for truth would mistake it for a
   * missing one.
   */
  type: number
  /** What "其他" means. */
  otherInstructions: string
  startDate: string
  endDate: string
  /**
   * Entered by hand, not worked out from the times; sent as a text.
   */
  calculatedDays: number
  reason: string
  fileKey: string
  status: string
  createTime?: string
  submitAuditUser?: string
}

/**
 * The order is the one in which the form offers them, with 其他 last although its value is 2. The
 * values are what gets stored, so reorder the entries freely but keep their numbers.
 */
export const types = [
  { value: 0, label: '公司内休息日' },
  { value: 1, label: '法定节日' },
  { value: 3, label: '出差外地休息日' },
  { value: 2, label: '其他' },
]
/**
 * Goes by the stored code, so the label in types can change without affecting it; the 2 must match
 * the entry there.
 */
export const isOther = ({ type }: OvertimeApplication) => isSame(type, 2)

/**
 * Puts the half of the day before the hour. If toMinute gives "2025-03-04 14:00", the result is
 * "2025-03-04 下午14:00"; hours below 12 get 上午, and 12 itself counts as 下午. A text without an hour
 * part is shown as it came.
 */
const shownAs = (time: string) => {
  const [day, hour = ''] = toMinute(time).split(' ')
  return hour ? `${day} ${parseInt(hour) < 12 ? '上午' : '下午'}${hour}` : time
}

export const overtime: DocumentKind<OvertimeApplication> = {
  name: '加班申请',
  flowType: 'overtimeApplication',
  screens: {
    list: '/pages/workovertime/workovertime',
    form: '/pages/workovertime/overtime-apply',
    detail: '/pages/workovertime/detail',
  },
  requests: {
    list: 'GET datamanager/overtime/application/getRecordsByStatus',
    detail: 'GET datamanager/overtime/application/{id}',
    submit: 'PUT datamanager/overtime/application/submit',
    draft: 'POST datamanager/overtime/application/save',
    remove: 'DELETE datamanager/overtime/application/{id}',
    withdraw: 'PUT datamanager/overtime/application/cancel/{id}',
  },
  actions: {
    submit: { done: ({ id }) => (id ? '修改成功' : '提交成功') },
    remove: { question: '确定要删除此加班记录吗？' },
    withdraw: { question: '确定要撤回此加班申请吗？' },
  },
  states: { 1: { label: '审核中' }, 4: { filteredAs: null } },
  laterStates: { label: '未知状态', tone: 'plain' },
  // Sends the ids of company and department without their names. The explanation is emptied unless
  // the kind is 其他, so a text typed before switching to another kind isn't stored. Drafts and
  // submissions differ only in status, '0' or '1'.
  write: (doc, { draft }) => ({
    ...(doc.id && { id: doc.id }),
    signId: doc.signId,
    deptId: doc.deptId,
    type: doc.type,
    otherInstructions: isOther(doc) ? doc.otherInstructions : '',
    startDate: doc.startDate,
    endDate: doc.endDate,
    calculatedDays: String(doc.calculatedDays),
    reason: doc.reason,
    fileKey: doc.fileKey ?? '',
    status: draft ? '0' : '1',
  }),

  list: {
    unsorted: true,
    always: { status: '' },
    title: '加班管理',
    heading: 'reason',
    rows: [{ value: period }],
    unpaged: true,
  },

  form: {
    title: ({ id }) => (id ? '编辑申请' : '加班申请'),
    sections: [
      {
        title: '基本信息',
        rows: [
          {
            key: 'signId',
            label: '所在主体',
            kind: 'choice',
            required: true,
            options: companies,
            listTitle: '请选择所在主体',
            nameKey: 'signName',
          },
          {
            key: 'deptId',
            label: '所属部门',
            kind: 'choice',
            required: true,
            after: 'signId',
            // Departments belong to a company, so they are looked up with the chosen signId; the
            // function form lets the options follow that choice.
            options: ({ signId }) => departments(signId),
            nameKey: 'deptName',
          },
          { key: 'type', label: '加班类别', kind: 'choice', required: true, options: types },
          { key: 'otherInstructions', label: '类别说明', kind: 'text', required: true, when: isOther },
          {
            key: 'startDate',
            label: '开始时间',
            kind: 'halfDay',
            required: true,
            placeholder: '请选择',
            shownAs,
          },
          {
            key: 'endDate',
            label: '结束时间',
            kind: 'halfDay',
            required: true,
            placeholder: '请选择',
            after: 'startDate',
            beforeStart: true,
            shownAs,
            // Equal times fail, because isAfter is strict: 09:00 to 09:00 is refused. With no
            // start chosen the check passes and leaves the complaint to the required startDate
            // field.
            checks: ({ startDate, endDate }) => [
              [!startDate || dayjs(endDate).isAfter(startDate), '结束时间必须晚于开始时间'],
            ],
          },
          {
            key: 'calculatedDays',
            label: '天数',
            kind: 'number',
            required: '请输入加班天数',
            // Fractions such as 0.5 pass, while 0 and negative numbers get this message.
            checks: ({ calculatedDays }) => [[calculatedDays > 0, '加班天数必须大于0']],
          },
        ],
      },
      {
        title: '加班事由',
        rows: [{ key: 'reason', kind: 'area', required: true, placeholder: '请输入加班事由', max: 500 }],
      },
      { title: '其他附件', rows: [{ key: 'fileKey', kind: 'files' }] },
      {
        title: '申请须知',
        notes: [
          '1. 加班应提前两个工作日申请，通过审批后安排加班；',
          '2. 休息日加班在年度内安排同等时间的调休；',
          '3. 法定节日加班按国家和企业相关政策支付加班费；',
          '4. 加班申请提交后，将按照审批流程处理。',
        ],
      },
    ],
  },

  detail: [
    {
      title: '基本信息',
      none: '无',
      rows: [
        { label: '所属主体', value: 'signName' },
        { label: '所在部门', value: 'deptName' },
        { label: '加班类别', value: ({ type }) => optionOf(types, type)?.label ?? '未知' },
        { label: '类别说明', value: 'otherInstructions', when: isOther },
        { label: '开始时间', value: ({ startDate }) => fullTime(startDate) },
        { label: '结束时间', value: ({ endDate }) => fullTime(endDate) },
        { label: '加班天数', value: 'calculatedDays', unit: '天', none: '天' },
        { label: '申请时间', value: 'createTime', kind: 'time' },
        {
          label: '相关附件',
          value: 'fileKey',
          kind: 'files',
          // No files means a length of 0, which hides the row rather than showing 无.
          when: doc => filesIn(filesUnder(doc, 'fileKey')).length,
        },
      ],
    },
    { title: '加班事由', none: '无', rows: [{ value: 'reason', kind: 'block' }] },
  ],
}
