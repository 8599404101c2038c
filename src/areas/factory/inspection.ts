/*
 * Defines the form, the read-only detail and the list for laboratory samples of raw material, all
 * on one request path. Form and detail share the same sections, which the detail passes through
 * toRead, so a change to a field reaches both. The answer to beltInspection steers the form: it
 * decides whether the supplier and truck fields are asked for and, on saving, whether they are
 * cleared.
 */
import { suppliers, yesNo } from '@/api/lookups'
import { isSame } from '@/common/options'
import type { Field, Id, List, Page, Section } from '@/documents/shapes'
import { open } from '@/host'
import { ownFactory, ownForm } from './factory'
import {
  abnormal,
  common,
  listSamples,
  loadSample,
  newestSamples,
  now,
  readSample,
  saving,
  toRead,
  type Sample,
} from './sampling'

/** What the laboratory of a factory found in a sample of raw material. */
export interface Inspection extends Sample {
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
}

const requests = 'datamanager/materialinspection'
const { taken, inspected, remarks, people } = common<Inspection>()
const fromTruck = ({ beltInspection }: Inspection) => !isSame(beltInspection, 1)
/**
 * Clears the four fields that belong to a truck, in case they were filled in before the answer was
 * switched to the belt. They are null because JSON leaves out undefined keys. Another field shown
 * only for trucks needs an entry here too.
 */
const noTruck = { supplierId: null, supplierName: null, supplierSample: null, licensePlate: null }

const share = (key: 'caoContent' | 'effectiveCao', label: string, required?: string): Field<Inspection> => ({
  key,
  label,
  kind: 'number',
  unit: '%',
  required,
  // An empty string counts as 0 and passes, so only required can catch it. 0 and 100 pass; 100.5
  // and anything that isn't a number fail. The message carries 含量 exactly once: "CaO含量" keeps it,
  // "有效CaO" gains it.
  checks: doc => [
    [
      Number(doc[key]) >= 0 && Number(doc[key]) <= 100,
      `${label.replace(/(含量)?$/, '含量')}必须在0-100%之间`,
    ],
  ],
})

const activity = (
  key: 'activityAcidBase' | 'temperatureRise',
  label: string,
  required: string,
): Field<Inspection> => ({ key, label, kind: 'number', required })

const sections: Section<Inspection>[] = [
  {
    title: '基本信息',
    rows: [
      ...taken,
      { key: 'beltInspection', label: '皮带检测', kind: 'radio', required: true, options: yesNo },
      {
        key: 'supplierId',
        label: '厂家',
        kind: 'choice',
        required: true,
        when: fromTruck,
        // Without a factory of one's own there is nothing to choose here, whereas the filter of
        // the list passes the empty id on to suppliers.
        options: async () => (ownFactory() ? suppliers(ownFactory()) : []),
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
      activity('activityAcidBase', '活性度酸碱', '请输入活性度(酸碱滴定)'),
      activity('temperatureRise', '活性度温升', '请输入活性度(温升)'),
      inspected,
    ],
  },
  remarks,
]

export const inspection: Page<Inspection> = {
  title: ({ id }) => (id ? '编辑原料检测' : '新增原料检测'),
  // A new sample counts as taken from the belt, so the supplier and truck fields stay hidden until
  // that answer changes; supplierSample is already 1 by then.
  initial: () => ({ ...now(), beltInspection: 1, supplierSample: 1 }),
  load: id => loadSample(requests, id),
  newestRecords: () => newestSamples(requests),
  sections,
  actions: saving(requests, doc => ({
    ...(!fromTruck(doc) && noTruck),
    caoContent: doc.caoContent === '' ? null : doc.caoContent,
    inspectorId: doc.createBy,
  })),
  leave: '/pages/rawmaterialtesting/index',
}

export const inspectionDetail: Page<Inspection> = {
  title: '原材料检测详情',
  readonly: true,
  load: id => readSample(requests, id),
  sections: toRead(sections),
}

export const inspections: List<Inspection> = {
  title: '原料检测',
  tag: abnormal,
  rows: people,
  pageSize: 20,
  endAfter: 20,
  filters: [
    {
      key: 'supplierName',
      label: '厂家',
      kind: 'choice',
      // This filter works by name: the options are reduced to their labels, so the query carries a
      // supplierName and no id.
      options: async () => (await suppliers(ownFactory())).map(({ label }) => label),
    },
    { key: 'startTime', endKey: 'endTime', label: '取样时间', kind: 'date', placeholder: '选择日期范围' },
  ],
  request: query => listSamples(requests, query),
  open: ({ id }) => open('/pages/rawmaterialtesting/detail', { id }),
  // A getter, so that the session is asked whenever the list is read and not once when the module
  // loads.
  get add() {
    return ownForm('/pages/rawmaterialtesting/add')
  },
}
