/*
 * Carries an approved requisition through its tender as a chain of documents. createPlan files a
 * plan; its approval adds an invitation and a supplier's question; once no question is open, an
 * award is filed, and its approval creates the contracts. The records are tied together by
 * applyId, the id of the requisition, and stageOf derives the progress from those that exist.
 * Winners and prices are worked out again by decideTender whenever they are needed, so it must
 * give the same result for the same input. The routes read this data, except the last, which
 * stores answers.
 */
import { day, now } from '../../clock'
import { documentsOf, saveDocument, type Document } from '../../documents'
import { filesOf, withAddress } from '../../files'
import { removeFlow } from '../../flows'
import { refuse, route, type Call } from '../../http'
import type { ServedKind } from '../../kind'
import { messages } from '../../messages'
import { hasRole, users, withPost, type User } from '../../people'
import { purchaseContract, suppliersFor, suppliersNamed } from '../../purchases'
import { textIn } from '../../input'
import { table, type Row } from '../../store'
import { isMember, membersOf, projectOf } from './projects'

// After a requisition is approved, the purchasing department plans, invites suppliers, answers their
// questions, awards the order and makes contracts. The app has no screens for this: this file creates each
// step as soon as the step before it is finished.

/** The plan: which suppliers to invite. */
export const execution: ServedKind = {
  flowType: 'execution',
  path: 'execution',
  requests: 'read',
  title: 'applyContent',
  list: { shows: 'all' },
  // Other states create nothing. Without an invitation, stageOf keeps reporting the state of the
  // plan.
  onStateChange: (plan, state) => state === 'approved' && createInvitation(plan),
}
/** The award: which suppliers get the order. */
export const inviteResult: ServedKind = {
  flowType: 'inviteResult',
  path: 'inviteResult',
  requests: 'read',
  title: 'applyContent',
  list: { shows: 'all' },
  // The contracts appear only after approval, one for each winner.
  onStateChange: (award, state) => state === 'approved' && createContracts(award),
}

interface Invite extends Row {
  applyId: number
  inviteNo: string
  /**
   * The invited suppliers as comma-separated ids. Winners are later chosen from this list.
   */
  supplierIds: string
  createTime: string
}
const invites = table<Invite>('invites')

/** A supplier's question about the tender. */
interface Question extends Row {
  applyId: number
  supplierId: number
  question: string
  createTime: string
  answer?: string
  /**
   * This field decides whether a question is open: it is missing until an answer is stored.
   */
  replyTime?: string
  replayBy?: string
  replyFileKeys?: string
}
const questions = table<Question>('tenderQuestions')

/**
 * Opens the table by its name, because requisitions.ts imports this module and importing its kind
 * here would close a circle. The name must stay the one under which requisitions are stored.
 */
const requisitions = table<Document>('apply')
const requisitionOf = (id: unknown) => requisitions.get(id) ?? refuse('请购单不存在')
/**
 * Plans, awards and contracts are filed in this person's name. Without anyone in the post the
 * applicant takes over, and without either the call is refused.
 */
const purchaserFor = (requisition: Document) =>
  withPost('采购专员')[0] ?? users.get(requisition.applicant) ?? refuse('没有采购人员')

/**
 * Builds the number from the date and id instead of storing it: created on 2026-04-18 with id 12,
 * a requisition gets 'QG2026041812'. It relies on createTime starting with a ten-character date.
 */
export const applyNoOf = ({ id, createTime }: Document) =>
  `QG${createTime.slice(0, 10).replaceAll('-', '')}${id}`
/**
 * As the number is not stored, it is worked out for one requisition after another until one
 * matches.
 */
const requisitionNumbered = (applyNo: unknown) =>
  requisitions.find(requisition => applyNoOf(requisition) === applyNo) ?? refuse('请购单不存在')
const inviteFor = (applyId: number) => invites.find(invite => invite.applyId === applyId)
const documentFor = (kind: ServedKind, applyId: number) =>
  documentsOf(kind).find(({ fields }) => fields.applyId === applyId)

// --- How far a requisition has come

