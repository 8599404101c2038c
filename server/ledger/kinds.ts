import { companyName } from '../company'
import { labelOf } from '../dictionaries'
import { documentsOf, type Document } from '../documents'
import type { Fields } from '../http'
import type { ServedKind } from '../kind'
import { withPost } from '../people'
import { customers, customerName } from './tables'

// The documents that the ledger reads: they count once they are approved.

const holds = (text: unknown, wanted = '') => String(text ?? '').includes(wanted.trim())

export const salesContracts: ServedKind = {
  flowType: 'salesContract',
  path: 'salescontract',
  requests: 'read',
  title: 'name',
  adds: { statusDesc: 'stateName', deptName: 'department', submitAuditUser: 'applicant' },
  status: { codes: { draft: 0, review: 1, approved: 3, rejected: 2, withdrawn: 0 } },
  files: { fileList: 'signedKeys', files: 'signedKeys', otherFiles: 'otherKeys' },
  view: answer => {
    const customer = customers.get(answer.customerId)
    return {
      ...answer,
      contractTypeId: answer.contractTypeId ?? 2,
      contractName: answer.name,
      companyName: customer?.companyname,
      supplierName: customer?.companyname,
      salesArea: labelOf('sales_area', customer?.salesArea),
      salesManager: withPost('销售总监')[0]?.nickName,
      /** Filed are the contracts whose signed copy has come back. */
      archiveStatus: answer.status === 3 && answer.signedKeys ? 1 : 0,
    }
  },
}

/** The company's income from other contracts than those of its products. */
export const receiveContracts: ServedKind = {
  flowType: 'receiveContract',
  path: 'receivecontract',
  requests: 'read',
  title: 'contractName',
  files: { fileList: 'signedKeys', otherFileList: 'otherKeys' },
  view: answer => ({ ...answer, companyName: customerName(answer.customerId) }),
}

const salesContractNumbered = (contractNo: unknown) =>
  documentsOf(salesContracts).find(({ fields }) => !!contractNo && fields.contractNo === contractNo)

/** Asked for by a seller, issued once it is approved. */
export const salesInvoices: ServedKind = {
  flowType: 'externalInvoice',
  path: 'salesinvoice',
  requests: 'read',
  title: 'customerName',
  adds: { addTime: 'time', invoiceDate: 'approvedTime' },
  status: { key: 'invoiceStatus', codes: { draft: 0, review: 1, approved: 3, rejected: 5, withdrawn: 0 } },
  list: { shows: 'all', matches: (row, { companyId }) => !companyId || String(row.customerId) === companyId },
  view: ({ id, ...answer }) => ({
    ...answer,
    customerName: customerName(answer.customerId),
    invoiceNo: answer.invoiceDate ? `2432${String(id).padStart(6, '0')}` : '',
  }),
}
/** Which deliveries an invoice is for. */
export const invoiceLines = ({ fields }: Document) =>
  (fields.lines ?? []) as { deliveryId: number; tons: number }[]

export const receipts: ServedKind = {
  flowType: 'companyReceive',
  path: 'companyReceive',
  title: 'companyname',
  requests: { submit: 'POST addReceiveMoney', resubmit: 'PUT' },
  fieldTypes: { receiveMoney: 'number', receiveDetail: 'rows' },
  adds: { statusStr: 'stateName' },
  status: { key: 'auditStatus', codes: { draft: 0, review: 1, approved: 2, rejected: 3, withdrawn: 4 } },
  files: { fileList: 'fileKey' },
  list: {
    shows: 'all',
    // Asked for by a part of the name, or for one customer: then the whole name wins.
    matches: (row, { customerName = '' }) => {
      const isWhole = !!customers.find(({ companyname }) => companyname === customerName)
      return isWhole ? row.companyname === customerName : holds(row.companyname, customerName)
    },
  },
  view: answer => {
    const whole: Fields = {
      ...answer,
      companyname: customerName(answer.payUserId),
      payCompanyname: customerName(answer.payUserId),
      subCompanyName: customerName(answer.userId),
      deptName: companyName(answer.deptId),
      programName: salesContractNumbered(answer.contractCode)?.fields.name,
      paymentNatureStr: labelOf('payment_nature', answer.paymentNature),
    }
    const { receiveDetail, receiptLog, fileList, ...companyReceive } = whole
    // Lists read its fields, the detail and the approver's card find them under a name of their own.
    return { ...whole, companyReceive }
  },
}
