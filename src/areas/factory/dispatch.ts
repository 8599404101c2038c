import { getRows, newestFirst } from '@/api/requests'
import { formatDate } from '@/common/format'
import type { Id, List, Page } from '@/documents/shapes'
import DispatchPhotos from './DispatchPhotos.vue'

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
  tag: ({ buyCapacity }) => ({ label: `${buyCapacity ?? '-'}吨`, tone: 'info' }),
  rows: [
    { label: '剂种', value: 'goodsName' },
    { label: '车型', value: 'carTypeDesc' },
    { label: '订单编号', value: 'orderSn', none: '-' },
    { label: '车牌号', value: 'licensePlate', none: '-' },
  ],
  request: query => getRows<SalesOrder>('datamanager/salesordermain/list', { ...newestFirst, ...query }),
  filters: [
    { key: 'reason', label: '申请事由', kind: 'text', placeholder: '请输入申请事由关键词' },
    {
      key: 'status',
      label: '状态筛选',
      kind: 'radio',
      options: ['暂存', '审核中', '已通过', '已驳回'].map((label, code) => ({ value: String(code), label })),
    },
  ],
}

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
