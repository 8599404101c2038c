/*
 * Turns approval tasks of purchasing into documents and says which rows show them. Where a view
 * has a `load`, it builds the document from the task's variables, from a request, or from both;
 * the sections then read only that document. The award has no `load` of its own. Rows that several
 * contract views need are shared, and `when` conditions pick those that suit a seal or a kind of
 * change.
 */
import { get } from '@/api/requests'
import { label, type Codes } from '@/common/codes'
import { noDocument } from '@/common/request'
import { valuesIn } from '@/components/fields/fields'
import type { ApprovalView, Id, Row } from '@/documents/shapes'
import { open } from '@/host'
import RequisitionLinks from './RequisitionLinks.vue'
import { loadRequisition } from './requisitionView'
import SignedFiles from '@/business/SignedFiles.vue'
import { idNumber, isSame } from '@/common/options'

// The approval views for the documents that follow a requisition: plan, award, contracts and their changes.

/** Writes each name on a line of its own. The server sends a list, or names joined by ",". */
const onLines = (names: unknown) => [names ?? []].flat().join(',').split(',').filter(Boolean).join('\n')
/**
 * Expects the id of the requisition, `applyId`, not the id of the plan or of the task.
 */
const openRequisition = (id: Id) => open('/pages/apply/detail', { id, type: 2 })

interface Execution {
  applyId: Id
  applyContent: string
  money: number
  executionType: string
  nickName: string
  /** The suppliers that the plan invites. */
  recommendSupplierNames: unknown
  remark: string
  submitAuditUser: string
  /** The suppliers that the requisition recommends. */
  supplierNames: string
  /**
   * The requisition's files. Like `applyContent` and `supplierNames`, they are filled in by `load`
   * from the requisition.
   */
  storages: unknown
}
export const executionView: ApprovalView<Execution> = {
  heading: 'applyContent',
  taskIsEnough: true, // `load` only asks for the requisition
  // Needs `applyId` among the task's variables, as the requisition is looked up by it.
  async load({ variables }) {
    const { applyContent, supplierNames, storages } = await loadRequisition(variables.applyId as Id)
    // The order matters: the requisition's three values come after the variables and replace any
    // of the same name. `recommendSupplierNames` stays as the task has it, so the invited and the
    // recommended suppliers remain two separate lists.
    return { ...(variables as unknown as Execution), applyContent, supplierNames, storages }
  },
  sections: [
    {
      rows: [
        {
          label: '采购内容',
          value: 'applyContent',
          none: '',
          open: ({ applyId }) => openRequisition(applyId),
        },
        { label: '预算金额', value: 'money', kind: 'money', none: '0.00', tone: () => 'info' },
        { label: '采办方案', value: 'executionType', none: '' },
        { label: '采办人', value: 'nickName', none: '' },
        { label: '供应商名单', value: doc => onLines(doc.recommendSupplierNames), none: '' },
        { label: '采办备注', value: 'remark' },
        { label: '经办人', value: 'submitAuditUser', none: '' },
      ],
    },
    {
      title: '请购内容',
      rows: [
        { label: '推荐供应商', value: doc => onLines(doc.supplierNames) },
        { label: '请购附件', value: doc => doc.storages, kind: 'files' },
      ],
    },
  ],
}

interface InviteResult {
  applyContent: string
  money: number
  inviteResultMoney: Id
  recommendSupplierNames: unknown
  nickName: string
  resultReason: string
  submitAuditUser: string
}
export const inviteResultView: ApprovalView<InviteResult> = {
  heading: 'applyContent',
  sections: [
    {
      none: '',
      rows: [
        { label: '采购内容', value: 'applyContent' },
        {
          label: '定标金额',
          // Falls back to the budget if the award has no amount of its own. Number() makes '0.00',
          // '' and null 0 and a missing value NaN, all of them falsy: '0.00' with a budget of 5000
          // shows 5000, while '4800.50' is passed on unchanged.
          value: ({ inviteResultMoney, money }) => (Number(inviteResultMoney) ? inviteResultMoney : money),
          kind: 'money',
          none: '0.00',
          tone: () => 'info',
        },
        { label: '定标公司', value: doc => onLines(doc.recommendSupplierNames) },
        { label: '采办人', value: 'nickName' },
        { label: '评价意见', value: 'resultReason', kind: 'block' },
        { label: '经办人', value: 'submitAuditUser' },
      ],
    },
  ],
}

