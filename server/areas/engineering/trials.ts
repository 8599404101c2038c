/*
 * Keeps trials of deacidifiers, the records of their days and their prices. Two tables are joined
 * by trialId; prices have separate requests but are stored as fields of the trial itself.
 * serveRecords handles the trials, while the routes below handle days and prices, finding the
 * trial through trialOfId before they store anything for it. The sample functions add a trial
 * first, since its days need the new id.
 */
import dayjs from 'dayjs'
import { day, now, timeAgo } from '../../clock'
import { page, refuse, route, type Fields } from '../../http'
import { mustHaveTile } from '../../menus'
import type { User } from '../../people'
import { serveRecords } from '../../records'
import { textIn } from '../../input'
import { table, type Row } from '../../store'

/**
 * Names just the fields that this code reads itself. Prices and plant data are stored in the same
 * row, which is why the code below needs casts.
 */
interface Trial extends Row {
  businessName: string
  createTime: string
  status: string
  remark: string
}
interface TrialRecord extends Row {
  trialId: number
  recordTime: string
}
const trials = table<Trial>('trial')
const records = table<TrialRecord>('trialrecord')

const path = 'datamanager/trial'
const checkUser = (user: User) => mustHaveTile(user, 'wastecastacid/index')

serveRecords<Trial>({
  path,
  table: trials,
  filters: { status: true },
  checkUser,
  fieldTypes: { businessName: 'text' },
  // createTime is set after the spread, so a sent value can't replace the former one.
  fieldsIn(sent, _, former) {
    if (!String(sent.businessName).trim()) refuse('请填写业务名称')
    return { status: '0', remark: '', ...sent, createTime: former?.createTime ?? now() }
  },
})

// --- The records of a trial's days

const trialOfId = (id: unknown) => trials.get(id) ?? refuse('试验不存在')

// The query holds text, hence the comparison as strings; without a trialId nothing matches and the
// list is empty. Days are sorted by their time text, and records of the same moment by id. The
// answer holds bare rows without their ids.
route('GET', `${path}/records/list`, ({ query }) => {
  const trialRecords = records
    .filter(({ trialId }) => String(trialId) === query.trialId)
    .sort((a, b) => a.recordTime.localeCompare(b.recordTime) || a.id - b.id)
  return { data: page(trialRecords, query, ({ id, ...record }) => record).rows }
})
// A sent id is dropped so that it isn't stored with the new record. trialId is replaced by the id
// of the trial found, so the stored value has one form even if the app sends text.
route('POST', `${path}/records`, ({ user, body: { id: _, ...sent } }) => {
  checkUser(user)
  const trialId = trialOfId(sent.trialId).id
  const recordTime = textIn(sent.recordTime)
  // An empty text becomes '-', which dayjs can't parse, so a missing date and a malformed one end
  // in the same refusal.
  if (!dayjs(recordTime || '-').isValid()) refuse('请选择日期')
  return { data: records.add({ ...sent, trialId, recordTime }).id }
})

// --- A trial's prices: they have their own requests, but are fields of the trial

const priceKeys = [
  'semiDryCalciumUnivalent',
  'dryCalciumUnivalent',
  'bakingSodaUnivalent',
  'semiDryHighCalciumUnivalent',
  'dryHighCalciumUnivalent',
  'flyAshTreatmentUnivalent',
  'steamUnivalent',
]
/**
 * Picks the price keys that are present and ignores the rest. A body of id, status and
 * steamUnivalent thus changes the steam price alone, and can't alter the status by this way.
 */
const pricesIn = (fields: Fields) =>
  Object.fromEntries(priceKeys.filter(key => key in fields).map(key => [key, fields[key]]))

route('GET', `${path}/records/univalents/:id{[0-9]+}`, ({ params }) => ({
  data: pricesIn(trialOfId(params.id) as unknown as Fields),
}))
route('PUT', `${path}/records/univalents`, ({ user, body }) => {
  checkUser(user)
  trials.change(trialOfId(body.id).id, pricesIn(body) as Partial<Trial>)
})

// --- Sample data