const stages = {
  approved: [2, '审核通过'],
  planned: [4, '采办方案审核中'],
  planRejected: [5, '采办方案被驳回'],
  invited: [8, '招标中'],
  awardRejected: [7, '定标被驳回'],
  decided: [13, '定标审核中'],
  awarded: [16, '已中标'],
} as const

/**
 * The latest record decides: the award first, then the invitation, then the plan. An invitation
 * without an award gives 8, even though the approved plan still exists. The result is the very
 * array from stages, and callers compare it with ===, so a copy would break them.
 */
export function stageOf(applyId: number): (typeof stages)[keyof typeof stages] {
  const [plan, award] = [documentFor(execution, applyId), documentFor(inviteResult, applyId)]
  if (award) {
    return stages[
      award.state === 'approved' ? 'awarded' : award.state === 'review' ? 'decided' : 'awardRejected'
    ]
  }
  if (inviteFor(applyId)) return stages.invited
  return stages[!plan ? 'approved' : plan.state === 'review' ? 'planned' : 'planRejected']
}

/**
 * Gives empty strings before the invitation exists, so the list rows always have both fields.
 */
export const inviteOf = (applyId: number) => {
  const invitation = inviteFor(applyId)
  return { inviteId: invitation?.id ?? '', inviteNo: invitation?.inviteNo ?? '' }
}

/** Removes the tender of a requisition that is changed. */
export function removeTender(applyId: number): void {
  // Each document goes together with its flow, so no approver keeps a task for a plan or award
  // that is gone. Contracts are not touched, since the caller refuses a change once the award is
  // approved.
  for (const kind of [execution, inviteResult]) {
    const document = documentFor(kind, applyId)
    if (!document) continue
    documentsOf(kind).remove(document.id)
    removeFlow(kind.flowType, document.id)
  }
  for (const question of questions.filter(entry => entry.applyId === applyId)) questions.remove(question.id)
  const invitation = inviteFor(applyId)
  if (invitation) invites.remove(invitation.id)
}

// --- The steps

const contentOf = ({ fields }: Document) => String(fields.applyContent).replaceAll(',', '、')
/**
 * Fields shared by plan and award. documentFor finds both through applyId, so it must be the
 * numeric id of the requisition.
 */
const commonFields = (requisition: Document) => ({
  applyId: requisition.id,
  programName: projectOf(requisition.fields.programId)?.programName,
  applyContent: contentOf(requisition),
  money: requisition.fields.planMoney,
})
const namesOf = (suppliers: { supplierName: string }[]) =>
  suppliers.map(({ supplierName }) => supplierName).join(',')

export function createPlan(requisition: Document): void {
  const { recommendSupplierIds, productCategoryId, planMoney } = requisition.fields
  const recommendedSuppliers = suppliersNamed(recommendSupplierIds)
  // Recommended suppliers take precedence. The suppliers for the product category are used only if
  // no recommendation leads to a known supplier.
  const suppliers = recommendedSuppliers.length ? recommendedSuppliers : suppliersFor(productCategoryId)
  const purchaser = purchaserFor(requisition)
  // The kind of tender depends on the budget: 500_000 and more gives '公开招标', while 268_000 gives
  // '邀请招标'. A missing budget becomes NaN, which also ends in '邀请招标'.
  const plan = {
    ...commonFields(requisition),
    executionType: Number(planMoney) >= 500_000 ? '公开招标' : '邀请招标',
    nickName: purchaser.nickName,
    remark: '',
    supplierIds: suppliers.map(({ id }) => id).join(','),
    recommendSupplierNames: namesOf(suppliers),
  }
  // Filed for approval at once, not as a draft, so the stage goes straight to 4.
  saveDocument(execution, purchaser, plan, true)
}

