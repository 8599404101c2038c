/*
 * Fills the finance area with sample loans, purchase contracts, payments, receipts, invoices and
 * other requests in different stages of approval. Small builders make the fields of a document,
 * and the lists add who filed it, when, and which moves followed. The loans need no stored data to
 * be built, but the other finance documents look up customers, contracts, payees and deliveries
 * while they are built. The purchase contracts must therefore be in place before
 * addSampleFinanceDocuments runs, and so must the ledger's customers and deliveries.
 */
import dayjs from 'dayjs'
import { programs } from '../../company'
import { addApproved } from '../../documents'
import { invoiceFor, uninvoicedBills } from '../../ledger/invoices'
import { customers, productOf } from '../../ledger/tables'
import { contractNumbered, purchaseContract } from '../../purchases'
import { day } from '../../clock'
import { addSamples, personNamed, sampleFile, type Sample } from '../../sampleDocuments'
import { payees } from './settlements'

/**
 * Read once at loading, so the contract numbers and fee periods below agree on one year even if
 * the server runs past New Year.
 */
const year = dayjs().year()

/**
 * Fills in what the sample loans have in common. A sample that differs spreads the result and
 * overrides a field, as the repair loan does with signId 102.
 */
const loan = (loanType: 1 | 2, purpose: string, loanMoney: string, receiveUnit: string) => ({
  loanType,
  signId: 101,
  purpose,
  payType: 3,
  loanMoney,
  receiveUnit,
  receiveBank: '中国建设银行宜兴支行 6217 0012 3456 7890',
  remark: '',
  fileKey: '',
})

/**
 * The moves decide how far a loan has come: the samples have none, one, two or three of them, and
 * the first is still a draft.
 */
const samples: Sample[] = [
  {
    isDraft: true,
    flowType: 'personLoan',
    by: '林晓',
    filed: [4, '09:48'],
    fields: loan(1, '年会场地定金', '12000', '林晓'),
  },
  {
    flowType: 'personLoan',
    by: '林晓',
    filed: [3, '10:05'],
    fields: loan(1, '春季团建活动备用金', '8600.5', '林晓'),
  },
  {
    flowType: 'personLoan',
    by: '王伟',
    filed: [2, '14:20'],
    fields: loan(1, '华北区客户拜访差旅备用金', '15000', '王伟'),
    moves: [['郑华', 'pass', '同意，行程已确认']],
  },
  {
    flowType: 'personLoan',
    by: '吴刚',
    filed: [3, '08:40'],
    fields: { ...loan(2, '三号反应釜紧急维修', '48000', '宜兴恒力机械厂'), signId: 102 },
  },
  {
    flowType: 'personLoan',
    by: '林晓',
    filed: [5, '09:30'],
    fields: loan(1, '办公区绿植更换预付款', '3200', '绿源园艺'),
    moves: [
      ['周明', 'pass'],
      ['孙悦', 'pass', '已核对报价，同意'],
    ],
  },
  {
    flowType: 'personLoan',
    by: '林晓',
    filed: [45, '09:20'],
    fields: loan(1, '会议物料采购', '2350.8', '林晓'),
    moves: [
      ['周明', 'pass'],
      ['孙悦', 'pass'],
      ['赵磊', 'pass'],
    ],
  },
]

/**
 * The list can be a constant because its fields come from fixed arguments alone. The finance
 * documents are built inside their function instead, since they read tables that are still empty
 * when this module loads.
 */
export const addSampleLoans = () => addSamples(samples)

/**
 * The customer is found by the beginning of its name, and userId stays undefined if none matches.
 * No total is stored: the detail line has quantity and price, such as 3 and 46,500, which make
 * 139,500.
 */
const invoicing = (reason: string, customer: string, goodsName: string, quantity: number, price: number) => ({
  otherInvoice: {
    reason,
    signId: 101,
    deptId: 116,
    programId: 303,
    userId: customers.find(({ companyname }) => companyname.startsWith(customer))?.id,
    taxIdentificationNo: '91511402MA62K8XQ3P',
    address: '工业园区3号路',
    phone: '028-38112266',
    bankAccount: '中国工商银行眉山分行 2313 0901 0920 0188',
    remark: '',
    fileKey: '',
    auditStatus: 1,
  },
  detailList: [
    { goodsName, specModel: '', unit: '项', quantity, price, rate: 6, contractNo: 'VT-GC-2026-018' },
  ],
})

