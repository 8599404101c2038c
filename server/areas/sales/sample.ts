/*
 * Fills the sales area with made-up visits, contracts, plans, targets and prices for trying out
 * and testing the program. Dates count back from today, and variety comes from remainders of
 * running numbers instead of chance, so the same day gives the same data. Customers, products and
 * people must exist before these functions run, since they are looked up by name or walked through
 * in order. The tests rely on some of the details, such as the missing plan and the contract that
 * waits for its archive step.
 */
import dayjs from 'dayjs'
import { factories } from '../../company'
import { documentsOf } from '../../documents'
import { salesContracts } from '../../ledger/kinds'
import { customers, isParty, plans, products, targets, unitsOf } from '../../ledger/tables'
import { byNickName } from '../../people'
import { comments } from '../../routes/comments'
import { day, timeAgo } from '../../clock'
import { addSamples, sampleFile } from '../../sampleDocuments'
import { planMonth } from './plans'
import { guidePrices } from './prices'
import { managers, salespeople, sellers } from './team'
import { readings, visits } from './visits'

/**
 * Each entry is one whole report, so that event, result and solution fit together.
 */
const visitTexts: [subject: string, event: string, result: string, solution: string][] = [
  [
    '回款跟踪',
    '与财务核对八月以来的应收款，客户确认两车货款尚未支付。',
    '客户承诺本月底前支付第一笔，其余下月结清。',
    '每周跟进付款进度，月底前未到账则提交催款方案。',
  ],
  [
    '技术问题,售后服务',
    '客户反映夜间出口酸性气体偶有超标，到现场查看加药系统。',
    '喷枪有一支堵塞，清理后连续两小时稳定达标。',
    '建议每班检查喷枪，下周带工程师复查并调整给料量。',
  ],
  [
    '商务问题',
    '客户希望明年框架合同的单价下调，并把账期延长到两个月。',
    '双方对用量达成一致，价格还需内部评估。',
    '按指导价测算两套方案，下周带报价再谈。',
  ],
  [
    '新客拓展',
    '拜访二期项目筹建处，介绍脱酸剂的应用案例和供货能力。',
    '客户有意安排一周的现场试验。',
    '协调工程部准备试验方案和样品。',
  ],
  [
    '售后服务',
    '到厂查看料仓库存和卸货情况，与库管核对近期签收单。',
    '库存可用六天，签收单全部相符。',
    '提醒客户提前三天下单，避免断料。',
  ],
]
/**
 * With four contacts and five texts, a pairing of the two comes back only after twenty reports.
 */
const contacts = [
  ['王主任', '生产部主任'],
  ['李工', '环保工程师'],
  ['张经理', '采购经理'],
  ['刘主管', '财务主管'],
]

/**
 * Adds reports about visits in the last two months. Their leaders have read all but those of the last days.
 */
export function addSampleVisits(): void {
  const director = byNickName('郑华')!
  const parties = customers.filter(isParty)
  // The managers must come first, because the rules below tell authors apart by their position.
  const authors = [...managers(), ...salespeople().slice(0, 4)]
  let count = 0
  // Runs from the oldest day to yesterday, so reports are added in the order of their dates.
  for (let days = 58; days > 0; days--) {
    // Skips Sundays (0) and Saturdays (6).
    if ([0, 6].includes(dayjs().subtract(days, 'day').day())) continue
    // The first two authors write on most working days: the one at position 0 skips day 56, as 56
    // divides by 4, but writes for day 57. The others write only if days plus position divides by
    // 3 and the first remainder isn't 0. Position 2 writes for day 58, since 60 divides by 3 and
    // 62 leaves 2 when divided by 6.
    for (const [index, author] of authors.entries()) {
      // Nobody writes a report every day.
      if ((days + index * 2) % (index < 2 ? 4 : 6) === 0 || (index > 1 && (days + index) % 3)) continue
      // Includes the customers of the author's leader, as salespeople may have none in their own
      // name.
      const ownCustomers = parties.filter(({ salesId }) => [author.id, author.bossId].includes(salesId))
      // The count rises here, once for each report, and then also picks the contact and the
      // customer.
      const [subjectMatter, eventDescription, visitResults, solution] =
        visitTexts[++count % visitTexts.length]!
      const [visitingObjects = '', objectsPosition = ''] = contacts[count % contacts.length]!
      // For an author without customers the remainder by zero is NaN, the lookup finds nothing,
      // and a customer from the full list steps in.
      const visit = visits.add({
        userId: author.id,
        visitorName:
          ownCustomers[(count * 3) % ownCustomers.length]?.companyname ??
          parties[count % parties.length]!.companyname,
        visitTime: day(-days),
        subjectMatter,
        visitingObjects,
        objectsPosition,
        eventDescription,
        visitResults,
        solution,
        fileKeys: '',
        createTime: timeAgo(days, '17:42'),
      })
      // An author without a leader gets a reading from the director alone.
      for (const userId of [director.id, author.bossId]) {
        // Reports of the last three days stay unread, so the leaders have something new to open.
        if (userId && days > 3) readings.add({ userId, visitId: visit.id, isRead: true })
      }
      // Only the first author's reports of the last week get a remark and an answer.
      if (days < 8 && index === 0) {
        const subject = `visit:${visit.id}`
        // Dated one day after the visit; for yesterday's report that is today.
        const comment = { subject, commentType: 1, createTime: timeAgo(days - 1, '09:12') }
        const { id } = comments.add({
          ...comment,
          userId: director.id,
          content: '方案可行，注意把试验数据留档。',
        })
        // The answer points to the remark through partnerId. Its own createTime stands after the
        // spread and so replaces the shared one, which puts it 53 minutes later.
        comments.add({
          ...comment,
          userId: author.id,
          content: '收到，数据已交工程部。',
          partnerId: id,
          toName: director.nickName,
          createTime: timeAgo(days - 1, '10:05'),
        })
      }
    }
  }
}

