/*
 * Works out the company's money by day and payment method. Nothing stores a balance: each request
 * gathers the entries anew from the `otherEntries` table, the approved receipts and the approved
 * payment requests, then adds them up. Amounts carry a sign, so one sum covers income and
 * spending. Frozen deposits are kept apart and don't lower the balances.
 */
import dayjs from 'dayjs'
import { documentsOf } from '../../documents'
import { route } from '../../http'
import { receipts } from '../../ledger/kinds'
import { round } from '../../ledger/standing'
import { customerName } from '../../ledger/tables'
import { table, type Row } from '../../store'
import { paymentRequests } from './kinds'

/** 0: bank transfer, 1: bank bill, 2: commercial bill. */
type Method = 0 | 1 | 2
/** Money that came in or went out. */
interface Entry {
  /**
   * Written as YYYY-MM-DD. The day filters compare it as text, so a time of day behind it would
   * break the match with a requested day.
   */
  day: string
  method: Method
  /** Below 0: the money went out. */
  amount: number
  partner: string
  remark: string
}

/** Entries without a document, such as wages and freight. */
const otherEntries = table<Entry & Row>('fundEntries')
/**
 * `from` and `until` are days, and both belong to the frozen period.
 */
const frozen = table<Row & { assetsName: string; money: number; from: string; until: string }>('frozenFunds')

/** The method for each `paymentMethod` of a receipt. */
const methods: Record<string, Method> = { 1: 0, 2: 1, 3: 0, 4: 2 }

function allEntries(): Entry[] {
  // A receipt with a payment method that `methods` doesn't list counts as a bank transfer.
  const received = documentsOf(receipts)
    .filter(({ state }) => state === 'approved')
    .map(({ fields }) => ({
      day: String(fields.receiveTime).slice(0, 10),
      method: methods[String(fields.paymentMethod)] ?? 0,
      amount: Number(fields.receiveMoney),
      partner: customerName(fields.payUserId) ?? '',
      remark: '客户回款',
    }))
  // `applyMoney` is a positive figure, so the minus turns it into spending: 500 becomes -500. The
  // day is that of the settlement, not of the request.
  const paid = documentsOf(paymentRequests)
    .filter(({ state }) => state === 'approved')
    .map(({ fields, settleTime = '' }) => ({
      day: settleTime.slice(0, 10),
      method: 0 as const,
      amount: -Number(fields.applyMoney),
      partner: String(fields.accountName),
      remark: String(fields.payType),
    }))
  return [...otherEntries.all(), ...received, ...paid]
}
/**
 * Rounds once after adding, so that small float errors don't build up through a rounding at each
 * step. An empty list gives 0.
 */
const sum = (list: Entry[]) => round(list.reduce((total, { amount }) => total + amount, 0))
const entriesOn = (day: unknown) => allEntries().filter(entry => entry.day === day)
const entriesUntil = (day: string) => allEntries().filter(entry => entry.day <= day)

route('POST', 'datamanager/balance/listCondition', ({ body }) => {
  const day = String(body.actualDate)
  const todayEntries = entriesOn(day)
  // This includes the day's own entries. Taking them off again gives the balance of the evening
  // before: with 100 at the end of the day, 30 in and 10 out, that is 100 - 20 = 80.
  const todayBalance = sum(entriesUntil(day))
  return {
    data: {
      yesterdayBalance: round(todayBalance - sum(todayEntries)),
      todayBalance,
      todayIncome: sum(todayEntries.filter(({ amount }) => amount > 0)),
      todayExpenditure: -sum(todayEntries.filter(({ amount }) => amount < 0)),
    },
  }
})

// Type 0 asks for income, any other value for spending. The check for '' must come first, because
// Number('') is 0 and would select bank transfers instead of all methods. Amounts go out without a
// sign, since the type already tells the direction.
route('POST', 'datamanager/balanceDetails/balanceDetailsByType', ({ body }) => ({
  data: entriesOn(body.actualDate)
    .filter(({ amount }) => (String(body.type) === '0' ? amount > 0 : amount < 0))
    .filter(({ method }) => body.paymentMethod === '' || Number(body.paymentMethod) === method)
    .map(({ partner, method, amount, remark }) => ({
      businessPartner: partner,
      paymentMethod: method,
      actualAmount: Math.abs(amount),
      rmark: remark,
    })),
}))

route('POST', 'datamanager/balanceDetails/balanceDetails', ({ body }) => {
  // The reply has a row for each of the three methods, with a balance of 0 where there are no
  // entries.
  const entries = entriesUntil(String(body.actualDate))
  return {
    data: ([0, 1, 2] as const).map(method => ({
      paymentMethod: method,
      balance: sum(entries.filter(entry => entry.method === method)),
    })),
  }
})

route('GET', 'datamanager/unavailableBalance/list', ({ query }) => {
  const { actualDate = '' } = query
  // Without a date `actualDate` is '', no start day sorts before it, and the list is empty.
  const rows = frozen.filter(({ from, until }) => from <= actualDate && actualDate <= until)
  return { rows: rows.map(({ id, assetsName, money }) => ({ id, assetsName, money })), total: rows.length }
})

export function addSampleFunds(): void {
  // A negative number gives a day ahead: dayAgo(-90) is 90 days from now.
  const dayAgo = (days: number) => dayjs().subtract(days, 'day').format('YYYY-MM-DD')
  const opening: [Method, number][] = [[0, 21_640_000], [1, 6_280_000], [2, 1_950_000]] // prettier-ignore
  for (const [method, amount] of opening) {
    // These lie before the first repeated entry, 180 days ago, so the later balances build on
    // them.
    otherEntries.add({ day: dayAgo(400), method, amount, partner: '上年结转', remark: '期初余额' })
  }
  /** Entries that come back every so many days. */
  const entries: [interval: number, method: Method, amount: number, partner: string, remark: string][] = [
    [2, 0, -46_800, 'Veltora智运物流有限公司', '剂种运费'],
    [3, 0, 186_400, '城东水务有限公司', '工程进度款'],
    [5, 1, -128_000, '唐山丰润钙业有限公司', '生石灰货款'],
    [6, 0, -23_560.5, '国网冀北电力有限公司', '工厂电费'],
    [7, 1, 92_000, '眉山城市排水有限公司', '运维服务费'],
    [11, 2, 64_000, '华北管网有限公司', '水质监测服务费'],
    [30, 0, -618_200, '公司员工', '工资'],
  ]
  for (let days = 180; days >= 0; days--) {
    for (const [interval, method, amount, partner, remark] of entries) {
      // An entry falls on the days that its interval divides, and all of them fall on today. The
      // amount varies by up to 16 percent: the 92,000 of the 7-day entry, 175 days ago, becomes
      // 92,000 × (1 + 4 / 50) = 99,360.
      if (days % interval) continue
      otherEntries.add({
        day: dayAgo(days),
        method,
        amount: round(amount * (1 + (days % 9) / 50)),
        partner,
        remark,
      })
    }
  }
  const deposits: [string, number, number][] = [
    ['履约保证金', 1_260_000, 200],
    ['银行承兑汇票保证金', 845_000, 60],
    ['农民工工资保证金', 300_000, 20],
  ]
  for (const [assetsName, money, days] of deposits) {
    frozen.add({ assetsName, money, from: dayAgo(days), until: dayAgo(-90) })
  }
}
