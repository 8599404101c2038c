import dayjs from 'dayjs'
import { dictionary, optionsFrom } from '@/api/lookups'
import { getList, send } from '@/api/requests'
import { blankIfZero } from '@/common/json'
import { isSame } from '@/common/options'
import { isNone, type AnyField, type Check } from '@/components/fields/fields'
import type { Id, Page, Shown } from '@/documents/shapes'

// The monthly sales plans. Salespeople enter them, managers compare them, and factories read those that concern them.

/** The month that the form is for. From the 25th on it is the next month. */
export const planMonth = (today = dayjs()) =>
  today
    .startOf('month')
    .add(today.date() >= 25 ? 1 : 0, 'month')
    .format('YYYY-MM')

/** The months for the filter: from the next month back to January 2025. */
export function monthOptions(today = dayjs()) {
  const months = []
  for (
    let month = today.startOf('month').add(1, 'month');
    month.year() > 2024;
    month = month.subtract(1, 'month')
  ) {
    months.push({ value: month.format('YYYY-MM'), label: month.format('YYYY年M月') })
  }
  return months
}

const path = 'datamanager/salesPlan'

// --- Writing the plan

export interface PlanLine {
  factoryId: Id
  factoryName: string
  productCodeUpcase: string
  tankerNum: Id
  tonpackageNum: Id
}
export type Quantity = 'tankerNum' | 'tonpackageNum'
export interface Plan {
  month: string
  /** The stored lines. */
  lines: PlanLine[]
  /** What the user has typed, by `cellOf`. A draft has only this, so it never replaces newer stored lines. */
  typed?: Record<string, string>
}
export const cellOf = ({ factoryId, productCodeUpcase }: PlanLine, quantity: Quantity) =>
  `${factoryId} ${productCodeUpcase} ${quantity}`
/** The lines with what the user has typed in them. */
export const linesIn = ({ lines = [], typed = {} }: Plan): PlanLine[] =>
  lines.map(line => ({
    ...line,
    tankerNum: typed[cellOf(line, 'tankerNum')] ?? line.tankerNum,
    tonpackageNum: typed[cellOf(line, 'tonpackageNum')] ?? line.tonpackageNum,
  }))
/** Only these products are sent by tanker. */
export const goesByTanker = ({ productCodeUpcase }: PlanLine) => productCodeUpcase.includes('KVT')

interface Factory {
  id: Id
  shortName?: string
  productCodeUpcases?: string[]
}
type StoredLine = Omit<PlanLine, 'factoryName'>

async function loadPlan(month: string): Promise<Plan> {
  const [factories, storedLines] = await Promise.all([
    getList<Factory>(`${path}/getAddFactory`),
    getList<StoredLine>(`${path}/getNextMonthPlan`, { planMonth: month }),
  ])
  const lines = factories.flatMap(({ id, shortName, productCodeUpcases = [] }) =>
    productCodeUpcases.map((productCodeUpcase): PlanLine => {
      const stored = storedLines.find(
        row => isSame(row.factoryId, id) && row.productCodeUpcase === productCodeUpcase,
      )
      return {
        factoryId: id,
        factoryName: shortName ?? '',
        productCodeUpcase,
        tankerNum: String(blankIfZero(stored?.tankerNum)),
        tonpackageNum: String(blankIfZero(stored?.tonpackageNum)),
      }
    }),
  )
  return { month, lines }
}

const isFilled = (line: PlanLine) => !isNone(line.tankerNum) || !isNone(line.tonpackageNum)
const isWhole = (tons: Id) => isNone(tons) || /^[1-9]\d*$/.test(String(tons))

/**
 * A plan needs at least one figure, and only whole tons. It must be for the current planning month, because the server
 * stores every plan under that month.
 */
export function planChecks(plan: Plan, current = planMonth()): Check[] {
  const lines = linesIn(plan)
  const notWhole = ({ factoryName, productCodeUpcase }: PlanLine, quantity: string) =>
    `${factoryName} 的 ${productCodeUpcase} ${quantity}不是有效的正整数，请修改`
  return [
    [lines.some(isFilled), '请至少填写一项销售计划数据'],
    ...lines.flatMap((line): Check[] => [
      [isWhole(line.tankerNum), notWhole(line, '罐车数量')],
      [isWhole(line.tonpackageNum), notWhole(line, '吨包数量')],
    ]),
    [plan.month === current, '计划月份已经改变，请重新填写'],
  ]
}

