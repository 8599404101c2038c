import type { DocumentKind, Field, Filters, Id, Shown } from '@/documents/shapes'

// These lists are still being built: their cards show samples. Behind each card stands an application for a labour
// fee, which can be edited and deleted from here, so every card also says which one.

/** What these lists, and that of orders to dispatch, are filtered by. */
export const fieldFilters: Field<Filters>[] = [
  { key: 'reason', label: '申请事由', kind: 'text', placeholder: '请输入申请事由关键词' },
  {
    key: 'status',
    label: '状态筛选',
    kind: 'radio',
    options: [
      { value: '', label: '全部' },
      { value: '0', label: '暂存' },
      { value: '1', label: '审核中' },
      { value: '2', label: '已通过' },
      { value: '3', label: '已驳回' },
    ],
  },
]
/** The server is always told both. */
export const unfiltered = { status: '', reason: '' }

interface FieldRecord {
  id: Id
  reason: string
  status: string
}

const fieldRecords = (
  name: string,
  list: string,
  form: string,
  sample: [left: string, right?: string][],
): DocumentKind<FieldRecord> => ({
  name,
  flowType: 'laborFeeApplication',
  screens: { list, form, detail: '/pages/laborservices/info' },
  requests: {
    list: 'GET datamanager/labor/list',
    detail: 'GET datamanager/labor/{id}',
    submit: 'POST datamanager/labor/submit',
    remove: 'DELETE datamanager/labor/{id}',
    withdraw: 'PUT datamanager/labor/withdraw/{id}',
  },
  actions: {
    remove: { question: '确定要删除此记录吗？' },
    withdraw: { question: '确定要撤回此申请吗？' },
  },
  states: { 1: { label: '审核中' } },
  list: {
    heading: 'reason',
    filters: fieldFilters,
    withoutStates: true,
    always: unfiltered,
    rows: sample.map(([left, right]): Shown<FieldRecord> =>
      right ? { label: left, value: () => right } : { value: () => left },
    ),
  },
  form: { sections: [] },
})

const receiptForm = '/pages/rawmaterialreceipt/add'
const load: [string, string?][] = [['青石灰业有限公司', '64吨'], ['待过磅单']]

export const pickups = fieldRecords(
  '原料提货',
  '/pages/rawmaterialpickup/index',
  '/pages/rawmaterialpickup/add',
  [...load, ['京A12345', '2025/06/01'], ['京A12346', '2025/06/02']],
)
export const materialReceipts = fieldRecords('原料收货', '/pages/rawmaterialreceipt/index', receiptForm, [
  ...load,
  ['京A12345', '质检报告'],
  ['京A12346', '质检报告'],
])
export const indirectPurchases = fieldRecords('间接采办', '/pages/lndirectprocurement/index', receiptForm, [
  ['宜兴恒通劳务有限公司', '1000.00'],
  ['临时工'],
])
export const maintenance = fieldRecords('设备维护', '/pages/euipmentmaintenance/index', receiptForm, [
  ['设备名称', '球磨机'],
  ['维保到期', '2025/06/01'],
  ['维保方案', '添加润滑油'],
])
