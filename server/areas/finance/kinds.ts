/*
 * Describes the finance documents as data: where each kind is served, which flow it takes, how a
 * request becomes stored fields and how a reply looks. `isDraft` and `fieldsIn` work on what the
 * client sends, `view` on what it gets back. The status numbers belong to one kind only: approved
 * is 3 for invoice requests, 2 for loans and 4 for payments. The balance and fee routes also read
 * documents through the kinds exported here.
 */
import { companyName, programs } from '../../company'
import type { Fields } from '../../http'
import type { ServedKind } from '../../kind'
import { hasRole } from '../../people'
import { customerName } from '../../ledger/tables'
import { contractNumbered } from '../../purchases'
import { recordIn } from '../../input'

const programNameOf = (programId: unknown) =>
  programs.find(({ id }) => String(id) === String(programId))?.programName

interface InvoiceLine {
  quantity: number
  price: number
}

const invoicing: ServedKind = {
  flowType: 'otherInvoice',
  path: 'otherinvoice',
  requests: { submit: 'POST', resubmit: 'PUT' },
  // Sent as 0 or null it is a draft. A missing status becomes NaN, which isn't 0, so the document
  // counts as submitted.
  isDraft: ({ otherInvoice }) => Number(recordIn(otherInvoice).auditStatus) === 0,
  // The client sends the head and the lines apart. They are stored as one set of fields, and
  // `view` splits them again.
  fieldsIn: ({ otherInvoice, detailList }) => ({ ...recordIn(otherInvoice), detailList }),
  fieldTypes: { detailList: 'rows' },
  title: 'reason',
  status: { key: 'auditStatus', codes: { draft: 0, review: 1, rejected: 2, approved: 3, withdrawn: 0 } },
  list: { filter: 'programId' },
  view: ({ detailList, ...reply }) => {
    const lines = detailList as InvoiceLine[]
    const invoice: Fields = {
      ...reply,
      companyName: customerName(reply.userId),
      programName: programNameOf(reply.programId),
      invoiceMoney: Number(lines.reduce((sum, { quantity, price }) => sum + quantity * price, 0).toFixed(2)),
    }
    return { ...invoice, invoice, invoiceDetail: lines }
  },
}

const loans: ServedKind = {
  flowType: 'personLoan',
  otherFlows: { field: 'loanType', flowTypes: { 2: 'factoryLoan' } },
  path: 'loan',
  requests: { submit: 'POST', resubmit: 'PUT' },
  isDraft: sent => Number(sent.auditStatus) === 0,
  title: 'purpose',
  fieldTypes: { loanMoney: 'number' },
  adds: { loanBy: 'applicant', deptName: 'department', statusStr: 'stateName', flowId: 'flowId' },
  files: { fileList: 'fileKey' },
  status: { key: 'auditStatus', codes: { draft: 0, review: 1, approved: 2, rejected: 3, withdrawn: 0 } },
  list: { filter: 'loanType' },
  // The status is the index: 0 and 1 get the texts here, while 2 and 3 lie outside the array and
  // keep the name of the state.
  view: reply => ({
    ...reply,
    // A withdrawn loan has the status of a draft.
    statusStr: ['暂存', `待${String(reply.auditUser)}审核`][Number(reply.auditStatus)] ?? reply.statusStr,
  }),
}

const paymentStates = { draft: '暂存', review: '审批中', rejected: '已驳回', approved: '已付款' }

/** Requests a payment to a supplier: a contract has several payments. */
export const paymentRequests: ServedKind = {
  flowType: 'payment',
  path: 'settlement',
  requests: { submit: 'POST', resubmit: 'PUT' },
  // Only an explicit null marks a draft here, unlike the 0 of the other kinds. A missing status is
  // a submission.
  isDraft: ({ auditStatus }) => auditStatus === null,
  title: 'contractNo',
  fieldTypes: { applyMoney: 'number' },
  adds: { createBy: 'applicant', processExecutionId: 'flowId' },
  files: { applyFile: 'applyFileKey' },
  status: { codes: { draft: 0, review: 1, rejected: 2, approved: 4, withdrawn: 0 } },
  list: {
    shows: (_, user) => (hasRole(user, 'finance') || hasRole(user, 'director') ? 'all' : 'own'),
    // The search text is a part of the supplier's name or of the contract's number.
    search: '',
    // Missing texts count as '', and an empty search matches every request, because each text
    // includes ''.
    matches: ({ supplierName, contractNo }, { contractNo: search = '' }) =>
      [supplierName, contractNo].some(text => String(text ?? '').includes(search.trim())),
  },
  view: ({ auditStatus, ...reply }) => {
    // The contract's data is looked up for each reply and isn't stored with the payment. The
    // default {} lets a request with an unknown contract number still be shown.
    const { id, fields = {} } = contractNumbered(reply.contractNo) ?? {}
    return {
      ...reply,
      statusDesc: [
        paymentStates.draft,
        paymentStates.review,
        paymentStates.rejected,
        '',
        paymentStates.approved,
      ][Number(reply.status)],
      contractId: id,
      signName: companyName(fields.signId),
      contractName: fields.contractName,
      supplierName: fields.supplierName,
    }
  },
}

/** Orders of goods that nobody pays for, such as samples. */
const nonSaleOrders: ServedKind = {
  flowType: 'nonSaleOrder',
  path: 'nonSaleOrder',
  requests: 'read',
  title: 'reason',
}

const refunds: ServedKind = {
  flowType: 'refundApply',
  path: 'refundApply',
  requests: 'read',
  title: 'applyReason',
  adds: { createBy: 'applicant' },
  // The lines leave the main record and go out as a list of their own. The other fields appear
  // twice, at the top level and under `vroRefundApply`.
  view: ({ lines, ...reply }) => ({
    ...reply,
    vroRefundApply: reply,
    vroRefundApplyDetailList: lines,
  }),
}

export const unionFees: ServedKind = {
  flowType: 'unionFee',
  path: 'unionFeePaymentDetail',
  requests: 'read',
  title: 'title',
  // Only the text '2' counts as paid; a number 2 would give '0'.
  view: reply => ({ ...reply, payStatus: reply.status === '2' ? '1' : '0' }),
}

/**
 * The area takes its kinds from this list, so a new kind must be added here as well.
 */
export const kinds: ServedKind[] = [invoicing, loans, paymentRequests, nonSaleOrders, refunds, unionFees]
