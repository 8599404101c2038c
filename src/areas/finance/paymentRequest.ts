/*
 * Describes a supplier payment request for the generic document screens. Choices build on each
 * other: the supplier fills in the bank account and opens the contract list, the contract brings
 * its sums and payment nodes, and the node sets the way of payment. The chosen contract and its
 * sums are kept on the request itself, where the read-only rows look them up through contractIn
 * and nodeIn. Reopening a request in the form restores them through load, and write picks the
 * fields that go back to the server.
 */
import { reactive } from 'vue'
import { optionsFrom } from '@/api/lookups'
import { get } from '@/api/requests'
import { report } from '@/common/request'
import { formatDate } from '@/common/format'
import { formatNumber } from '@/common/money'
import { optionOf } from '@/common/options'
import { loadDocument } from '@/documents/kind'
import type { DocumentKind, Id, Row, Section, Shown } from '@/documents/shapes'
import { open } from '@/host'
import { useSession } from '@/store/session'
import { listContractFiles } from './contractFiles'
import { inBoth, nodeAmount, share } from './paymentFigures'

/**
 * Suppliers and requests share these fields, so that choosing a supplier can copy its account into
 * the request under the same names.
 */
interface Account {
  accountName: string
  blankName: string
  bankNo: string
  accountCode: string
}
type Supplier = Account & { supplierName: string }
/** One of the points at which a part of a contract must be paid. */
interface PaymentNode {
  payDictId: Id
  payType: string
  payRate?: number
  payCondition?: string
  /**
   * Copied to the request's payWay when the node is chosen: 0 stands for wire only, 1 for drafts
   * being possible too.
   */
  receiveDraft?: number
}
interface Contract {
  contractNo: string
  contractName: string
  contractMoney?: number
  programName?: string
  signName?: string
  payRateList?: PaymentNode[]
}
/** The amounts of a contract that the server has summed up. */
interface ContractSums {
  changeApplyMoney?: number
  actualPayableSum?: number
  settlementMoney?: number
}
/** A request to pay a supplier at one point of a contract. */
interface PaymentRequest extends Account {
  id?: Id
  supplierId: Id
  supplierName?: string
  contractId?: Id
  contractNo: string
  contractName?: string
  programName?: string
  signName?: string
  contractMoney?: number
  payDictId: Id
  payType?: string
  payWay?: number
  applyMoney: Id
  expectDate: string
  remarks: string
  applyFileKey: string
  paymentType?: string
  programType?: string
  status?: number
  createBy?: string
  /** The id of the request's approval in the flow engine. */
  processExecutionId?: Id
  /** The newest data of the contract. They only show beside the request and are never sent. */
  contract?: Contract
  /**
   * The sums sit in a wrapper because the wrapper is put on the request before they arrive.
   */
  standing?: { sums?: ContractSums }
}

const path = 'datamanager/settlement'
const contractsOf = (supplierId: Id) =>
  optionsFrom(`${path}/getContractList`, 'contractNo', 'contractName', { supplierId })
/** The sums show when they have come. They are only for reading, so the user can write the request without them. */
function standingOf(contractNo: string, supplierId: Id) {
  // Must be reactive: the caller gets this object while it is still empty, and the later
  // assignment to sums has to reach the rows that already read it.
  const standing: PaymentRequest['standing'] = reactive({})
  // Nobody waits for this call. If it fails, the error is reported and sums stays undefined, which
  // the sum rows show as '-'.
  get<ContractSums>(`${path}/getPayMentByContractNo`, { contractNo, supplierId })
    .then(sums => (standing.sums = sums))
    .catch(report)
  return standing
}

/**
 * Yields the stored contract only while its number equals the one in the request. A contract left
 * from an earlier choice, or an empty contractNo, gives undefined, so rows never mix two
 * contracts.
 */
const contractIn = ({ contract, contractNo }: PaymentRequest) =>
  contractNo && contract?.contractNo === contractNo ? contract : undefined