/**
 * Gives the value that is stored in signedKeys, for a copy named after the contract's number.
 */
const scan = (contractNo: string) => sampleFile(`${contractNo}签约件`, contractNo, 'Signed copy')

/**
 * Builds the fields of a contract from common values. The given fields are spread last and win
 * over them. Money isn't calculated: 1290000 is 1500 tons at 860, so a sample that changes amount
 * or price must set contractMoney too.
 */
const contract = (name: string, fields: object) => {
  // The name must be the start of a stored customer's name; without a match, reading the id below
  // throws.
  const customer = customers.find(({ companyname }) => companyname.startsWith(name))!
  return {
    customerId: customer.id,
    name: `${name}脱酸剂采购合同`,
    signId: 101,
    contractTypeId: 2,
    salesType: 0,
    amount: 1500,
    price: 860,
    contractMoney: 1290000,
    settlementType: 1,
    contractPayPlans: [
      { payPlanType: 1, cycleNum: 1, cycleType: 3, cycleRate: 100 },
      { payPlanType: 2, cycleNum: 7, cycleType: 1 },
    ],
    payType: 1,
    signatures: 1,
    signPerson: '郑华',
    contractLabel: '1',
    contractContent: '供货范围,质量标准,结算方式',
    arriveDate: day(5),
    finishDate: day(370),
    remark: '',
    ...fields,
  }
}

/** Adds a new customer without any deliveries. */
const addNewCustomer = () =>
  customers.add({
    userIdentity: 0,
    companyname: '常州新北环保能源有限公司',
    companyReferred: '常州新北',
    salesArea: 'HD',
    industryType: '2',
    salesId: byNickName('王伟')?.id ?? 0,
    expandDto: [{ productType: 1, monthUsage: 40, basicType: 1 }],
    createTime: timeAgo(6, '11:30'),
    form: {
      ...{ mobile: '13900001060', nickname: '何主任', username: '13900001060' },
      ...{ customerType: 1, customerGenre: '2', beListed: 0, enterpriseSize: 2, heightLimit: 0 },
      ...{ provinceId: 320000, cityId: 320200, areaId: 320282 },
    },
  })

