/** A stored file under all the names that the server's replies use; a picture of a report has its own. */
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

/** A picture as reports keep it, with a name of its own. */
export interface Picture {
  attachmentName?: string | null
  attachmentKey?: string | null
  attachmentUrl?: string | null
}

export interface StoredFile {
  fileKey: string
  /** Empty while unknown. */
  name: string
  url: string
  size: number
  /** What the server has read in it, where it reads such files. */
  read?: Record<string, unknown>
}

/** A bare text is a key, unless it is plainly an address. */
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
 * The files that a record holds or a reply brings, in any of their forms: keys joined with ",", the JSON text
 * of a key list, a list of keys or of files, or a single file. Files are known by their keys: each comes once.
 */
export function filesIn(value: unknown): StoredFile[] {
  const found = new Map<string, StoredFile>()
  for (const file of listIn(value).map(file => storedFile(file))) {
    const known = file.fileKey || file.url
    if (known && !found.has(known)) found.set(known, file)
  }
  return [...found.values()]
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

const names = [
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
 * The files of a document, under whichever name its record has them; where several have some, the one that has
 * their keys. Only a `fileList` can say that there are none: other lists may be left for the keys to fill.
 */
export function filesOfDocument(doc: object): unknown {
  const values = doc as Record<string, unknown>
  if (Array.isArray(values.fileList)) return values.fileList
  const filled = names.filter(name => filesIn(values[name]).length)
  return values[filled.find(name => fileKeys(values[name]).length) ?? filled[0] ?? '']
}
/** What a row for the files under this name shows: if it is one of the usual names, all of them are meant. */
export const filesUnder = (doc: object, name: string): unknown =>
  names.includes(name) ? filesOfDocument(doc) : (doc as Record<string, unknown>)[name]

/** The pictures of a record: their addresses, which may be short, or keys joined with ",", or a list. */
export function picturesIn(value: unknown): StoredFile[] {
  const list: (FileReference | string)[] = Array.isArray(value) ? value : String(value ?? '').split(',')
  return list.map(each => storedFile(each, /[/:]/)).filter(({ fileKey, url }) => fileKey || url)
}

export const fileKeys = (value: unknown): string[] => filesIn(value).flatMap(({ fileKey }) => fileKey || [])

/** The keys as records store them: "k1,k2", or "" without files. */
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

/** By the ending of its name, or of its address without the query. */
export function fileKind(name: string): FileKind {
  const ending = /\.([a-z0-9]+)(?:[?#].*)?$/i.exec(name)?.[1]?.toLowerCase() ?? ''
  return (
    (Object.keys(endings) as (keyof typeof endings)[]).find(kind => endings[kind].includes(ending)) ?? 'other'
  )
}
