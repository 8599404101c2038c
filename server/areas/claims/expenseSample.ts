/*
 * Fills the server with sample claims, receptions, invoices and payments. `samples` holds the
 * documents, each with its applicant, its time of filing and the decisions taken since. They are
 * added first, because the payments then look up their claims by title. Days count back from
 * today, so the data stays recent whenever the server starts.
 */
import { atTime, day, timeAgo } from '../../clock'
import { documentsOf, kindOf } from '../../documents'
import type { Fields } from '../../http'
import { addSamples, pdfPage, personNamed, type Sample } from '../../sampleDocuments'
import { addInvoice, type Invoice } from './invoices'
import { pay, post } from './payments'

/**
 * The first number is the money on the invoice. The second, named `amount`, is a small count such
 * as 1 or 2 and doesn't enter the total.
 */
type Line = [expenseCategory: string, invoiceAmount: number, amount: number, remark: string]

/**
 * Builds the fields of a claim, with the applicant 林晓 as the receiver unless told otherwise.
 * `fields` is spread last, so it can replace any default, even the totals.
 */
const claim = (title: string, lines: Line[], fields: Fields = {}): Fields => {
  // `amount` is the second entry of a line here, thus its invoiceAmount. Adding whole cents avoids
  // rounding errors: 3000.33 and 1999.67 become 300033 + 199967 = 500000, which gives 5000.00.
  // Without lines the total is 0.00.
  const total = lines.reduce((sum, [, amount]) => sum + Math.round(amount * 100), 0) / 100
  return {
    title,
    companyId: 101,
    type: '0',
    approvalNos: '',
    programIds: '',
    details: lines.map(([expenseCategory, invoiceAmount, amount, remark]) => ({
      expenseCategory,
      invoiceAmount: invoiceAmount.toFixed(2),
      amount,
      remark,
    })),
    fileKeys: '',
    totalInvoiceAmount: total.toFixed(2),
    notInvoiceMoney: '',
    repayLoanAmount: '',
    requestedAmount: total.toFixed(2),
    receivingUnitType: '个人',
    receivingUnitId: '',
    receiveName: '林晓',
    bankName: '',
    bankNo: '',
    remark: '',
    ...fields,
  }
}
/** The fields of a payment to a company. */
const toCompany = (receiveName: string, bankName: string, bankNo: string) => ({
  receivingUnitType: '单位',
  receiveName,
  bankName,
  bankNo,
})

/**
 * The claims below and the search for paid claims both use this type; the receptions name their
 * own.
 */
const flowType = 'reimbursement'
/**
 * The moves follow the nodes of the type: department, finance, general manager, receipt. A claim
 * with fewer moves waits at the next node, and one without any waits at its first. Those of 刘洋
 * begin with 孙悦 from finance, since a node without approvers is skipped. The hospital claim of the
 * union passes no lines, because its details have other fields, and sets its total of 800.00 by
 * hand from 500.00 and 300.00.
 */
const samples: Sample[] = [
  {
    isDraft: true,
    flowType,
    by: '林晓',
    filed: [1, '11:20'],
    fields: claim('办公室打印耗材', [['办公用品', 268, 1, '硒鼓两支']]),
  },
  {
    flowType,
    by: '林晓',
    filed: [1, '14:05'],
    fields: claim('年会筹备采购', [
      ['会务费', 1280, 2, '签到背景板'],
      ['办公用品', 326.5, 1, '胸牌与文具'],
    ]),
  },
  {
    flowType,
    by: '刘洋',
    filed: [6, '09:40'],
    fields: claim(
      '水质在线仪表年度校准',
      [
        ['检测费', 3000.33, 1, '氨氮仪校准'],
        ['检测费', 1999.67, 1, '流量计校准'],
      ],
      {
        programIds: '303',
        approvalNos: 'BX2024001,BX2024002', // the old form of linked approvals
        ...toCompany('眉山华测检测有限公司', '中国银行眉山分行', '6216 6100 0987 2214'),
      },
    ),
    moves: [
      ['孙悦', 'pass', '票据齐全'],
      ['赵磊', 'pass'],
    ],
  },
  {
    flowType,
    by: '王伟',
    filed: [8, '16:30'],
    fields: claim('华北客户技术交流会场地', [['会务费', 8600, 1, '会议厅一天']], {
      type: '2',
      ...toCompany('滨海国际会议中心', '招商银行滨海支行', '1109 0823 1410 508'),
    }),
    moves: [
      ['郑华', 'pass'],
      ['孙悦', 'pass'],
      ['赵磊', 'pass'],
    ],
  },
  {
    flowType,
    by: '林晓',
    filed: [12, '10:15'],
    fields: claim('第三季度快递费', [['快递费', 742.6, 3, '寄送合同与样品']]),
    moves: [
      ['周明', 'pass'],
      ['孙悦', 'pass'],
      ['赵磊', 'pass'],
      ['孙悦', 'pass', '已付款'],
    ],
  },
  {
    flowType,
    by: '林晓',
    filed: [41, '10:40'],
    fields: claim('上季度办公电话费', [['通讯费', 365.8, 1, '固定电话']]),
    moves: [
      ['周明', 'pass'],
      ['孙悦', 'pass'],
      ['赵磊', 'pass'],
      ['孙悦', 'pass', '已付款'],
    ],
  },
  {
    flowType,
    by: '林晓',
    filed: [30, '09:05'],
    fields: claim('档案柜采购', [['办公家具', 2160, 1, '六门档案柜']], {
      ...toCompany('宜家兴办公家具厂', '中国工商银行宜兴支行', '1103 0286 0900 7731'),
    }),
    moves: [
      ['周明', 'pass'],
      ['孙悦', 'pass'],
      ['赵磊', 'pass'],
    ],
  },
  {
    flowType,
    by: '刘洋',
    filed: [4, '15:10'],
    fields: claim('现场劳保用品', [['劳保用品', 518, 2, '安全鞋与手套']], { receiveName: '刘洋' }),
    moves: [
      ['孙悦', 'pass'],
      ['赵磊', 'pass'],
      ['孙悦', 'pass'],
    ],
  },
  {
    flowType,
    by: '林晓',
    filed: [9, '13:30'],
    fields: claim('访客接待茶点', [['招待费', 186, 1, '茶点']]),
    moves: [['周明', 'reject', '请补充招待对象']],
  },
  // Claims of the union, which another program files.
  {
    flowType,
    by: '陈静',
    filed: [2, '10:50'],
    fields: {
      ...claim('职工住院慰问', [], {
        type: '3',
        receiveName: '陈静',
        totalInvoiceAmount: '800.00',
        requestedAmount: '800.00',
      }),
      details: [
        {
          expenseCategory: '住院慰问',
          invoiceAmount: '500.00',
          condolenceTargetName: '马志远',
          remark: '手术住院',
        },
        { expenseCategory: '生育慰问', invoiceAmount: '300.00', condolenceTargetName: '白雅琴', remark: '' },
      ],
    },
  },
  {
    flowType,
    by: '陈静',
    filed: [3, '09:25'],
    fields: claim('工会羽毛球活动', [['文体活动', 960, 2, '场地与用球']], { type: '4', receiveName: '陈静' }),
  },
  {
    flowType: 'receptionApplication',
    by: '林晓',
    filed: [2, '11:10'],
    fields: {
      signId: 101,
      reason: '城东污水处理厂业主来访',
      receptionCompany: '城东水务集团',
      receptionDate: day(3),
      location: '公司附近江南厨房',
      receptionNum: 4,
      accompanyNum: 2,
      estimatedMoney: 900,
      plannedMoney: 150,
      applyNote: '业主考察提标改造进展，午餐一次。',
      fileKey: '',
    },
  },
  {
    flowType: 'receptionApplication',
    by: '林晓',
    filed: [20, '15:45'],
    fields: {
      signId: 101,
      reason: '高校专家技术研讨',
      receptionCompany: '滨海大学环境学院',
      receptionDate: day(-17),
      location: '公司食堂包间',
      receptionNum: 3,
      accompanyNum: 3,
      estimatedMoney: 480,
      plannedMoney: 80,
      applyNote: '',
      fileKey: '',
    },
    moves: [
      ['周明', 'pass'],
      ['赵磊', 'pass'],
    ],
  },
]

