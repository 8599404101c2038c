/*
 * Lays out a receipt for the people who approve it. `load` builds the document from the variables
 * of the approval task, without a request of its own, and the sections then show the payment with
 * its transfers and bills. At the salesperson's step `decision` adds a save, which sends the
 * contract, the purpose and the remark to the server when he passes the task. The contracts
 * offered depend on the payer and the organisation, and the chosen contract brings the project
 * name with it.
 */
import { dictionary, nameFrom, optionsFrom } from '@/api/lookups'
import { send } from '@/api/requests'
import type { FlowRecord } from '@/api/workflow'
import { label, paymentMethods } from '@/common/codes'
import type { ApprovalView, Id, Shown } from '@/documents/shapes'
import type { Receipt } from './receipt'

/**
 * One line of the 电汇明细 section. Its two codes are each compared with a single known value, and
 * anything else is shown as "-".
 */
interface Transfer {
  receiveType: string
  receivePurpose: string
  receiveMoney: Id
  accountName: string
}
/**
 * One line of the 汇票明细 section. `receiptType` is a code that `nameFrom` turns into a name through
 * the dictionary; `settleStatus` and `whetherHosting` are flags in which 1 means yes.
 */
interface Bill {
  financeId: string
  receiptType: Id
  receiptPackageNo: string
  receiptNo: string
  expireDate: string
  receiptMoney: Id
  issueTicketsBy: string
  companyname: string
  acceptor: string
  deptName: string
  settleStatus: Id
  whetherHosting: Id
  accountName: string
}
/** A receipt with the fields that its approvers fill in: the contract, and the purpose of the payment. */
interface ReviewedReceipt extends Receipt {
  /**
   * The payer. The contract choice needs it and offers nothing without it.
   */
  userId: Id
  contractCode: string
  programName: string
  paymentNature: string
  paymentNatureStr: string
  receiveDetail: Transfer[]
  receiptLog: Bill[]
  taskNode?: string
}

const path = 'datamanager/companyReceive'
/** Here the salesperson says what the money is for. */
const businessNode = '业务人员'

const billTypes = () => dictionary('receipt_type')

/** Puts the receipt together from the task's variables. */
async function load({ variables }: FlowRecord): Promise<ReviewedReceipt> {
  // The receipt and its two lists lie side by side in the variables. The cast only tells the
  // compiler so; nothing checks the shape at run time.
  const { companyReceive, receiveDetail, receiptLog } = variables as unknown as ReviewedReceipt & {
    companyReceive?: ReviewedReceipt
  }
  // The lists come after the spread, so they replace any of the same name inside `companyReceive`.
  // A missing list becomes an empty one, whose length of 0 hides its section.
  return { ...companyReceive!, receiveDetail: receiveDetail ?? [], receiptLog: receiptLog ?? [] }
}

/**
 * Builds a tag row for a flag. `Number` lets 1 and "1" both count as yes, and everything else, a
 * missing value included, reads as no. With `settleStatus` "1" the tag is 已结算 in the tone info;
 * with null it is 未结算 in plain.
 */
const yesNoTag = (
  name: string,
  key: 'settleStatus' | 'whetherHosting',
  [yes, no]: [string, string],
): Shown<Bill> => ({
  label: name,
  kind: 'tag',
  value: bill => (Number(bill[key]) === 1 ? yes : no),
  tone: bill => (Number(bill[key]) === 1 ? 'info' : 'plain'),
})

