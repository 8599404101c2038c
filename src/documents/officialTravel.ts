/*
 * Defines business trip requests as one record, from which the list, the form and the detail page
 * are drawn. A stored trip and an edited one differ in shape: the server answers with the
 * company's name and the itinerary in `detailVOs`, while the form edits the company's id and
 * `details`. `read` turns the first into the second before editing, and `write` makes the request
 * body from what the form holds. The detail rows use the stored shape directly, so a field renamed
 * on one side must be followed through both conversions and the rows.
 */
import { currency, numberToChinese } from '@/common/money'
import type { Check } from '@/composables/useSubmit'
import { useSession } from '@/store/session'
import { optionsFrom, treeOptions, type DocumentKind } from './document'

export interface OfficialTravel {
  id: number
  /** Written as the company's id, read as its name. */
  company: number | string
  /**
   * The id behind the name in `company`. `read` copies it into `company` for the form's choice,
   * and `write` copies the choice back.
   */
  companyId: number
  companyName?: string
  reason: string
  employeeName: string
  accompanyingPersonnelName: string
  calculatedDays: string
  expenses: number | string
  /** The itinerary as it is written, and as it is read. */
  details: ItineraryLine[]
  /**
   * The detail page shows these; `read` moves them into `details` and drops this key, so it isn't
   * sent back.
   */
  detailVOs?: ItineraryLine[]
  status: string
  createBy?: string
  nickName?: string
  createTime?: string
}

/**
 * All parts are optional because a line starts out as an empty object and is filled in field by
 * field.
 */
type ItineraryLine = Partial<
  Record<
    'programName' | 'destination' | 'transport' | 'startDate' | 'endDate' | 'route' | 'details',
    string
  > & { programId: number }
>

/**
 * Shared by the itinerary's project field and by `read`, which looks up ids in the same options.
 */
const projects = optionsFrom('datamanager/nonSaleOrder/getProgram', 'id', 'programName')
/**
 * Value and label are the same text, so the detail page can show the stored value without a
 * lookup.
 */
const transports = ['飞机', '自驾', '火车', '汽车'].map(name => ({ value: name, label: name }))
/**
 * Empty, zero or non-numeric expenses give an empty text, so neither the form's hint nor the
 * detail row spells out an amount.
 */
const inCapitals = ({ expenses }: OfficialTravel) =>
  Number(expenses) ? numberToChinese(expenses, { zeros: '角' }) : ''

