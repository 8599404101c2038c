/*
 * Serves the data for paying suppliers: who can be paid, under which signed contracts, and how
 * much of a contract is already paid. The client picks a supplier, then one of its contracts, then
 * asks for the sums of that contract number. The detail route uses the same calculation,
 * contractSums, but passes the request along, so that an approved request keeps showing the amount
 * paid before it.
 */
import { companyName } from '../../company'
import { documentsOf, viewDocument, type Document } from '../../documents'
import { mayRead } from '../../flowRecords'
import { flowOf } from '../../flows'
import { refuse, route } from '../../http'
import type { ServedKind } from '../../kind'
import { contractChange, contractNumbered, signedContracts, suppliers } from '../../purchases'
import { paymentRequests } from './kinds'

// Payments to suppliers: what a contract is worth, and what is already paid.

const sum = (documents: Document[], key: string) =>
  Number(documents.reduce((total, { fields }) => total + (Number(fields[key]) || 0), 0).toFixed(2))
/**
 * Returns documents in any state, so callers pick the approved ones themselves. The contract
 * numbers must be equal in type as well as value.
 */
const documentsFor = (contractNo: unknown, kind: ServedKind) =>
  documentsOf(kind).filter(({ fields }) => fields.contractNo === contractNo)

/** The sums of a contract. With a payment request, only payments before that request count as paid. */
function contractSums(contractNo: unknown, request?: Document) {
  const changes = documentsFor(contractNo, contractChange).filter(({ state }) => state === 'approved')
  // Times are compared as text. '9' sorts after any year that begins with 2, so without an
  // approved request no payment is cut off.
  const endTime = (request?.state === 'approved' && request.settleTime) || '9'
  // The comparison is strict, so an approved request doesn't count itself. With payments settled
  // on 2026-01-05 and 2026-02-01, the second one shows only the first as paid.
  const payments = documentsFor(contractNo, paymentRequests).filter(
    ({ state, settleTime = '' }) => state === 'approved' && settleTime < endTime,
  )
  const paidAmount = sum(payments, 'applyMoney')
  const changeApplyMoney = sum(changes, 'changeMoneySubtract')
  const contractMoney = Number(contractNumbered(contractNo)?.fields.contractMoney ?? 0)
  // Both settlementMoney and paidAmount hold approved payments only; requests still in review
  // appear in neither.
  return {
    changeApplyMoney,
    actualPayableSum: Number((contractMoney + changeApplyMoney).toFixed(2)),
    settlementMoney: paidAmount,
    paidAmount,
  }
}

/** The payments of a contract that names none itself. */
const usualTerms = [
  ['预付款', 35, '合同签订后7个工作日内支付', 0],
  ['到货款', 55, '货到现场验收合格后30日内支付', 1],
  ['质保金', 10, '质保期满且无质量问题后支付', 0],
].map(([payType, payRate, payCondition, receiveDraft], index) => ({
  payDictId: index + 1,
  payType,
  payRate,
  payCondition,
  receiveDraft,
}))

/**
 * The id picks the bank by its remainder: 101 % 4 is 1, which gives 中国建设银行.
 */
const banks = ['中国工商银行', '中国建设银行', '招商银行', '中国银行']
/** The suppliers with a contract, and their bank accounts. */
export const payees = () =>
  suppliers
    .filter(({ supplierName }) =>
      signedContracts().some(({ fields }) => fields.supplierName === supplierName),
    )
    .map(({ id, supplierName }) => ({
      id,
      supplierName,
      accountName: '',
      blankName: `${banks[id % banks.length]}${supplierName.slice(0, 2)}分行`,
      bankNo: `1023${String(id).padStart(8, '0')}`,
      accountCode: `6222 0011 0000 0${id}`,
    }))

route('GET', 'datamanager/settlement/getSupplierList', () => ({ data: payees() }))

route('GET', 'datamanager/settlement/getContractList', ({ query }) => {
  // Searches all suppliers, not just the payees. One without a signed contract simply gets an
  // empty list.
  const supplier = suppliers.find(({ id }) => String(id) === query.supplierId)
  return {
    data: signedContracts()
      .filter(({ fields }) => fields.supplierName === supplier?.supplierName)
      .map(({ fields }) => ({
        contractNo: fields.contractNo,
        contractName: fields.contractName,
        contractMoney: fields.contractMoney,
        programName: fields.programName,
        signName: companyName(fields.signId),
        payRateList: fields.payRateList ?? usualTerms,
      })),
  }
})

route('GET', 'datamanager/settlement/getPayMentByContractNo', ({ query }) => ({
  data: contractSums(query.contractNo),
}))

/** A payment request as its approvers read it. Its contract stands in a list of one line. */
route('GET', 'datamanager/settlement/getByIdWithChild', ({ user, query }) => {
  const document = documentsOf(paymentRequests).get(query.id) ?? refuse('单据不存在')
  const flow = flowOf(paymentRequests.flowType, document.id)
  // The applicant may read the request even if it has no flow. Anyone else needs a flow that
  // mayRead accepts.
  if (document.applicant !== user.id && !(flow && mayRead(flow, user))) refuse('您无权查看该单据')
  const request = viewDocument(paymentRequests, document)
  const { contractId, contractName, contractNo, applyMoney, payType, payWay } = request
  // The sums get the stored document rather than the view, because contractSums reads its state
  // and settleTime. The request's payWay is shown as receiveDraft.
  const line = {
    contractId,
    contractName,
    contractNo,
    contractTypeId: 1,
    contractMoney: contractNumbered(contractNo)?.fields.contractMoney,
    ...contractSums(contractNo, document),
    applyMoney,
    payType,
    receiveDraft: payWay,
    payMoney: 0,
  }
  return { data: { ...request, settlementList: [line] } }
})
