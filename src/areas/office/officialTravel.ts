/*
 * Describes the business trip application with its itinerary, from the requests to the form and
 * the detail page. The backend's reply has a different shape from the form's document, so read
 * renames and completes fields on the way in and write builds the body on the way out. Between
 * them the form, list and detail rows work on OfficialTravel alone. The two conversions belong
 * together: a field renamed or defaulted in one usually needs its counterpart in the other.
 */
import { companies, projects } from '@/api/lookups'
import { currency, numberToChinese } from '@/common/money'
import { useSession } from '@/store/session'
import { fullTime } from './period'
import type { DocumentKind } from '@/documents/shapes'

export interface OfficialTravel {
  id: number
  /**
   * Chosen in the form and sent twice, as company and as companyId.
   */
  companyId: number
  /**
   * For display only. It comes from the reply or from the choice in the form, and write leaves it
   * out.
   */
  companyName?: string
  reason: string
  employeeName: string
  accompanyingPersonnelName: string
  /**
   * A number in the form but a text in the request; a missing value is sent as ''.
   */
  calculatedDays: number
  expenses: number
  /**
   * Filled from detailVOs on reading and sent as details on writing.
   */
  details: ItineraryLine[]
  createBy?: string
  /**
   * Stands in for an empty employeeName on reading; the detail page shows it as the traveller and
   * drops the row when it is missing.
   */
  nickName?: string
  createTime?: string
}
interface ItineraryLine {
  /**
   * Undefined means no project is chosen. The backend gets 0 for that, and read turns a 0 back
   * into undefined, so 0 does not appear as a choice.
   */
  programId?: number
  /**
   * Sent along with the id, because a reply may bring only the name, and a line without an id
   * would otherwise lose its project.
   */
  programName?: string
  destination: string
  transport: string
  startDate: string
  endDate: string
  route: string
  details: string
}
/** The company comes back by its name, and the itinerary under another one. */
type Reply = OfficialTravel & { company: string; detailVOs?: ItineraryLine[] }

/**
 * The fallback ensures a text for the field, as fullTime may by its type return undefined.
 */
const shownAs = (time: string) => fullTime(time) ?? time
/**
 * Gives '' for a missing amount and for 0, so neither the hint under the field nor the detail row
 * spells out a zero.
 */
const inCapitals = ({ expenses }: OfficialTravel) =>
  expenses ? numberToChinese(expenses, { zeros: '角' }) : ''

