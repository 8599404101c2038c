import { now } from '../../clock'
import { table, type Row } from '../../store'

/** The identity papers of a vehicle owner or driver. */
export interface Papers extends Row {
  userId: number
  /** 1: as an owner, 2: as a driver. */
  driveType: 1 | 2
  name: string
  /** 0: not checked yet, 1: accepted, 2: refused. */
  certificationMark: 0 | 1 | 2
  certificationFailReason?: string
  /** All other fields of the form. Photos stand there with their keys. */
  form: Record<string, unknown>
}

export interface Vehicle extends Row {
  userId: number
  licensePlateNum: string
  form: Record<string, unknown>
}

/** An owner's invitation to a driver. */
export interface Invitation extends Row {
  ownerId: number
  driverId: number
  /** 0: not answered, 1: accepted, 2: refused. */
  driverAgree: 0 | 1 | 2
  createTime: string
}

/** A message to drivers and vehicle owners. */
interface Notice extends Row {
  /** The receiver. Without one the message is for everybody. */
  userId?: number
  feed: 'notice' | 'activity' | 'system'
  messageTitle: string
  messageContent: string
  createTime: string
  /** 10: the app asks the driver to answer an invitation. */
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
  papers.find(entry => entry.userId === userId && entry.driveType === driveType)
export const isDriver = (userId: number) => papersOf(userId, 2)?.certificationMark === 1

/** The name in a person's accepted papers. New users have none yet. */
export const nameOf = (userId: number) =>
  papers.find(entry => entry.userId === userId && entry.certificationMark === 1)?.name ?? ''

/** Sends a message. With an invitation it asks the driver to answer. */
export function tellUser(
  userId: number,
  title: string,
  content: string,
  question?: { invitation: number },
): void {
  notices.add({
    userId,
    feed: 'notice',
    messageTitle: title,
    messageContent: content,
    createTime: now(),
    messageType: question ? 10 : 0,
    jumpParams: question ? JSON.stringify({ id: question.invitation }) : '',
  })
}