export const receiptView: ApprovalView<ReviewedReceipt> = {
  heading: 'companyname',
  load,
  sections: [
    {
      none: '-',
      rows: [
        { label: '付款单位类型', value: () => '客户' },
        { label: '收款组织', value: 'deptName', none: '' },
        { label: '往来单位', value: 'companyname', none: '' },
        { label: '付款单位', value: 'payCompanyname', none: '' },
        { label: '收款方式', value: ({ paymentMethod }) => label(paymentMethods, paymentMethod), none: '' },
        {
          key: 'contractCode',
          label: '合同编号',
          kind: 'choice',
          placeholder: '请选择合同',
          required: '请选择合同',
          // Asks for the contracts between this payer and the organisation, whose `deptId` goes
          // out as `signId`. Number and name are both `contractNo`, so what is stored is also what
          // is shown.
          options: ({ userId, deptId: signId }) =>
            userId
              ? optionsFrom(`${path}/getContractDropdown`, 'contractNo', 'contractNo', { userId, signId })
              : [],
          nameKey: 'contractCode',
          // Takes the project name along with the contract, so that the 项目 row can't keep the name
          // of a contract chosen earlier.
          fills: ({ programName }: ReviewedReceipt) => ({ programName }),
        },
        {
          label: '项目',
          // It follows from the contract.
          value: ({ programName, taskNode }) =>
            programName || (taskNode === businessNode ? '请选择合同' : '-'),
        },
        {
          key: 'paymentNature',
          label: '款项性质',
          kind: 'choice',
          required: true,
          options: () => dictionary('payment_nature'),
          nameKey: 'paymentNatureStr',
        },
        {
          label: '收款金额',
          value: 'receiveMoney',
          kind: 'money',
          none: '0.00',
          tone: () => 'info',
        },
        { label: '收款时间', value: 'receiveTime', kind: 'date', none: '' },
        { key: 'remark', label: '备注', kind: 'text', none: '' },
      ],
    },
    {
      title: '电汇明细',
      // The length serves as the condition: 0 hides the whole section, title included.
      when: ({ receiveDetail }) => receiveDetail?.length,
      rows: [
        {
          key: 'receiveDetail',
          kind: 'lines',
          none: '',
          rows: [
            { label: '结算方式', value: line => (line.receiveType === 'JSFS04_SYS' ? '电汇' : '-') },
            { label: '收款用途', value: line => (line.receivePurpose === 'SFKYT02_SYS' ? '预收款' : '-') },
            { label: '应收金额', value: 'receiveMoney', kind: 'money' },
            { label: '我方银行账号', value: 'accountName' },
          ],
        },
      ],
    },
    {
      title: '汇票明细',
      when: ({ receiptLog }) => receiptLog?.length,
      rows: [
        {
          key: 'receiptLog',
          kind: 'lines',
          none: '',
          rows: [
            { label: '票据流水号', value: 'financeId' },
            { label: '票据类型', value: ({ receiptType }) => nameFrom(billTypes, receiptType), none: '-' },
            { label: '票据(包)号', value: 'receiptPackageNo' },
            { label: '票据号码', value: 'receiptNo' },
            { label: '到期日', value: 'expireDate' },
            { label: '票面金额', value: 'receiptMoney', kind: 'money' },
            { label: '出票人', value: 'issueTicketsBy' },
            { label: '付款单位', value: 'companyname' },
            { label: '承兑人', value: 'acceptor' },
            { label: '结算组织', value: 'deptName' },
            yesNoTag('结算状态', 'settleStatus', ['已结算', '未结算']),
            yesNoTag('是否托管', 'whetherHosting', ['是', '否']),
            { label: '我方银行账号', value: 'accountName' },
          ],
        },
      ],
    },
  ],
  // `name` is the name of the task's step. It must equal `businessNode` exactly for the save to
  // exist; all other steps get an empty decision and write nothing to the receipt.
  decision: (doc, { name }) =>
    name === businessNode
      ? {
          async save(decision) {
            // Any decision other than a pass leaves the receipt as it is, so a rejection doesn't
            // need a contract.
            if (decision !== 'pass') return
            // The fields are read here, when the decision is made, and not when `decision` is
            // called. They therefore include what was entered in `doc` in between.
            const { id, contractCode, paymentNature, remark } = doc
            // Awaited, so a failed update rejects `save` instead of going unnoticed. `receiveType`
            // is the same fixed 2 for every receipt.
            await send(`PUT ${path}/auditUpdate`, { id, contractCode, receiveType: 2, paymentNature, remark })
          },
        }
      : {},
}
