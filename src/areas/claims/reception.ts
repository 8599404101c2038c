/*
 * Describes the application for the cost of entertaining guests as data: how it is listed, filled
 * in, sent and read in detail. `people` and `share` derive the head count and the cost per head
 * from the document. The form shows both, and `write` sends the second as `plannedMoney`, which
 * the detail reads back. `receptionInDetail` spreads `reception` and replaces or adds a few
 * entries, so a change to the shared rows reaches it too.
 */
import { companies, nameFrom } from '@/api/lookups'
import { currency, divide, round, sum } from '@/common/money'
import type { DocumentKind, Id } from '@/documents/shapes'

export interface ReceptionApplication {
  /**
   * Absent until the application is stored. `write` then leaves the key out, and the form's title
   * and the message after submitting take the application as new.
   */
  id?: Id
  signId: Id
  signName?: string
  reason: string
  receptionCompany: string
  receptionDate: string
  location: string
  receptionNum: Id
  accompanyNum: Id
  estimatedMoney: Id
  /**
   * The cost per head. It has no input: `write` works it out from the estimated amount and the
   * head count, and ignores the value that was loaded.
   */
  plannedMoney?: Id
  applyNote: string
  fileKey: string
  employeeName?: string
  applyCode?: string
  createTime?: string
}

/**
 * Takes the whole document so that a row in the form or the detail can use it directly as its
 * `value`. 6 guests and 2 hosts give 8, also when the fields hold the texts '6' and '2', because
 * `sum` adds text as numbers.
 */
const people = ({ receptionNum, accompanyNum }: ReceptionApplication) => sum([receptionNum, accompanyNum])
/** The company's name by its id. Some records lack `signName`, and in approval tasks it is the applicant's company. */
export const companyOf = ({ signId, signName }: ReceptionApplication) =>
  nameFrom(companies, signId) || signName
/**
 * Used for fields left empty and for figures that are not above 0, so both cases read the same to
 * the user.
 */
const incomplete = '请完善必填信息'
/**
 * Absent text becomes '', so the text fields that pass through here reach the server as strings.
 */
const trimmed = (text?: string) => (text ?? '').trim()
/** The cost for each person, guests and hosts. */
const share = (doc: ReceptionApplication) => round(divide(doc.estimatedMoney, people(doc)))

