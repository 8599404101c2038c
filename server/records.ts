import { page, refuse, route, type Fields, type Reply } from './http'
import type { User } from './people'
import { withTypes, type FieldTypes } from './input'
import type { Row, Table } from './store'

/** Records without approval, which users list, read, add, change and delete. */
interface Records<T extends Row> {
  /** The path of all requests, such as "datamanager/trial". */
  path: string
  table: Table<T>
  /** The end of the list's path. By default "list". */
  list?: string
  /**
   * The list's filters by their names in the query. `true`: the record's field of this name equals the value.
   */
  filters?: Record<string, true | ((row: T, value: string, user: User) => boolean)>
  /** How the list is answered: one page as `rows` with a `total`, or all records as `data`. */
  format?: 'rows' | 'whole'
  /** The fields whose type is checked. */
  fieldTypes?: FieldTypes
  /** Makes the record's fields from the sent ones. `former` is the record before a change. */
  fieldsIn?: (sent: Fields, user: User, former?: T) => Fields
  /** Makes the reply from a record. By default the record itself. */
  view?: (row: T, user: User) => Fields
  /** Refuses the request if this user may not add, change or delete the record. */
  checkUser?: (user: User, row?: T) => unknown
}

export function serveRecords<T extends Row>(records: Records<T>): void {
  const { path, table, list = 'list', filters = {}, format, checkUser } = records
  const view = records.view ?? ((row: T) => row as unknown as Fields)
  const fieldsIn = (sent: Fields, user: User, former?: T) => {
    const { id: _, ...fields } = withTypes(sent, records.fieldTypes)
    return records.fieldsIn?.(fields, user, former) ?? fields
  }
  const get = (id: unknown) => table.get(id) ?? refuse('记录不存在')

  route('GET', `${path}/${list}`, ({ user, query }): Reply => {
    const matches = (row: T) =>
      Object.entries(filters).every(([key, test]) => {
        const value = query[key]
        if (!value) return true
        return test === true ? String((row as unknown as Fields)[key]) === value : test(row, value, user)
      })
    const rows = table.filter(matches).sort((a, b) => b.id - a.id)
    if (format === 'whole') return { data: rows.map(row => view(row, user)) }
    return page(rows, query, row => view(row, user))
  })
  // An id is a number, so this path can't be taken for that of another request.
  route('GET', `${path}/:id{[0-9]+}`, ({ user, params }) => ({ data: view(get(params.id), user) }))
  route('POST', path, ({ user, body }) => {
    checkUser?.(user)
    return { data: table.add(fieldsIn(body, user) as Omit<T, 'id'>).id }
  })
  route('PUT', path, ({ user, body }) => {
    const row = get(body.id)
    checkUser?.(user, row)
    table.change(row.id, fieldsIn(body, user, row) as Partial<T>)
  })
  route('DELETE', `${path}/:id{[0-9]+}`, ({ user, params }) => {
    const row = get(params.id)
    checkUser?.(user, row)
    table.remove(row.id)
  })
}