/** Adds signed copies to most contracts, and some contracts that aren't approved yet. */
export function addSampleContracts(): void {
  // Must come first, since one of the contracts below looks this customer up by name.
  addNewCustomer()
  const contracts = documentsOf(salesContracts)
  for (const [index, { id, fields }] of contracts.all().entries()) {
    // Four of five contracts get a copy; those at positions 4, 9, 14 and so on stay without.
    if (index % 5 !== 4) {
      // Hands over the existing fields together with the new key, so that none is lost if fields
      // is replaced as a whole.
      contracts.change(id, { fields: { ...fields, signedKeys: scan(String(fields.contractNo)) } })
    }
  }
  const year = dayjs().year()
  // Covers the stages of a flow. Samples without moves still wait for their first step, one was
  // rejected, and those with three passes have only the archive step left, which the test about
  // signed copies needs. These are added after the loop above, so they carry just the copies given
  // here.
  addSamples([
    {
      flowType: 'salesContract',
      by: '王伟',
      filed: [2, '10:20'],
      fields: contract('无锡锡东', { contractNo: `VT-XS-${year}-101`, remark: '客户要求月底前签订' }),
    },
    {
      flowType: 'salesContract',
      by: '王伟',
      filed: [1, '16:05'],
      fields: contract('常州新北', { contractNo: `VT-XS-${year}-103`, salesType: 1, contractMoney: 0 }),
    },
    {
      flowType: 'salesContract',
      by: '王伟明',
      filed: [1, '09:15'],
      fields: contract('唐山嘉盛', {
        name: '唐山嘉盛新能源补充协议',
        contractNo: `VT-XY-${year}-018`,
        originalContractNo: `VT-XS-${year}-008`,
        otherContractNo: `JS-${year}-31`,
        contractTypeId: 5,
        salesType: 3,
        contractMoney: 0,
        remark: '自下月起单价下调10元',
      }),
    },
    {
      flowType: 'salesContract',
      by: '王伟',
      filed: [9, '09:40'],
      fields: contract('宁波北仑', {
        contractNo: `VT-XS-${year}-102`,
        signedKeys: scan(`VT-XS-${year}-102`),
      }),
      moves: [
        ['郑华', 'pass'],
        ['孙悦', 'pass', '结算条款已核对'],
        ['赵磊', 'pass'],
      ],
    },
    {
      flowType: 'salesContract',
      by: '王伟明',
      filed: [6, '15:10'],
      fields: contract('唐山丰南', {
        name: '唐山丰南热力补充协议',
        contractNo: `VT-XY-${year}-017`,
        originalContractNo: `VT-XS-${year}-009`,
        contractTypeId: 5,
        salesType: 3,
      }),
      moves: [['郑华', 'reject', '请写明调价的起始日期']],
    },
    {
      flowType: 'receiveContract',
      by: '王伟',
      filed: [8, '11:05'],
      fields: {
        customerId: customers.find(({ companyname }) => companyname.startsWith('昆山鹿城'))?.id,
        contractName: '烟气在线监测运维服务合同',
        contractNo: `VT-SR-${year}-006`,
        signId: 101,
        contractMoney: 186000,
        arriveDate: day(3),
        payType: 3,
        signatures: 1,
        signPerson: '赵磊',
        contractSignLinkMan: '沈工',
        contractSignTelPhone: '13912340006',
        remark: '按季度结算',
        signedKeys: scan(`VT-SR-${year}-006`),
      },
      moves: [
        ['郑华', 'pass'],
        ['孙悦', 'pass'],
        ['赵磊', 'pass'],
      ],
    },
  ])
}

/** Adds the sellers' plans for three months. 王伟 hasn't written the latest one yet. */
export function addSamplePlans(): void {
  // Uses the same rule as the form, so from the 25th on the latest sample month is the next one.
  const latestMonth = planMonth()
  for (const [index, { id, nickName }] of sellers().entries()) {
    for (let back = 0; back < 3; back++) {
      // Only the latest month (back is 0) is skipped. The test for saving plans counts on this
      // gap.
      if (!back && nickName === '王伟') continue
      const month = dayjs(`${latestMonth}-01`).subtract(back, 'month').format('YYYY-MM')
      for (const { code, productType } of products.all()) {
        // Leaves out about a third of the products, differently for each seller. KVT-F has length
        // 5 and its fifth character counts 70, so seller 0 gets 75 and skips it, while seller 1
        // gets 76 and plans it. Codes need five characters, or the sum is NaN.
        if ((index + code.length + code.charCodeAt(4)) % 3 === 0) continue
        // Gives 30, 60, 90 or 120 tons. For seller 1, the latest month and KVT-F, 71 leaves 3 when
        // divided by 4, which makes 120.
        const tons = 30 * (1 + ((index + back + code.charCodeAt(4)) % 4))
        // The product's type decides which of the two quantities is filled; the other stays 0.
        plans.add({
          userId: id,
          month,
          factoryId: factories[index % factories.length]!.id,
          productCode: code,
          tankerNum: productType === 1 ? tons : 0,
          tonpackageNum: productType === 2 ? tons + 2 : 0,
        })
      }
    }
  }
}

export function addSampleTargets(): void {
  const year = dayjs().year()
  for (const { id } of managers()) {
    for (const back of [0, 1]) {
      // Targets grow over time: last year has 8 guests and 4500 tons, this year 12 and 6000.
      targets.add({ userId: id, year: year - back, guests: 12 - back * 4, tons: 6000 - back * 1500 })
    }
  }
}

export function addSamplePrices(): void {
  const parties = customers.filter(isParty)
  for (const [index, { id }] of parties.entries()) {
    // Runs from 800 to 950 in steps of 25 and starts again after seven customers, so position 8
    // gets 825.
    const price = 800 + (index % 7) * 25
    const factoryId = factories[index % factories.length]!.id
    // This row without a unit is the customer's own price.
    guidePrices.add({ customerId: id, factoryId, price })
    for (const unit of unitsOf(String(id))) {
      // Units pay 10 more than their customer, from the same factory, so the two kinds of rows are
      // easy to tell apart in the list.
      guidePrices.add({ customerId: id, unitId: unit.id, factoryId, price: price + 10 })
    }
  }
}