const plants = [
  ['江阴秦望山焚烧厂半干法试验', 2, 600, '已结束', '2', 45],
  ['溧阳天目湖焚烧厂高钙替代试验', 2, 400, '试验中', '1', 29],
  ['宜兴光华垃圾焚烧厂高钙脱酸试验', 3, 500, '准备中', '0', 0],
] as const

/** Adds a finished trial, one on its thirtieth day, and one that hasn't begun. */
export function addSampleTrials(): void {
  for (const [businessName, incineratorQuantity, singleFurnaceCapacity, remark, status, daysAgo] of plants) {
    const { id } = trials.add({
      businessName,
      incineratorQuantity,
      singleFurnaceCapacity,
      totalPowerGeneration: 18,
      flueGasTreatmentProcess: 'SNCR+半干法+干法+活性炭+布袋除尘',
      flyAshTreatmentProcess: '螯合后填埋',
      chelationWeightGainRatio: '22.50',
      slurryConcentration: '12.00',
      flueGasVolume: 96000,
      semiDryMethodSilo: '1个，80立方米',
      dryMethodSilo: '1个，40立方米',
      calciumUsage: 11,
      bakingSodaUsage: 1.5,
      bakingSodaUnivalent: 2150,
      semiDryCalciumUnivalent: 680,
      dryCalciumUnivalent: 720,
      semiDryHighCalciumUnivalent: 1080,
      dryHighCalciumUnivalent: 1150,
      flyAshTreatmentUnivalent: 980,
      steamUnivalent: 160,
      expectedDeacidifierReduction: '30.00',
      expectedTreatmentCostReduction: '12.00',
      trialPlan: '先以普钙运行一周取得基准数据，再逐日提高高钙脱酸剂的比例，每日记录用量、飞灰和排放。',
      estimatedTrialDuration: 30,
      estimatedCalciumUsage: 90000,
      trialStartDate: daysAgo ? `${day(-daysAgo)} 08:00:00` : '',
      trialEndDate: status === '2' ? `${day(-16)} 18:00:00` : '',
      actualDeacidifierReduction: status === '2' ? '31.40' : '',
      actualTreatmentCostReduction: status === '2' ? 9.6 : 0,
      remark,
      status,
      createTime: timeAgo(daysAgo + 3, '10:20'),
    } as Omit<Trial, 'id'>)
    // Capacity is that of all furnaces: 2 of 600 give 1200. The trial with 0 days hasn't begun, so
    // it gets neither a start date nor records. For the finished one, days -45 to -16 are exactly
    // the thirty that are added.
    if (daysAgo) addTrialDays(id, daysAgo, singleFurnaceCapacity * incineratorQuantity)
  }
}

/** Adds thirty days, in which high-calcium agents gradually replace the ordinary ones. */
function addTrialDays(trialId: number, daysAgo: number, capacity: number): void {
  for (let number = 0; number < 30; number++) {
    // Stays 0 up to number 6, then grows by a twentieth a day until it reaches 1 at number 26;
    // number 16 gives 0.5.
    const share = Math.min(1, Math.max(0, (number - 6) / 20))
    // Varies without randomness between 35 below capacity and 25 above it, so the samples have the
    // same amounts on each run.
    const garbage = capacity - 35 + ((number * 37) % 61)
    // Takes kilograms per ton of garbage and returns tons, rounded to a tenth of a kilogram. With
    // 1165 tons and 26 per ton: 302,900 / 10,000 = 30.29.
    const tons = (perTon: number) => Math.round(garbage * perTon * 10) / 10_000
    records.add({
      trialId,
      recordTime: `${day(number - daysAgo)} 00:00:00`,
      furnaceGarbageAmount: garbage,
      flyAshAmount: tons(26 - share * 5),
      steamUsage: tons(14 + (number % 4)),
      semiDryCalciumUsage: tons(8.5 - share * 3),
      semiDryHighCalciumUsage: tons(share * 2.6),
      dryCalciumUsage: tons(2.5 - share),
      dryBakingSodaUsage: tons(1.5 - share * 0.9),
      dryHighCalciumUsage: tons(share * 0.8),
      remark: number === 6 ? '开始投加高钙脱酸剂' : number === 18 ? '2#炉清灰，停运四小时' : '',
    } as Omit<TrialRecord, 'id'>)
  }
}