const sampleQuestions = ['货物能否分两批到场？第二批最晚哪天？', '报价是否包含卸货费用？']
function createInvitation({ fields }: Document): void {
  const requisition = requisitionOf(fields.applyId)
  // The invitation takes over the digits of the requisition number: 'QG2026041812' becomes
  // 'ZB2026041812', which fits the pattern of the inviteResult route.
  const invitation = invites.add({
    applyId: requisition.id,
    inviteNo: `ZB${applyNoOf(requisition).slice(2)}`,
    supplierIds: String(fields.supplierIds),
    createTime: now(),
  })
  // The first supplier asks a question.
  const [supplier] = suppliersNamed(fields.supplierIds)
  // Without a supplier there is no question, and so no answer that could file the award later; it
  // is filed right away.
  if (!supplier) return createAward(requisition, invitation)
  // Even requisition ids get the first sample question, odd ids the second.
  const question = sampleQuestions[requisition.id % 2]!
  questions.add({ applyId: requisition.id, supplierId: supplier.id, question, createTime: now() })
  const { managerName, staffNames } = membersOf(requisition.fields.programId)
  // The Set keeps a manager who is also on the staff from getting the message twice. A missing
  // manager or an empty staff list leaves an entry without a user, which is skipped below.
  for (const id of new Set([String(managerName), ...staffNames.split(',')])) {
    const member = users.get(id)
    if (!member) continue
    messages.add({
      nickName: member.nickName,
      msgContent: `${supplier.supplierName}就${contentOf(requisition)}提出澄清问题，待您回复`,
      createTime: now(),
      readStatus: 0,
      msgUrl: `pages/apply/detail?id=${requisition.id}&type=2&isReplay=1&inviteId=${invitation.id}&inviteNo=${invitation.inviteNo}`,
    })
  }
}

interface Line {
  productName: string
  amount: number
  unit: string
}
/** Makes up the result of the tender: prices a few per cent below the budget, and one or two winners. */
function decideTender(requisition: Document, supplierIds: unknown) {
  const { details, planMoney } = requisition.fields
  const lines = (details ?? []) as Line[]
  // The total is 94% of the budget: 186_000 gives 174_840. Without a budget, 10_000 per line is
  // assumed, so two lines give 18_800.
  const total = Math.round((Number(planMoney) || 10_000 * Math.max(1, lines.length)) * 0.94)
  // Each line gets an equal share of the total, whatever its amount. For 174_840 and amounts of
  // 120 and 8, the share is 87_420 and the unit prices are 728.5 and 10_927.5. An amount of 0 gets
  // the price 0 instead of a division by zero.
  const pricedLines = lines.map(line => ({
    ...line,
    price: line.amount ? Math.round((total / lines.length / line.amount) * 100) / 100 : 0,
  }))
  // More than two lines are split between two winners, if that many suppliers are known. No known
  // supplier means an empty result.
  const winners = suppliersNamed(supplierIds).slice(0, lines.length > 2 ? 2 : 1)
  return winners.map((supplier, winnerIndex) => {
    const goodsList = pricedLines.filter((_, index) => index % winners.length === winnerIndex)
    // The sum uses rounded unit prices, so it can differ slightly from the total. A budget of
    // 96_500 for 4, 12 and 40 pieces gives a total of 90_710, but two winners get 60_473.48 and
    // 30_236.64, together 90_710.12.
    const money = goodsList.reduce((sum, { price, amount }) => sum + price * amount, 0)
    return { supplier, goodsList, inviteMoney: lines.length ? Math.round(money * 100) / 100 : total }
  })
}

function createAward(requisition: Document, { id, supplierIds }: Invite): void {
  const purchaser = purchaserFor(requisition)
  const results = decideTender(requisition, supplierIds)
  // supplierIds holds all invited suppliers, not just the winners, because createContracts passes
  // it to decideTender again. The winners appear here only by name.
  const award = {
    ...commonFields(requisition),
    inviteId: id,
    supplierIds,
    inviteResultMoney: results.reduce((sum, { inviteMoney }) => sum + inviteMoney, 0),
    nickName: purchaser.nickName,
    recommendSupplierNames: namesOf(results.map(({ supplier }) => supplier)),
    resultReason: '技术响应完整，综合评分第一，报价低于预算。',
  }
  saveDocument(inviteResult, purchaser, award, true)
}

