/*
 * Describes the form, the detail page and the list for samples of finished product, built on the
 * pieces that all samples share. The name of the sampling point steers the form: `load` looks it
 * up next to the stored code, and `wants` decides from it which figures are shown, required and
 * finally sent. `read` adds the remaining names for the detail page, which reuses the form's
 * sections. In the list the same names arrive after the cards are shown.
 */
import { dictionary, firstChosen, yesNo } from '@/api/lookups'
import { isSame } from '@/common/options'
import type { Field, Id, List, Page, Section } from '@/documents/shapes'
import { open } from '@/host'
import { ownFactory, ownForm, productName, products, wordFor } from './factory'
import { measures, wants, type Measure } from './measures'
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

/** What the laboratory of a factory found in a sample of what the factory makes. */
export interface ProductInspection extends Sample, Record<Measure, Id | null> {
  /**
   * A code from the `sample` dictionary. This is what gets saved; `pointName` is looked up from it
   * and isn't sent.
   */
  samplePoint: string
  pointName?: string
  goodsSn: string
  productName?: string
  /** From ton bags. */
  packageFlag: Id
}

const requests = 'datamanager/productinspection'
const { taken, inspected, remarks, people } = common<ProductInspection>()

/** Inspections keep codes as texts. */
const asTexts = async (options: ReturnType<typeof dictionary>) =>
  (await options).map(option => ({ ...option, value: String(option.value) }))
/**
 * Without a factory of one's own the dictionary isn't asked at all and there are no points to
 * choose.
 */
const points = async () => (ownFactory() ? asTexts(dictionary('sample', 'dictCode')) : [])
const goods = () => asTexts(products())

/**
 * Looks up both names at once. The record's own factory goes before the user's, because products
 * are kept in a dictionary for each factory: with factoryId 12 the product is sought in
 * `factory_12`.
 */
async function namesIn({ factoryId = ownFactory(), samplePoint, goodsSn }: ProductInspection) {
  const [pointName, product] = await Promise.all([
    wordFor('sample', samplePoint, 'dictCode'),
    wordFor(`factory_${factoryId}`, goodsSn, 'dictCode'),
  ])
  return { pointName, productName: productName(product) }
}
/** What has to be measured depends on the name of the point. */
async function load(id: string): Promise<ProductInspection> {
  const stored = await loadSample<ProductInspection>(requests, id)
  return { ...stored, pointName: await wordFor('sample', stored.samplePoint, 'dictCode') }
}
/**
 * `readSample` has already added the names of the people; those of the point and the product are
 * laid over its result.
 */
async function read(id: string): Promise<ProductInspection> {
  const stored = await readSample<ProductInspection>(requests, id)
  return { ...stored, ...(await namesIn(stored)) }
}

/**
 * One number field for each entry of `measures`, in its order, so a measure added there appears in
 * the form, on the detail page and in what is saved.
 */
const figures = Object.entries(measures).map(([key, label]): Field<ProductInspection> => ({
  key: key as Measure,
  label,
  kind: 'number',
  ...(key === 'caoContent' && { unit: '%', max: 100 }),
  ...((key === 'waterMeter' || key === 'electricOven') && { placeholder: `请输入${label}数值` }),
  // `Number` makes 0 of an empty text or null, so an emptied figure passes here and it is left to
  // `required` to demand it. A figure of -0.5 fails.
  checks: doc => [[Number(doc[key as Measure]) >= 0, `${label}不能小于0`]],
  when: ({ pointName }) => wants(pointName, key as Measure),
  required: ({ pointName }) => wants(pointName, key as Measure) === 'required',
}))

const sections: Section<ProductInspection>[] = [
  {
    title: '基本信息',
    rows: [
      ...taken,
      {
        key: 'samplePoint',
        label: '取样点',
        kind: 'radio',
        required: true,
        options: () => firstChosen(points()),
        nameKey: 'pointName',
        none: '暂无取样点数据',
      },
      {
        key: 'goodsSn',
        label: '产品类型',
        kind: 'radio',
        required: true,
        options: () => firstChosen(goods()),
        nameKey: 'productName',
        none: '暂无产品类型数据',
      },
      {
        key: 'packageFlag',
        label: '是否吨包',
        kind: 'radio',
        required: true,
        options: [...yesNo].reverse(),
      },
    ],
  },
  { title: '检测数据', rows: [...figures, inspected] },
  remarks,
]

export const productInspection: Page<ProductInspection> = {
  title: ({ id }) => (id ? '编辑成品检测' : '新增成品检测'),
  initial: () => ({ ...now(), packageFlag: 0 }),
  load,
  newestRecords: () => newestSamples(requests),
  sections,
  actions: saving(requests, ({ pointName, ...doc }) => {
    // `saving` spreads this result over the document, so each key named here replaces the typed
    // value. A figure entered for one point and no longer wanted after a change of point goes out
    // as null, not as a hidden leftover. The two names have to be set to undefined here, since the
    // document spread before still holds them.
    const keys = Object.keys(measures) as Measure[]
    // Only the empty text counts as not given; a measured 0 is kept.
    const isGiven = (key: Measure) => wants(pointName, key) && doc[key] !== ''
    return {
      ...Object.fromEntries(keys.map(key => [key, isGiven(key) ? doc[key] : null])),
      pointName: undefined,
      productName: undefined,
    }
  }),
  leave: '/pages/finishedproduct/index',
}

/**
 * Needs `read` and not `load`: its rows show names, and without `pointName` the figures couldn't
 * tell whether they are wanted.
 */
export const productInspectionDetail: Page<ProductInspection> = {
  title: '成品检测详情',
  readonly: true,
  load: read,
  sections: toRead(sections),
}

export const productInspections: List<ProductInspection> = {
  title: '成品检测',
  tag: abnormal,
  pageSize: 20,
  endAfter: 20,
  rows: [
    { label: '产品类型', value: ({ productName, goodsSn }) => productName || goodsSn, none: '-' },
    { label: '取样点', value: ({ pointName, samplePoint }) => pointName || samplePoint, none: '-' },
    { label: '是否吨包', value: ({ packageFlag }) => (isSame(packageFlag, 1) ? '是' : '否') },
    ...people,
  ],
  filters: [
    { key: 'goodsSn', label: '产品类型', kind: 'choice', options: goods },
    { key: 'startTime', endKey: 'endTime', label: '取样时间', kind: 'date', placeholder: '选择日期范围' },
  ],
  // `namesIn` is started for each row and fills the card later. Until then, or if a name isn't
  // found, the rows above fall back to the codes.
  request: query => listSamples<ProductInspection>(requests, query, namesIn),
  open: ({ id }) => open('/pages/finishedproduct/detail', { id }),
  get add() {
    return ownForm('/pages/finishedproduct/add')
  },
}
