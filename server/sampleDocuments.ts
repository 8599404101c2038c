import dayjs from 'dayjs'
import { atTime, timeAgo, untilNow } from './clock'
import { kindOf, saveDocument } from './documents'
import { saveFile } from './files'
import { copy, entrust, flowOf, openTaskOf, pass, reject, startFlow, withdraw, type Flow } from './flows'
import type { Fields } from './http'
import { messages } from './messages'
import { saveOpinion } from './opinions'
import { byNickName, staff, type User } from './people'

// Adds sample documents with a believable past: they are filed and approved by the same functions that answer
// requests, at the time of the sample.

/** The next step of an approval. */
export type Move = [
  person: string,
  action: 'pass' | 'reject' | 'entrust' | 'copy' | 'withdraw',
  /** The reason for the decision. For a copy: who gets it. */
  text?: string,
  /** The next approver, the node that the document goes back to, or the person who decides instead. */
  target?: string,
  /** The text that the approver writes into the document. */
  opinion?: string,
]

export interface Sample {
  flowType: string
  /** The applicant: a person's name, or a department's for somebody who works there. */
  by: string
  /** When the document was filed: how many days ago, and at what time. */
  filed: [days: number, time: string]
  fields: Fields
  moves?: Move[]
  isDraft?: boolean
}

/** Finds a person by name, or somebody who works in the department of this name. */
export const personNamed = (name: string): User => {
  const user =
    byNickName(name) ??
    staff()
      .filter(({ deptName }) => deptName === name)
      .at(-1)
  if (!user) throw new Error(`No ${name} in the sample company`)
  return user
}

function addSampleDocument({ flowType, by, filed: [days, time], fields, moves = [], isDraft }: Sample): void {
  const filedAt = timeAgo(days, time)
  const { id } = atTime(filedAt, () => saveDocument(kindOf(flowType), personNamed(by), fields, !isDraft))
  const flow = flowOf(flowType, id)
  if (flow) makeMoves(flow, filedAt, moves)
}

function makeMoves(flow: Flow, startTime: string, moves: Move[]): void {
  let time = startTime
  for (const move of moves) {
    time = untilNow(dayjs(time).add(67, 'minute'))
    atTime(time, () => makeMove(flow, move))
  }
}

function makeMove(flow: Flow, [name, action, text = '同意', target = '', opinion]: Move): void {
  const user = personNamed(name)
  const { id: taskId, node = '' } = openTaskOf(flow) ?? {}
  if (opinion) {
    const { flowType, businessId } = flow
    saveOpinion({ flowType, businessId, auditPointName: node, signName: name, auditRemark: opinion, node })
  }
  if (action === 'pass') pass(taskId, user, text, target || undefined)
  else if (action === 'reject') reject(taskId, user, text, target || 'start')
  else if (action === 'entrust') entrust(taskId, user, target, text)
  else if (action === 'copy') copy(taskId, user, text)
  else withdraw(flow, user)
}

/** Adds documents with their approvals, the oldest first. */
export function addSamples(samples: Sample[]): void {
  const inOrder = [...samples].sort((a, b) => b.filed[0] - a.filed[0] || a.filed[1].localeCompare(b.filed[1]))
  inOrder.forEach(addSampleDocument)
  markOldMessagesRead()
}

/** Adds an approval whose document is no document of a `ServedKind`. */
export function addFlow(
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
  markOldMessagesRead()
}

/** Marks all messages from before yesterday as read. */
function markOldMessagesRead(): void {
  const yesterday = timeAgo(1, '00:00')
  for (const message of messages.all()) if (message.createTime < yesterday) message.readStatus = 1
}

/** Adds so many tasks for the first approver, to measure long lists. */
export function addSampleTasks(count: number): void {
  for (let number = 1; number <= count; number++) {
    const fields = { reason: `第${number}次办理年检`, licenseType: '营业执照副本', borrowedDays: 3 }
    addSampleDocument({ flowType: 'licenseBorrowApplication', by: '林晓', filed: [0, '08:30'], fields })
  }
}

/** Makes a PDF file of one page. It can show Latin letters only, as it has no font of its own. */
export function pdfPage(...lines: string[]): Buffer {
  const text = lines.map(line => `(${line}) Tj T*`).join(' ')
  const content = `BT /F1 20 Tf 60 760 Td 34 TL ${text} ET`
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${content.length}>>stream\n${content}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
  ]
  let file = '%PDF-1.4\n'
  const offsets = objects.map((object, index) => {
    const offset = file.length
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
    return `${String(offset).padStart(10, '0')} 00000 n \n`
  })
  const table = file.length
  const size = objects.length + 1
  file += `xref\n0 ${size}\n0000000000 65535 f \n${offsets.join('')}`
  return Buffer.from(`${file}trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${table}\n%%EOF`)
}

/** Stores a PDF file with these lines, and returns its key. */
export const sampleFile = (name: string, ...lines: string[]) =>
  saveFile(`${name}.pdf`, 'application/pdf', pdfPage(...lines)).fileKey