/**
 * Without a contract the result is undefined and the row can show its own prompt to choose one. A
 * contract that lacks the text gives '-' instead.
 */
const contractText = (doc: PaymentRequest, key: 'programName' | 'signName') =>
  contractIn(doc) && (contractIn(doc)?.[key] || '-')
/** A contract that the list no longer has may lack its amount. */
const hasAmount = (doc: PaymentRequest) => !contractIn(doc) || contractIn(doc)?.contractMoney !== undefined
/** A row with a sum. Without the sums of the chosen contract it has no amount. */
const sumRow = (label: string, textOf: (sums: ContractSums) => string): Shown<PaymentRequest> => ({
  label,
  none: '-',
  value(doc) {
    // Three cases: with no contract chosen, textOf gets an empty object and formats missing
    // amounts; with a contract whose sums are still absent, the value is undefined and '-'
    // applies; otherwise textOf gets the sums.
    const sums = contractIn(doc) ? doc.standing?.sums : {}
    return sums && textOf(sums)
  },
})
/**
 * Ids are compared as text, so 5 matches '5'. An empty payDictId becomes '-', which keeps it from
 * matching a node that has no id itself.
 */
const nodeIn = (doc: PaymentRequest) =>
  contractIn(doc)?.payRateList?.find(({ payDictId }) => String(payDictId) === String(doc.payDictId || '-'))

/**
 * The const assertion keeps kind as the literal 'text'. Widened to string, it would no longer pick
 * out one sort of row when spread into the four account rows.
 */
const account = { kind: 'text', required: true, max: 40, placeholder: '必须与合同中账户信息一致' } as const

/**
 * Builds the sections for both form and detail. Only the row of the requested amount differs, so
 * the caller supplies it.
 */
