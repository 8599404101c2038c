/*
 * Covers the list of suppliers' price quotes, where a quote can also be deleted, and the form that
 * adds new ones. Both read through listQuotes: the list by its filters, the form by the chosen
 * supplier and day, to show what was already quoted. A single form may cover several factories,
 * whose ids stay one string until saving splits them. The list starts with the current year, and
 * the form returns to it with the year of the new quote.
 */
import { suppliers } from '@/api/lookups'
import { getRows, newestFirst, path, send } from '@/api/requests'
import { idNumber } from '@/common/options'
import type { Field, Filters, Id, List, Page } from '@/documents/shapes'
import { ownFactory } from './factory'
import { dayOf, listWith, yearOf } from './periods'
import { quotedFactories } from './prices'

/** What a supplier asks for a ton of quicklime. */
interface PriceQuote {
  id: Id
  supplierName?: string
  factoryName?: string
  actualDate?: string
  price?: number
}

const requests = 'datamanager/price'

const listQuotes = (query: object) => getRows<PriceQuote>(`${requests}/list`, { ...newestFirst, ...query })

const factoryFilter: Field<Filters> = {
  key: 'factoryId',
  label: '生产工厂',
  kind: 'choice',
  // Read from the session each time, not once at loading. It is true for whoever has a factory,
  // whose id the list's initial values fill in; anyone else can choose.
  get fixed() {
    return !!ownFactory()
  },
  options: quotedFactories,
}

export const quotes: List<PriceQuote> = {
  title: '价格趋势',
  pageSize: 8,
  endAfter: 8,
  rows: [
    { label: '供应商名称', value: 'supplierName', none: '-' },
    { label: '生产工厂', value: 'factoryName', none: '-' },
    { label: '报价日期', value: 'actualDate', kind: 'date', none: '-' },
    { label: '出厂价', value: ({ price }) => price || undefined, none: '-' },
  ],
  filters: [
    factoryFilter,
    { key: 'supplierId', label: '供应商', kind: 'choice', options: () => suppliers() },
    { key: 'startDate', endKey: 'endDate', label: '报价日期', kind: 'date' },
  ],
  // The range runs to the end of December, so quotes dated later this year show too. Without a
  // factory of one's own, factoryId is empty and none is preselected.
  initial: () => ({ ...yearOf(), factoryId: ownFactory() }),
  request: listQuotes,
  add: '/pages/priceTrend/add',
  ruled: true,
  actions: [
    {
      label: '删除',
      danger: true,
      questionTitle: '确认删除',
      question: '确定要删除这条价格趋势记录吗？',
      run: ({ id }) => send(`DELETE ${path`datamanager/price/${id}`}`),
      done: '删除成功',
    },
  ],
}

interface NewQuote {
  id?: Id
  supplierId: Id
  supplierName: string
  /**
   * Ids joined by commas: "3,7" is sent as an array of two. The field is required, which matters
   * because splitting an empty string would still give one entry.
   */
  factoryIds: string
  factoryNames: string
  actualDate: string
  price: Id
  remark: string
}

export const newQuote: Page<NewQuote> = {
  title: '新增价格趋势',
  // Asks for one page of twenty at most; until a day is chosen, dayOf falls back to today.
  newestRecords: async ({ supplierId, actualDate }) =>
    (await listQuotes({ supplierId, ...dayOf(actualDate), pageNum: 1, pageSize: 20 })).rows,
  // Whoever belongs to a factory may quote for others, but perhaps sees its own quotes alone.
  get hidesRecords() {
    return !!ownFactory()
  },
  sections: [
    {
      title: '基本信息',
      rows: [
        {
          key: 'supplierId',
          label: '供应商',
          kind: 'choice',
          required: true,
          // Called without a factory, since the factories are chosen only in the next field and
          // may be several.
          options: () => suppliers(),
          nameKey: 'supplierName',
          listTitle: '请选择供应商',
        },
        {
          key: 'factoryIds',
          label: '生产工厂',
          kind: 'choices',
          required: true,
          options: quotedFactories,
          nameKey: 'factoryNames',
          listTitle: '选择生产工厂',
          severalAs: 'number',
          confirmText: '确定 ({n})',
          none: '暂无工厂列表',
        },
        { key: 'actualDate', label: '实际日期', kind: 'date', placeholder: '请选择日期', required: true },
        { key: 'price', label: '价格', kind: 'money', decimals: Infinity, unit: '元', required: true },
      ],
    },
    { title: '备注', rows: [{ key: 'remark', kind: 'area', max: 300, hint: '此处备注会反应在曲线图表中' }] },
  ],
  actions: [
    {
      label: '保 存',
      // One quote for every factory chosen.
      run: ({ supplierId, factoryIds, actualDate, price, remark }) =>
        send(`POST ${requests}`, {
          id: null,
          supplierId,
          factoryId: factoryIds.split(',').map(idNumber),
          actualDate,
          price: Number(price),
          remark,
        }),
      done: '保存成功',
      waiting: '保存中...',
    },
  ],
  // Opens the whole year of the quote and not the list's own default, which is the current year: a
  // quote dated in an earlier year would otherwise be out of sight right after saving.
  leave: ({ actualDate }) => listWith('/pages/priceTrend/index', yearOf(actualDate)),
}