export const officialTravel: DocumentKind<OfficialTravel> = {
  name: '出差申请',
  flowType: 'officialTravelApplication',
  screens: {
    list: '/pages/officiualbsiness/officiualbsiness',
    form: '/pages/officiualbsiness/add-official-travel',
    detail: '/pages/officiualbsiness/travel-detail',
  },
  requests: {
    list: 'GET datamanager/official-travel/list',
    detail: 'GET datamanager/official-travel/{id}',
    submit: 'POST datamanager/official-travel',
    update: 'POST datamanager/official-travel/temporaryStorage/commit',
    draft: 'POST datamanager/official-travel/temporaryStorage',
    remove: 'DELETE datamanager/official-travel/{id}',
    withdraw: 'PUT datamanager/official-travel/withdraw/{id}',
  },
  actions: {
    draft: { waiting: '保存中...' },
    remove: { question: '确定要删除此出差记录吗？', waiting: '处理中...' },
    withdraw: { question: '确认撤回该出差申请?', waiting: '处理中...' },
  },
  states: { 1: { label: '审核中' } },

  // Takes company and detailVOs out of the reply so that they don't linger in the document. A
  // missing companyName falls back to company; employeeName falls back when empty too, hence ||
  // there. Without detailVOs the itinerary becomes an empty list, which write can map over.
  read({ company, detailVOs = [], ...doc }: Reply) {
    return {
      ...doc,
      companyName: doc.companyName ?? company,
      employeeName: doc.employeeName || (doc.nickName ?? ''),
      // A project comes back by name alone, and its field finds it.
      details: detailVOs.map(line => ({ ...line, programId: line.programId || undefined })),
    }
  },
  // Names each field it sends, so a new one in the document or in a line must be added here as
  // well. The id is left out for a new application. Expenses go out as a number even if the form
  // holds a text: "1200.50" becomes 1200.5.
  write: doc => ({
    ...(doc.id && { id: doc.id }),
    company: doc.companyId,
    companyId: doc.companyId,
    reason: doc.reason,
    employeeName: doc.employeeName,
    accompanyingPersonnelName: doc.accompanyingPersonnelName ?? '',
    calculatedDays: String(doc.calculatedDays ?? ''),
    expenses: Number(doc.expenses),
    details: doc.details.map(line => ({
      programId: line.programId || 0,
      programName: line.programName ?? '',
      destination: line.destination,
      transport: line.transport,
      startDate: line.startDate,
      endDate: line.endDate,
      route: line.route,
      details: line.details,
    })),
  }),

  list: {
    title: '出差管理',
    heading: 'reason',
    rows: [{ label: '出差天数:', value: 'calculatedDays', unit: '天' }],
    filters: [{ key: 'employeeName', label: '出差人', kind: 'text' }],
    unpaged: true,
    pageSize: 10,
    endAfter: 10,
  },

  form: {
    title: ({ id }) => (id ? '编辑申请' : '出差申请'),
    missing: '请完善表单',
    // The session is read when a form asks for its initial values, not when the module loads, so
    // the name is that of the user at that time. It is only a start value, and the field stays
    // editable.
    initial: () => ({ employeeName: useSession().userInfo.nickName }),
    sections: [
      {
        title: '基本信息',
        rows: [
          {
            key: 'companyId',
            label: '所属主体',
            kind: 'choice',
            required: true,
            options: companies,
            listTitle: '请选择所属主体',
            nameKey: 'companyName',
          },
          { key: 'employeeName', label: '出差人', kind: 'text', required: true },
          { key: 'accompanyingPersonnelName', label: '同行人员', kind: 'text' },
          {
            key: 'calculatedDays',
            label: '预计出差天数',
            kind: 'number',
            marked: true,
            // Half days pass, 0 and negative numbers don't. An empty value fails the comparison as
            // well, so the same message covers it.
            checks: ({ calculatedDays }) => [[calculatedDays > 0, '请输入有效的出差天数']],
          },
          {
            key: 'expenses',
            label: '预计费用',
            kind: 'money',
            required: true,
            unit: '元',
            max: 99999999.99,
            hint: inCapitals,
          },
          { key: 'reason', label: '出差事由', kind: 'text', required: true },
        ],
      },
      {
        rows: [
          {
            key: 'details',
            label: '行程',
            kind: 'lines',
            required: true,
            addText: '添加行程',
            rows: [
              {
                key: 'programId',
                label: '关联项目',
                kind: 'choice',
                options: projects,
                listTitle: '请选择关联项目',
                nameKey: 'programName',
                allowAdd: true,
              },
              { key: 'destination', label: '目的地', kind: 'text', required: true },
              {
                key: 'transport',
                label: '交通方式',
                kind: 'tags',
                required: true,
                options: ['飞机', '自驾', '火车', '汽车'],
              },
              { key: 'startDate', label: '开始时间', kind: 'halfDay', required: true, shownAs },
              {
                key: 'endDate',
                label: '结束时间',
                kind: 'halfDay',
                required: true,
                after: 'startDate',
                beforeStart: true,
                shownAs,
              },
              { key: 'route', label: '出差路线', kind: 'area', required: true },
              { key: 'details', label: '出差任务', kind: 'area', required: true },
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
        { label: '申请人', value: 'createBy' },
        { label: '所属主体', value: 'companyName' },
        { label: '出差人', value: 'nickName', when: ({ nickName }) => nickName },
        { label: '同行人员', value: 'accompanyingPersonnelName' },
        { label: '预计出差天数', value: 'calculatedDays', unit: '天', none: '天' },
        {
          label: '预计费用',
          // For an amount of 0 inCapitals is empty, and trim removes the blank that would be left
          // at the end.
          value: doc => `¥${currency(doc.expenses)} ${inCapitals(doc)}`.trim(),
          tone: () => 'info',
        },
        { label: '申请时间', value: 'createTime', kind: 'minute' },
        { label: '出差事由', value: 'reason', kind: 'block' },
      ],
    },
    {
      none: '无',
      rows: [
        {
          key: 'details',
          label: '行程',
          kind: 'lines',
          rows: [
            { label: '关联项目', value: 'programName' },
            { label: '目的地', value: 'destination' },
            { label: '交通方式', value: 'transport' },
            { label: '开始时间', value: ({ startDate }) => fullTime(startDate) },
            { label: '结束时间', value: ({ endDate }) => fullTime(endDate) },
            { label: '出差路线', value: 'route', kind: 'block' },
            { label: '出差任务', value: 'details', kind: 'block' },
          ],
        },
      ],
    },
  ],
}
