import { filesIn, type StoredFile } from '@/common/files'
import { mainClient, quietClient, type Data, type Envelope } from '@/common/request'
import type { FileToSend } from '@/common/upload'

/** Where forms send the files of a field that takes several. */
export const severalAtOnce = { path: 'common/uploadMulti/returnUrl', as: 'files', count: 5 }

/** An address from which the stored file can be fetched. */
export const lookFile = (fileKey: string) =>
  mainClient.putJson<Data<{ url: string }>>('datamanager/contract/lookFile', { fileKey })

/** Names and addresses of stored files, by their keys joined with ",". */
export async function getFileUrl(fileKeys: string): Promise<StoredFile[]> {
  const reply = await quietClient.get<Data<unknown>>('common/getByFileKeys/returnUrl', { fileKeys })
  return filesIn(reply.data)
}

/** Stores a file. Some paths answer with a list, others with the one file. */
export async function uploadFile(file: FileToSend, path = 'common/upload'): Promise<StoredFile> {
  const reply = await mainClient.postFile<Envelope & { data?: unknown }>(path, file)
  // Where the server reads what it stores, the two come side by side.
  const { storage, result } = (reply.data ?? {}) as { storage?: unknown; result?: Answer }
  const [stored] = filesIn(storage ?? reply.data)
  if (!stored?.fileKey) throw new Error(`"${path}" has stored no file`)
  return {
    ...stored,
    name: stored.name || file.file.name,
    size: stored.size || file.file.size,
    ...(result && { read: result.result ?? result }),
  }
}
type Answer = Record<string, unknown> & { result?: Record<string, unknown> }

/** Gives a file away: the reply tells no more than that it was taken. */
export async function handOver(file: FileToSend, path: string): Promise<StoredFile> {
  await mainClient.postFile(path, file)
  const { name, size, lastModified } = file.file
  return { fileKey: `${name.replaceAll(',', '')}-${size}-${lastModified}`, name, size, url: '' }
}
