/** A stored file under all the names that the server's replies use. */
export interface FileReference {
  fileKey?: string
  fileName?: string | null
  originalName?: string | null
  name?: string | null
  url?: string | null
  path?: string | null
  size?: number | string | null
  fileSize?: number | string | null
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

const storedFile = (file: FileReference | string): StoredFile => {
  if (typeof file === 'string') return { fileKey: file.trim(), name: '', url: '', size: 0 }
  return {
    fileKey: file.fileKey ?? '',
    name: file.fileName || file.originalName || file.name || '',
    url: file.url || file.path || '',
    size: Number(file.size || file.fileSize) || 0,
  }
}

/**
 * The files that a record holds or a reply brings, in any of their forms: keys joined with ",", the JSON text
 * of a key list, a list of keys or of files, or a single file. Files are known by their keys: each comes once.
 */
export function filesIn(value: unknown): StoredFile[] {
  const found = new Map<string, StoredFile>()
  for (const file of listIn(value).map(storedFile)) {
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

const names = ['fileList', 'files', 'storages', 'fileKeys', 'fileKey', 'attachmentIds', 'annex']
/** The files of a document, under whichever name its record has them. */
export function filesOfDocument(doc: object): unknown {
  const values = doc as Record<string, unknown>
  return values[names.find(name => filesIn(values[name]).length) ?? '']
}

/** A picture as reports keep it, with a name of its own. */
export interface Picture {
  attachmentName?: string | null
  attachmentKey?: string | null
  attachmentUrl?: string | null
}

/** The pictures of a record: their addresses or keys joined with ",", or a list. */
export function picturesIn(value: unknown): StoredFile[] {
  const list = Array.isArray(value) ? value : String(value ?? '').split(',')
  return list
    .map((each: (Picture & FileReference) | string): StoredFile => {
      if (typeof each === 'string') {
        const isAddress = /[/:]/.test(each)
        return { fileKey: isAddress ? '' : each.trim(), url: isAddress ? each.trim() : '', name: '', size: 0 }
      }
      return {
        ...storedFile(each),
        ...(each.attachmentKey && { fileKey: each.attachmentKey }),
        ...(each.attachmentUrl && { url: each.attachmentUrl }),
        ...(each.attachmentName && { name: each.attachmentName }),
      }
    })
    .filter(({ fileKey, url }) => fileKey || url)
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