// --- Contracts

interface Sealed {
  signatures?: Id
  signPerson?: string
}
/**
 * Only 1 counts as sealed. `signatures` may come as a number or a text, so it is compared through
 * `isSame`.
 */
const isSealed = ({ signatures }: Sealed) => isSame(signatures, 1)
/**
 * A function instead of a constant, so that the rows get the type of the document they are spread
 * into: `Contract` in one place, `ContractChange` in another. Both rows depend on the seal, so
 * without it a `signPerson` isn't shown either.
 */
const sealRows = <Doc extends Sealed>(): Row<Doc>[] => [
  { label: '电子签章', value: () => '支持', when: isSealed },
  { label: '个人签章', value: ({ signPerson }) => signPerson, when: isSealed, none: '' },
]

interface Contract extends Sealed {
  id: Id
  programName: string
  contractNo: string
  contractName: string
  purchaseContent: string
  signName: string
  supplierName: string
  contractMoney: number
  submitAuditUser: string
  createTime: string
  remark: string
  applyIds?: Id[]
  files: unknown
  otherFiles: unknown
}

/**
 * Shared by the direct and the indirect contract. Both views spread these rows after their own
 * first ones, so a row added here appears in the middle of both.
 */
const commonRows: Row<Contract>[] = [
  { label: '合同相对方名称', value: 'supplierName', none: '' },
  {
    label: '合同金额',
    value: 'contractMoney',
    kind: 'money',
    none: '0.00',
    tone: () => 'info',
  },
  { label: '经办人', value: 'submitAuditUser', none: '' },
  { label: '经办时间', value: 'createTime', kind: 'time', none: '' },
  ...sealRows<Contract>(),
  { label: '采办情况简述', value: 'remark', kind: 'block' },
]
/**
 * Stands last in both contract views. In the purchase contract the links to the requisitions come
 * between these and the common rows, which is why the two lists are separate.
 */
const fileRows: Row<Contract>[] = [
  { component: SignedFiles },
  { label: '其他附件', value: ({ otherFiles }) => otherFiles, kind: 'files' },
]

/**
 * Sends no request: the variables of the task are the contract itself.
 */
export const purchaseContractView: ApprovalView<Contract> = {
  heading: 'contractName', // one award may lead to several contracts of a project
  load: async (task, id) => {
    const contract = task.variables as unknown as Contract
    // The `id` handed to `load` replaces one in the variables. `applyIds` goes through `valuesIn`
    // first, because the row with the links tests its length: an empty list gives 0 and hides the
    // row.
    return { ...contract, id: idNumber(id), applyIds: valuesIn(contract.applyIds) }
  },
  sections: [
    {
      rows: [
        { label: '项目名称', value: 'programName', none: '' },
        { label: '合同编号', value: 'contractNo', none: '' },
        { label: '合同名称', value: 'contractName', none: '' },
        { label: '合同主体', value: 'signName', none: '' },
        ...commonRows,
        { component: RequisitionLinks, when: ({ applyIds }) => applyIds?.length },
        ...fileRows,
      ],
    },
  ],
}

/**
 * The shape of the task's variables for an indirect contract. The file lists lie beside the
 * contract, not in it, so `load` has to bring them together.
 */
interface IndirectContract {
  contract?: Contract
  fileList?: unknown
  otherFileList?: unknown
}
export const indirectContractView: ApprovalView<Contract> = {
  heading: 'contractName',
  async load({ variables, submitAuditUser, createTime }) {
    const { contract, fileList, otherFileList } = variables as IndirectContract
    // Must come before the spread: spreading undefined is no error in JavaScript and would give a
    // document with nearly all rows blank.
    if (!contract) throw noDocument()
    // Renames the file lists to what the shared rows read. For the handler and the time, the
    // task's own value wins, then the one in the variables, then ''. As this uses ||, an empty
    // text on the task also falls through to the variables.
    return {
      ...contract,
      files: fileList,
      otherFiles: otherFileList,
      submitAuditUser: submitAuditUser || String(variables.submitAuditUser ?? ''),
      createTime: createTime || String(variables.createTime ?? ''),
    }
  },
  sections: [
    {
      rows: [
        { label: '合同编号', value: 'contractNo', none: '' },
        { label: '合同名称', value: 'contractName', none: '' },
        { label: '采购内容', value: 'purchaseContent', none: '' },
        { label: '项目名称', value: 'programName' },
        { label: '签约主体', value: 'signName', none: '' },
        ...commonRows,
        ...fileRows,
      ],
    },
  ],
}

