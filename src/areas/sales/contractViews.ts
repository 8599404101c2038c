/*
 * Describes how two kinds of contract are loaded and shown to their approvers. Each `load` merges
 * the parts of a reply into one flat record, from which the rows take their values and conditions.
 * The sales view picks its sections by `contractTypeId`; within them `salesType` tells contracts
 * from agreements, for which some rows are hidden or get another label. Rows that both types share
 * are constants above the view. Both loaders put the main files under `files`.
 */
import { get, path } from '@/api/requests'
import { contractTypes, label, payTypes } from '@/common/codes'
import { formatDate } from '@/common/format'
import type { ApprovalView, Custom, Id, Row } from '@/documents/shapes'
import SignedFiles from '@/business/SignedFiles.vue'
import { isSame } from '@/common/options'
import ContractCredit from './ContractCredit.vue'
import NewCustomer from './NewCustomer.vue'

/** A contract with a customer: the variables of its task, and the fields of its record. */
interface SalesContract {
  id: Id
  /** Types 2 and 5 each have their own sections. Contracts of other types show nothing. */
  contractTypeId: Id
  salesType: Id
  contractNo: string
  contractName: string
  originalContractNo: string
  otherContractNo: string
  signName: string
  supplierName: string
  otherName: string
  contractMoney: Id
  price: Id
  deptName: string
  arriveDate: string
  finishDate: string
  payType: Id
  salesArea: string
  salesManager: string
  submitAuditUser: string
  createTime: string
  signatures: Id
  signPerson: string
  contractContent: string
  remark: string
  files: unknown
  otherFiles: unknown
  customerId: Id
  /** The ids of the units that use the goods, joined by ",". */
  otherUserId?: string
  /** 1 powder, 2 granules. */
  contractLabel?: Id
}
/**
 * The files and `signName` come beside the contract, not inside it. `load` brings them together.
 */
interface Reply {
  vroContract?: Partial<SalesContract>
  vroStorages?: unknown
  otherVroStorages?: unknown
  signName?: string
}

/** 补充协议 and 其他协议 are agreements that change an existing contract. */
const isAgreement = ({ salesType }: SalesContract) => [3, 4].includes(Number(salesType))
/**
 * The exact opposite of `isAgreement`, so of two rows with these conditions one shows. In type 5
 * the same `contractNo` is labelled 合同编号 for a contract and 协议编号 for an agreement.
 */
const isContract = (doc: SalesContract) => !isAgreement(doc)
/**
 * Asks for nothing but `signatures`, so that it works for both kinds of contract below.
 */
const isSealed = ({ signatures }: { signatures: Id }) => isSame(signatures, 1)
const day = (text: string) => formatDate(text, 'YYYY-MM-DD')
/**
 * Makes the condition of a section. An id may be a number or a string, and `Number` lets "2" match
 * as well as 2.
 */
const isOf = (type: number) => (doc: SalesContract) => Number(doc.contractTypeId) === type

const contractType: Row<SalesContract> = {
  label: '合同类型',
  value: ({ salesType }) => label(contractTypes, salesType),
  none: '',
}
/**
 * Agreements have no row for the payment, in either type.
 */
const payment: Row<SalesContract> = {
  label: '付款方式',
  value: ({ payType }) => label(payTypes, payType),
  none: '',
  when: isContract,
}
const content: Row<SalesContract> = {
  label: '合同内容',
  // The parts come joined by ",". Empty ones are dropped, so "a,,b" shows as "a、b". If the content
  // is missing, `?.` skips the whole chain.
  value: ({ contractContent }) => contractContent?.split(',').filter(Boolean).join('、'),
  // `doc` is the record without `contractContent`. The cast is harmless as long as `isContract`
  // reads only `salesType`; a condition that looked at the content would not find it here.
  when: ({ contractContent, ...doc }) => isContract(doc as SalesContract) && contractContent,
}
/**
 * `hasFiles` is declared further down. This works because the condition runs only when a row is
 * shown, after the module has been evaluated. A direct call in this array would throw.
 */
