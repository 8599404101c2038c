/*
 * Describes the request to pay labour fees to several payees, with its server calls and its list,
 * form and detail screens. Each line has a gross amount, a tax and a net amount; `netOf` derives
 * the net both while editing and in `write`, so the two agree. `read` turns zero amounts into
 * blanks for editing, and `write` turns the amounts back into text. The total shown by the form
 * and the detail screen is added up from the gross amounts, not taken from `money`.
 */
import { companies } from '@/api/lookups'
import { checkIdCard, checkPhone, idCardIn } from '@/common/checks'
import { blankIfZero } from '@/common/json'
import { subtract, sum } from '@/common/money'
import { isDraftOrRejected, tagOf } from '@/documents/kind'
import type { DocumentKind, Id, Lines, Shown } from '@/documents/shapes'

/**
 * Amounts may be numbers or text; `write` sends all three as text.
 */
interface Payee {
  nickName: string
  laborName: string
  requiredMoney: Id
  tax: Id
  netMoney: Id
  idNumber: string
  phoneNumber: string
  remarks: string
}
/** Fees for people from outside. */
export interface LaborFee {
  id?: Id
  reason: string
  companyId: Id
  companyName: string
  remark: string
  fileKeys: string
  details: Payee[]
  /** The sum as the server has it. */
  money?: Id
  status: string
  laborFeeApplicationNo?: string
  createTime?: string
  nickName?: string
  deptName?: string
}

/**
 * Never goes below zero: 1000 with a tax of 200 gives 800, but 100 with a tax of 150 gives 0 and
 * not -50.
 */
const netOf = ({ requiredMoney, tax }: Pick<Payee, 'requiredMoney' | 'tax'>) =>
  Math.max(0, subtract(requiredMoney, tax))

/**
 * One definition for two places: the form spreads it under another label, the detail screen uses
 * it as it is.
 */
const total: Shown<LaborFee> = {
  label: '合计应付金额：',
  // Adds up what is due before tax, so 1000 and 500 give 1500 whatever the taxes are. The default
  // covers a document that has no `details` yet.
  value: ({ details = [] }) => sum(details.map(({ requiredMoney }) => requiredMoney)),
  kind: 'money',
  unit: '元',
}
/**
 * The net amount is `fixed` and follows `netOf`, so it changes through the gross amount or the
 * tax. Tax is `marked` but not `required`: a blank one is sent as '0'.
 */
const payees: Lines<LaborFee> = {
  key: 'details',
  kind: 'lines',
  label: '明细',
  required: '请至少添加一项劳务明细',
  addText: '添加一行',
  counted: '项的',
  sums: [{ ...total, label: '合计金额：' }],
  rows: [
    { key: 'nickName', label: '姓名', kind: 'text', required: true },
    { key: 'laborName', label: '劳务名称', kind: 'text', required: true },
    {
      key: 'requiredMoney',
      label: '应付金额',
      kind: 'money',
      unit: '元',
      required: true,
      // A blank amount counts as 0 and fails, which matters because `read` blanks the zeros of a
      // draft.
      checks: ({ requiredMoney }) => [[Number(requiredMoney) > 0, '请输入应付金额']],
    },
    {
      key: 'tax',
      label: '个人所得税',
      kind: 'money',
      unit: '元',
      placeholder: '请输入个税金额',
      marked: true,
    },
    {
      key: 'netMoney',
      label: '实发金额',
      kind: 'money',
      unit: ' 元',
      follows: netOf,
      fixed: true,
      marked: true,
    },
    {
      key: 'idNumber',
      label: '身份证号',
      kind: 'text',
      required: true,
      // Writes the result of `idCardIn` back under the same key, so that result is what is stored
      // and sent.
      fills: (idNumber: string) => ({ idNumber: idCardIn(idNumber) }),
      checks: ({ idNumber }) => [[checkIdCard(idNumber), '身份证号格式不正确']],
    },
    {
      key: 'phoneNumber',
      label: '联系电话',
      kind: 'phone',
      required: true,
      checks: ({ phoneNumber }) => [[checkPhone(phoneNumber), '手机号格式不正确']],
    },
    { key: 'remarks', label: '备注', kind: 'area', max: 200, placeholder: '请输入备注信息' },
  ],
}

/**
 * Keeps the three amounts of a payee alike on the detail screen. `value` must be a field name of
 * `Payee`; without a `tone` the property is undefined.
 */
const payment = (label: string, value: keyof Payee & string, tone?: Shown<Payee>['tone']): Shown<Payee> => ({
  label,
  value,
  kind: 'money',
  unit: '元',
  none: '0.00元',
  tone,
})

/**
 * The detail screen has its own wording for withdrawing and deleting, and there editing and
 * deleting depend on `isDraftOrRejected`. A draft needs only a reason, so its lines may be
 * incomplete, and `read` and `write` have to cope with blank amounts.
 */
