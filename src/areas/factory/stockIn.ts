/*
 * Lets a factory list its raw material deliveries, take one into stock, correct that entry later
 * and read it. The list opens the pages with an id, from which `load` joins the delivery with its
 * goods and turns amounts of 0 into blanks. `save` turns the blanks back into 0 and writes the
 * goods lines first, then the delivery. The pages for taking in and for correcting share all of
 * this and differ in the request they save with; the detail page shares the loading and the
 * sections.
 */
import { optionsFrom } from '@/api/lookups'
import { getList, newestFirst, pagesOf, path, postForRows, send, type Change } from '@/api/requests'
import { formatDate } from '@/common/format'
import { blankIfZero } from '@/common/json'
import { optionOf, isSame } from '@/common/options'
import { isUnavailable, noDocument } from '@/common/request'
import type { Field, Id, List, Option, Page, Section, Tag } from '@/documents/shapes'
import { open } from '@/host'
import { ownFactory } from './factory'

interface Goods {
  id: Id
  productCode: string
  productName: string
  spec: string
  description: string
  planInAmount: number
  /**
   * Blank in the form while it is 0 on the server.
   */
  realInAmount: Id
}
/** A delivery of raw material that a factory takes into stock. */
export interface Receipt {
  id: Id
  purchaseNo: string
  factoryName: string
  supplierName: string
  type: number
  carNo: string
  sampleTime: string
  deliveryAmount: Id
  inAmount: Id
  inStockTime: string
  inStockStatus: number
  checkResult?: number
  deliveryImagePath: string
  imagePath: string
  remark: string
  goods: Goods[]
}

/**
 * The list, the supplier filter and both ways of saving build their paths on this.
 */
const requests = 'datamanager/factoryRawMaterialReceipt'
/**
 * The value sent to the server is the position plus 1: '生石灰' is 1 and '#添加剂1' is 3. Inserting or
 * moving a label would therefore change what the later numbers mean, so new ones belong at the
 * end.
 */
const types: Option[] = [
  '生石灰',
  '吨包袋',
  '#添加剂1',
  '#添加剂2',
  '#添加剂3',
  '#添加剂4',
  '#添加剂5',
  '#添加剂6',
].map((label, place) => ({ value: place + 1, label }))

/**
 * Whatever isn't 1 counts as waiting, a missing status too.
 */
const state = ({ inStockStatus }: Receipt): Tag =>
  isSame(inStockStatus, 1) ? { label: '已入库', tone: 'good' } : { label: '待入库', tone: 'wait' }
/**
 * Turns '2026-03-01T10:00:00' into '2026-03-01 10:00:00', and a missing time into an empty text.
 */
const time = (text?: string) => text?.replace('T', ' ') ?? ''

export const receipts: List<Receipt> = {
  title: '入库管理',
  tag: ({ checkResult }) => (isSame(checkResult, 1) ? { label: '异常', tone: 'wait' } : undefined),
  pageSize: 20,
  endAfter: 20,
  rows: [
    { label: '原料入库单', value: 'purchaseNo', none: '-' },
    { label: '工厂名称', value: 'factoryName', none: '-' },
    { label: '供应商名称', value: 'supplierName', none: '-' },
    { label: '车牌号', value: 'carNo', none: '-' },
    { label: '入库时间', value: doc => time(doc.inStockTime), kind: 'minute', none: '-' },
    { value: state, kind: 'tag' },
  ],
  filters: [
    {
      key: 'supplierId',
      label: '供应商',
      kind: 'choice',
      after: 'factoryId',
      options: ({ factoryId }) => optionsFrom(`${requests}/listSupplier`, 'id', 'name', { factoryId }),
    },
    { key: 'type', label: '入库内容', kind: 'choice', options: types },
    {
      key: 'inStockStartTime',
      endKey: 'inStockEndTime',
      label: '取样时间',
      kind: 'date',
      placeholder: '选择日期范围',
    },
  ],
  // The filter gives bare days, so the range is widened to whole ones: 2026-03-01 to 2026-03-02 is
  // asked for from 00:00:00 on the first to 23:59:59 on the second. A bound that wasn't chosen
  // adds no key at all. `newestFirst` comes after the filters so that they can't override its
  // keys.
  request: ({ inStockStartTime: from, inStockEndTime: until, ...query }) =>
    postForRows<Receipt>(`${requests}/list`, {
      ...query,
      ...newestFirst,
      ...(from && { inStockStartTime: `${from} 00:00:00` }),
      ...(until && { inStockEndTime: `${until} 23:59:59` }),
    }),
  open: ({ id }) => open('/pages/rawmaterialreceiving/detail', { id }),
  actions: [
    {
      label: '入库',
      // Stricter than `state`: a delivery without a status is shown as waiting but has no button.
      when: ({ inStockStatus }) => isSame(inStockStatus, 0),
      run: ({ id }) => open('/pages/rawmaterialreceiving/add', { id, type: 'stockIn' }),
    },
  ],
}