function createContracts({ fields }: Document): void {
  const requisition = requisitionOf(fields.applyId)
  const { programId, signId, arriveDate } = requisition.fields
  // Repeats the calculation of the award from the same requisition and suppliers, so the contract
  // sums add up to inviteResultMoney.
  decideTender(requisition, fields.supplierIds).forEach(({ supplier, goodsList, inviteMoney }, index) => {
    // Contracts of one tender share the digits of the requisition number and differ in the suffix,
    // such as 'CG2026041812-1' and 'CG2026041812-2'. Without an arrival date on the requisition,
    // day(14) is used.
    const contract = {
      programId,
      programName: projectOf(programId)?.programName,
      signId,
      supplierName: supplier.supplierName,
      contractNo: `CG${applyNoOf(requisition).slice(2)}-${index + 1}`,
      contractName: `${projectOf(programId)?.programName}-${contentOf(requisition)}采购合同-${supplier.supplierName.slice(0, 4)}`,
      contractMoney: inviteMoney,
      salesType: 2,
      signatures: 1,
      signPerson: '赵磊',
      remark: `经招标由${supplier.supplierName}供货。`,
      applyIds: [requisition.id],
      arriveDate: arriveDate || day(14),
      lines: goodsList,
      applicantId: requisition.applicant,
    }
    saveDocument(purchaseContract, purchaserFor(requisition), contract, true)
  })
}

// --- What the app reads about a tender

route('POST', 'datamanager/apply/getTabListByApplyNo', ({ body }) => {
  const { id } = requisitionNumbered(body.applyNo)
  // Both technology tabs depend on the invitation alone, while the question tab needs at least one
  // question.
  const isInvited = !!inviteFor(id)
  return {
    data: {
      qa: questions.filter(({ applyId }) => applyId === id).length > 0,
      technology: isInvited,
      technologyResult: isInvited,
    },
  }
})

route('GET', 'datamanager/invite/getInviteInfo', ({ query }) => ({
  data: { supplierList: suppliersNamed(inviteFor(requisitionNumbered(query.applyNo).id)?.supplierIds) },
}))

route('GET', 'datamanager/supplierInvite/getTechnologyInviteList', ({ query }) => {
  const invitation = inviteFor(requisitionNumbered(query.applyNo).id)
  const suppliers = suppliersNamed(invitation?.supplierIds)
  const [firstSupplier] = suppliers
  // Needed before entry is used, which reads the invitation's time and the first supplier's name.
  if (!invitation || !firstSupplier) return { data: [] }
  const entry = (batchId: number, supplierName: string, content: string) => ({
    batchId,
    supplierName,
    inviteTime: invitation.createTime,
    content,
    storageList: [],
  })
  // Batch 1 has an entry for each invited supplier, and batch 2 one more for the first. Three
  // suppliers thus give four entries.
  return {
    data: [
      ...suppliers.map(({ supplierName }) =>
        entry(1, supplierName, '请提供技术参数响应表和近两年同类业绩。'),
      ),
      entry(2, firstSupplier.supplierName, '请补充检测报告，并确认包装规格。'),
    ],
  }
})

route('GET', 'datamanager/technology/getLastTechnologyInfo', ({ query }) => {
  const suppliers = suppliersNamed(inviteFor(requisitionNumbered(query.applyNo).id)?.supplierIds)
  // The first two suppliers pass and the rest fail. With two or fewer nobody fails, and the reason
  // stays empty.
  const failedSuppliers = suppliers.slice(2)
  return {
    data: {
      passSupplierList: suppliers.slice(0, 2),
      passReason: '技术参数满足要求，供货能力充足。',
      notSelectSupplierList: failedSuppliers,
      notSelectReason: failedSuppliers.length ? '未提供有效的检测报告。' : '',
      sortFlag: 1,
    },
  }
})

