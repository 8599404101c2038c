import { get } from '@/api/requests'
import { noDocument } from '@/common/request'

/** A record that has to be there: an empty reply holds none. */
export async function getRecord<Doc extends object>(path: string, query?: object): Promise<Doc> {
  const found = await get<Doc>(path, query)
  if (!Object.keys(found).length) throw noDocument()
  return found
}