const sectionsWith = (applied: Row<PaymentRequest>): Section<PaymentRequest>[] => [
  {
    tab: '付款详情',
    title: '合同信息',
    rows: [
      {
        key: 'supplierId',
        label: '供应商',
        kind: 'choice',
        required: true,
        options: () => optionsFrom(`${path}/getSupplierList`, 'id', 'supplierName'),
        nameKey: 'supplierName',
        // A supplier without an account name is taken as the payee under its supplierName.
        fills: ({ supplierName, accountName, blankName, bankNo, accountCode }: Supplier) => ({
          accountName: accountName || supplierName,
          blankName,
          bankNo,
          accountCode,
        }),
      },
      {
        key: 'contractNo',
        label: '合同名称',
        kind: 'choice',
        required: true,
        after: 'supplierId',
        placeholder: ({ supplierId }) => (supplierId ? '请选择合同名称' : '请先选择供应商'),
        // Until a supplier is chosen this gives the message to choose one first; afterwards
        // undefined lifts the lock.
        locked: ({ supplierId }) => (supplierId ? undefined : '请选择供应商'),
        // Without a supplier the list is empty and no request is made.
        options: ({ supplierId }) => (supplierId ? contractsOf(supplierId) : []),
        nameKey: 'contractName',
        // Keeps the whole contract, since the later rows and the list of nodes read from it. The
        // sums are requested at the same moment, for this pair of contract and supplier.
        fills: (contract: Contract, { supplierId }: PaymentRequest) => ({
          contract,
          standing: standingOf(contract.contractNo, supplierId),
          programName: contract.programName ?? '',
          applyMoney: '', // it belonged to the former contract
        }),
      },
      { label: '合同编号', value: 'contractNo', none: '请先选择合同名称' },
      { label: '项目名称', value: doc => contractText(doc, 'programName'), none: '请先选择合同名称' },
      { label: '签约主体', value: doc => contractText(doc, 'signName'), none: '请先选择合同名称' },
    ],
  },
  {
    title: '请款信息',
    rows: [
      {
        label: '合同金额',
        when: hasAmount,
        // Overrides the default of inBoth: once a contract is chosen, even an amount of 0 gets its
        // capitals, and before that there are none.
        value: doc => inBoth(contractIn(doc)?.contractMoney, { inCapitals: !!contractIn(doc) }),
      },
      sumRow('变更金额', ({ changeApplyMoney }) => inBoth(changeApplyMoney)),
      sumRow('实际应付款金额', ({ actualPayableSum }) => inBoth(actualPayableSum)),
      sumRow('累计结算金额', ({ settlementMoney, actualPayableSum }) =>
        inBoth(settlementMoney, {
          after: ` (${share(settlementMoney, actualPayableSum)}%)`,
          inCapitals: !!Number(settlementMoney) && !!Number(actualPayableSum),
        }),
      ),
      {
        key: 'payDictId',
        label: '付款节点',
        kind: 'choice',
        required: true,
        after: 'contractNo',
        // The nodes come with the contract, so no request is needed. Each option carries its node
        // as record, next to the id and the label.
        options: doc =>
          (contractIn(doc)?.payRateList ?? []).map(node => ({
            value: node.payDictId,
            label: node.payType,
            record: node,
          })),
        nameKey: 'payType',
        fills: ({ receiveDraft }: PaymentNode) => ({ payWay: receiveDraft }),
      },
      {
        label: ({ payType }) => `${payType ?? ''}金额`,
        // Shows the row before a node is chosen and when the chosen one is found. An id that the
        // contract's nodes don't contain makes this false, as there is no rate to calculate with.
        when: doc => nodeIn(doc) ?? !doc.payDictId,
        value(doc) {
          // The rate counts as 0 while there is no node. For a contract of 10000 and a rate of 30,
          // the text starts with 3,000.00元(30%).
          const { payRate = 0 } = nodeIn(doc) ?? {}
          return inBoth(nodeAmount(contractIn(doc)?.contractMoney, payRate), { after: `(${payRate}%)` })
        },
      },
      applied,
      {
        label: '付款方式',
        // payWay serves as the index: 0 gives 仅支持电汇 and 1 gives 可支付汇票. A missing one becomes -1,
        // which hits no entry; without that, Number would turn null into 0 and claim wire only.
        value: ({ payDictId, payWay }) =>
          payDictId ? ['仅支持电汇', '可支付汇票'][Number(payWay ?? -1)] : undefined,
        none: '',
      },
      { label: '付款条件', value: doc => nodeIn(doc)?.payCondition, none: '' },
      {
        key: 'expectDate',
        label: '期望付款日期',
        kind: 'date',
        required: true,
        // A function, so that today is worked out when asked for and not fixed at module load.
        min: () => formatDate(new Date(), 'YYYY-MM-DD'),
      },
    ],
  },
  {
    title: '账户信息',
    rows: [
      { key: 'accountName', label: '收款单位', ...account },
      { key: 'blankName', label: '开户银行', ...account },
      { key: 'bankNo', label: '开户行号', ...account },
      { key: 'accountCode', label: '开户账号', ...account },
    ],
  },
  {
    title: '其他信息',
    rows: [
      { key: 'remarks', label: '请款备注', kind: 'text', none: '暂无' },
      { key: 'applyFileKey', label: '请款附件', kind: 'files', required: true, buttonText: '上传请款附件' },
    ],
  },
]

const detail = '/pages/settlement/paymentdetail?type=2'
const isOwn = ({ createBy }: PaymentRequest) => createBy === useSession().userInfo.nickName
/** The user's own request, as a draft or in review. */
const isOpen = (request: PaymentRequest) => isOwn(request) && [0, 1].includes(Number(request.status))