interface ContractChange extends Sealed {
  contractNo: string
  contractName: string
  signName: string
  changeSignName: string
  supplierName: string
  contractMoney: number
  createBy: string
  createTime: string
  changeType: Id
  programName: string
  changeProgramName: string
  applyDate: string
  changeArriveDate: string
  changeMoneySubtract: Id
  changeMoney: number
  remark: string
  files: unknown
  dcFiles: unknown
  otherFiles: unknown
}
/**
 * Codes of `changeType`, which the conditions below refer to by number. If `label` finds no text
 * for a code, the row shows '0'.
 */
const changeTypeOptions: Codes = {
  1: '变更单价/数量',
  2: '变更数量',
  3: '变更交期',
  4: '变更总价',
  5: '变更主体',
  6: '变更项目',
}
/**
 * Takes the types first and returns a test of the document, so that it can stand directly as a
 * `when`. Number() lets a type sent as '5' match 5. Type 5 swaps the row 合同主体 for an old and a new
 * company, and type 6 adds the old and the new project.
 */
const isChangeOf =
  (...types: number[]) =>
  ({ changeType }: ContractChange) =>
    types.includes(Number(changeType))
/**
 * Defined by exclusion: the date, company and project changes have no money rows. Types 1, 2 and 4
 * have them, and so does a missing type, since NaN is none of the three.
 */
const changesMoney = (doc: ContractChange) => !isChangeOf(3, 5, 6)(doc)

/**
 * The view whose document is fetched by a query on the flow; only the seal comes from the task.
 */
export const contractChangeView: ApprovalView<ContractChange> = {
  heading: 'contractName',
  async load({ variables: { relationCode, signatures, signPerson } }, id) {
    // A task without a `relationCode` is looked up by the id handed to `load`.
    const query = { relationCode: relationCode || id, flowType: 'contractChange' }
    const { formData } = await get<{ formData?: ContractChange }>(
      'datamanager/homePage/getFlowDataAndProcessList',
      query,
    )
    // Without this check the spread of a missing `formData` would pass silently and leave only the
    // two seal fields.
    if (!formData) throw noDocument()
    // The seal comes after the spread, so the task's values replace those in `formData`, even when
    // the task has none.
    return { ...formData, signatures: signatures as Id, signPerson: signPerson as string }
  },
  sections: [
    {
      none: '',
      rows: [
        { label: '合同编号', value: 'contractNo' },
        { label: '合同名称', value: 'contractName' },
        { label: '合同主体', value: 'signName', when: doc => !isChangeOf(5)(doc) },
        { label: '合同相对方名称', value: 'supplierName' },
        { label: '原合同金额', value: 'contractMoney', kind: 'money', none: '0.00' },
        { label: '经办人', value: 'createBy' },
        { label: '经办时间', value: 'createTime', kind: 'time' },
        { label: '变更类型', value: ({ changeType }) => label(changeTypeOptions, changeType) || '0' },
        { label: '原主体', value: 'signName', when: isChangeOf(5) },
        { label: '变更后主体', value: 'changeSignName', when: isChangeOf(5) },
        { label: '原项目', value: 'programName', when: isChangeOf(6) },
        { label: '变更后项目', value: 'changeProgramName', when: isChangeOf(6) },
        { label: '生效时间', value: 'applyDate', kind: 'time' },
        { label: '变更后交期', value: 'changeArriveDate', when: isChangeOf(3) },
        {
          label: '变更金额',
          // Shows the size of the change without its sign: '-1200' and '1200' both give 1200. What
          // can't be read as a number becomes 0 instead of NaN.
          value: doc => Math.abs(Number(doc.changeMoneySubtract) || 0),
          kind: 'money',
          when: changesMoney,
        },
        {
          label: '变更后金额',
          value: 'changeMoney',
          kind: 'money',
          none: '0.00',
          when: changesMoney,
          tone: () => 'info',
        },
        ...sealRows<ContractChange>(),
        { label: '变更备注', value: 'remark' },
      ],
    },
    {
      rows: [
        { label: '签约附件', value: doc => doc.files, kind: 'files' },
        { label: '原签约附件', value: doc => doc.dcFiles, kind: 'files' },
        { label: '其他附件', value: doc => doc.otherFiles, kind: 'files' },
      ],
    },
  ],
}
