/*
 * Describes how two applications look to their approvers: one for an invoice to a customer, one
 * for goods that are sent without a sale. Both are plain descriptions, with no `load`, no request
 * and no decision of their own. Where a field needs more than its name, a small function in the
 * row prepares it: codes become words, joined numbers are split into lines, and some zero
 * quantities become undefined so that they count as missing.
 */
import { label, type Codes } from '@/common/codes'
import { valuesIn } from '@/components/fields/fields'
import type { ApprovalView, Id } from '@/documents/shapes'

// Applications of sales and logistics to finance. All their fields are variables of the approval task.

interface ExternalInvoice {
  customerName: string
  subUserName?: string
  contractNo: string
  applyMoney: Id
  /** In tons, like all quantities in this file. */
  quantity: Id
  /**
   * A quantity of 0 is turned into undefined by its row, unlike `quantity`, which has 0.00吨 as its
   * text for a missing value.
   */
  notSettleQuantity?: Id
  price: Id
  /**
   * Each entry becomes one line, with its own `settleTypeValue` as the label instead of a fixed
   * one.
   */
  settleList?: { settleTypeValue: string; notSettleQuantity: Id; contractNo: string }[]
  goodsName: string
  spec: string
  remark?: string
  files?: object[]
}

/** An application for an invoice to a customer for delivered goods. */
export const externalInvoice: ApprovalView<ExternalInvoice> = {
  heading: 'customerName',
  sections: [
    {
      rows: [
        { label: '客户名称', value: 'customerName', none: '' },
        { label: '使用单位', value: 'subUserName' },
        { label: '合同编号', value: 'contractNo', none: '' },
        {
          label: '申请金额',
          value: 'applyMoney',
          kind: 'money',
          unit: '元',
          none: '0.00元',
          tone: () => 'info',
        },
        { label: '开票数量', value: 'quantity', kind: 'money', unit: '吨', none: '0.00吨' },
        { label: '非结算数量', value: doc => doc.notSettleQuantity || undefined, unit: '吨' },
        { label: '开票单价', value: 'price', kind: 'money', unit: '元', none: '0.00元' },
        {
          key: 'settleList',
          kind: 'lines',
          rows: [
            {
              label: ({ settleTypeValue }) => settleTypeValue,
              // For a quantity of 3 and the contract C1 this gives "3吨, 合同编号：C1". A missing
              // quantity is written as 0 and a missing contract as nothing, so the word undefined
              // never gets into the text.
              value: ({ notSettleQuantity, contractNo }) =>
                `${notSettleQuantity ?? 0}吨, 合同编号：${contractNo ?? ''}`,
            },
          ],
        },
        { label: '货物名称', value: 'goodsName', none: '' },
        { label: '规格', value: 'spec', none: '' },
        { label: '开票备注', value: 'remark' },
        { label: '相关附件', value: 'files', kind: 'files' },
      ],
    },
  ],
}

/**
 * Only the department and the reason are required by the type. The other fields depend on the kind
 * of application, so a row must cope without its value.
 */
interface NonSaleOrder {
  deptName: string
  reason: string
  businessAttributes?: Id
  programName?: string
  companyname?: string
  fromFactoryName?: string
  toFactoryName?: string
  /** Joined by ",". */
  sendNos?: string
  deliveryTime?: string
  productName?: string
  quantity?: Id
  remark?: string
}
/**
 * The attributes that have a code of their own. 赠送 isn't among them, because the row uses it as
 * the fallback.
 */
const attributes: Codes = { 1: '试用', 2: '实验', 3: '调库' }

/** An application to send goods that aren't sold, such as samples. */
export const nonSaleOrder: ApprovalView<NonSaleOrder> = {
  heading: 'reason',
  sections: [
    {
      rows: [
        { label: '申请部门', value: 'deptName', none: '' },
        { label: '申请事由', value: 'reason', none: '' },
        {
          label: '业务属性',
          // Code 2 gives 实验. When `label` finds no text, as for a missing code, the application
          // counts as 赠送.
          value: ({ businessAttributes }) => label(attributes, businessAttributes) || '赠送',
        },
        { label: '项目名称', value: 'programName' },
        { label: '收货单位', value: 'companyname' },
        { label: '由仓库', value: 'fromFactoryName' },
        { label: '到仓库', value: 'toFactoryName' },
        { label: '发货单号', value: ({ sendNos }) => valuesIn(sendNos).join('\n') },
        { label: '发货时间', value: 'deliveryTime' },
        { label: '产品型号', value: 'productName' },
        { label: '数量(吨)', value: ({ quantity }) => quantity || undefined, kind: 'money' },
        { label: '备注', value: 'remark' },
      ],
    },
  ],
}
