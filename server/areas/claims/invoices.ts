import dayjs from 'dayjs'
import { inflateRawSync } from 'node:zlib'
import { now } from '../../clock'
import { documentsOf, kindOf, type Document } from '../../documents'
import { saveFile } from '../../files'
import { refuse, type Fields } from '../../http'
import type { User } from '../../people'
import { table, type Row } from '../../store'

/** An uploaded invoice. The server recognises its amount and date some seconds later. */
export interface Invoice extends Row {
  /** The id of the person who uploaded it. */
  owner: number
  /** The id of the company that bought the goods. */
  buyerId: number
  remark: string
  fileKey: string
  fileName: string
  size: number
  createTime: string
  /** 1: accounting has checked the invoice, so nobody can delete it any more. */
  verificationStatus: 0 | 1
}

export const invoices = table<Invoice>('invoices')

const secondsToRecognise = 20

/** This server can't read invoices: the amount comes from the file's name, or is made up from its size. */
const amountOf = ({ fileName, size }: Invoice) =>
  Number(/\d+\.\d\d/.exec(fileName)?.[0]) || (size % 90_000) / 100 + 10

const isRecognised = ({ createTime }: Invoice) =>
  dayjs(now()).diff(createTime, 'second') >= secondsToRecognise

/**
 * Finds the claim that an invoice belongs to: a claim of its owner with a line of the same amount and remark.
 */
export function claimOf(invoice: Invoice): Document | undefined {
  if (!isRecognised(invoice)) return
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
    ...(isRecognised(invoice) && { amount: amountOf(invoice), issueDate: createTime.slice(0, 10) }),
  }
}

interface InvoiceFile {
  fileName: string
  type: string
  content: Uint8Array
}
export function addInvoice(
  owner: User,
  { fileName, type, content }: InvoiceFile,
  fields: Partial<Invoice>,
): Invoice {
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
    ...fields,
  })
}

const types: Record<string, string> = {
  pdf: 'application/pdf',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
}
export const typeOf = (fileName: string) => types[/\w+$/.exec(fileName.toLowerCase())?.[0] ?? '']

/** Takes the invoices out of a zip file. Files of other types are left out. */
export function unpack(zip: Buffer): InvoiceFile[] {
  const invoiceFiles: InvoiceFile[] = []
  try {
    const end = zip.lastIndexOf('PK\x05\x06', undefined, 'latin1')
    const count = Math.min(zip.readUInt16LE(end + 10), 500)
    let entry = zip.readUInt32LE(end + 16)
    for (let number = 0; number < count; number++) {
      const packedSize = zip.readUInt32LE(entry + 20)
      const nameEnd = entry + 46 + zip.readUInt16LE(entry + 28)
      const header = zip.readUInt32LE(entry + 42)
      const fileName = zip.toString('utf8', entry + 46, nameEnd).replace(/^.*\//, '')
      const start = header + 30 + zip.readUInt16LE(header + 26) + zip.readUInt16LE(header + 28)
      const packed = zip.subarray(start, start + packedSize)
      const type = typeOf(fileName)
      if (type) {
        const isPacked = zip.readUInt16LE(entry + 10) === 8
        const content = isPacked ? inflateRawSync(packed, { maxOutputLength: 20 * 1024 ** 2 }) : packed
        invoiceFiles.push({ fileName, type, content })
      }
      entry = nameEnd + zip.readUInt16LE(entry + 30) + zip.readUInt16LE(entry + 32)
    }
  } catch {
    refuse('压缩包无法读取')
  }
  return invoiceFiles.length ? invoiceFiles : refuse('压缩包中没有发票文件')
}
