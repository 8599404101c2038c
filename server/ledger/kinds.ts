import { companyName } from '../company'
import { labelOf } from '../dictionaries'
import { documentsOf, type Document } from '../documents'
import type { Fields } from '../http'
import type { ServedKind } from '../kind'
import { withPost } from '../people'
import { customerName, customers } from './tables'

// The documents that the ledger calculates with. It counts approved ones only.

const contains = (text: unknown, search = '') => String(text ?? '').includes(search.trim())

export const salesContracts: ServedKind = {
  flowType: 'salesContract',
  path: 'salescontract',
  requests: 'read',
  title: 'name',
  adds: { statusDesc: 'stateName', deptName: 'department', submitAuditUser: 'applicant' },
  status: { codes: { draft: 0, review: 1, approved: 3, rejected: 2, withdrawn: 0 } },
  files: { fileList: 'signedKeys', files: 'signedKeys', otherFiles: 'otherKeys' },
  view: reply => {
    const customer = customers.get(reply.customerId)
    return {
      ...reply,
      contractTypeId: reply.contractTypeId ?? 2,
      contractName: reply.name,
      companyName: customer?.companyname,
      supplierName: customer?.companyname,
      salesArea: labelOf('sales_area', customer?.salesArea),
      salesManager: withPost('销售总监')[0]?.nickName,
      /** 1: the signed copy has come back and is archived. */
      archiveStatus: reply.status === 3 && reply.signedKeys ? 1 : 0,
    }
  },
}

/** Contracts that bring money, but not for the company's own products. */
export const receiveContracts: ServedKind = {
  flowType: 'receiveContract',
  path: 'receivecontract',
  requests: 'read',
  title: 'contractName',
  files: { fileList: 'signedKeys', otherFileList: 'otherKeys' },
  view: reply => ({ ...reply, companyName: customerName(reply.customerId) }),
}

const salesContractNumbered = (contractNo: unknown) =>
  documentsOf(salesContracts).find(({ fields }) => !!contractNo && fields.contractNo === contractNo)

/** A seller requests an invoice. With the approval it is issued. */
export const salesInvoices: ServedKind = {
  flowType: 'externalInvoice',
  path: 'salesinvoice',
  requests: 'read',
  title: 'customerName',
  adds: { addTime: 'time', invoiceDate: 'approvedTime' },
  status: { key: 'invoiceStatus', codes: { draft: 0, review: 1, approved: 3, rejected: 5, withdrawn: 0 } },
  list: { shows: 'all', matches: (row, { companyId }) => !companyId || String(row.customerId) === companyId },
  view: ({ id, ...reply }) => ({
    ...reply,
    customerName: customerName(reply.customerId),
    invoiceNo: reply.invoiceDate ? `2432${String(id).padStart(6, '0')}` : '',
  }),
}
/** The deliveries of an invoice, each with its tons. */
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
    // If the search text is a customer's whole name, only this customer's receipts match.
    matches: (row, { customerName = '' }) => {
      const isWholeName = !!customers.find(({ companyname }) => companyname === customerName)
      return isWholeName ? row.companyname === customerName : contains(row.companyname, customerName)
    },
  },
  view: reply => {
    const receipt: Fields = {
      ...reply,
      companyname: customerName(reply.payUserId),
      payCompanyname: customerName(reply.payUserId),
      subCompanyName: customerName(reply.userId),
      deptName: companyName(reply.deptId),
      programName: salesContractNumbered(reply.contractCode)?.fields.name,
      paymentNatureStr: labelOf('payment_nature', reply.paymentNature),
    }
    const { receiveDetail, receiptLog, fileList, ...companyReceive } = receipt
    // Lists read the receipt's fields directly, other screens read them from `companyReceive`.
    return { ...receipt, companyReceive }
  },
}