const files: Row<SalesContract>[] = [
  { component: SignedFiles },
  { label: '其他附件', value: 'otherFiles', kind: 'files', when: ({ otherFiles }) => hasFiles(otherFiles) },
]
/**
 * Anything but a filled array counts as no files, including null and a missing field.
 */
const hasFiles = (value: unknown) => Array.isArray(value) && value.length > 0

/** The fields that the task tells: of contracts of type 2 the terms too. */
const handling: (keyof SalesContract)[] = ['supplierName', 'submitAuditUser', 'createTime', 'deptName']
const terms: (keyof SalesContract)[] = [
  ...(['contractNo', 'contractName', 'signName', 'otherName', 'contractMoney', 'payType'] as const),
  ...(['arriveDate', 'finishDate', 'salesArea', 'salesManager'] as const),
]

export const salesContractView: ApprovalView<SalesContract> = {
  heading: 'supplierName',
  // The list depends on the type, so the document passed in must already have its
  // `contractTypeId`. For types other than 2 only the four fields of `handling` are named, and
  // rows such as the contract number rely on what `load` returns.
  fromTask: doc => (isOf(2)(doc) ? [...handling, ...terms] : handling),
  async load(_, id) {
    const { vroContract, vroStorages, otherVroStorages, signName } = await get<Reply>(
      path`datamanager/salescontract/${id}`,
    )
    // The three fields after the spread win over fields of the same name in `vroContract`, even
    // when they are undefined. The cast promises a full contract although each field of
    // `vroContract` is optional, so rows must cope with missing values.
    return { ...vroContract, signName, files: vroStorages, otherFiles: otherVroStorages } as SalesContract
  },
  sections: [
    {
      when: isOf(2),
      none: '',
      rows: [
        { label: '合同编号', value: 'contractNo' },
        { label: '合同名称', value: 'contractName' },
        { label: '合同主体', value: 'signName' },
        { label: '合同相对方名称', value: 'supplierName' },
        { label: '使用单位', value: 'otherName', when: ({ otherName }) => otherName },
        {
          label: '合同金额',
          value: 'contractMoney',
          kind: 'money',
          none: '0.00',
          when: isContract,
          tone: () => 'info',
        },
        {
          label: '单价',
          value: 'price',
          kind: 'money',
          // A price that is 0 or missing hides the row, as `Number` then gives 0 or NaN.
          when: doc => isContract(doc) && Number(doc.price),
        },
        { label: '经办部门', value: 'deptName' },
        {
          label: '合同有效期',
          // Two dates show as 2025-01-01至2025-12-31. If one has no text, the filter removes it and
          // the other stands alone, without 至.
          value: ({ arriveDate, finishDate }) => [arriveDate, finishDate].map(day).filter(Boolean).join('至'),
        },
        contractType,
        payment,
        { label: '销售区域', value: 'salesArea' },
        { label: '商务负责人', value: 'salesManager' },
        { label: '经办人', value: 'submitAuditUser' },
        { label: '经办时间', value: 'createTime', kind: 'time' },
        { label: '电子签章', value: () => '支持', when: isSealed },
        { label: '个人签章', value: 'signPerson', when: isSealed },
        ...files,
        content,
        { label: '申请备注', value: 'remark', when: ({ remark }) => remark },
        { component: NewCustomer },
      ],
    },
    {
      when: isOf(2),
      rows: [{ component: ContractCredit, when: ({ id, customerId }) => id && customerId }],
      belowReviewers: true,
    },
    {
      when: isOf(5),
      none: '-',
      rows: [
        { label: '客户名称', value: 'supplierName' },
        contractType,
        { label: '签署主体', value: 'signName' },
        {
          label: '合同金额',
          value: 'contractMoney',
          kind: 'money',
          none: '0.00',
          // Unlike in type 2, the amount has no condition here, so agreements show it too.
          tone: () => 'info',
        },
        { label: '合同编号', value: 'contractNo', when: isContract },
        { label: '原合同编号', value: 'originalContractNo', when: isAgreement },
        { label: '协议编号', value: 'contractNo', when: isAgreement },
        { label: '对方编号', value: 'otherContractNo' },
        { label: '生效日期', value: 'arriveDate', kind: 'date', when: ({ arriveDate }) => arriveDate },
        { label: '截止日期', value: 'finishDate', kind: 'date', when: ({ finishDate }) => finishDate },
        payment,
        content,
        { label: '合同备注', value: 'remark', when: ({ remark }) => remark },
        { label: '经办人', value: 'submitAuditUser', none: '' },
        { label: '经办时间', value: 'createTime', kind: 'time', none: '' },
        ...files,
      ],
    },
  ],
}