/**
 * Adds an invoice that came in so many days ago, with the same day and amount printed on its page.
 * `fields` comes after the remark and may replace it.
 */
function addSampleInvoice(
  by: string,
  days: number,
  amount: number,
  remark: string,
  fields: Partial<Invoice> = {},
): void {
  // 1280 for 签到背景板 becomes 签到背景板1280.00.pdf.
  const fileName = `${remark}${amount.toFixed(2)}.pdf`
  const content = pdfPage('INVOICE', `Date ${day(-days)}`, `Amount CNY ${amount.toFixed(2)}`)
  atTime(timeAgo(days, '10:00'), () =>
    addInvoice(personNamed(by), { fileName, type: 'application/pdf', content }, { remark, ...fields }),
  )
}

/**
 * A payment has to lie between the filing of its claim and today. The phone claim, for example, is
 * filed 41 days ago, paid 39 days ago and posted 38 days ago.
 */
function addSamplePayments(): void {
  const accountId = 101
  // The titles must match those in `samples` to the letter: if none is found, reading the id
  // throws. If two claims shared a title, the first found would be taken.
  const claimTitled = (title: string) =>
    documentsOf(kindOf(flowType)).find(({ fields }) => fields.title === title)!.id
  // Pays only 4000 of 8600, so this claim shows a partial payment, while the other three are paid
  // in full.
  atTime(timeAgo(5, '15:20'), () => pay(claimTitled('华北客户技术交流会场地'), accountId, 4000))
  atTime(timeAgo(28, '10:30'), () => pay(claimTitled('档案柜采购'), accountId, 2160))
  atTime(timeAgo(10, '11:00'), () => pay(claimTitled('第三季度快递费'), accountId, 742.6))
  // The id is kept because this claim is posted after it has been paid.
  const postedClaim = claimTitled('上季度办公电话费')
  atTime(timeAgo(39, '11:00'), () => pay(postedClaim, accountId, 365.8))
  atTime(timeAgo(38, '16:00'), () => post(postedClaim))
}

/**
 * The order matters for the first two calls, as the payments need the claims in the store.
 */
export function addSampleExpenses(): void {
  addSamples(samples)
  addSamplePayments()
  // Amount and remark repeat a line of a claim above, as do those of the invoices for 胸牌与文具,
  // 寄送合同与样品 and both calibrations. The parking, the team lunch and the taxi belong to no claim
  // here. Whoever changes such a claim should change its invoice too.
  addSampleInvoice('林晓', 2, 1280, '签到背景板')
  addSampleInvoice('林晓', 2, 326.5, '胸牌与文具', { verificationStatus: 1 })
  addSampleInvoice('林晓', 4, 88, '停车费')
  addSampleInvoice('林晓', 5, 156.3, '团队午餐', { verificationStatus: 1 })
  addSampleInvoice('林晓', 13, 742.6, '寄送合同与样品')
  addSampleInvoice('刘洋', 7, 3000.33, '氨氮仪校准')
  addSampleInvoice('刘洋', 7, 1999.67, '流量计校准')
  addSampleInvoice('王伟', 3, 412, '客户拜访打车')
}
