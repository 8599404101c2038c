import dayjs from 'dayjs'
import { atTime } from './clock'
import { kindOf, saveDocument } from './documents'
import { saveFile } from './files'
import { copy, entrust, flowOf, openTaskOf, pass, reject, startFlow, withdraw, type Flow } from './flows'
import type { Fields } from './http'
import { messages } from './messages'
import { saveOpinion } from './opinions'
import { byNickName, staff, type User } from './people'

// A believable past, laid through the engines themselves as if it were that time.

/** What an approver or the applicant did next. */
export type Move = [
  who: string,
  did: 'pass' | 'reject' | 'entrust' | 'copy' | 'withdraw',
  /** The opinion; of a copy whom it goes to. */
  text?: string,
  /** The next approver, the node to go back to, or who is entrusted. */
  to?: string,
  /** What was written into the document with it. */
  wrote?: string,
]

export interface Sample {
  flowType: string
  /** A person, or a department: somebody who works there. */
  by: string
  /** Days ago, and the time of that day. */
  filed: [days: number, time: string]
  fields: Fields
  moves?: Move[]
  /** Not sent yet. */
  isDraft?: boolean
}

/** So many days ahead, or back. */
export const day = (ahead: number) => dayjs().add(ahead, 'day').format('YYYY-MM-DD')
export const hourOn = (ahead: number, hour: '09' | '12' | '13' | '17') => `${day(ahead)} ${hour}:00:00`

export const personNamed = (name: string): User => {
  const user =
    byNickName(name) ??
    staff()
      .filter(each => each.deptName === name)
      .at(-1)
  if (!user) throw new Error(`No ${name} in the sample company`)
  return user
}

const form = 'YYYY-MM-DD HH:mm:ss'
/** Early in the day some of it has not come yet. */
const notAhead = (time: dayjs.Dayjs) => (time.isAfter(dayjs()) ? dayjs() : time).format(form)
export const timeAgo = (days: number, time: string) => notAhead(dayjs(`${day(-days)} ${time}`))

function addSampleDocument({ flowType, by, filed: [days, time], fields, moves = [], isDraft }: Sample): void {
  const filedAt = timeAgo(days, time)
  const { id } = atTime(filedAt, () => saveDocument(kindOf(flowType), personNamed(by), fields, !isDraft))
  const flow = flowOf(flowType, id)
  if (flow) makeMoves(flow, filedAt, moves)
}

function makeMoves(flow: Flow, since: string, moves: Move[]): void {
  let time = since
  for (const move of moves) {
    time = notAhead(dayjs(time).add(67, 'minute'))
    atTime(time, () => makeMove(flow, move))
  }
}

function makeMove(flow: Flow, [who, did, text = '同意', to = '', wrote]: Move): void {
  const user = personNamed(who)
  const { id: task, node = '' } = openTaskOf(flow) ?? {}
  if (wrote) {
    const { flowType, businessId } = flow
    saveOpinion({ flowType, businessId, auditPointName: node, signName: who, auditRemark: wrote, node })
  }
  if (did === 'pass') pass(task, user, text, to || undefined)
  else if (did === 'reject') reject(task, user, text, to || 'start')
  else if (did === 'entrust') entrust(task, user, to, text)
  else if (did === 'copy') copy(task, user, text)
  else withdraw(flow, user)
}

/** Documents with what became of them, in the order of their time. */
export function addSampleDocuments(samples: Sample[]): void {
  const inOrder = [...samples].sort((a, b) => b.filed[0] - a.filed[0] || a.filed[1].localeCompare(b.filed[1]))
  inOrder.forEach(addSampleDocument)
  readOldMessages()
}

/** An approval without a document of its own. */
export function addSampleFlow(
  flowType: string,
  businessId: number,
  by: string,
  filed: Sample['filed'],
  moves: Move[],
) {
  const time = timeAgo(...filed)
  makeMoves(
    atTime(time, () => startFlow(flowType, businessId, personNamed(by))),
    time,
    moves,
  )
  readOldMessages()
}

/** People have read what came before yesterday. */
function readOldMessages(): void {
  const yesterday = timeAgo(1, '00:00')
  for (const message of messages.all()) if (message.createTime < yesterday) message.readStatus = 1
}

/** So many more tasks that wait for the first approver, for measuring. */
export function addSampleTasks(count: number): void {
  for (let number = 1; number <= count; number++) {
    const fields = { reason: `第${number}次办理年检`, licenseType: '营业执照副本', borrowedDays: 3 }
    addSampleDocument({ flowType: 'licenseBorrowApplication', by: '林晓', filed: [0, '08:30'], fields })
  }
}

/** A page to look at. Its letters are plain: such a small file brings no font along. */
export function pdfPage(...lines: string[]): Buffer {
  const text = lines.map(line => `(${line}) Tj T*`).join(' ')
  const drawn = `BT /F1 20 Tf 60 760 Td 34 TL ${text} ET`
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${drawn.length}>>stream\n${drawn}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
  ]
  let file = '%PDF-1.4\n'
  const places = objects.map((object, index) => {
    const place = file.length
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
    return `${String(place).padStart(10, '0')} 00000 n \n`
  })
  const table = file.length
  const size = objects.length + 1
  file += `xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}`
  return Buffer.from(`${file}trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${table}\n%%EOF`)
}

export const sampleFile = (name: string, ...lines: string[]) =>
  saveFile(`${name}.pdf`, 'application/pdf', pdfPage(...lines)).fileKey
