import { page, refuse, route, type Fields, type Reply } from './http'
import type { User } from './people'
import { withTypes, type FieldTypes } from './sent'
import type { Row, Table } from './store'

/** Records that nobody approves: they are listed, read, added, changed and deleted below one path. */
interface Records<T extends Row> {
  path: string
  table: Table<T>
  /** The list's own name. */
  list?: string
  /** What a list may be asked for: a field that equals the value, or a test of its own. */
  filters?: Record<string, true | ((row: T, value: string, user: User) => boolean)>
  /** rows and total, or all rows at once, as data. */
  format?: 'rows' | 'whole'
  /** What its fields must be. */
  fieldTypes?: FieldTypes
  /** From what is sent to what is kept. */
  fieldsIn?: (sent: Fields, user: User, former?: T) => Fields
  /** What is answered. */
  view?: (row: T, user: User) => Fields
  /** Refuses whoever may not add, change or delete. */
  checkUser?: (user: User, row?: T) => unknown
}

export function serveRecords<T extends Row>(records: Records<T>): void {
  const { path, table, list = 'list', filters = {}, format: answer, checkUser: mayChange } = records
  const view = records.view ?? ((row: T) => row as unknown as Fields)
  const take = (sent: Fields, user: User, former?: T) => {
    const { id: _, ...fields } = withTypes(sent, records.fieldTypes)
    return records.fieldsIn?.(fields, user, former) ?? fields
  }
  const get = (id: unknown) => table.get(id) ?? refuse('记录不存在')

  route('GET', `${path}/${list}`, ({ user, query }): Reply => {
    const suits = (row: T) =>
      Object.entries(filters).every(([key, test]) => {
        const value = query[key]
        if (!value) return true
        return test === true ? String((row as unknown as Fields)[key]) === value : test(row, value, user)
      })
    const rows = table.filter(suits).sort((a, b) => b.id - a.id)
    if (answer === 'whole') return { data: rows.map(row => view(row, user)) }
    return page(rows, query, row => view(row, user))
  })
  // Only numbers are ids, so that other requests may stand beside these in any order.
  route('GET', `${path}/:id{[0-9]+}`, ({ user, params }) => ({ data: view(get(params.id), user) }))
  route('POST', path, ({ user, body }) => {
    mayChange?.(user)
    return { data: table.add(take(body, user) as Omit<T, 'id'>).id }
  })
  route('PUT', path, ({ user, body }) => {
    const row = get(body.id)
    mayChange?.(user, row)
    table.change(row.id, take(body, user, row) as Partial<T>)
  })
  route('DELETE', `${path}/:id{[0-9]+}`, ({ user, params }) => {
    const row = get(params.id)
    mayChange?.(user, row)
    table.remove(row.id)
  })
}
