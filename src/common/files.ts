/** A stored file, with all the field names that the server's replies use. */
export interface FileReference extends Picture {
  fileKey?: string | number
  fileName?: string | null
  originalName?: string | null
  name?: string | null
  url?: string | null
  path?: string | null
  size?: number | string | null
  fileSize?: number | string | null
}

/** A picture of a report, which has field names of its own. */
export interface Picture {
  attachmentName?: string | null
  attachmentKey?: string | null
  attachmentUrl?: string | null
}

export interface StoredFile {
  fileKey: string
  /** Empty until the look-up has told the name. */
  name: string
  url: string
  size: number
  /** The texts that the server has recognised in the file, such as an invoice's number. */
  contents?: Record<string, unknown>
}

/** A text is the file's key, or its address if it looks like one. */
const storedFile = (file: FileReference | string, isAddress = /^https?:/i): StoredFile => {
  if (typeof file === 'string') {
    const text = file.trim()
    return {
      name: '',
      size: 0,
      ...(isAddress.test(text) ? { fileKey: '', url: text } : { fileKey: text, url: '' }),
    }
  }
  return {
    fileKey: String(file.attachmentKey || file.fileKey || ''),
    name: file.attachmentName || file.fileName || file.originalName || file.name || '',
    url: file.attachmentUrl || file.url || file.path || '',
    size: Number(file.size || file.fileSize) || 0,
  }
}

/**
 * The files in a value of a record or reply, which may be keys joined with ",", the JSON text of a list of keys, a list
 * of keys or of files, or a single file. A file with the same key as another is left out.
 */
export function filesIn(value: unknown): StoredFile[] {
  const files = new Map<string, StoredFile>()
  for (const file of listIn(value).map(file => storedFile(file))) {
    const key = file.fileKey || file.url
    if (key && !files.has(key)) files.set(key, file)
  }
  return [...files.values()]
}

function listIn(value: unknown): (FileReference | string)[] {
  if (!value) return []
  if (Array.isArray(value)) return value.filter(Boolean)
  if (typeof value === 'object') return [value]
  const text = String(value)
  if (!text.trim().startsWith('[')) return text.split(',')
  try {
    return listIn(JSON.parse(text))
  } catch {
    return []
  }
}

const usualNames = [
  'files',
  'storages',
  'fileList',
  'receipts',
  'attachments',
  'fileKeys',
  'fileKey',
  'attachmentIds',
  'annex',
]
/**
 * The files of a document, whose record may have them under any of the usual names. If several names have files, the
 * first with keys counts. An empty `fileList` means that there are no files; other lists may be empty beside keys.
 */
export function filesOfDocument(doc: object): unknown {
  const values = doc as Record<string, unknown>
  if (Array.isArray(values.fileList)) return values.fileList
  const filled = usualNames.filter(name => filesIn(values[name]).length)
  return values[filled.find(name => fileKeys(values[name]).length) ?? filled[0] ?? '']
}
/** The files that a row for this name shows. One of the usual names stands for all of them. */
export const filesUnder = (doc: object, name: string): unknown =>
  usualNames.includes(name) ? filesOfDocument(doc) : (doc as Record<string, unknown>)[name]

/** The pictures in a value of a record: a list, or texts joined with ",", which are keys, addresses or short paths. */
export function picturesIn(value: unknown): StoredFile[] {
  const list: (FileReference | string)[] = Array.isArray(value) ? value : String(value ?? '').split(',')
  return list.map(file => storedFile(file, /[/:]/)).filter(({ fileKey, url }) => fileKey || url)
}

export const fileKeys = (value: unknown): string[] => filesIn(value).flatMap(({ fileKey }) => fileKey || [])

/** The files' keys as records store them: "k1,k2", or "" without files. */
export const keysText = (value: unknown): string => fileKeys(value).join(',')

export function sizeText(size: number): string {
  if (!size) return ''
  if (size < 1024) return `${size}B`
  if (size < 1024 ** 2) return `${(size / 1024).toFixed(1)}KB`
  return `${(size / 1024 ** 2).toFixed(1)}MB`
}

const endings = {
  picture: ['jpg', 'jpeg', 'png', 'gif', 'bmp', 'webp', 'heic'],
  pdf: ['pdf'],
  text: ['doc', 'docx', 'txt', 'wps'],
  table: ['xls', 'xlsx', 'csv', 'et'],
  slides: ['ppt', 'pptx'],
  archive: ['zip', 'rar', '7z'],
}
export type FileKind = keyof typeof endings | 'other'

/** Reads the kind from the ending of the file's name or address. */
export function fileKind(name: string): FileKind {
  const ending = /\.([a-z0-9]+)(?:[?#].*)?$/i.exec(name)?.[1]?.toLowerCase() ?? ''
  return (
    (Object.keys(endings) as (keyof typeof endings)[]).find(kind => endings[kind].includes(ending)) ?? 'other'
  )
}
