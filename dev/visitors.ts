/*
 * Describes the screens of one record as data: a searchable list, a form that adds or edits, and a
 * read-only detail. Form and detail share `load` and `sections`, so a field that is added there
 * appears in both. An id tells the form to edit; without one it adds.
 */
import { getById, getRows, newestFirst, path, send } from '@/api/requests'
import type { Id, List, Page, Section } from '@/documents/shapes'
import { open } from '@/host'

// A plain record with its list, form and detail, to begin a new one with. Copy it into the folder of an area.

interface Visitor {
  id: Id
  name: string
  company: string
  visitDate: string
  remark: string
}

const requests = 'datamanager/visitor'
const screens = '/pages/visitor'

const load = (id: string) => getById<Visitor>(requests, id)
/**
 * The query is spread last, so a key in it replaces the same key of `newestFirst`.
 */
const loadRows = (query: object) => getRows<Visitor>(`${requests}/list`, { ...newestFirst, ...query })

const sections: Section<Visitor>[] = [
  {
    rows: [
      { key: 'name', label: '访客姓名', kind: 'text', required: true },
      { key: 'company', label: '来访单位', kind: 'text' },
      { key: 'visitDate', label: '来访日期', kind: 'date', required: true },
      { key: 'remark', label: '备注', kind: 'area' },
    ],
  },
]

export const visitors: List<Visitor> = {
  title: '访客登记',
  search: { key: 'name', placeholder: '请输入访客姓名' },
  heading: 'name',
  rows: [{ value: 'company' }, { label: '来访日期', value: 'visitDate', kind: 'date' }],
  request: loadRows,
  open: ({ id }) => open(`${screens}/detail`, { id }),
  add: `${screens}/add`,
}

export const visitor: Page<Visitor> = {
  title: ({ id }) => (id ? '编辑访客' : '新增访客'),
  load,
  // Goes through the list's own request to keep its order, and asks for the first ten rows only.
  newestRecords: async () => (await loadRows({ pageNum: 1, pageSize: 10 })).rows,
  sections,
  actions: [
    {
      label: '保 存',
      // A record with an id goes out as PUT, one without as POST, both to the same address. `void`
      // drops the server's answer.
      run: async doc => void (await send(`${doc.id ? 'PUT' : 'POST'} ${requests}`, doc)),
      done: '保存成功',
    },
  ],
  leave: `${screens}/index`,
}

export const visitorDetail: Page<Visitor> = {
  title: '访客详情',
  readonly: true,
  load,
  sections,
  actions: [
    {
      label: '删除',
      question: '确定要删除这条记录吗？',
      run: async ({ id }) => void (await send(`DELETE ${path`datamanager/visitor/${id}`}`)),
      done: '删除成功',
      danger: true,
    },
    { label: '编辑', run: ({ id }) => open(`${screens}/add`, { id }) },
  ],
}
