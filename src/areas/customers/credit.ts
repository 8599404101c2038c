/*
 * Describes how the debts and the credit of customers are requested, filtered and shown. The list
 * of debtors turns its filters into a query, and its rows open other screens with the customer's
 * id and name. The two histories share one shape: a request by customer id that fetches everything
 * at once, and a card for a single entry. The evaluation table pairs a list of columns with its
 * own request. Empty amounts become undefined on the way to the screen, so that a zero is not
 * shown as a debt.
 */
import { codeOptions, customers } from '@/api/lookups'
import { getList, getRows } from '@/api/requests'
import { creditLevels } from '@/common/codes'
import { formatDate } from '@/common/format'
import { formatNumber } from '@/common/money'
import { blankIfZero } from '@/common/json'
import { isSame } from '@/common/options'
import { levelTag } from '@/business/credit/levels'
import { salesAreas } from '@/business/salesAreas'
import type { Card, Filters, Id, List, Shown } from '@/documents/shapes'
import { open } from '@/host'
import DebtFigures from './DebtFigures.vue'

const path = 'datamanager/userCredit'

// --- The list of debts of customers and their using units

export interface Debtor {
  userId: Id
  subUserId?: Id
  companyName: string
  customerLevel: Id
  /** The debt in yuan. Below 0 the customer has paid in advance. */
  unReceiveMoney?: number
  unOpenInvoiceQuantity?: number
  receiveTime?: string
  companyReceiveMoney?: number
}

/**
 * The limits are in units of 10,000 yuan. The filter uses the position in this array as its value,
 * so the order here decides what a chosen value means. Neighbouring ranges share a limit: 20 ends
 * the first and begins the second. The last one has a very large number in place of an open end.
 */
const ranges = [
  { label: '0-20万', from: 0, to: 20 },
  { label: '20-50万', from: 20, to: 50 },
  { label: '50-100万', from: 50, to: 100 },
  { label: '100万以上', from: 100, to: 9999999999 },
]

/**
 * A row counts as a using unit only if it has a second id that differs from the first. A row with
 * the same id twice is the contract customer itself.
 */
const isUnit = ({ userId, subUserId }: Debtor) => !!subUserId && !isSame(subUserId, userId)

export function openPortrait(debtor: Debtor) {
  const { userId, subUserId, companyName: userName } = debtor
  // For a contract customer this is false, and spreading false adds nothing, so the two unit
  // parameters are left out altogether.
  const unit = isUnit(debtor) && { subUserId, subCompanyName: userName }
  return open('/pages/data/credit', { userId, userName, ...unit })
}
/**
 * Opens a screen about the customer that signed the contracts. The row of a using unit has that customer's id, but not
 * its name.
 */
const openForParty = (screen: string) => (debtor: Debtor) =>
  open(screen, { userId: debtor.userId, userName: isUnit(debtor) ? '' : debtor.companyName })
export const openLetters = openForParty('/pages/customer/demandPaymentBook')

export const debtors: List<Debtor> = {
  title: '信用评价',
  heading: 'companyName',
  // The row of a contract customer gets undefined, so only using units are labelled.
  tag: debtor => (isUnit(debtor) ? { label: '使用单位', tone: 'plain' } : undefined),
  rows: [
    {
      value: ({ customerLevel }) => levelTag(customerLevel),
      kind: 'tag',
      open: openForParty('/pages/customer/credit'),
    },
    { component: DebtFigures },
  ],
  filters: [
    { key: 'salesArea', label: '选择区域', kind: 'radio', options: salesAreas },
    {
      key: 'customerLevel',
      label: '信用等级',
      kind: 'choice',
      placeholder: '全部等级',
      options: codeOptions(creditLevels),
    },
    {
      key: 'userId',
      label: '客户名称',
      kind: 'choice',
      placeholder: '全部客户',
      options: customers,
      nameKey: 'companyName',
    },
    {
      key: 'range',
      label: '欠款金额区间',
      kind: 'choice',
      placeholder: '全部金额',
      options: ranges.map(({ label }, value) => ({ value: String(value), label })),
    },
  ],
  always: { salesArea: '', companyName: '' },
  pageSize: 20,
  // The chosen range arrives as a position in text form: "1" finds 20 to 50, which is sent as
  // debtFrom 200000 and debtTo 500000. Without a choice the lookup gives undefined and no limits
  // are sent. The customer's id is taken out of the query here; the other filters pass through
  // unchanged.
  request({ range, userId, ...query }: Filters) {
    const limits = ranges[range]
    const debt = limits && { debtFrom: limits.from * 10_000, debtTo: limits.to * 10_000 }
    return getRows(`${path}/listForApp`, { ...query, ...debt })
  },
  open: openForParty('/pages/customer/progress'),
}

// --- The history of a customer, the newest entry first

export interface History<Entry> {
  title: (userName: string) => string
  request: (userId: string) => Promise<Entry[]>
  card: Card<Entry>
}

