/*
 * Defines what approvers read about raised credit, changed usage, collection letters and disputes.
 * The two credit views are built from the same customer rows and end with the same portrait; the
 * raise adds the rows about the contract. The letter takes its rows from `letters`, and the
 * dispute has its own.
 */
import { contractTypes, label } from '@/common/codes'
import type { FileReference } from '@/common/files'
import { currency } from '@/common/money'
import { isSame } from '@/common/options'
import { paymentRows, unpaidTons, type Credit } from '@/business/credit/creditRequest'
import { levelTag } from '@/business/credit/levels'
import type { ApprovalView, Id, Row, Section } from '@/documents/shapes'
import { letterRows, type Letter } from './letters'
import RequestPortrait from './RequestPortrait.vue'

// The approval views for documents about customers. All their fields are variables of the approval task.

export interface CreditTask extends Credit {
  customerId: Id
  /** The code of the product. */
  kvtFlag?: Id
  quantity?: number
  sourceMonthUsage?: number
  changeMonthUsage?: number
  remark: string
}

/**
 * The unit is added whatever the value is, so a row that should vanish without one needs a `when`.
 */
const tons = (value?: Id) => `${currency(value)}吨`
/**
 * Shared by both credit views, so a change here shows in each.
 */
const customerRows: Row<CreditTask>[] = [
  { label: '客户名称', value: 'userName', none: '' },
  {
    label: '使用单位',
    value: 'subUserName',
    // Leaves out the using company when it is the customer itself, which would repeat the row
    // above.
    when: ({ userName, subUserName }) => subUserName !== userName,
  },
]
const contractRows: Row<CreditTask>[] = [
  { label: '最新合同', value: 'contractNo' },
  {
    label: '合同类型',
    // The task holds a code, which is shown by its name.
    value: ({ contractType }) => label(contractTypes, contractType),
    // A code that is 0 or missing has no row.
    when: ({ contractType }) => Number(contractType),
  },
  ...paymentRows,
  { label: '合同附件', value: 'contractFiles', kind: 'files' },
  {
    label: '月使用量',
    value: ({ monthUsage }) => tons(monthUsage),
    // Needs both a usage other than 0 and a `basicType` of 1: a usage of 300 with type 2 stays
    // hidden.
    when: ({ monthUsage, basicType }) => Number(monthUsage) && isSame(basicType, 1),
  },
  unpaidTons,
  { label: '当前信用等级', value: ({ creditLevel }) => levelTag(creditLevel), kind: 'tag', none: '' },
]
/**
 * A component in place of labelled rows, marked to stand below the reviewers.
 */
const portrait: Section<CreditTask> = { rows: [{ component: RequestPortrait }], belowReviewers: true }

export const creditRaise: ApprovalView<CreditTask> = {
  heading: 'userName',
  sections: [
    {
      rows: [
        ...customerRows,
        ...contractRows,
        { label: '临时增加使用量', value: ({ quantity }) => tons(quantity), tone: () => 'info' },
        { label: '申请原因', value: 'remark', kind: 'block', none: '' },
      ],
    },
    portrait,
  ],
}

/**
 * Shows the usage before and after the change; the contract rows are left out.
 */
export const usageChange: ApprovalView<CreditTask> = {
  heading: 'userName',
  sections: [
    {
      rows: [
        ...customerRows,
        { label: '当前月使用量', value: ({ sourceMonthUsage }) => tons(sourceMonthUsage) },
        {
          label: '调整后月使用量',
          value: ({ changeMonthUsage }) => tons(changeMonthUsage),
          tone: () => 'info',
        },
        { label: '调整原因', value: 'remark', kind: 'block', none: '' },
      ],
    },
    portrait,
  ],
}

export const collectionLetter: ApprovalView<Letter> = {
  heading: 'userName',
  sections: [{ rows: letterRows }],
}

interface Dispute {
  applyDesc?: string
  companyName?: string
  otherCompanyName?: string
  disputeType: string
  deptName: string
  factoryName?: string
  disputeMoney?: number
  amount?: number
  sendQuantity?: number
  files?: FileReference[]
  remark?: string
}
/**
 * Builds a row for a figure that a dispute may lack. The two quantities use the `money` kind as
 * well, for its number format.
 */
const figure = (label: string, key: 'disputeMoney' | 'amount' | 'sendQuantity'): Row<Dispute> => ({
  label,
  value: key,
  kind: 'money',
  // Missing figures and 0 are hidden, so a dispute about quantity alone shows no amount.
  when: doc => Number(doc[key]),
})

export const dispute: ApprovalView<Dispute> = {
  heading: 'companyName',
  sections: [
    {
      rows: [
        { label: '申请事由', value: 'applyDesc', kind: 'block' },
        { label: '客户名称', value: 'companyName', none: '-' },
        { label: '使用单位', value: 'otherCompanyName' },
        { label: '业务属性', value: 'disputeType', none: '' },
        { label: '责任部门', value: 'deptName', none: '' },
        { label: '生产工厂', value: 'factoryName' },
        figure('金额', 'disputeMoney'),
        figure('减少开票量', 'amount'),
        figure('对应的发货量', 'sendQuantity'),
        { label: '相关附件', value: 'files', kind: 'files' },
        { label: '备注', value: 'remark' },
      ],
    },
  ],
}
