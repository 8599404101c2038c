/*
 * Loads the daily records of a trial, works out their fees from its prices, and describes the
 * reader's view and the form for a new record. Both paths start from loadPrices: loadDays passes
 * its result to calculateFees for each record, while newDay fills the form with it. Since loadDays
 * works the fees out anew, prices changed through the form also change the figures of earlier
 * days. The list of amounts drives the reader's rows, the form's fields and the record that is
 * sent.
 */
import { allRows, get, getRows, path, send } from '@/api/requests'
import { formatDate } from '@/common/format'
import { currency } from '@/common/money'
import { isRefusal } from '@/common/request'
import { sortByNewest } from '@/common/options'
import type { Field, Id, Page, Section, Shown } from '@/documents/shapes'
import { cancel } from '@/documents/sheet'
import { showToast } from '@/host'
import { amountOf, calculateFees, type DayAmounts, type Fees, type TrialUnitPrices } from './trialFees'

/** The record of a trial on one day. */
export interface TrialRecord extends DayAmounts {
  id?: Id
  trialId: Id
  recordTime?: string
  remark?: string
}
/** A record with its fees. They are missing if the prices couldn't be loaded. */
export type TrialDay = TrialRecord & { fees?: Fees }

const requests = 'datamanager/trial/records'

/** The prices for a trial that has none of its own. */
const defaultPrices: TrialUnitPrices = {
  semiDryCalciumUnivalent: 1000,
  dryCalciumUnivalent: 1200,
  bakingSodaUnivalent: 2000,
  semiDryHighCalciumUnivalent: 1500,
  dryHighCalciumUnivalent: 1800,
  flyAshTreatmentUnivalent: 500,
  steamUnivalent: 300,
}
const priceKeys = Object.keys(defaultPrices) as (keyof TrialUnitPrices)[]
/**
 * The caller says where a price is read from, so stored prices and form values pass through the
 * same list of keys.
 */
const pricesIn = (read: (key: keyof TrialUnitPrices) => Id) =>
  Object.fromEntries(priceKeys.map(key => [key, read(key)])) as unknown as TrialUnitPrices

async function loadPrices(trialId: string): Promise<TrialUnitPrices> {
  const stored = await get<Partial<TrialUnitPrices>>(path`datamanager/trial/records/univalents/${trialId}`)
  // Only an empty answer selects the defaults, and then as a whole. A single stored price rules
  // them out: { steamUnivalent: 250 } gives 250 for steam and 0 for the other six.
  return Object.keys(stored).length ? pricesIn(key => amountOf(stored[key])) : defaultPrices
}

const loadRecords = (trialId: string) =>
  allRows(page => getRows<TrialRecord>(`${requests}/list`, { trialId, ...page }), 100)

/** Loads the records of a trial, the oldest first, with their fees at the present prices. */
export async function loadDays(trialId: string): Promise<TrialDay[]> {
  // A failed price request only leaves the days without fees, but a failed record request rejects
  // the whole load.
  const [prices, records] = await Promise.all([
    loadPrices(trialId).catch(() => undefined), // the request client has told the user
    loadRecords(trialId),
  ])
  // Comparing as text gives the right order for times written year first with fixed widths. A
  // record without a time counts as '' and comes first.
  return records
    .map(record => ({ ...record, fees: prices && calculateFees(record, prices) }))
    .sort((first, second) => (first.recordTime ?? '').localeCompare(second.recordTime ?? ''))
}

const dayOf = ({ recordTime }: TrialRecord) => recordTime?.split(' ')[0]
export const isToday = (record: TrialRecord) => dayOf(record) === formatDate(new Date(), 'YYYY-MM-DD')

// --- The record of a day for readers

export const amountText = (value: unknown) => currency(amountOf(value))

const feeRows = <Doc>(feesOf: (doc: Doc) => Fees | undefined): Shown<Doc>[] => {
  const fee = (label: string, key: keyof Fees, unit = ''): Shown<Doc> => ({
    label,
    value(doc) {
      const fees = feesOf(doc)
      // Without fees the value is undefined, which leaves the row to `none`. A fee of 0 is still
      // written, because the test is on the whole object.
      return fees && amountText(fees[key]) + unit
    },
    none: '-',
  })
  return [
    { ...fee('脱酸剂降比', 'usageRelativeDifference', '%'), tone: () => 'info' },
    fee('脱酸剂费用', 'deacidifierFee'),
    fee('飞灰费用', 'flyAshTreatmentFee'),
    fee('蒸汽费用', 'steamFee'),
    { ...fee('总处理费', 'totalFee'), tone: () => 'good' },
  ]
}