interface Arrears {
  title?: string
  arrearsMoney: number
  oneMonthNotReceiveMoney?: number
  twoMonthNotReceiveMoney?: number
  threeMonthNotReceiveMoney?: number
  createTime: string
  status?: string
  detail?: { label: string; value: string }[]
}
/** 12.35万, and 0万 for a debt that is paid. */
export const inTenThousands = (yuan?: number) => `${formatNumber(yuan, { unit: '' })}万`
/**
 * Zero, a missing amount and text that is no number all give undefined instead of 0万. A negative
 * amount is still shown.
 */
const ifOwed = (yuan?: number) => (Number(yuan) ? inTenThousands(yuan) : undefined)
/**
 * Asks for a whole history in one request. Entries beyond the first thousand are not fetched.
 */
const onePage = { pageNum: 1, pageSize: 1000 }

export const arrears: History<Arrears> = {
  title: userName => userName || '欠款记录',
  request: userId => getList(`${path}/clickListForApp`, { userId, ...onePage }),
  card: {
    // The fallback covers a title that is null or missing. An empty title stays empty.
    heading: ({ title }) => title ?? '欠款',
    tag: ({ arrearsMoney }) => ({ label: `欠款金额 ${inTenThousands(arrearsMoney)}`, tone: 'wait' }),
    rows: [
      { label: '欠款1个月内', value: row => ifOwed(row.oneMonthNotReceiveMoney), tone: () => 'good' },
      {
        label: '欠款1~2个月内',
        value: row => ifOwed(row.twoMonthNotReceiveMoney),
        tone: () => 'wait',
      },
      {
        label: '欠款3个月及以上',
        value: row => ifOwed(row.threeMonthNotReceiveMoney),
        tone: () => 'bad',
      },
      { value: 'createTime', kind: 'date' },
      {
        // Puts each detail on a line of its own. An empty list joins to an empty text, which
        // becomes undefined just like a missing list.
        value: ({ detail }) =>
          detail?.map(({ label, value }) => `${label}：${value}`).join('\n') || undefined,
      },
    ],
  },
}

interface Adjustment {
  title: string
  creditLevel: Id
  description: string
  remark?: string
  createTime: string
  status?: string
}
export const adjustments: History<Adjustment> = {
  title: userName => `${userName}调整记录`,
  request: userId => getList('datamanager/customer/clickLineCreditCapacitySurplus', { userId, ...onePage }),
  card: {
    heading: 'title',
    tag: ({ creditLevel }) => levelTag(creditLevel),
    rows: [
      { value: 'description' },
      { value: 'remark' },
      { value: ({ createTime }) => formatDate(createTime, 'YYYY-MM-DD HH:mm') },
    ],
  },
}

// --- The table with the credit of all customers

interface Evaluation {
  id: Id
  companyReferred: string
  salesArea: string
  creditLevel: Id
  actionPlan?: string
  notOpenInvoiceQuantity?: number
  receiveMoney?: number
  openInvoiceNotReceiveMoney?: number
  oneMonthNotReceiveMoney?: number
  twoMonthNotReceiveMoney?: number
  threeMonthNotReceiveMoney?: number
  createTime?: string
}
/**
 * The names of the fields that hold a number, so that a column of money can't be made from a text
 * field: receiveMoney qualifies, createTime doesn't. The "-?" removes the optional mark, which
 * would otherwise add undefined to the resulting names.
 */
type NumberKey = {
  [Key in keyof Evaluation]-?: Evaluation[Key] extends number | undefined ? Key : never
}[keyof Evaluation]
const amount = (label: string, key: NumberKey): Shown<Evaluation> => ({
  label,
  // Turns whatever blank or zero value is left into undefined, so an amount of nothing counts as
  // no value.
  value: row => blankIfZero(row[key]) || undefined,
  kind: 'money',
})

export const evaluation: Shown<Evaluation>[] = [
  { label: '客户名称', value: 'companyReferred' },
  { label: '销售区域', value: 'salesArea' },
  {
    label: '信用等级',
    value: ({ creditLevel }) => levelTag(creditLevel, 'short'),
    kind: 'tag',
  },
  { label: '跟进方案', value: 'actionPlan' },
  amount('未开票吨数', 'notOpenInvoiceQuantity'),
  amount('欠款金额', 'receiveMoney'),
  amount('开票欠款', 'openInvoiceNotReceiveMoney'),
  amount('1个月欠款金额', 'oneMonthNotReceiveMoney'),
  amount('2个月欠款金额', 'twoMonthNotReceiveMoney'),
  amount('3个月以上欠款金额', 'threeMonthNotReceiveMoney'),
  { label: '更新时间', value: 'createTime', kind: 'time' },
]
/**
 * The id is sent as an empty text when no customer is chosen, and paging and other filters go
 * along as they are.
 */
export const evaluations = ({ userId = '', ...page }: Filters) =>
  getRows<Evaluation>(`${path}/list`, { ...page, userId })
