/*
 * Describes the screens for trials: a form to add or edit one, a read-only view, and a list with
 * swipe actions. The form and the view share one set of sections and one loader, so a changed row
 * appears in both. Small builders make most of the fields, and their `fills` functions turn what
 * the user enters into the value to keep. In the form, the presence of an id decides between
 * adding and editing, for the title, the request and the closing message alike.
 */
import { getById, getRows, newestFirst, path, send } from '@/api/requests'
import { round } from '@/common/money'
import type { Field, Id, KeyOf, List, Page, Section } from '@/documents/shapes'
import { back, open } from '@/host'
import type { TrialUnitPrices } from './trialFees'

/** A trial of the company's agents at a refuse incineration plant. */
export interface Trial extends TrialUnitPrices {
  id: Id
  businessName: string
  incineratorQuantity: Id
  singleFurnaceCapacity: Id
  totalPowerGeneration: Id
  flueGasTreatmentProcess: string
  flyAshTreatmentProcess: string
  chelationWeightGainRatio: Id
  slurryConcentration: Id
  flueGasVolume: Id
  semiDryMethodSilo: string
  dryMethodSilo: string
  calciumUsage: Id
  bakingSodaUsage: Id
  expectedDeacidifierReduction: Id
  expectedTreatmentCostReduction: Id
  trialPlan: string
  estimatedTrialDuration: Id
  estimatedCalciumUsage: Id
  trialStartDate: string
  trialEndDate: string
  actualDeacidifierReduction: Id
  actualTreatmentCostReduction: Id
  remark: string
  createTime: string
  status: Id
}

const requests = 'datamanager/trial'
/**
 * The query is spread last, so its value wins for a key that newestFirst also has.
 */
const loadTrials = (query: object) => getRows<Trial>(`${requests}/list`, { ...newestFirst, ...query })
const screens = '/pages/wastecastacid'

const text = (key: KeyOf<Trial, string>, label: string): Field<Trial> => ({ key, label, kind: 'text' })
/** The number is rounded to two decimals when the user leaves the field. */
const rounded = (key: KeyOf<Trial, Id>) => ({
  // An empty field stays empty and never reaches round.
  fills: (typed: Id) => ({ [key]: typed === '' ? '' : round(typed) }),
})
/**
 * The unit goes into the label alone: '总发电量' with 'MW' is shown as '总发电量(MW)', while the
 * placeholder leaves the unit out.
 */
const number = (key: KeyOf<Trial, Id>, label: string, unit?: string): Field<Trial> => ({
  key,
  label: unit ? `${label}(${unit})` : label,
  kind: 'number',
  placeholder: `请输入${label}`,
  ...rounded(key),
})
/**
 * Unlike the plain number field, this one must be filled in, and its key can only be one of the
 * prices used for the fees.
 */
const price = (key: keyof TrialUnitPrices, label: string): Field<Trial> => ({
  key,
  label: `${label}(元/t)`,
  kind: 'number',
  placeholder: `请输入${label}`,
  required: `请填写${label}`,
  ...rounded(key),
})

/** Limits a typed number to 0 to 100, and gives it two decimals or none. */
function percentage(typed: Id): Id {
  // Number('') is 0, so without this line a cleared field would turn into 0.
  if (typed === '') return ''
  const value = Math.min(100, Math.max(0, Number(typed)))
  // A whole number stays a number, but 12.5 becomes the text '12.50'. The limits come first, so
  // 120 gives 100 and -3 gives 0.
  return Number.isInteger(value) ? value : value.toFixed(2)
}
const percent = (key: KeyOf<Trial, Id>, label: string, placeholder = `请输入${label}`): Field<Trial> => ({
  key,
  label: `${label}(%)`,
  kind: 'number',
  max: 100,
  placeholder,
  fills: (typed: Id) => ({ [key]: percentage(typed) }),
})
/** A field for a time on the full hour. */
const hour = (key: 'trialStartDate' | 'trialEndDate', label: string, after?: keyof Trial): Field<Trial> => ({
  key,
  label,
  kind: 'moment',
  after,
  // The first 13 characters reach as far as the hour: '2026-03-09 10:37:00' becomes '2026-03-09
  // 10:00:00'. An empty choice is kept as it is.
  fills: (chosen: string) => ({ [key]: chosen && `${chosen.slice(0, 13)}:00:00` }),
})

