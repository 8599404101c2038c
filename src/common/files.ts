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
  const ending = /\.([a-z0-9]+)(?:[?#].*)?$/i.exec(name)?.[1].toLowerCase() ?? ''
  return (
    (Object.keys(endings) as (keyof typeof endings)[]).find(kind => endings[kind].includes(ending)) ?? 'other'
  )
}
