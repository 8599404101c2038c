import dayjs from 'dayjs'
import { at } from '../clock'
import { write, type DocumentKind } from '../documents'
import { copy, entrust, flowOf, openTaskOf, pass, reject, start, withdraw, type Flow } from '../flows'
import type { Fields } from '../http'
import { kinds } from '../kinds'
import { messages } from '../messages'
import { byNickName, staff, type User } from '../people'
import { scenes } from '../scenes'
import { drafts, filed, pastLeaves } from './documentTexts'

/** What an approver or the applicant did next. */
export type Move = [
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

  layScenes()
}

/** So many more tasks that wait for the first approver, for measuring. */
export function layTasks(count: number): void {
  const samples = filed.filter(sample => sample.by === '林晓')
  for (let n = 0; n < count; n++) {
    const { flowType, fields } = samples[n % samples.length]
    lay({ flowType, by: '林晓', filed: [0, '08:30'], fields })
  }
}

function layScenes(): void {
  const template = { titleTemplate: '审批提醒', urlTemplate: 'pages/process/process' }
  scenes.add({
    sceneName: '审批到达提醒',
    sceneCode: 'APPROVAL_ARRIVED',
    description: '单据到达审批人时，提醒审批人及时处理',
    triggerType: '1',
    receiverTypelist: '3',
    specialReceiverUserIds: '',
    msgTypeList: ['3'],
    templateList: [{ msgType: '3', ...template, msgTemplate: '您有一条新的审批，请及时处理' }],
  })
  scenes.add({
    sceneName: '合同到期预警',
    sceneCode: 'CONTRACT_EXPIRING',
    description: '合同到期前三十天，每天上午提醒合同负责人办理续签或终止',
    triggerType: '2',
    receiverTypelist: ['1', '4'],
    specialReceiverUserIds: [String(person('郑华').userId), String(person('周明').userId)],
    msgTypeList: ['1', '4'],
    templateList: [
      { msgType: '1', smsCode: 'SMS_1024', msgTemplate: '合同即将到期，请登录工作台查看' },
      { msgType: '4', ...template, titleTemplate: '合同到期预警', msgTemplate: '合同即将到期，请尽快处理' },
    ],
  })
}
