/*
 * Sets up a list of sales orders and the page on which one delivery is recorded. The list takes
 * its filters, and the values it always sends, from the field records. The page starts with a
 * customer, a plate and the current time already in place; its checks then want a photo of each
 * paper, while the kind of agent and the time are required fields.
 */
import { getRows, newestFirst } from '@/api/requests'
import { formatDate } from '@/common/format'
import type { Id, List, Page } from '@/documents/shapes'
import DispatchPhotos from './DispatchPhotos.vue'
import { fieldFilters, unfiltered } from './fieldRecords'

/** An order whose agents are to leave the factory. */
interface SalesOrder {
  id: Id
  orderSn?: string
  contractCompanyName?: string
  buyCapacity?: Id
  goodsName?: string
  carTypeDesc?: string
  licensePlate?: string
}

export const dispatches: List<SalesOrder> = {
  heading: 'contractCompanyName',
  // Only null and undefined turn into "-"; a capacity of 0 still reads 0吨.
  tag: ({ buyCapacity }) => ({ label: `${buyCapacity ?? '-'}吨`, tone: 'info' }),
  rows: [
    { label: ({ goodsName }) => goodsName || '-', value: 'carTypeDesc', none: '-' },
    { label: ({ orderSn }) => orderSn || '-', value: 'licensePlate', none: '-' },
  ],
  always: unfiltered,
  // The query is spread last, so whatever it sets under the same key wins over newestFirst.
  request: query => getRows<SalesOrder>('datamanager/salesordermain/list', { ...newestFirst, ...query }),
  filters: fieldFilters,
  endAfter: 8,
}

/**
 * The Paper type, the order of the checks and the words of their messages all come from this
 * table, so a paper added here is asked for as well.
 */
const papers = { fahuo: '发货单', zhijian: '质检报告', guobang: '过磅单' }
export type Paper = keyof typeof papers
export const paperNames = Object.entries(papers) as [Paper, string][]

interface Dispatch {
  customerName: string
  licensePlate: string
  /** The photos stay on the phone. */
  images: Partial<Record<Paper, File>>
  productType: string
  deliveryDateTime: string
}

export const dispatch: Page<Dispatch> = {
  title: '发货',
  // What the scanned code says isn't read yet.
  initial: () => ({
    customerName: '宜兴绿源垃圾焚烧发电有限公司',
    licensePlate: '京A12345',
    images: {},
    deliveryDateTime: formatDate(new Date()),
  }),
  sections: [
    {
      title: '基本信息',
      none: '-',
      rows: [
        { label: '客户名称', value: 'customerName' },
        { label: '车牌号', value: 'licensePlate' },
      ],
    },
    {
      title: '上传单据',
      rows: [
        {
          component: DispatchPhotos,
          // A missing photo is undefined, which fails its check: with only fahuo taken, the pairs
          // for zhijian and guobang are the ones that fail.
          checks: ({ images }) => paperNames.map(([paper, name]) => [images[paper], `请上传${name}`]),
        },
      ],
    },
    {
      title: '发货信息',
      rows: [
        { label: '发货吨数', value: () => 'AI自动识别过磅单' },
        {
          key: 'productType',
          label: '发货剂种',
          kind: 'choice',
          required: true,
          options: ['KVT-J', 'KVT-T', 'KVT-M', 'KVT-S'],
        },
        { key: 'deliveryDateTime', label: '发货时间', kind: 'moment', required: true },
      ],
    },
  ],
}