/** Adds old purchase contracts, under which suppliers still deliver. */
export function addSamplePurchaseContracts(): void {
  // The numbers matter beyond this list: the sample payments look up CG2026-0407 by its
  // contractNo.
  const contracts: [
    supplierName: string,
    contractNo: string,
    goods: string,
    money: number,
    programId: number,
  ][] = [
    ['宜兴恒力机械有限公司', 'CG2026-0312', '反应釜搅拌系统', 360_000, 301],
    ['宜兴恒力机械有限公司', 'CG2026-0407', '反应釜备件', 86_500, 301],
    ['唐山丰润钙业有限公司', 'CG2026-0521', '生石灰', 1_280_000, 302],
  ]
  for (const [supplierName, contractNo, goods, contractMoney, programId] of contracts) {
    // The program must exist in programs, otherwise reading programName from undefined throws.
    const programName = programs.find(({ id }) => id === programId)!.programName
    // The contract's name is put together from program, goods and the first four characters of the
    // supplier, so 宜兴恒力机械有限公司 ends it as 宜兴恒力.
    addApproved(purchaseContract, personNamed('刘洋'), day(-120), {
      supplierName,
      contractNo,
      contractName: `${programName}-${goods}采购合同-${supplierName.slice(0, 4)}`,
      contractMoney,
      programId,
      programName,
      signId: programId === 301 ? 102 : 101,
      salesType: 1,
      signPerson: '赵磊',
      remark: '',
      arriveDate: day(-118),
      lines: [],
      signedKeys: sampleFile(`${goods}采购合同`, contractNo),
    })
  }
}

/**
 * Builds a payment request from a contract and the supplier's bank details. The node is a step of
 * the payment terms, and its id and name should match a line of them, as in [1, '预付款']. The caller
 * works out the amount: of the 86,500 in CG2026-0407, 35% is 30,275 and 55% is 47,575.
 */
const payment = (contractNo: string, applyMoney: number, node: [id: number, name: string], days: number) => {
  const { supplierName, programName } = contractNumbered(contractNo)!.fields
  // payees() lists only suppliers with a signed contract, so this lookup too depends on the
  // contracts being there first.
  const supplier = payees().find(payee => payee.supplierName === supplierName)!
  return {
    supplierId: supplier.id,
    contractNo,
    programName,
    payDictId: node[0],
    payType: node[1],
    payWay: 0,
    applyMoney,
    expectDate: day(days),
    accountName: supplierName,
    blankName: supplier.blankName,
    bankNo: supplier.bankNo,
    accountCode: supplier.accountCode,
    remarks: '',
    applyFileKey: sampleFile(`${contractNo}付款通知单`, contractNo),
    paymentType: '1',
    programType: '0',
    auditStatus: 0,
  }
}

/**
 * The customer is both payer and owner of the receipt, and the one detail line carries the whole
 * amount, so the two sums agree. A positive number of days lies in the past here: 2 becomes
 * day(-2), whereas payment passes its days on unchanged.
 */
const receipt = (customer: string, receiveMoney: number, days: number) => {
  const { id } = customers.find(({ companyname }) => companyname.startsWith(customer))!
  return {
    deptId: 101,
    payUserId: id,
    userId: id,
    auditStatus: 1,
    receiveMoney,
    receiveDetail: [
      {
        receiveMoney,
        receiveType: 'JSFS04_SYS',
        receivePurpose: 'SFKYT02_SYS',
        accountName: '中国工商银行北京上地支行 0200 0862 1920 0055 123',
      },
    ],
    paymentMethod: 1,
    receiveTime: day(-days),
    remark: '',
    fileKey: sampleFile(`${customer}汇款回单`, String(receiveMoney)),
  }
}

/** Requests an invoice for all goods that a customer has received. */
function invoiceRequest(customer: string) {
  // The customer must exist and have at least one uninvoiced bill, because the goods are read from
  // the first one below.
  const bills = uninvoicedBills(customers.find(({ companyname }) => companyname.startsWith(customer))!.id)
  const invoice = invoiceFor(bills)
  // Goods and spec describe the first delivery only, while the remark lists the sendNo of all of
  // them.
  const { code: spec, productName: goodsName } = productOf(bills[0]!.delivery)!
  const remark = `请开具增值税专用发票，发货单${bills.map(({ delivery }) => delivery.sendNo).join('、')}`
  // The amount applied for equals the invoice's own sum. The keys after the spread win over those
  // of the same name in the invoice.
  return { ...invoice, applyMoney: invoice.invoiceMoney, goodsName, spec, remark }
}