// --- One delivery

/** The server tells of a single delivery only within its list. */
async function find(id: string): Promise<Receipt> {
  // An empty answer becomes undefined, so the request isn't narrowed to an empty factory.
  const factoryId = ownFactory() || undefined
  const ask = (page: object) => postForRows<Receipt>(`${requests}/list`, { ...page, factoryId })
  // Returning from within the loop ends the paging at the first page that holds the delivery.
  for await (const rows of pagesOf(ask, 999)) {
    const found = rows.find(row => isSame(row.id, id))
    if (found) return found
  }
  // Reached when no page had the id.
  throw noDocument()
}
const goodsOf = (id: Id) => getList<Goods>(path`datamanager/materialreceiptdetail/list/${id}`)

async function load(id: string): Promise<Receipt> {
  // A delivery can be read, and taken into stock, also where the server refuses to list its goods.
  const listed = goodsOf(id).catch((failure: unknown) => {
    // An empty list also hides the section of goods and keeps `save` from asking for them again.
    // Other failures make the whole load fail.
    if (isUnavailable(failure)) return []
    throw failure
  })
  // The goods were already asked for above, so both requests run side by side.
  const [found, goods] = await Promise.all([find(id), listed])
  return {
    ...found,
    // Nobody has entered an amount of 0.
    deliveryAmount: blankIfZero(found.deliveryAmount),
    inAmount: blankIfZero(found.inAmount),
    inStockTime: time(found.inStockTime),
    sampleTime: time(found.sampleTime),
    goods: goods.map(line => ({ ...line, realInAmount: blankIfZero(line.realInAmount) })),
  }
}

/** What a save writes into the delivery itself. */
const stocked = ({ deliveryAmount, inAmount, inStockTime, remark = '' }: Receipt) =>
  [Number(deliveryAmount), Number(inAmount), inStockTime.slice(0, 16), remark].join()

/** A former try may have got half way: what the server has now tells which lines are still to be sent. */
async function save(request: Change, doc: Receipt): Promise<void> {
  // A delivery without lines skips the request, which matters where the server refuses to list
  // goods: asking again would make the save fail.
  const listed = doc.goods.length ? await goodsOf(doc.id) : []
  // Blank, missing and 0 all count as 0 on both sides, so an untouched line is equal to the stored
  // one. With 5 stored, a form value of '5' isn't sent, but '6' is, and so is a blank, as 0.
  const stored = new Map(listed.map(line => [line.id, Number(line.realInAmount) || 0]))
  const changed = doc.goods
    .map(({ id, realInAmount }) => ({ id, realInAmount: Number(realInAmount) || 0 }))
    .filter(({ id, realInAmount }) => stored.get(id) !== realInAmount)
  // If one line fails, this throws and the delivery itself isn't written. Lines that did get
  // through are equal to the stored ones at the next try and are skipped then.
  await Promise.all(changed.map(line => send('PUT datamanager/materialreceiptdetail', line)))
  const { id, deliveryImagePath, deliveryAmount, imagePath, inAmount, inStockTime, remark } = doc
  await send(request, {
    id,
    deliveryImagePath,
    deliveryAmount: Number(deliveryAmount),
    imagePath,
    inAmount: Number(inAmount),
    inStockTime,
    remark: remark ?? '',
  })
}

