/*
 * Fills a sample company with letters, credit requests and a dispute around the four contract
 * parties that owe the most money. Approved letters are added directly, while the other documents
 * go through addSamples with a filing time. Customers, their debts and the seller must exist
 * beforehand, because everything here is derived from them.
 */
import { day, now } from '../../clock'
import { addApproved } from '../../documents'
import { standing } from '../../ledger/standing'
import { customers, isParty, unitsOf } from '../../ledger/tables'
import { messages } from '../../messages'
import { addSamples, personNamed } from '../../sampleDocuments'
import { letters } from './letters'

/**
 * `day` counts forwards here, so past days are negative. The answer is due 15 days after sending:
 * a letter sent 44 days ago was due 29 days ago, and one sent 8 days ago is due in 7 days.
 */
const letter = (userId: number, letterType: 1 | 2, daysAgo: number, fields: object = {}) => ({
  userId,
  letterType,
  sendDate: day(-daysAgo),
  responseEndTime: day(15 - daysAgo),
  remark: '',
  fileKey: '',
  ...fields,
})

/** Adds letters to the customers with the largest debts, and requests for more credit. */
export function addSampleCredit(): void {
  const debtors = customers
    .filter(isParty)
    .map(customer => ({ customer, ...standing(customer.id) }))
    .sort((a, b) => b.unpaid.money - a.unpaid.money)
  const [first, second, third, fourth] = debtors.map(({ customer }) => customer)
  // With fewer than four contract parties no samples are added at all.
  if (!first || !second || !third || !fourth) return
  const seller = personNamed('王伟')

  // Dates follow the real course: filed 46 days ago, sent 44 days ago, answered 36 days ago.
  addApproved(letters, seller, day(-46), {
    ...letter(first.id, 1, 44, { remark: '前期已电话催收两次' }),
    replyContent: '因电费补贴未到账，资金紧张，预计下月中旬支付一半货款。',
    replyDate: day(-36),
    followUpPlan: '每周跟进一次补贴到账情况，到账后三日内回款。',
  })
  // A later letter to the same customer, without an answer. It is kept because the message below
  // links to its id.
  const unansweredLetter = addApproved(letters, seller, day(-9), letter(first.id, 2, 8))
  addApproved(letters, seller, day(-12), letter(second.id, 1, 11, { remark: '请财务一并核对发票' }))
  messages.add({
    nickName: seller.nickName,
    msgContent: `请登记${first.companyname}对律师函的回复`,
    createTime: now(),
    readStatus: 0,
    msgUrl: `pages/customer/demandReply?id=${unansweredLetter.id}`,
  })

  // Takes level and usage from the present standing, so the request agrees with what the credit
  // screens show.
  const creditRequest = (userId: number, editType: 0 | 1, quantity: number, remark: string) => {
    const { usage, level } = standing(userId, { product: 1 })
    return { userId, productType: 1, creditLevel: level, monthUsage: usage, editType, quantity, remark }
  }
  // The two credit requests differ in meaning: editType 0 asks for 30 tons on top, while editType
  // 1 gives the whole new usage, hence the present usage plus 30. The dispute's subUserId stays
  // undefined if the customer has no units.
  addSamples([
    {
      flowType: 'userCollectionPlan',
      by: '王伟',
      filed: [1, '15:20'],
      fields: letter(third.id, 1, 0, { remark: '合同约定账期已超两个月' }),
    },
    {
      flowType: 'userAccountExpand',
      by: '王伟',
      filed: [1, '10:05'],
      fields: creditRequest(second.id, 0, 30, '客户检修结束，本月需多备一车，已承诺月底回款。'),
    },
    {
      flowType: 'userAccountExpand',
      by: '王伟',
      filed: [0, '08:40'],
      fields: creditRequest(
        fourth.id,
        1,
        standing(fourth.id, { product: 1 }).usage + 30,
        '二号炉投运，月用量增加。',
      ),
    },
    {
      flowType: 'performanceDispute',
      by: '王伟',
      filed: [2, '14:10'],
      fields: {
        userId: third.id,
        subUserId: unitsOf(String(third.id))[0]?.id,
        applyDesc: '客户过磅与发货磅单相差0.6吨，要求按实收结算',
        disputeType: '数量争议',
        factoryName: '宜兴工厂',
        disputeMoney: 486,
        amount: 0.6,
        sendQuantity: 29.28,
        remark: '双方磅单已核对，客户磅房今年检定有效。',
      },
    },
  ])
}
