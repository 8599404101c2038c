/*
 * Answers requests about purchase contracts: who the suppliers are, which contracts they have,
 * what those are worth and what has been paid. Suppliers are derived from the approved contracts
 * at each request, so the supplier id that a client sends back is really a contract id. The sums
 * join a contract with its changes and payment requests by contract number. The sample contracts
 * at the end have the fields that these readers look up.
 */
import { companies } from '../../company'
import { documentsOf, layApproved, type Document } from '../../documents'
import { filesOf, keep } from '../../files'
import { refuse, route, type Fields } from '../../http'
import type { DocumentKind } from '../../kind'
import { byNickName } from '../../people'
import { day } from '../../samples'
import { table } from '../../store'

// What the company has signed with its suppliers, and what it has paid them.

const kind: DocumentKind = { flowType: 'purchaseContract', path: 'contract' }
/**
 * A function rather than a value, so that a contract approved later shows up at the next call.
 */
const contracts = () => documentsOf(kind).filter(({ state }) => state === 'approved')
export const contractNumbered = (contractNo: unknown) =>
  contracts().find(({ fields }) => fields.contractNo === contractNo)

/**
 * A missing or non-numeric field counts as 0. Rounding after the addition removes binary
 * fractions: 0.1 and 0.2 give 0.3, not 0.30000000000000004.
 */
const sum = (documents: Document[], key: string) =>
  Number(documents.reduce((total, { fields }) => total + (Number(fields[key]) || 0), 0).toFixed(2))
const about = (contractNo: unknown, path: string) =>
  table<Document>(path).filter(({ fields }) => fields.contractNo === contractNo)

/** What is owed under a contract, and how much of that other requests have asked for and brought. */
export function standingOf(contractNo: unknown, requestId?: unknown) {
  const changes = about(contractNo, 'contractchange').filter(({ state }) => state === 'approved')
  // Leaves out the request being looked at, so that its own amount doesn't count against it.
  // Without a requestId nothing is left out.
  const others = about(contractNo, 'settlement').filter(({ id }) => String(id) !== String(requestId))
  const changeApplyMoney = sum(changes, 'changeMoneySubtract')
  const contractMoney = Number(contractNumbered(contractNo)?.fields.contractMoney ?? 0)
  // For a contract of 86,500 with a change of 1,500, an approved request of 30,275 and one of
  // 47,575 in review, actualPayableSum is 88,000, settlementMoney 77,850 and paidAmount 30,275. An
  // unknown contract starts from 0.
  return {
    changeApplyMoney,
    actualPayableSum: Number((contractMoney + changeApplyMoney).toFixed(2)),
    settlementMoney: sum(
      others.filter(({ state }) => state === 'review' || state === 'approved'),
      'applyMoney',
    ),
    paidAmount: sum(
      others.filter(({ state }) => state === 'approved'),
      'applyMoney',
    ),
  }
}

/** When most contracts are paid. */
const usualTerms = [
  ['预付款', 35, '合同签订后7个工作日内支付', 0],
  ['到货款', 55, '货到现场验收合格后30日内支付', 1],
  ['质保金', 10, '质保期满且无质量问题后支付', 0],
].map(([payType, payRate, payCondition, receiveDraft], place) => ({
  payDictId: place + 1,
  payType,
  payRate,
  payCondition,
  receiveDraft,
}))

const banks = ['中国工商银行', '中国建设银行', '招商银行', '中国银行']
/** Each supplier under the id of its first contract. */
export const suppliers = () => {
  // Later entries overwrite earlier ones in a Map, so the list is reversed to let the first
  // contract win. Contracts 1 and 2 of supplier A and 3 of supplier B give B with 3, then A with
  // 1.
  const firsts = new Map(
    contracts()
      .reverse()
      .map(({ id, fields }) => [String(fields.supplierName), id]),
  )
  // The bank details follow from the id and the name, so they stay the same between calls: id 6
  // picks banks[2] and gives the bankNo 102300000006.
  return [...firsts].map(([supplierName, id]) => ({
    id,
    supplierName,
    accountName: '',
    blankName: `${banks[id % banks.length]}${supplierName.slice(0, 2)}分行`,
    bankNo: `1023${String(id).padStart(8, '0')}`,
    accountCode: `6222 0011 ${String(id)
      .padStart(8, '0')
      .replace(/(\d{4})/, '$1 ')}`,
  }))
}