/** Adds finished and waiting documents of all kinds that the finance department works with. */
export function addSampleFinanceDocuments(): void {
  // The moves of a payment that went all the way. 孙悦 appears twice, first to check the contract
  // and last to confirm the payment.
  const allPass: Sample['moves'] = [
    ['孙悦', 'pass', '已核对合同'],
    ['赵磊', 'pass'],
    ['孙悦', 'pass', '已付款，回单已上传'],
  ]
  // The whole list is built before addSamples is called, so a missing contract or payee throws
  // before any of these documents is added. Amounts within a sample have to agree by hand: a union
  // fee of 20 a month over the 6 months from July to December gives the paidAmount 120, and one of
  // 10 gives 60.
  addSamples([
    {
      flowType: 'otherInvoice',
      by: '刘洋',
      filed: [2, '10:30'],
      fields: invoicing(
        '眉山污水处理站三季度运维服务费开票',
        '眉山岷江环境',
        '污水处理站运维服务',
        3,
        46_500,
      ),
    },
    {
      flowType: 'otherInvoice',
      by: '刘洋',
      filed: [38, '14:10'],
      fields: invoicing('设备调试服务费开票', '成都万兴环保发电', '脱酸系统调试服务', 1, 82_000),
      moves: [['孙悦', 'pass', '已开票']],
    },
    {
      flowType: 'payment',
      by: '刘洋',
      filed: [60, '09:40'],
      fields: payment('CG2026-0407', 30_275, [1, '预付款'], -50),
      moves: allPass,
    },
    {
      flowType: 'payment',
      by: '刘洋',
      filed: [1, '15:20'],
      fields: payment('CG2026-0407', 47_575, [2, '到货款'], 7),
    },
    {
      flowType: 'companyReceive',
      by: '孙悦',
      filed: [1, '11:05'],
      fields: receipt('宜兴华清热电', 46_800, 1),
    },
    {
      flowType: 'companyReceive',
      by: '孙悦',
      filed: [2, '16:30'],
      fields: {
        ...receipt('无锡锡东环保能源', 25_120, 2),
        contractCode: `VT-XS-${year}-002`,
        paymentNature: '1',
      },
      moves: [['王伟', 'pass', '货款，已核对']],
    },
    {
      flowType: 'nonSaleOrder',
      by: '王伟',
      filed: [1, '14:45'],
      fields: {
        reason: '新客户脱酸剂试用',
        businessAttributes: '1',
        companyname: '苏州光大再生能源有限公司',
        fromFactoryName: '江苏宜兴工厂',
        sendNos: `FH${day(-2).replaceAll('-', '')}01,FH${day(-2).replaceAll('-', '')}02`,
        deliveryTime: day(1),
        productName: 'KVT高活性脱酸剂',
        quantity: 30,
        remark: '试用一周后回访',
      },
    },
    {
      flowType: 'externalInvoice',
      by: '王伟明',
      filed: [0, '09:05'],
      fields: invoiceRequest('乐亭海港能源'),
    },
    {
      flowType: 'refundApply',
      by: '王伟',
      filed: [1, '16:50'],
      fields: {
        applyReason: '客户重复付款，申请退回',
        settlementMode: 1,
        receiveAmount: 96_600,
        receiveChannel: 0,
        refundAmount: 48_300,
        refundChannel: 0,
        remark: '',
        fileKeys: '',
        lines: [
          {
            customerName: '无锡锡东环保能源有限公司',
            contractNo: `VT-XS-${year}-002`,
            paymentContent: '脱酸剂货款',
            accountInfo: '3202 0191 0910 0233 工商银行无锡分行',
          },
        ],
      },
    },
    ...['林晓', '周明'].map(employeeName => ({
      flowType: 'unionFee',
      by: '陈静',
      filed: [1, '09:00'] as Sample['filed'],
      fields: {
        title: '下半年工会会费',
        employeeName,
        joinDate: day(-800),
        shouldPayMonth: employeeName === '周明' ? 20 : 10,
        periodCount: 6,
        paidAmount: employeeName === '周明' ? 120 : 60,
        collectName: 'Veltora环保科技有限公司工会委员会',
        collectBank: '中国工商银行北京上地支行',
        collectAccount: '0200 0862 0902 0077 316',
        feeContent: '<p>请将会费<strong>一次性</strong>转入工会账户，转账时注明姓名。</p>',
        periodStart: `${year}-07-01`,
        periodEnd: `${year}-12-31`,
        deadline: day(20),
      },
    })),
  ])
}
