import dayjs from 'dayjs'
import { multiply, sum, type Amount } from '@/common/money'

/** A part of a journey from one place to the next, with its costs. */
export interface Leg {
  startDate: string
  endDate: string
  startPlace: string
  endPlace: string
  seatType: string
  seatMoney: Amount
  offDay: Amount
  /** The allowance that the company pays for the days. */
  standardMoney: Amount
  roomMoney: Amount
  transportMoney: Amount
  otherType: string
  otherMoney: Amount
}

const dailyAllowance = 150
export const allowance = ({ offDay }: Leg) => multiply(dailyAllowance, offDay)

/** The number of days with the first and the last one. The dates may come in any order. */
export const daysOf = ({ startDate, endDate }: Leg) =>
  startDate && endDate ? Math.abs(dayjs(endDate).diff(startDate, 'day')) + 1 : undefined

export const costs = [
  ['车船飞机费', 'seatMoney'],
  ['出差补助', 'standardMoney'],
  ['住宿费', 'roomMoney'],
  ['交通费', 'transportMoney'],
  ['其他费用', 'otherMoney'],
] as const

export const costOf = (leg: Leg) => sum(costs.map(([, key]) => leg[key]))
export const totalOf = (legs: Leg[]) => sum(legs.map(costOf))