/** Turns a typed text into whole tons: 007 into 7, 12.5 into 12. A text that is no positive number becomes empty. */
export function wholeTons(typed: string): string {
  const number = parseInt(typed, 10)
  return number > 0 ? String(number) : ''
}

/** The form of a plan. It opens only when the stored plan has loaded, because a save replaces the whole month. */
export const planPage = (table: object): Page<Plan> => ({
  load: loadPlan,
  sections: [{ rows: [{ component: table, checks: planChecks }] }],
  actions: [
    {
      label: '保存',
      when: ({ lines }) => lines?.length,
      question: '是否确认保存销售计划？',
      run: async plan =>
        void (await send(
          `POST ${path}/batchAdd`,
          linesIn(plan)
            .filter(isFilled)
            .map(({ factoryName, ...line }) => line),
        )),
      done: '保存成功',
    },
  ],
  leave: '', // the workbench, or the message about the plan
})

// --- Reading plans

export interface PlanFilters {
  planMonth?: string
  salesArea?: string
  factoryId?: Id
}
const monthField: AnyField = {
  key: 'planMonth',
  label: '选择月份',
  kind: 'choice',
  placeholder: '全部月份',
  options: () => monthOptions(),
}
const factoryField: AnyField = {
  key: 'factoryId',
  label: '选择生产中心',
  kind: 'choice',
  placeholder: '全部生产中心',
  options: () => optionsFrom('datamanager/factory/getAllList', 'id', ['shortName', 'name']),
}
const areaField: AnyField = {
  key: 'salesArea',
  label: '选择区域',
  kind: 'radio',
  options: async () =>
    (await dictionary('sales_area')).map(area => ({ ...area, label: area.label.replaceAll('地区', '') })),
}

interface AreaPlan {
  planMonth?: string
  salesArea?: string
  productCodeUpcase: string
  planNum: number
  planQoq: number
  completeNum: number
}
const monthOf = (planMonth: string) => planMonth.split('-')[1]
const change = (percent = 0) => `${percent}%${percent > 0 ? '↑' : percent < 0 ? '↓' : ''}`

interface PlanTable<Row> {
  columns: Shown<Row>[]
  request: (filters: PlanFilters) => Promise<Row[]>
  fields: AnyField[]
}
const areaPlans: PlanTable<AreaPlan> = {
  fields: [areaField, monthField, factoryField],
  columns: [
    { label: '月份', value: ({ planMonth }) => planMonth && `${monthOf(planMonth)}月` },
    { label: '区域', value: ({ salesArea }) => salesArea?.replaceAll('地区', '') },
    { label: '剂种', value: 'productCodeUpcase' },
    { label: '计划量(吨)', value: 'planNum' },
    {
      label: '计划环比',
      value: ({ planQoq }) => change(planQoq),
      tone: ({ planQoq }) => (planQoq > 0 ? 'bad' : planQoq < 0 ? 'good' : undefined),
    },
    { label: '完成量(吨)', value: 'completeNum' },
  ],
  request: ({ planMonth = '', salesArea = '', factoryId = '' }) =>
    getList(`${path}/getPlanGroupBySalesAres`, { planMonth, salesArea, factoryId }),
}

const centrePlans: PlanTable<PlanLine & { planMonth?: string }> = {
  fields: [monthField, factoryField],
  columns: [
    { label: '月份', value: ({ planMonth }) => planMonth && monthOf(planMonth) },
    { label: '生产中心', value: 'factoryName' },
    { label: '剂种', value: 'productCodeUpcase' },
    { label: '罐车(吨)', value: ({ tankerNum }) => blankIfZero(tankerNum) || '-' },
    { label: '吨包(吨)', value: ({ tonpackageNum }) => blankIfZero(tonpackageNum) || '-' },
  ],
  request: ({ planMonth = '', factoryId = '' }) =>
    getList(`${path}/getNextMonthPlan`, { planMonth, factoryId }),
}

/** The roles of the plan's users. A user with several roles has a tab for each. */
export const planRoles = [
  { roleKey: 'sales_plan', name: '填报计划' },
  { roleKey: 'factory_sales_plan', name: '生产中心计划', table: centrePlans },
  { roleKey: 'sales_manager_plan', name: '区域计划', table: areaPlans },
]
