import { dictionary, firstChosen, optionsFrom, suppliers, yesNo } from '@/api/lookups'
import { get, getRows, send } from '@/api/requests'
import { formatDate, formatTime } from '@/common/format'
import type { Field, Id, List, Option, Page, Section, Shown } from '@/documents/shapes'
import { open } from '@/host'
import { useSession } from '@/store/session'

/** What the laboratory of a factory found in a sample of raw material. */
export interface Inspection {
  id?: Id
  sampleDate: string
  sampleTime: string
  samplePerson: string
  /** Taken from the belt, a sample has no supplier and no truck. */
  beltInspection: Id
  supplierId: Id
  supplierName: string
  supplierSample: Id
  licensePlate: string
  caoContent: Id
  effectiveCao: Id
  activityAcidBase: Id
  temperatureRise: Id
  createBy: Id
  inspector?: string
  sampler?: string
  remark: string
  checkResult?: number
}

const requests = 'datamanager/materialinspection'
const factory = () => useSession().userInfo.vroFactoryId ?? ''
const inspectors = async (): Promise<Option[]> =>
  factory() ? optionsFrom(`${requests}/inspectors/${factory()}`, 'userId', 'nickName') : []
const samplers = async () => (factory() ? dictionary(`sample_person_${factory()}`) : [])
const fromTruck = ({ beltInspection }: Inspection) => Number(beltInspection) !== 1
const noTruck = { supplierId: null, supplierName: null, supplierSample: null, licensePlate: null }

const nameIn = (options: Option[], id: Id) => options.find(({ value }) => String(value) === String(id))?.label
/** People are kept by their ids and codes. */
async function withNames(record: Inspection): Promise<Inspection> {
  const [all, people] = await Promise.all([inspectors(), samplers()].map(list => list.catch(() => [])))
  return {
    ...record,
    inspector: nameIn(all!, record.createBy),
    sampler: nameIn(people!, record.samplePerson),
  }
}

async function load(id: string): Promise<Inspection> {
  const stored = await get<Inspection>(`${requests}/${encodeURIComponent(id)}`)
  const [day = '', time = ''] = stored.sampleTime?.split(' ') ?? []
  const sampleDate = time ? day : stored.sampleDate
  return withNames({ ...stored, sampleDate, sampleTime: time.slice(0, 5) })
}

const share = (key: 'caoContent' | 'effectiveCao', label: string, required?: string): Field<Inspection> => ({
  key,
  label,
  kind: 'number',
  unit: '%',
  max: 100,
  required,
})

const sections: Section<Inspection>[] = [
  {
    title: '基本信息',
    rows: [
      { label: '取样日期', value: 'sampleDate' },
      { key: 'sampleTime', label: '取样时间', kind: 'time', required: true },
      {
        key: 'samplePerson',
        label: '取样人',
        kind: 'radio',
        required: true,
        options: () => firstChosen(samplers()),
        nameKey: 'sampler',
        none: '暂无取样人数据',
      },
      { key: 'beltInspection', label: '皮带检测', kind: 'radio', required: true, options: yesNo },
      {
        key: 'supplierId',
        label: '厂家',
        kind: 'choice',
        required: true,
        when: fromTruck,
        options: async () => (factory() ? suppliers(factory()) : []),
        nameKey: 'supplierName',
      },
      {
        key: 'supplierSample',
        label: '厂家样品',
        kind: 'radio',
        required: true,
        when: fromTruck,
        options: yesNo,
      },
      { key: 'licensePlate', label: '车牌号', kind: 'text', required: true, when: fromTruck },
      share('caoContent', 'CaO含量'),
      share('effectiveCao', '有效CaO', '请输入有效CaO含量'),
      { key: 'activityAcidBase', label: '活性度酸碱', kind: 'number', required: '请输入活性度(酸碱滴定)' },
      { key: 'temperatureRise', label: '活性度温升', kind: 'number', required: '请输入活性度(温升)' },
      {
        key: 'createBy',
        label: '检验员',
        kind: 'radio',
        required: true,
        options: () => firstChosen(inspectors()),
        nameKey: 'inspector',
        none: '该工厂暂无检验员',
      },
    ],
  },
  { title: '备注', rows: [{ key: 'remark', kind: 'area', max: 300 }] },
]

export const inspection: Page<Inspection> = {
  title: ({ id }) => (id ? '编辑原料检测' : '新增原料检测'),
  initial: () => ({
    sampleDate: formatDate(new Date(), 'YYYY-MM-DD'),
    sampleTime: formatDate(new Date(), 'HH:mm'),
    beltInspection: 1,
    supplierSample: 1,
  }),
  load,
  sections,
  actions: [
    {
      label: '保 存',
      run: ({ sampleDate, inspector, sampler, ...doc }) =>
        send(`${doc.id ? 'PUT' : 'POST'} ${requests}`, {
          ...doc,
          ...(!fromTruck({ sampleDate, ...doc }) && noTruck),
          caoContent: doc.caoContent === '' ? null : doc.caoContent,
          factoryId: factory(),
          inspectorId: doc.createBy,
          sampleTime: `${sampleDate} ${doc.sampleTime}:00`,
        }),
      done: ({ id }) => (id ? '修改成功' : '新增成功'),
    },
  ],
  leave: '/pages/rawmaterialtesting/index',
}

export const inspectionDetail: Page<Inspection> = {
  title: '原材料检测详情',
  load,
  sections: sections.map(section => ({ ...section, none: section.title === '备注' ? undefined : '-' })),
}

const shownInspector: Shown<Inspection> = {
  label: '检验员',
  value: ({ inspector, createBy }) => inspector || createBy,
  none: '-',
}

export const inspections: List<Inspection> = {
  title: '原料检测',
  heading: ({ sampleTime }) => formatTime(sampleTime ?? '') || '-',
  tag: ({ checkResult }) => (checkResult === 1 ? { label: '异常', tone: 'bad' } : undefined),
  rows: [
    { label: '取样人', value: ({ sampler, samplePerson }) => sampler || samplePerson, none: '-' },
    shownInspector,
    { label: '厂家', value: 'supplierName' },
  ],
  filters: [
    {
      key: 'supplierName',
      label: '厂家',
      kind: 'choice',
      options: async () => (await suppliers(factory())).map(({ label }) => label),
    },
    { key: 'startTime', endKey: 'endTime', label: '取样时间', kind: 'date', placeholder: '选择日期范围' },
  ],
  async request(query) {
    const newest = { factoryId: factory(), orderByColumn: 'id', isAsc: 'desc' }
    const { rows, total } = await getRows<Inspection>(`${requests}/list`, { ...newest, ...query })
    return { rows: await Promise.all(rows.map(withNames)), total }
  },
  open: ({ id }) => open('/pages/rawmaterialtesting/detail', { id }),
  add: '/pages/rawmaterialtesting/add',
}
