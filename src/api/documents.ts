import { mainClient, type Data, type Envelope, type Fields } from '@/common/request'

interface Sent {
  id?: number | string
  query?: Fields
  body?: object
}

/** Sends a request that a document's record names as method and path, such as "PUT datamanager/resign/{id}". */
export function sendDocument<T extends Envelope = Envelope>(
  request: string,
  { id, query, body }: Sent = {},
): Promise<T> {
  const [method, template = ''] = request.split(' ')
  const path = template.replace('{id}', encodeURIComponent(String(id)))
  if (method === 'GET') return mainClient.get<T>(path, query)
  if (method === 'DELETE') return mainClient.del<T>(path)
  if (method === 'PUT') return body ? mainClient.putJson<T>(path, body) : mainClient.putForm<T>(path)
  return body ? mainClient.postJson<T>(path, body) : mainClient.postForm<T>(path)
}

export const getDocument = <Doc>(request: string, id: number | string) =>
  sendDocument<Data<Doc>>(request, { id })

/** The rows of a list, in whichever of its forms the server sends them. */
export async function listDocuments<Doc>(
  request: string,
  query: Fields,
): Promise<{ rows: Doc[]; total?: number }> {
  type Page = { records?: Doc[]; total?: number }
  const reply = await sendDocument<Envelope & { data?: Page | Doc[]; rows?: Doc[]; total?: number }>(
    request,
    { query },
  )
  if (Array.isArray(reply.data)) return { rows: reply.data, total: reply.total }
  return { rows: reply.data?.records ?? reply.rows ?? [], total: reply.data?.total ?? reply.total }
}