route('GET', 'datamanager/settlement/getSupplierList', () => ({ data: suppliers() }))

// Contracts without a payRateList of their own get usualTerms, whose rates 35, 55 and 10 add up to
// 100.
route('GET', 'datamanager/settlement/getContractList', ({ query }) => {
  const supplier = suppliers().find(({ id }) => String(id) === query.supplierId)
  return {
    data: contracts()
      .filter(({ fields }) => fields.supplierName === supplier?.supplierName)
      .map(({ fields }) => ({
        contractNo: fields.contractNo,
        contractName: fields.contractName,
        contractMoney: fields.contractMoney,
        programName: fields.programName,
        signName: companies.find(({ id }) => String(id) === String(fields.signId))?.name,
        payRateList: fields.payRateList ?? usualTerms,
      })),
  }
})

route('GET', 'datamanager/settlement/getPayMentByContractNo', ({ query }) => ({
  data: standingOf(query.contractNo),
}))

// --- Sample contracts, signed long ago

/** A page that says which contract it is. */
function pdf(text: string): Uint8Array {
  // The text must be plain ASCII without brackets or backslashes: brackets delimit it here, and
  // the stream's Length below counts characters where PDF expects bytes.
  const draws = `BT /F1 18 Tf 72 760 Td (${text}) Tj ET`
  // The objects refer to each other by number, and the number is the place in this list plus 1.
  // Moving one breaks references such as "4 0 R".
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${draws.length}>>stream\n${draws}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
  ].map((object, place) => `${place + 1} 0 obj${object}endobj\n`)
  return new TextEncoder().encode(`%PDF-1.4\n${objects.join('')}trailer<</Root 1 0 R>>`)
}
export const sampleFile = (name: string, text: string) =>
  keep(`${name}.pdf`, 'application/pdf', pdf(text)).fileKey

export function layPurchaseContracts(): void {
  const signed: [
    supplier: string,
    no: string,
    name: string,
    money: number,
    program: [number, string],
    by: number,
  ][] = [
    [
      '宜兴恒力机械有限公司',
      'CG2026-0312',
      '反应釜搅拌系统采购合同',
      360_000,
      [301, '宜兴工厂改造项目'],
      102,
    ],
    ['宜兴恒力机械有限公司', 'CG2026-0407', '反应釜备件年度采购合同', 86_500, [301, '宜兴工厂改造项目'], 102],
    ['唐山丰润钙业有限公司', 'CG2026-0521', '生石灰年度供货合同', 1_280_000, [302, '唐山工厂扩建项目'], 101],
  ]
  for (const [
    supplierName,
    contractNo,
    contractName,
    contractMoney,
    [programId, programName],
    signId,
  ] of signed) {
    const fields: Fields = {
      supplierName,
      contractNo,
      contractName,
      contractMoney,
      programId,
      programName,
      signId,
      salesType: 1,
      signPerson: '赵磊',
      remark: '',
      arriveDate: day(30),
      lines: [],
      signedKeys: sampleFile(contractName, contractNo),
    }
    // The person must already exist when the contracts are laid.
    layApproved(kind, byNickName('刘洋')!, day(-120), fields)
  }
}

/** Its signed files. */
route('GET', 'datamanager/contract/:id{[0-9]+}', ({ params }) => {
  // Looks among contracts in any state, unlike the lists above, which hold approved ones only.
  const { fields } = documentsOf(kind).get(params.id) ?? refuse('合同不存在')
  const fileList = filesOf(String(fields.signedKeys ?? '')).map(({ fileKey, fileName }) => ({
    fileKey,
    fileName,
  }))
  return { data: { ...fields, fileList } }
})