export const laborFee: DocumentKind<LaborFee> = {
  name: '劳务费用',
  heading: 'reason',
  flowType: 'laborFeeApplication',
  screens: {
    list: '/pages/laborservices/index',
    form: '/pages/laborservices/add',
    detail: '/pages/laborservices/info',
  },
  requests: {
    list: 'GET datamanager/labor/list',
    detail: 'GET datamanager/labor/{id}',
    submit: 'POST datamanager/labor/submit',
    draft: 'POST datamanager/labor/temporaryStorage',
    remove: 'DELETE datamanager/labor/{id}',
    withdraw: 'PUT datamanager/labor/withdraw/{id}',
  },
  actions: {
    submit: { label: '提交审批' },
    draft: { needs: ['reason'] },
    edit: { label: '修改' },
    withdraw: { question: '确定要撤回该记录吗？' },
    remove: { question: '确定要删除该记录吗？' },
  },
  detailActions: {
    edit: { when: isDraftOrRejected },
    withdraw: { question: '确定要撤回该劳务费申请吗？' },
    remove: { question: '确定要删除这条记录吗？', when: isDraftOrRejected },
  },
  states: { 1: { filteredAs: '审核中' } },

  // An amount that a draft leaves empty is stored as 0.
  read: ({ details = [], ...doc }: LaborFee) => ({
    ...doc,
    details: details.map(payee => ({
      ...payee,
      requiredMoney: blankIfZero(payee.requiredMoney),
      tax: blankIfZero(payee.tax),
    })),
  }),
  // Names the fields to send, so those the server keeps, such as `money` and `status`, stay
  // behind. A new document has id null. A blank gross amount remains '', while a blank tax becomes
  // '0'. The net is worked out again after the spread and replaces the line's own: 1000 less 200
  // is sent as '800.00'.
  write: ({ id, reason, companyId, remark, fileKeys, details }) => ({
    id: id || null,
    reason,
    companyId,
    remark,
    fileKeys,
    details: details.map(payee => ({
      ...payee,
      requiredMoney: String(payee.requiredMoney ?? ''),
      tax: String(payee.tax || 0),
      netMoney: netOf(payee).toFixed(2),
    })),
  }),

  list: {
    pageSize: 8,
    buttonsOnCards: true,
    tag: () => undefined, // it has a row
    filters: [{ key: 'reason', label: '搜索', kind: 'text', placeholder: '请输入申请事由' }],
    rows: [
      { label: '审批状态', value: doc => tagOf(laborFee, doc), kind: 'tag' },
      { label: '申请编号', value: 'laborFeeApplicationNo', none: '-' },
      { label: '公司主体', value: 'companyName', none: '-' },
      { label: '申请事由', value: 'reason', none: '-' },
      { label: '申请日期', value: 'createTime', kind: 'time', none: '-' },
    ],
  },

  form: {
    // A saved draft has an id as well, so it opens under the title for editing.
    title: ({ id }) => (id ? '编辑劳务费申请' : '发起劳务费申请'),
    sections: [
      {
        title: '基本信息',
        rows: [
          { key: 'reason', label: '申请事由', kind: 'text', required: true },
          {
            key: 'companyId',
            label: '公司主体',
            kind: 'choice',
            required: true,
            options: companies,
            listTitle: '请选择公司主体',
            nameKey: 'companyName',
          },
          { key: 'remark', label: '申请备注', kind: 'area' },
        ],
      },
      { title: '劳务明细', rows: [payees] },
      { title: '相关附件', rows: [{ key: 'fileKeys', kind: 'files', buttonText: '上传附件' }] },
    ],
  },

  progressTab: '审批流程',
  detail: [
    {
      tab: '劳务信息',
      title: '基本信息',
      none: '-',
      rows: [
        { label: '申请单号', value: 'laborFeeApplicationNo' },
        { label: '创建时间', value: 'createTime', kind: 'time' },
        { label: '申请人', value: 'nickName' },
        { label: '申请部门', value: 'deptName' },
        { label: '公司主体', value: 'companyName' },
        { label: '申请事由', value: 'reason' },
      ],
    },
    {
      title: '劳务明细',
      // A length of 0 hides the whole section, its title and total included.
      when: ({ details }) => details?.length,
      rows: [
        {
          key: 'details',
          kind: 'lines',
          // Given 2, the heading reads '第2项'.
          label: number => `第${number}项`,
          none: '-',
          rows: [
            { label: '姓名', value: 'nickName' },
            { label: '劳务名称', value: 'laborName' },
            { label: '身份证号', value: 'idNumber' },
            { label: '联系电话', value: 'phoneNumber' },
            payment('应付金额', 'requiredMoney'),
            payment('个人所得税', 'tax'),
            payment('实发金额', 'netMoney', () => 'info'),
            { label: '备注', value: 'remarks', when: ({ remarks }) => remarks },
          ],
          sums: [total],
        },
      ],
    },
    { title: '相关附件', rows: [{ value: 'fileKeys', kind: 'files' }] },
    { title: '申请备注', rows: [{ value: 'remark', kind: 'block' }] },
  ],
}