const amounts: [key: keyof DayAmounts, label: string, unit: string][] = [
  ['furnaceGarbageAmount', '入炉垃圾', 't/天'],
  ['flyAshAmount', '飞灰产生量', 't'],
  ['steamUsage', '蒸汽用量', 't'],
  ['semiDryCalciumUsage', '半干法普钙', 't/天'],
  ['semiDryHighCalciumUsage', '半干法高钙', 't/天'],
  ['dryCalciumUsage', '干法普钙', 't/天'],
  ['dryBakingSodaUsage', '干法小苏打', 't/天'],
  ['dryHighCalciumUsage', '干法高钙', 't/天'],
]

/**
 * This cut relies on the order above: refuse, fly ash and steam must stay the first three entries,
 * or the wrong labels lose their units.
 */
const agents = amounts.slice(3).map(([key]) => key)

export const daySections = (day: TrialDay): Section<TrialDay>[] => [
  {
    title: dayOf(day) || '-',
    rows: amounts.map(([key, label, unit]) => ({
      label: agents.includes(key) ? label : `${label}(${unit})`,
      value: record => amountText(record[key]),
    })),
  },
  { title: '自动计算结果', rows: feeRows(({ fees }) => fees) },
  { title: '备注', rows: [{ value: 'remark', kind: 'block', none: '-' }] },
]

// --- The form for a new record

interface NewDay extends DayAmounts, TrialUnitPrices {
  id?: Id
  recordDate: string
  remarks: string
}

const priceLabels: [key: keyof TrialUnitPrices, label: string][] = [
  ['semiDryCalciumUnivalent', '半干法普钙'],
  ['dryCalciumUnivalent', '干法普钙'],
  ['bakingSodaUnivalent', '小苏打'],
  ['semiDryHighCalciumUnivalent', '半干法高钙'],
  ['dryHighCalciumUnivalent', '干法高钙'],
  ['flyAshTreatmentUnivalent', '飞灰处理费'],
  ['steamUnivalent', '蒸汽单价'],
]
const incomplete = '请填写完整信息'

/** Shows this notice if the request fails, unless the server has given a reason. */
const withNotice = <T>(request: Promise<T>, notice: string) =>
  request.catch((failure: unknown) => {
    // The failure is thrown again so that the caller stops; otherwise the record would be sent
    // even after the price update had failed.
    if (!isRefusal(failure)) showToast(notice)
    throw failure
  })

/**
 * The form for a new record. It also changes the prices of the trial, so it opens only when the present ones have
 * loaded.
 */
export const newDay = (trialId: string): Page<NewDay> => ({
  title: '新增记录',
  initial: () => loadPrices(trialId),
  // Records use recordTime and remark where the form uses recordDate and remarks, so both are
  // copied to the form's names, the date without its time of day.
  newestRecords: async () =>
    sortByNewest(await loadRecords(trialId)).map(day => ({
      ...day,
      recordDate: dayOf(day),
      remarks: day.remark,
    })),
  sections: [
    {
      title: '单价设置',
      rows: priceLabels.map(([key, label]): Field<NewDay> => ({
        key,
        label,
        kind: 'number',
        unit: '元/t',
        placeholder: '请输入',
      })),
    },
    {
      rows: [
        { key: 'recordDate', label: '日期', kind: 'date', placeholder: '请选择日期', required: incomplete },
        ...amounts.map(([key, label, unit]): Field<NewDay> => ({
          key,
          label: `${label}(${unit})`,
          kind: 'number',
          placeholder: '请输入',
          required: key === 'furnaceGarbageAmount' && incomplete,
          marked: true,
        })),
      ],
    },
    { title: '计算结果', rows: feeRows(doc => calculateFees(doc, doc)) },
    { title: '备注', rows: [{ key: 'remarks', kind: 'area', placeholder: '请输入备注（选填）' }] },
  ],
  missing: incomplete,
  actions: [
    cancel,
    {
      label: '确定',
      async run(doc) {
        // The id is the trial's, because the prices belong to the trial and not to one day.
        const prices = { ...pricesIn(key => doc[key]), id: trialId }
        await withNotice(send(`PUT ${requests}/univalents`, prices), '价格配置更新失败')
        // Built from named fields, so the form's prices and id stay out of the record. The fees
        // lie flat beside the amounts.
        const day = {
          trialId,
          recordTime: doc.recordDate,
          ...Object.fromEntries(amounts.map(([key]) => [key, doc[key]])),
          ...calculateFees(doc, doc),
          remark: doc.remarks,
        }
        await withNotice(send(`POST ${requests}`, day), '添加失败，请重试')
      },
      done: '添加成功',
    },
  ],
})