route('GET', 'datamanager/inviteResult/:inviteNo{ZB[0-9]+}', ({ params }) => {
  const invitation = invites.find(({ inviteNo }) => inviteNo === params.inviteNo) ?? refuse('招标不存在')
  const requisition = requisitionOf(invitation.applyId)
  // The calculation would already work while the award is in review, so this check keeps the
  // result back until it is approved.
  if (stageOf(requisition.id) !== stages.awarded) refuse('尚未定标')
  return {
    data: decideTender(requisition, invitation.supplierIds).map(({ supplier, ...award }) => ({
      supplierId: supplier.id,
      supplierName: supplier.supplierName,
      ...award,
      payContent: '货到验收合格后30日内支付95%，质保期满支付5%。',
      resultReason: '技术响应完整，综合评分第一。',
    })),
  }
})

const storages = (call: Call, keys: unknown) =>
  filesOf(String(keys ?? '')).map(file => withAddress(call, file))

route('GET', 'datamanager/qa/list', call => {
  const { id } = requisitionNumbered(call.query.applyNo)
  // Includes the rows that saveAnswer adds for messages of their own; their question text is
  // empty.
  const rows = questions
    .filter(({ applyId }) => applyId === id)
    .map(question => ({
      ...question,
      supplierName: suppliersNamed(question.supplierId)[0]?.supplierName,
      supplierStorages: [],
      replyStorages: storages(call, question.replyFileKeys),
    }))
  return { rows, total: rows.length }
})

interface Answer {
  supplierIds: string
  /** The id of the answered question. Without it the answer is a message of its own. */
  id?: unknown
  answer: string
  replyFileKeys?: string
}
/** Stores an answer for one or several suppliers. After the last open question the order is awarded. */
function saveAnswer(requisition: Document, user: User, { supplierIds, id, ...fields }: Answer): void {
  const invitation = inviteFor(requisition.id) ?? refuse('招标不存在')
  // id has been split off from fields above. Left in, it would be spread into a newly added row as
  // well.
  const reply = { ...fields, replyTime: now(), replayBy: user.nickName }
  const question = questions.get(id)
  for (const { id: supplierId } of suppliersNamed(supplierIds)) {
    // The question is filled in only for the supplier who asked it, and only once. If supplier 603
    // asked and the answer goes to '603,604', the row of 603 is changed and 604 gets a new row; a
    // second answer to 603 also becomes a new row.
    if (question?.supplierId === supplierId && !question.replyTime) questions.change(id, reply)
    else {
      questions.add({ applyId: requisition.id, supplierId, question: '', createTime: now(), ...reply })
    }
  }
  // Added answers have a replyTime and never count as open. The stage check keeps a later message
  // from filing a second award while one is already in review or decided.
  const openQuestion = questions.find(({ applyId, replyTime }) => applyId === requisition.id && !replyTime)
  if (!openQuestion && stageOf(requisition.id) === stages.invited) createAward(requisition, invitation)
}
export function answerAll(user: User, text: string): void {
  // Covers the open questions of every requisition, one at a time. The award of a requisition is
  // filed when its last one is answered.
  for (const { id, applyId, supplierId } of questions.filter(({ replyTime }) => !replyTime)) {
    saveAnswer(requisitionOf(applyId), user, { supplierIds: String(supplierId), id, answer: text })
  }
}

route('POST', 'datamanager/qa', ({ user, body }) => {
  const requisition = requisitionNumbered(body.applyNo)
  // The applicant, project members and purchasers may answer, which is narrower than the right to
  // read: being an approver in the flow is not enough.
  const mayAnswer =
    requisition.applicant === user.id ||
    isMember(requisition.fields.programId, user) ||
    hasRole(user, 'purchasing')
  if (!mayAnswer) refuse('只有项目人员可以回复')
  // Accepts a list, a single value or nothing: [603, 604] becomes '603,604', '603' stays as it is,
  // and a missing value becomes '' and is refused below.
  const supplierIds = [body.supplierIds ?? []].flat().join(',')
  if (!supplierIds || !body.answer) refuse('请填写回复对象和回复内容')
  saveAnswer(requisition, user, {
    supplierIds,
    id: body.id,
    answer: textIn(body.answer),
    replyFileKeys: textIn(body.replyFileKeys),
  })
})