export const reception: DocumentKind<ReceptionApplication> = {
  name: '招待费',
  flowType: 'receptionApplication',
  screens: { list: '/pages/entertain/index', form: '/pages/entertain/add', detail: '/pages/entertain/info' },
  requests: {
    list: 'GET datamanager/reception/list',
    detail: 'GET datamanager/reception/{id}',
    submit: 'POST datamanager/reception/add',
    update: 'POST datamanager/reception/temporaryStorage/commit',
    draft: 'POST datamanager/reception/temporaryStorage',
    remove: 'DELETE datamanager/reception/{id}',
  },
  actions: {
    withdraw: { question: '确定要撤回该招待费申请吗？' },
    remove: { question: '确定要删除该招待费申请吗？' },
    edit: { label: '修改' },
    submit: { missing: incomplete, done: ({ id }) => (id ? '编辑成功' : '提交成功') },
    draft: { missing: incomplete },
  },
  // Sends the fields that the user can change, and leaves out names, code and creation time.
  // `Number(…) || 0` turns an empty count or amount into 0, since `Number('')` is 0, and does the
  // same for NaN. `plannedMoney` is derived here from the same document: 1000 for 6 guests and 2
  // hosts gives 125.
  write: doc => ({
    ...(doc.id && { id: doc.id }),
    signId: doc.signId,
    reason: trimmed(doc.reason),
    receptionCompany: trimmed(doc.receptionCompany),
    receptionDate: doc.receptionDate,
    location: trimmed(doc.location),
    receptionNum: Number(doc.receptionNum) || 0,
    accompanyNum: Number(doc.accompanyNum) || 0,
    estimatedMoney: Number(doc.estimatedMoney) || 0,
    plannedMoney: share(doc),
    applyNote: trimmed(doc.applyNote),
    fileKey: doc.fileKey ?? '',
  }),

  list: {
    unsorted: true,
    withoutStates: true,
    heading: 'reason',
    draftsInDetail: true,
    buttonsOnCards: true,
    pageSize: 20,
    endAfter: 20,
    filters: [{ key: 'reason', label: '申请事由', kind: 'text' }],
    rows: [
      { label: '公司主体', value: 'signName', none: '-' },
      { label: '招待日期', value: 'receptionDate', kind: 'date', none: '-' },
      { label: '招待地点', value: 'location', none: '-' },
    ],
  },

  form: {
    // The id tells a stored application from a new one, as it does in `write`.
    title: ({ id }) => (id ? '编辑申请' : '新增申请'),
    sections: [
      {
        title: '基本信息',
        rows: [
          {
            key: 'signId',
            label: '公司主体',
            kind: 'choice',
            required: true,
            options: companies,
            listTitle: '请选择公司主体',
            nameKey: 'signName',
          },
          { key: 'reason', label: '拟招待事由', kind: 'area', required: true },
          { key: 'receptionCompany', label: '招待单位', kind: 'area', required: true },
          {
            key: 'receptionDate',
            label: '拟招待日期',
            kind: 'date',
            required: true,
            placeholder: '请选择日期',
          },
          { key: 'location', label: '招待地点', kind: 'area', required: true },
          {
            key: 'receptionNum',
            label: '拟招待人数',
            kind: 'number',
            decimals: 0,
            required: true,
            // A check pairs the condition that must hold with the message for when it doesn't. An
            // empty field counts as 0 and fails, so there must be at least one guest. The number
            // of hosts has no such check.
            checks: ({ receptionNum }) => [[Number(receptionNum) > 0, incomplete]],
          },
          {
            key: 'accompanyNum',
            label: '拟陪同人数',
            kind: 'number',
            decimals: 0,
            required: true,
          },
          { label: '人数合计', value: people, unit: '人' },
          {
            key: 'estimatedMoney',
            label: '预计金额',
            kind: 'money',
            required: true,
            // Refuses 0 and negative amounts, which `required` does not express. The cost per head
            // is derived from this figure.
            checks: ({ estimatedMoney }) => [[Number(estimatedMoney) > 0, incomplete]],
          },
          { label: '人均金额', value: share, kind: 'money', unit: '¥' },
        ],
      },
      {
        title: '申请备注',
        rows: [{ key: 'applyNote', kind: 'area', placeholder: '请输入申请备注（可选）' }],
      },
      {
        title: '相关附件',
        rows: [
          {
            key: 'fileKey',
            kind: 'files',
            buttonText: '上传附件',
            count: 5,
            accept: ['pdf', 'doc', 'docx', 'xls', 'xlsx', 'ppt', 'pptx', 'txt'],
            path: 'common/uploadMulti/returnUrl',
            formField: 'files',
          },
        ],
      },
    ],
  },

  detail: [
    {
      title: '基本信息',
      none: '-',
      rows: [
        { label: '申请人', value: 'employeeName' },
        { label: '公司主体', value: companyOf },
        { label: '申请编号', value: 'applyCode' },
        { label: '申请时间', value: 'createTime', kind: 'date', none: '无' },
        { label: '申请事由', value: 'reason' },
        { label: '招待日期', value: 'receptionDate', kind: 'date', none: '无' },
        { label: '招待地点', value: 'location' },
        { label: '招待单位', value: 'receptionCompany' },
        { label: '拟招待人数', value: ({ receptionNum }) => receptionNum || 0, unit: '人' },
        { label: '拟陪同人数', value: ({ accompanyNum }) => accompanyNum || 0, unit: '人' },
        { label: '合计人数', value: people, unit: '人' },
        { label: '招待餐费计划发生金额', value: doc => `¥${currency(doc.estimatedMoney)}`, kind: 'block' },
        {
          label: '招待餐费计划人均金额',
          // Shows the figure stored with the application instead of calling `share` again, so the
          // detail repeats what was saved.
          value: doc => `¥${currency(doc.plannedMoney)}`,
          kind: 'block',
          // Hides the row when the figure is 0, empty or missing: `Number` gives 0 or NaN, and
          // both are falsy. Without it the row would show a currency sign for an amount that isn't
          // there.
          when: ({ plannedMoney }) => Number(plannedMoney),
        },
      ],
    },
    { title: '申请备注', rows: [{ value: 'applyNote', kind: 'block' }] },
    { title: '相关附件', rows: [{ value: 'fileKey', kind: 'files' }] },
  ],
}

/**
 * The detail withdraws an application by a request of its own, the list by the usual one. Withdrawn ones are edited from
 * the list alone.
 */
export const receptionInDetail: DocumentKind<ReceptionApplication> = {
  ...reception,
  states: { 4: { is: 'withdrawn', closed: true } },
  detailActions: {
    withdraw: {
      label: '撤 回',
      question: '确定要撤回此招待费申请吗？',
      waiting: '处理中...',
      leave: reception.screens.list,
    },
    edit: { label: '编 辑' },
  },
  requests: { ...reception.requests, withdraw: 'POST datamanager/reception/withdraw/{id}' },
}