const amount = (key: 'deliveryAmount' | 'inAmount', label: string, unit: string): Field<Receipt> => ({
  key,
  label,
  kind: 'number',
  unit,
  required: true,
  // A blank becomes 0 here, so it fails like an entered 0 or a negative amount.
  checks: doc => [[Number(doc[key]) > 0, `请输入有效的${label}`]],
})

/** Whoever takes the delivery into stock sees what it should hold, anyone else how it stands. */
const sections = (unit: string, isRead = false): Section<Receipt>[] => [
  {
    title: '基本信息',
    none: '-',
    rows: [
      { label: '供应商', value: 'supplierName' },
      { label: '入库内容', value: ({ type }) => optionOf(types, type)?.label, when: () => !isRead },
      { label: '车牌号', value: 'carNo' },
      { label: '取样时间', value: 'sampleTime', kind: 'minute', none: '', when: () => !isRead },
      amount('deliveryAmount', '发货量', unit),
      amount('inAmount', '签收量', unit),
      { key: 'inStockTime', label: '入库时间', kind: 'moment', required: true },
      { label: '入库状态', value: state, kind: 'tag', when: () => isRead },
    ],
  },
  { title: '备注', rows: [{ key: 'remark', kind: 'area', max: 300 }] },
  {
    title: '入库明细',
    none: '-',
    // A length of 0 hides the section.
    when: ({ goods }) => goods?.length,
    rows: [
      {
        key: 'goods',
        kind: 'lines',
        label: '明细 ',
        fixed: true,
        rows: [
          { label: '货品编码', value: 'productCode' },
          { label: '货品名称', value: 'productName' },
          { label: '规格', value: 'spec' },
          { label: '描述', value: 'description' },
          { label: '计划入库数量', value: ({ planInAmount }) => planInAmount || undefined },
          { key: 'realInAmount', label: '实际入库数量', kind: 'number', marked: true },
        ],
      },
    ],
  },
]

/**
 * `isSent` compares what `stocked` makes of two deliveries: '12.50' equals 12.5, and times are cut
 * to the minute, so '2026-03-01 10:00:00' equals '2026-03-01 10:00'.
 */
export const stockIn: Page<Receipt> = {
  title: '入库',
  load,
  // Proposes the current time only where none is stored.
  presets: ({ inStockTime }) => (inStockTime ? {} : { inStockTime: formatDate(new Date()) }),
  // Its goods are saved before it: they alone don't tell that it has arrived.
  isSent: (found, sent) => stocked(found) === stocked(sent),
  sections: sections('吨/条'),
  actions: [
    {
      label: '保 存',
      run: doc => save(`PUT ${requests}/stockIn`, doc),
      done: '入库成功',
      waiting: '保存中...',
    },
  ],
  leave: '/pages/rawmaterialreceiving/index',
}

/**
 * Takes over loading, fields and `isSent`, but proposes no time: a correction starts from what is
 * stored.
 */
export const stockInCorrection: Page<Receipt> = {
  ...stockIn,
  title: '修改入库',
  presets: undefined,
  actions: [
    { label: '保 存', run: doc => save(`PUT ${requests}`, doc), done: '修改成功', waiting: '保存中...' },
  ],
}

export const stockInDetail: Page<Receipt> = {
  title: '原料入库详情',
  readonly: true,
  load,
  sections: sections('吨', true),
}