const sections: Section<Trial>[] = [
  {
    title: '项目基本信息',
    rows: [
      {
        key: 'businessName',
        label: '业务名称',
        kind: 'text',
        placeholder: '请输入业务名称',
        required: '请填写业务名称',
      },
      number('incineratorQuantity', '焚烧炉数量'),
      number('singleFurnaceCapacity', '单炉规模', 't/天'),
      number('totalPowerGeneration', '总发电量', 'MW'),
    ],
  },
  {
    title: '运行情况',
    rows: [
      text('flueGasTreatmentProcess', '烟气处理工艺'),
      text('flyAshTreatmentProcess', '飞灰处理方式'),
      percent('chelationWeightGainRatio', '螯合增重比'),
      percent('slurryConcentration', '浆液浓度'),
      number('flueGasVolume', '烟气量', 'Nm3/h'),
      text('semiDryMethodSilo', '半干法料仓'),
      text('dryMethodSilo', '干法料仓'),
      number('calciumUsage', '吨垃圾普钙用量', 'kg/t'),
      number('bakingSodaUsage', '吨垃圾小苏打用量', 'kg/t'),
      price('bakingSodaUnivalent', '小苏打单价'),
      price('semiDryCalciumUnivalent', '半干法普钙单价'),
      price('dryCalciumUnivalent', '干法普钙单价'),
      price('semiDryHighCalciumUnivalent', '半干法高钙单价'),
      price('dryHighCalciumUnivalent', '干法高钙单价'),
      price('flyAshTreatmentUnivalent', '飞灰处理单价'),
      price('steamUnivalent', '蒸汽单价'),
      percent('expectedDeacidifierReduction', '预期吨垃圾脱酸剂降比', '请输入比值'),
      percent('expectedTreatmentCostReduction', '预期吨垃圾处理费降低', '请输入比值'),
    ],
  },
  {
    title: '试验概况',
    rows: [
      { key: 'trialPlan', label: '试验方案', kind: 'area' },
      number('estimatedTrialDuration', '预计试验时间', '天'),
      number('estimatedCalciumUsage', '预计高钙用量', 'kg'),
      hour('trialStartDate', '试验开始时间'),
      hour('trialEndDate', '试验结束时间', 'trialStartDate'),
      percent('actualDeacidifierReduction', '实际吨垃圾脱酸剂降比', '请输入比值'),
      {
        key: 'actualTreatmentCostReduction',
        label: '实际吨垃圾处理费降低(元/t)',
        kind: 'number',
        // Below 0 if the trial has raised the costs.
        min: -Infinity,
        placeholder: '请输入比值',
        required: '请填写实际吨垃圾处理费降低',
        ...rounded('actualTreatmentCostReduction'),
      },
    ],
  },
]

const load = (id: string) => getById<Trial>(requests, id)

export const trial: Page<Trial> = {
  title: ({ id }) => (id ? '编辑项目' : '新增项目'),
  load,
  // Asks for one page of ten and hands on its rows without the rest of the answer.
  newestRecords: async () => (await loadTrials({ pageNum: 1, pageSize: 10 })).rows,
  sections,
  actions: [
    { label: '取 消', run: () => back(), quiet: true },
    {
      label: '保 存',
      // Awaiting the request lets its failure reject the action, and `void` drops the server's
      // answer so that the action yields nothing.
      run: async doc => void (await send(`${doc.id ? 'PUT' : 'POST'} ${requests}`, doc)),
      done: ({ id }) => (id ? '编辑成功' : '新增成功'),
    },
  ],
  leave: `${screens}/index`,
}

/**
 * Adding and editing share this screen: the list's add entry opens it without an id, this function
 * with one.
 */
const toForm = ({ id }: Trial) => open(`${screens}/add`, { id })
const toProgress = ({ id }: Trial) => open(`${screens}/progressView`, { id })

/**
 * The sections are copied to give each a '-' for `none`, so the ones used by the form stay
 * unchanged.
 */
export const trialDetail: Page<Trial> = {
  title: '项目详情',
  readonly: true,
  load,
  sections: sections.map(section => ({ ...section, none: '-' })),
  actions: [
    { label: '编辑', run: toForm },
    { label: '进度', run: toProgress },
  ],
}

export const trials: List<Trial> = {
  title: '垃圾脱酸',
  heading: 'businessName',
  aside: 'createTime',
  rows: [{ value: 'remark', kind: 'tag', tone: () => 'info' }],
  unpaged: true,
  endAfter: 7,
  request: loadTrials,
  open: ({ id }) => open(`${screens}/info`, { id }),
  add: `${screens}/add`,
  swiped: [
    { label: '编辑', run: toForm },
    { label: '进度', run: toProgress },
    {
      label: '删除',
      question: '确定要删除此记录吗？',
      // The id is all that the request takes from the row, and a failed deletion rejects the
      // action just as a failed save does.
      run: async ({ id }) => void (await send(`DELETE ${path`datamanager/trial/${id}`}`)),
      done: '删除成功',
      danger: true,
    },
  ],
}
