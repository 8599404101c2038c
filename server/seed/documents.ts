import dayjs from 'dayjs'
import { at } from '../clock'
import { write } from '../documents'
import { copy, entrust, flowOf, openTaskOf, pass, reject, start, withdraw, type Flow } from '../flows'
import type { Fields } from '../http'
import { kinds } from '../kinds'
import type { DocumentKind } from '../kinds/kind'
import { messages } from '../messages'
import { byNickName, staff, type User } from '../people'
import { drafts, filed, pastLeaves } from './documentTexts'

/** What an approver or the applicant did next. */
type Move = [
  who: string,
  did: 'pass' | 'reject' | 'entrust' | 'copy' | 'withdraw',
  /** The opinion; of a copy whom it goes to. */
  text?: string,
  /** The next approver, the node to go back to, or who is entrusted. */
  to?: string,
]

export interface Sample {
  flowType: string
  /** A person, or a department: somebody who works there. */
  by: string
  /** Days ago, and the time of that day. */
  filed: [days: number, time: string]
  fields: Fields
  moves?: Move[]
}

const person = (name: string): User => {
  const user =
    byNickName(name) ??
    staff()
      .filter(each => each.deptName === name)
      .at(-1)
  if (!user) throw new Error(`No ${name} in the sample company`)
  return user
}

const kindOf = (flowType: string): DocumentKind => {
  const kind = kinds.find(each => each.flowType === flowType)
  if (!kind) throw new Error(`No documents of ${flowType}`)
  return kind
}

const form = 'YYYY-MM-DD HH:mm:ss'
/** Early in the day some of it has not come yet. */
const notAhead = (time: dayjs.Dayjs) => (time.isAfter(dayjs()) ? dayjs() : time).format(form)
const moment = (days: number, time: string) =>
  notAhead(dayjs(`${dayjs().subtract(days, 'day').format('YYYY-MM-DD')} ${time}`))

function lay({ flowType, by, filed: [days, time], fields, moves = [] }: Sample, submitted = true): void {
  const filedAt = moment(days, time)
  const { id } = at(filedAt, () => write(kindOf(flowType), person(by), fields, submitted))
  const flow = flowOf(flowType, id)
  if (flow) follow(flow, filedAt, moves)
}

function follow(flow: Flow, since: string, moves: Move[]): void {
  let time = since
  for (const move of moves) {
    time = notAhead(dayjs(time).add(67, 'minute'))
    at(time, () => act(flow, move))
  }
}

function act(flow: Flow, [who, did, text = '同意', to = '']: Move): void {
  const user = person(who)
  const task = openTaskOf(flow)?.id
  if (did === 'pass') pass(task, user, text, to || undefined)
  else if (did === 'reject') reject(task, user, text, to || 'start')
  else if (did === 'entrust') entrust(task, user, to, text)
  else if (did === 'copy') copy(task, user, text)
  else withdraw(flow, user)
}

export function layDocuments(): void {
  for (const sample of drafts) lay(sample, false)
  const all = [...pastLeaves, ...filed].sort(
    (one, other) => other.filed[0] - one.filed[0] || one.filed[1].localeCompare(other.filed[1]),
  )
  for (const sample of all) lay(sample)

  // The record that the evaluation screen always shows.
  const requisition = at(moment(60, '10:20'), () => start('apply', 740, person('刘洋')))
  follow(requisition, moment(60, '10:20'), [['赵磊', 'reject', '预算依据不足，请附三家报价']])
  const again = moment(58, '09:05')
  at(again, () => start('apply', 740, person('刘洋')))
  follow(requisition, again, [
    ['赵磊', 'pass', '同意，按最低报价执行'],
    ['孙悦', 'pass', '已归档'],
  ])

  // People have read what came before yesterday.
  const yesterday = moment(1, '00:00')
  for (const message of messages.all()) if (message.createTime < yesterday) message.readStatus = 1
}

/** So many more tasks that wait for the first approver, for measuring. */
export function layTasks(count: number): void {
  const samples = filed.filter(sample => sample.by === '林晓')
  for (let n = 0; n < count; n++) {
    const { flowType, fields } = samples[n % samples.length]
    lay({ flowType, by: '林晓', filed: [0, '08:30'], fields })
  }
}