/** A contract that brings income from something else than the company's products. */
interface ReceiveContract {
  id: Id
  contractName: string
  contractNo: string
  companyName: string
  signName: string
  contractMoney: Id
  arriveDate: string
  payType: Id
  signatures: Id
  signPerson: string
  contractSignLinkMan: string
  contractSignTelPhone: string
  fileList: unknown
  files: unknown
  otherFileList: unknown
  remark: string
  /**
   * The reply may hold a second set of the fields in here. `load` lays it over the outer one.
   */
  contract?: Partial<ReceiveContract>
}

/** Only once the contract has loaded: files that were added before would replace the stored ones. */
const signedFiles: Custom<ReceiveContract> = { component: SignedFiles, when: ({ id }) => id }
/**
 * There is no `fromTask`, so the rows rely entirely on the record that `load` returns.
 */
export const receiveContractView: ApprovalView<ReceiveContract> = {
  heading: 'contractName',
  async load(_, id) {
    const reply = await get<ReceiveContract>('datamanager/receivecontract/getReceiveContractById', { id })
    // Inner fields win: with the number "A" outside and "B" in `contract`, the row shows "B".
    // Without an inner contract the second spread adds nothing.
    const contract = { ...reply, ...reply.contract }
    // Set last, so that `fileList` replaces a `files` that came with the reply.
    return { ...contract, files: contract.fileList }
  },
  sections: [
    {
      none: '',
      rows: [
        { label: '合同名称', value: 'contractName' },
        { label: '合同编号', value: 'contractNo' },
        { label: '客户名称', value: 'companyName' },
        { label: '签约主体', value: 'signName' },
        {
          label: '合同金额',
          value: 'contractMoney',
          kind: 'money',
          none: '0.00',
          tone: () => 'info',
        },
        { label: '生效日期', value: 'arriveDate' },
        {
          label: '付款方式',
          value: ({ payType }) => label(payTypes, payType),
          // Hides the row for a code of 0 as well as for a missing one.
          when: ({ payType }) => Number(payType),
        },
        { label: '电子签章', value: doc => (isSealed(doc) ? '支持' : '不支持') },
        { label: '个人签章', value: 'signPerson', when: doc => isSealed(doc) && doc.signPerson },
        {
          label: '对方签署人',
          value: 'contractSignLinkMan',
          // The seal alone isn't enough: without a name the row would stand there empty. The phone
          // below follows the same rule.
          when: doc => isSealed(doc) && doc.contractSignLinkMan,
        },
        {
          label: '签署人电话',
          value: 'contractSignTelPhone',
          when: doc => isSealed(doc) && doc.contractSignTelPhone,
        },
        signedFiles,
        {
          label: '其他附件',
          // A function, because the key `otherFileList` would show the signed files too: see `filesUnder`.
          value: ({ otherFileList }) => otherFileList,
          kind: 'files',
          when: ({ otherFileList }) => hasFiles(otherFileList),
        },
        { label: '合同备注', value: 'remark', when: ({ remark }) => remark },
      ],
    },
  ],
}
