import dayjs from 'dayjs'
import { getRows, send } from '@/api/requests'
import { label, type Codes } from '@/common/codes'
import { currency, multiply, sum, type Amount } from '@/common/money'

/**
 * The company's money on one day, in ten thousands of yuan. If the server has no record of the day, the amounts are
 * undefined.
 */
interface DayOfFunds {
  day: string
  yesterdayBalance?: string
  todayBalance?: string
  income?: string
  expense?: string
  unavailable: { assetsName: string; money: string }[]
  /** The sum of the unavailable money, in yuan. */
  total: number
}

export const inTenThousands = (amount: Amount) => currency(multiply(amount, 0.0001))

const form = 'YYYY-MM-DD'
export const today = () => dayjs().format(form)
export const dayAfter = (day: string, step: 1 | -1) => dayjs(day).add(step, 'day').format(form)

interface Balance {
  yesterdayBalance?: Amount
  todayBalance?: Amount
  todayIncome?: Amount
  todayExpenditure?: Amount
}
export async function loadDay(actualDate: string): Promise<DayOfFunds> {
  const [balance, { rows }] = await Promise.all([
    send<Balance | undefined>('POST datamanager/balance/listCondition', { actualDate, type: 2 }),
    getRows<{ assetsName: string; money: Amount }>('datamanager/unavailableBalance/list', { actualDate }),
  ])
  return {
    day: actualDate,
    ...(balance &&
      Object.keys(balance).length && {
        yesterdayBalance: inTenThousands(balance.yesterdayBalance),
        todayBalance: inTenThousands(balance.todayBalance),
        income: inTenThousands(balance.todayIncome),
        expense: inTenThousands(balance.todayExpenditure),
      }),
    unavailable: rows.map(({ assetsName, money }) => ({ assetsName, money: inTenThousands(money) })),
    total: sum(rows.map(({ money }) => money)),
  }
}

// --- The entries behind a figure

const methods: Codes = { 0: '电汇', 1: '银行承兑', 2: '商业汇票' }
export const methodTabs = ['全部', ...Object.values(methods)]

export interface FundEntry {
  name: string
  method?: string
  /** In yuan. */
  amount: Amount
  remark?: string
}
export type Flow = 'income' | 'expense'

/** Loads the money that came in or went out on a day. Tab 0 means all ways of payment, any other tab a single one. */
export async function loadFlow(actualDate: string, flow: Flow, tab: number): Promise<FundEntry[]> {
  interface Entry {
    businessPartner: string
    paymentMethod: number
    actualAmount: Amount
    rmark?: string
  }
  const query = { actualDate, paymentMethod: tab ? tab - 1 : '', type: flow === 'income' ? '0' : '1' }
  const entries = await send<Entry[] | null>('POST datamanager/balanceDetails/balanceDetailsByType', query)
  return (entries ?? []).map(({ businessPartner, paymentMethod, actualAmount, rmark }) => ({
    name: businessPartner,
    method: label(methods, paymentMethod) || '未知',
    amount: actualAmount,
    remark: rmark,
  }))
}

/** Loads the balance at the end of a day, with an entry for each way of payment. */
export async function loadBalance(actualDate: string): Promise<FundEntry[]> {
  type Entry = { paymentMethod: number; balance: Amount }
  const entries = await send<Entry[] | null>('POST datamanager/balanceDetails/balanceDetails', { actualDate })
  return (entries ?? []).map(({ paymentMethod, balance }) => ({
    name: label(methods, paymentMethod) || '商业汇票',
    amount: balance,
  }))
}