/**
 * Only the name of the review state is replaced; the codes and the other names stay the common
 * ones.
 */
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
  status: { names: { review: '审核中' } },

  list: {
    title: '出差管理',
    heading: 'reason',
    lines: [{ label: '出差天数', value: 'calculatedDays', unit: '天' }],
    search: { key: 'employeeName', title: '出差人', placeholder: '请输入出差人' },
    whole: true,
    deleteQuestion: '确定要删除此出差记录吗？',
    withdrawQuestion: '确认撤回该出差申请?',
  },

  form: {
    titles: { add: '出差申请', edit: '编辑申请' },
    // A function, so the user's name is taken from the session when a form starts, not when this
    // module loads.
    initial: () => ({ employeeName: useSession().userInfo.nickName }),
    sections: [
      {
        title: '基本信息',
        fields: [
          {
            key: 'company',
            label: '所属主体',
            kind: 'choice',
            required: true,
            options: treeOptions,
            nameKey: 'companyName',
            ownCompany: true,
          },
          { key: 'employeeName', label: '出差人', kind: 'text', required: true },
          { key: 'accompanyingPersonnelName', label: '同行人员', kind: 'text' },
          { key: 'calculatedDays', label: '预计出差天数', kind: 'number', required: true },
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
        fields: [
          {
            key: 'details',
            label: '行程',
            kind: 'entries',
            addText: '添加行程',
            fields: [
              {
                key: 'programId',
                label: '关联项目',
                kind: 'choice',
                options: projects,
                nameKey: 'programName',
                allowAdd: true,
              },
              { key: 'destination', label: '目的地', kind: 'text', required: true },
              { key: 'transport', label: '交通方式', kind: 'tags', required: true, options: transports },
              { key: 'startDate', label: '开始时间', kind: 'halfDay', edge: 'start', required: true },
              {
                key: 'endDate',
                label: '结束时间',
                kind: 'halfDay',
                edge: 'end',
                required: true,
                // The start of the same itinerary line, undefined until one is chosen.
                min: ({ startDate }) => startDate as string,
              },
              { key: 'route', label: '出差路线', kind: 'area', required: true },
              { key: 'details', label: '出差任务', kind: 'area', required: true },
            ],
          },
        ],
      },
    ],
    // The order decides which notice comes first. Expenses are turned into text because a plain 0
    // would count as missing, while '0' counts as filled in. Days of '0', '-1' or 'abc' fail,
    // since none is a number above 0. Each itinerary line adds six checks, numbered from 1: a
    // first line without a destination gives 行程1的目的地不能为空. The project isn't checked.
    checks: doc => [
      [doc.company, '请选择所属主体', 'company'],
      [doc.reason, '请输入出差事由', 'reason'],
      [doc.employeeName?.trim(), '请输入出差人', 'employeeName'],
      [!doc.calculatedDays || Number(doc.calculatedDays) > 0, '请输入有效的出差天数', 'calculatedDays'],
      [String(doc.expenses ?? ''), '请输入预计费用', 'expenses'],
      ...doc.details.flatMap((line, place): Check[] => [
        [line.destination, `行程${place + 1}的目的地不能为空`],
        [line.transport, `行程${place + 1}的交通方式不能为空`],
        [line.startDate, `行程${place + 1}的开始时间不能为空`],
        [line.endDate, `行程${place + 1}的结束时间不能为空`],
        [line.route, `行程${place + 1}的路线不能为空`],
        [line.details, `行程${place + 1}的行程说明不能为空`],
      ]),
    ],
    // If the projects can't be loaded, the form still opens: the list is then empty, and each line
    // keeps its project's name with the id 0.
    async read({ detailVOs = [], ...doc }) {
      // A project comes back by name alone.
      const known = await projects.load(doc).catch(() => [])
      // With an option of value '7' and label 'A', the name 'A' gives 7; a missing or unlisted
      // name gives 0. Of two projects with the same name the first one counts.
      const idOf = (name?: string) => Number(known.find(({ label }) => label === name)?.value ?? 0)
      // The overrides must follow the spread, or the company's name would stay where the form
      // expects its id. A trip without itinerary lines gets one empty line to fill in.
      return {
        ...doc,
        company: doc.companyId,
        companyName: doc.companyName ?? String(doc.company),
        employeeName: doc.employeeName || (doc.nickName ?? ''),
        details: detailVOs.length
          ? detailVOs.map(line => ({ ...line, programId: idOf(line.programName) }))
          : [{}],
      }
    },
    // Here too the order matters: the spread would otherwise bring back the stored status and
    // company name. A line without a project id is sent with 0, next to whatever project name it
    // holds.
    write: doc => ({
      ...doc,
      companyId: doc.company,
      companyName: undefined,
      status: undefined, // follows from the request
      details: doc.details.map(line => ({ ...line, programId: line.programId || 0 })),
    }),
  },

  detail: [
    {
      title: '基本信息',
      none: '无',
      rows: [
        { label: '申请人', value: 'createBy' },
        { label: '所属主体', value: 'company' },
        { label: '出差人', value: 'nickName', when: ({ nickName }) => nickName },
        { label: '同行人员', value: 'accompanyingPersonnelName' },
        { label: '预计出差天数', value: 'calculatedDays', unit: '天' },
        { label: '预计费用', value: doc => `¥${currency(doc.expenses)} ${inCapitals(doc)}` },
        { label: '申请时间', value: 'createTime', kind: 'time' },
        { label: '出差事由', value: 'reason', kind: 'block' },
      ],
    },
    {
      none: '无',
      // Without itinerary lines the whole section is left out, rather than shown with 无.
      when: ({ detailVOs }) => detailVOs?.length,
      rows: [
        {
          label: '行程',
          value: 'detailVOs',
          kind: 'group',
          rows: [
            { label: '关联项目', value: 'programName' },
            { label: '目的地', value: 'destination' },
            { label: '交通方式', value: 'transport' },
            { label: '开始时间', value: 'startDate', kind: 'time' },
            { label: '结束时间', value: 'endDate', kind: 'time' },
            { label: '出差路线', value: 'route', kind: 'block' },
            { label: '出差任务', value: 'details', kind: 'block' },
          ],
        },
      ],
    },
  ],
}
