import { filesIn, type StoredFile } from '@/common/files'
import { mainClient, quietClient, type Data, type Envelope } from '@/common/request'
import type { FileToSend } from '@/common/upload'

/** The upload settings of form fields that take several files. */
export const severalAtOnce = {
  path: 'common/uploadMulti/returnUrl',
  formField: 'files',
  count: 5,
  buttonText: '上传附件',
}

/** Asks for an address from which the stored file can be loaded. */
export const lookFile = (fileKey: string) =>
  mainClient.putJson<Data<{ url: string }>>('datamanager/contract/lookFile', { fileKey })

/** Loads the names and addresses of stored files. Their keys are joined with ",". */
export async function getFileUrl(fileKeys: string): Promise<StoredFile[]> {
  const reply = await quietClient.get<Data<unknown>>('common/getByFileKeys/returnUrl', { fileKeys })
  return filesIn(reply.data)
}

/** Stores a file. Some paths answer a list of files, others a single one. */
export async function uploadFile(file: FileToSend, path = 'common/upload'): Promise<StoredFile> {
  const reply = await mainClient.postFile<Envelope & { data?: unknown }>(path, file)
  // A path that reads texts from the file, such as an invoice's number, answers them beside the stored file.
  const { storage, result } = (reply.data ?? {}) as { storage?: unknown; result?: Contents }
  const [stored] = filesIn(storage ?? reply.data)
  if (!stored?.fileKey) throw new Error(`"${path}" has stored no file`)
  return {
    ...stored,
    name: stored.name || file.file.name,
    size: stored.size || file.file.size,
    ...(result && { contents: result.result ?? result }),
  }
}
type Contents = Record<string, unknown> & { result?: Record<string, unknown> }

/** Sends a file to a path that answers no key. The file's name, size and time make one. */
export async function handOver(file: FileToSend, path: string): Promise<StoredFile> {
  await mainClient.postFile(path, file)
  const { name, size, lastModified } = file.file
  return { fileKey: `${name.replaceAll(',', '')}-${size}-${lastModified}`, name, size, url: '' }
}
