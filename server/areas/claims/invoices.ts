import dayjs from 'dayjs'
import { inflateRawSync } from 'node:zlib'
import { now } from '../../clock'
import { documentsOf, kindOf, type Document } from '../../documents'
import { saveFile } from '../../files'
import { refuse, type Fields } from '../../http'
import type { User } from '../../people'
import { table, type Row } from '../../store'

/** An invoice as it was uploaded. What it says is read off it later. */
export interface Invoice extends Row {
  owner: number
  buyerId: number
  remark: string
  fileKey: string
  fileName: string
  size: number
  createTime: string
  /** 1 = accounting has checked it: it can't be deleted any more. */
  verificationStatus: 0 | 1
}

export const invoices = table<Invoice>('invoices')

/** How long the reading takes, in seconds. */
const readingTime = 20

/** A stand-in for the reading: the amount is in the file's name, or made up from its size. */
const amountOf = ({ fileName, size }: Invoice) =>
  Number(/\d+\.\d\d/.exec(fileName)?.[0]) || (size % 90_000) / 100 + 10

const isRead = ({ createTime }: Invoice) => dayjs(now()).diff(createTime, 'second') >= readingTime

/** The claim that uses an invoice: its owner's, with a line of the same amount for the same matter. */
export function claimOf(invoice: Invoice): Document | undefined {
  if (!isRead(invoice)) return
  const amount = amountOf(invoice)
  return documentsOf(kindOf('reimbursement')).find(
    ({ applicant, state, fields }) =>
      applicant === invoice.owner &&
      ['review', 'approved'].includes(state) &&
      (fields.details as Fields[]).some(
        line => Number(line.invoiceAmount) === amount && line.remark === invoice.remark,
      ),
  )
}

export function viewInvoice(invoice: Invoice, numberOf: (claim: Document) => unknown): Fields {
  const { id, remark, buyerId, verificationStatus, createTime } = invoice
  const claim = claimOf(invoice)
  return {
    id,
    remark,
    buyerId,
    verificationStatus,
    reimbursementNo: claim ? numberOf(claim) : '',
    ...(isRead(invoice) && { amount: amountOf(invoice), issueDate: createTime.slice(0, 10) }),
  }
}

interface Sent {
  fileName: string
  type: string
  content: Uint8Array
}
export function addInvoice(owner: User, { fileName, type, content }: Sent, given: Partial<Invoice>): Invoice {
  const { fileKey, size } = saveFile(fileName, type, content)
  return invoices.add({
    owner: owner.id,
    buyerId: owner.companyId,
    remark: '',
    fileKey,
    fileName,
    size,
    createTime: now(),
    verificationStatus: 0,
    ...given,
  })
}

const types: Record<string, string> = {
  pdf: 'application/pdf',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
}
export const typeOf = (fileName: string) => types[/\w+$/.exec(fileName.toLowerCase())?.[0] ?? '']

/** The invoices in a zip file; other files in it don't count. */
export function unpack(zip: Buffer): Sent[] {
  const found: Sent[] = []
  try {
    const end = zip.lastIndexOf('PK\x05\x06', undefined, 'latin1')
    const count = Math.min(zip.readUInt16LE(end + 10), 500)
    let entry = zip.readUInt32LE(end + 16)
    for (let number = 0; number < count; number++) {
      const packed = zip.readUInt32LE(entry + 20)
      const nameEnd = entry + 46 + zip.readUInt16LE(entry + 28)
      const at = zip.readUInt32LE(entry + 42)
      const fileName = zip.toString('utf8', entry + 46, nameEnd).replace(/^.*\//, '')
      const start = at + 30 + zip.readUInt16LE(at + 26) + zip.readUInt16LE(at + 28)
      const raw = zip.subarray(start, start + packed)
      const type = typeOf(fileName)
      if (type) {
        const isPacked = zip.readUInt16LE(entry + 10) === 8
        const content = isPacked ? inflateRawSync(raw, { maxOutputLength: 20 * 1024 ** 2 }) : raw
        found.push({ fileName, type, content })
      }
      entry = nameEnd + zip.readUInt16LE(entry + 30) + zip.readUInt16LE(entry + 32)
    }
  } catch {
    refuse('压缩包无法读取')
  }
  return found.length ? found : refuse('压缩包中没有发票文件')
}
