import dayjs from 'dayjs'
import { multiply, sum, type Amount } from '@/common/money'

/** A leg of a journey, with what it cost. */
export interface Leg {
  startDate: string
  endDate: string
  startPlace: string
  endPlace: string
  seatType: string
  seatMoney: Amount
  offDay: Amount
  /** What the company grants for each day. */
  standardMoney: Amount
  roomMoney: Amount
  transportMoney: Amount
  otherType: string
  otherMoney: Amount
}

const allowanceOfADay = 150
export const allowance = ({ offDay }: Leg) => multiply(allowanceOfADay, offDay)

/** Both days count, whichever was chosen first. */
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
