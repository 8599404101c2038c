import { randomBytes } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import type { Call } from './http'
import { storeFile, table, type Row } from './store'

interface StoredFile extends Row {
  fileKey: string
  fileName: string
  type: string
  size: number
}

const files = table<StoredFile>('files')
/** The contents of files when the server writes nothing to the disk. */
const contents = new Map<string, Uint8Array>()

const pathOf = (fileKey: string) => {
  const store = storeFile()
  return store && join(dirname(store), 'files', fileKey)
}

/** Stores a file under a random key. Everybody who knows the key may read the file. */
export function saveFile(fileName: string, type: string, content: Uint8Array): StoredFile {
  const file = files.add({ fileKey: randomBytes(16).toString('hex'), fileName, type, size: content.length })
  const path = pathOf(file.fileKey)
  if (path) {
    mkdirSync(dirname(path), { recursive: true })
    writeFileSync(path, content)
  } else {
    contents.set(file.fileKey, content)
  }
  return file
}

export const saveUpload = async (file: File): Promise<StoredFile> =>
  saveFile(file.name, file.type, new Uint8Array(await file.arrayBuffer()))

/** The address at which the app can download a file. */
export const addressOf = ({ context }: Pick<Call, 'context'>, fileKey: string) =>
  `${new URL(context.req.url).origin}/trans-api/common/download?fileKey=${fileKey}`

export const fileOf = (fileKey: unknown) => files.find(file => file.fileKey === fileKey)

/** Finds files by their keys, which are joined by ",". */
export const filesOf = (keys: string) => keys.split(',').flatMap(key => fileOf(key.trim()) ?? [])

export function contentOf(file: StoredFile): Uint8Array | undefined {
  const path = pathOf(file.fileKey)
  if (!path) return contents.get(file.fileKey)
  return existsSync(path) ? readFileSync(path) : undefined
}

/** Makes the reply for a file, with its address. */
export const withAddress = (call: Pick<Call, 'context'>, file: StoredFile) => ({
  fileKey: file.fileKey,
  fileName: file.fileName,
  originalName: file.fileName,
  size: file.size,
  url: addressOf(call, file.fileKey),
})