export const paymentRequest: DocumentKind<PaymentRequest> = {
  name: '付款申请',
  flowType: 'payment',
  screens: {
    list: '/pages/settlement/payment',
    form: '/pages/settlement/paymentdetail?type=1',
    detail,
  },
  requests: {
    list: `GET ${path}/list`,
    detail: `GET ${path}/{id}`,
    submit: `POST ${path}`,
    update: `PUT ${path}`,
    remove: `DELETE ${path}/{id}`,
  },
  actions: {
    draft: { question: '是否确认暂存付款单？', done: '暂存付款申请成功' },
    submit: { label: '保存并提交', question: '是否确认提交付款单？', done: '提交付款申请成功' },
    withdraw: { question: '确认撤回该付款申请？' },
    remove: { question: '确认删除该付款申请？' },
    edit: { label: '修改' },
  },
  states: { 1: { tone: 'info' }, 2: { is: 'rejected' }, 3: { is: 'approved', tone: 'wait' } },
  laterStates: { is: 'approved', label: '已付款' },
  isOwn,
  // Fields not named here are not sent, so a new one must be added to be saved. The codes differ
  // from those of a loan: auditStatus is null for a draft and 0 for a submission.
  write: (doc, { draft }) => ({
    id: doc.id,
    supplierId: doc.supplierId,
    contractNo: doc.contractNo,
    programName: doc.programName ?? '',
    payDictId: doc.payDictId,
    payType: doc.payType,
    payWay: doc.payWay,
    applyMoney: doc.applyMoney,
    expectDate: doc.expectDate,
    accountName: doc.accountName,
    blankName: doc.blankName,
    bankNo: doc.bankNo,
    accountCode: doc.accountCode,
    remarks: doc.remarks,
    applyFileKey: doc.applyFileKey,
    paymentType: doc.paymentType ?? '1',
    programType: doc.programType ?? '0',
    processType: 'payment',
    auditStatus: draft ? null : 0,
  }),

  list: {
    unsorted: true,
    title: '付款列表',
    search: { key: 'contractNo', placeholder: '请输入供应商名称、合同号编号' },
    withoutStates: true,
    pageSize: 10,
    endAfter: 0,
    // Puts the standard buttons in a different order and adds one to view the request, for the
    // user's own requests with status 0 or 1.
    buttonsOnCards: ({ edit, remove, withdraw }) => [
      remove,
      withdraw,
      edit,
      { label: '查看', quiet: true, when: isOpen, run: ({ id }) => open(detail, { id }) },
    ],
    heading: ({ applyMoney }) => formatNumber(applyMoney),
    rows: [
      { label: '合同名称', value: 'contractName' },
      { label: '合同编号', value: 'contractNo', open: ({ contractId }) => listContractFiles(contractId) },
      { label: '供应商名称', value: 'supplierName' },
    ],
  },

  form: {
    title: ({ id }) => (id ? '修改申请付款' : '申请付款'),
    // Rebuilds what choosing a contract would have put on the request. The request must come
    // first, as its contractNo and supplierId are needed for the sums and the contract list. The
    // sums load alongside without being awaited, while the list is awaited.
    async load(id) {
      const request = (await loadDocument(paymentRequest, id)) as PaymentRequest
      const { contractNo, supplierId } = request
      const standing = standingOf(contractNo, supplierId)
      // A failed list is reported and treated as empty, so the request still opens.
      const contracts = (await contractsOf(supplierId).catch(report)) ?? []
      const contract = optionOf(contracts, contractNo)?.record as Contract | undefined
      // Without the contract the request's own fields show, and its number in place of its name.
      const contractName = contract?.contractName ?? contractNo
      // The request can stand in for a missing contract because it carries the same contractNo,
      // which contractIn checks, and fields such as programName and signName. It has no
      // payRateList, so no node is found.
      return { ...request, contractName, contract: contract ?? request, standing } as PaymentRequest
    },
    sections: sectionsWith({
      key: 'applyMoney',
      label: '本次申请金额',
      kind: 'money',
      required: true,
      unit: '元',
      // The condition is falsy for an empty amount, for 0 and for text that is no number.
      checks: ({ applyMoney }) => [[Number(applyMoney), '请输入本次申请金额']],
    }),
  },
  // The amount to decide on has a colour, so that it stands out among the others.
  detail: sectionsWith({
    label: '本次申请金额',
    value: 'applyMoney',
    kind: 'money',
    unit: '元',
    tone: () => 'info',
  }),
  progressTab: '审核进度',
}
