import { now } from '../../clock'
import { table, type Row } from '../../store'

/** Who a haulage user proves to be: 1 owner, 2 driver. */
export interface Papers extends Row {
  userId: number
  driveType: 1 | 2
  name: string
  /** 0 being looked at, 1 passed, 2 refused. */
  certificationMark: 0 | 1 | 2
  certificationFailReason?: string
  /** The rest of the form, as it was sent; files by their keys. */
  form: Record<string, unknown>
}

export interface Vehicle extends Row {
  userId: number
  licensePlateNum: string
  form: Record<string, unknown>
}

/** A driver whom an owner invited. */
export interface Invitation extends Row {
  ownerId: number
  driverId: number
  /** 0 not answered, 1 accepted, 2 refused. */
  driverAgree: 0 | 1 | 2
  createTime: string
}

interface Notice extends Row {
  /** Nobody's own: for everyone. */
  userId?: number
  feed: 'notice' | 'activity' | 'system'
  messageTitle: string
  messageContent: string
  createTime: string
  /** 10 asks a driver for his answer to an invitation. */
  messageType: number
  jumpParams: string
}

interface Reward extends Row {
  userId: number
  amount: number
  createTime: string
  description: string
}

export const papers = table<Papers>('haulagePapers')
export const vehicles = table<Vehicle>('vehicles')
export const invitations = table<Invitation>('driverInvitations')
export const notices = table<Notice>('haulageNotices')
export const rewards = table<Reward>('haulageRewards')

export const papersOf = (userId: number, driveType: 1 | 2) =>
  papers.find(each => each.userId === userId && each.driveType === driveType)
export const isDriver = (userId: number) => papersOf(userId, 2)?.certificationMark === 1

/** As their papers say; a newcomer has none yet. */
export const nameOf = (userId: number) =>
  papers.find(each => each.userId === userId && each.certificationMark === 1)?.name ?? ''

export function tellUser(
  userId: number,
  title: string,
  content: string,
  asked?: { invitation: number },
): void {
  notices.add({
    userId,
    feed: 'notice',
    messageTitle: title,
    messageContent: content,
    createTime: now(),
    messageType: asked ? 10 : 0,
    jumpParams: asked ? JSON.stringify({ id: asked.invitation }) : '',
  })
}
