import { reactive } from 'vue'
import { firstChosen } from '@/api/lookups'
import { getById, getRows, newestFirst, send } from '@/api/requests'
import { formatDate } from '@/common/format'
import type { Filters, Id, Page, Row, Section, Shown } from '@/documents/shapes'
import { inspectorOf, inspectors, ownFactory, samplers, wordFor } from './factory'

// What inspections of raw material and of the finished product have in common.

export interface Sample {
  id?: Id
  factoryId?: Id
  sampleDate: string
  sampleTime: string
  samplePerson: string
  sampler?: string
  createBy: Id
  inspector?: string
  remark: string
  /** 1 is out of order; the server decides. */
  checkResult?: number
}

/** People are kept by their ids and codes. */
async function peopleOf({ factoryId = ownFactory(), createBy, samplePerson }: Sample) {
  const [inspector, sampler] = await Promise.all([
    inspectorOf(factoryId, createBy),
    wordFor(`sample_person_${factoryId}`, samplePerson),
  ])
  return { inspector, sampler }
}

export async function loadSample<Doc extends Sample>(requests: string, id: string): Promise<Doc> {
  const stored = await getById<Doc>(requests, id)
  const [day = '', time = ''] = stored.sampleTime?.split(' ') ?? []
  const taken = { sampleDate: time ? day : stored.sampleDate, sampleTime: time.slice(0, 5) }
  return { ...stored, ...taken }
}
/** The same to read. A form needs no names, as its choices have them. */
export async function readSample<Doc extends Sample>(requests: string, id: string): Promise<Doc> {
  const sample = await loadSample<Doc>(requests, id)
  return { ...sample, ...(await peopleOf(sample)) }
}

const newest = <Doc>(requests: string, query: Filters) =>
  getRows<Doc>(`${requests}/list`, { factoryId: ownFactory(), ...newestFirst, ...query })
export const newestSamples = async <Doc>(requests: string) =>
  (await newest<Doc>(requests, { pageNum: 1, pageSize: 10 })).rows

/** The cards show at once, and names in them as soon as they are known. */
export async function listSamples<Doc extends Sample>(
  requests: string,
  query: Filters,
  namesIn: (row: Doc) => Promise<object> = async () => ({}),
) {
  const { rows, total } = await newest<Doc>(requests, query)
  const shown = rows.map(row => {
    const card = reactive({ ...row })
    for (const names of [peopleOf(row), namesIn(row)]) void names.then(found => Object.assign(card, found))
    return card as Doc
  })
  return { rows: shown, total }
}

export const now = () => ({
  sampleDate: formatDate(new Date(), 'YYYY-MM-DD'),
  sampleTime: formatDate(new Date(), 'HH:mm'),
})

const taken: Row<Sample>[] = [
  {
    key: 'sampleTime',
    dayKey: 'sampleDate',
    label: '取样时间',
    kind: 'time',
    required: true,
    placeholder: '请选择时间',
    checks: ({ sampleDate }) => [[sampleDate, '请选择取样日期']],
  },
  {
    key: 'samplePerson',
    label: '取样人',
    kind: 'radio',
    required: true,
    options: () => firstChosen(samplers()),
    nameKey: 'sampler',
    none: '暂无取样人数据',
  },
]
const inspected: Row<Sample> = {
  key: 'createBy',
  label: '检验员',
  kind: 'radio',
  required: true,
  options: () => firstChosen(inspectors()),
  nameKey: 'inspector',
  none: '该工厂暂无检验员',
}
const remarks: Section<Sample> = { title: '备注', rows: [{ key: 'remark', kind: 'area', max: 300 }] }

/** `write` leaves out what doesn't belong to such a sample. */
export const saving = <Doc extends Sample>(
  requests: string,
  write: (doc: Doc) => object,
): Page<Doc>['actions'] => [
  {
    label: '保 存',
    run: ({ sampleDate, inspector, sampler, checkResult, ...doc }) =>
      send(`${doc.id ? 'PUT' : 'POST'} ${requests}`, {
        ...doc,
        ...write(doc as unknown as Doc),
        factoryId: ownFactory(),
        sampleTime: `${sampleDate} ${doc.sampleTime}:00`,
      }),
    done: ({ id }) => (id ? '修改成功' : '新增成功'),
    waiting: '保存中...',
  },
]

/** To read, a missing figure or an unknown inspector is a "-"; a missing remark is nothing. */
export const toRead = <Doc>(sections: Section<Doc>[]) =>
  sections.map(section => ({
    ...section,
    none: section.title === '备注' ? undefined : '-',
    rows: section.rows?.map(row => ((row as unknown) === inspected ? (inspector as Row<Doc>) : row)),
  }))
const inspector: Shown<Sample> = { label: '检验员', value: 'inspector' }

export const abnormal = ({ checkResult }: Sample) =>
  Number(checkResult) === 1 ? ({ label: '异常', tone: 'wait' } as const) : undefined

const people: Shown<Sample>[] = [
  { label: '取样时间', value: 'sampleTime', none: '-' },
  { label: '取样人', value: ({ sampler, samplePerson }) => sampler || samplePerson, none: '-' },
  { label: '检验员', value: ({ inspector, createBy }) => inspector || createBy, none: '-' },
]

/** What holds for any sample holds for each kind of them. */
export const common = <Doc extends Sample>() =>
  ({ taken, inspected, remarks, people }) as unknown as {
    taken: Row<Doc>[]
    inspected: Row<Doc>
    remarks: Section<Doc>
    people: Shown<Doc>[]
  }
