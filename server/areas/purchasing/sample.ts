/*
 * Fills the company with sample purchases by sending documents through the flow functions, so that
 * approvals create the later documents by themselves. A requisition is filed in the past, then
 * passAll and answerAll move its tender on step by step. The order of the calls matters: passAll
 * reaches only flows that exist when it runs, and each step creates the flow for the next. Times
 * are given as days back and a time of day, so they must count down within one purchase.
 */
import { atTime, day, timeAgo } from '../../clock'
import { documentsOf, saveDocument } from '../../documents'
import { flows, isAssigned, openTaskOf, pass } from '../../flows'
import type { Fields } from '../../http'
import { contractChange, purchaseContract } from '../../purchases'
import { addFlow, addSamples, personNamed, sampleFile, type Sample } from '../../sampleDocuments'
import { products } from './catalogue'
import { indirectContract } from './contracts'
import { createDeliveries } from './deliveries'
import { projectOf } from './projects'
import { answerAll } from './tender'

/** Adds the approval with the id 740. The evaluation screen always shows this one. */
export function addSampleEvaluation(): void {
  // Both flows have the id 740: the first is rejected, the second is filed two days later and
  // passes, so the approval has a history.
  addFlow('apply', 740, '刘洋', [60, '10:20'], [['赵磊', 'reject', '预算依据不足，请附三家报价']])
  addFlow(
    'apply',
    740,
    '刘洋',
    [58, '09:05'],
    [
      ['赵磊', 'pass', '同意，按最低报价执行'],
      ['孙悦', 'pass', '已归档'],
    ],
  )
}

type Goods = [name: string, amount: number]
/**
 * Returns a body in the shape of the app's form, so that fieldsIn of the requisition kind can read
 * it like a real request.
 */
const requisition = (
  programId: number,
  categories: [ids: string, names: string, kind: number],
  planMoney: number,
  goods: Goods[],
  applyRemark = '',
): Fields => {
  const [productCategoryId, applyContent, applyCategoryId] = categories
  // Looks each item up by name to fill in its unit and other product fields. An unknown name would
  // leave just the amount, since spreading undefined adds nothing.
  const details = goods.map(([name, amount]) => ({
    ...products.find(({ productName }) => productName === name),
    amount,
  }))
  const { deptId } = projectOf(programId)!
  const apply = {
    programId,
    deptId,
    productCategoryId,
    applyContent,
    applyName: applyContent,
    applyContentStr: applyContent.replaceAll(',', '、'),
    applyCategoryId,
    planMoney,
    arriveDate: day(20),
    applyRemark,
    applyProductType: 0,
    detailFileKey: '',
  }
  return { apply, files: [], details, processType: 'apply' }
}
const allPass: Sample['moves'] = [
  ['赵磊', 'pass'],
  ['孙悦', 'pass', '已归档'],
]

/** Adds purchases at all stages, and two contracts that still need a decision. */
export function addSamplePurchases(): void {
  const by = '刘洋'
  const flowType = 'apply'
  // The options are spread last, so they add approval moves or a draft flag to the common sample.
  const addRequisition = (filed: Sample['filed'], fields: Fields, options: Partial<Sample> = {}) =>
    addSamples([{ flowType, by, filed, fields, ...options }])

  const chemicals: Goods[] = [
    ['消石灰', 120],
    ['粉末活性炭', 8],
  ]
  addRequisition(
    [40, '09:20'],
    requisition(301, ['417,419', '脱酸剂,活性炭', 12], 186_000, chemicals, '分两批到场'),
    {
      moves: allPass,
    },
  )
  // Passing the plan creates the invitation and a supplier's question. The question must exist
  // before answerAll runs, and its answer files the award that the next passAll needs.
  passAll('execution', [38, '10:10'])
  atTime(timeAgo(35, '15:30'), () => answerAll(personNamed(by), '可以，第二批在首批到场后两周内送达。'))
  // Passing the award creates the contracts. With two kinds of goods there is one winner, hence
  // one contract.
  passAll('inviteResult', [30, '11:00'])
  // passAll takes a flow one step further per call, so two rounds pass two approvers in turn.
  for (const time of ['09:30', '10:30']) passAll('purchaseContract', [26, time])
  // Contracts still in review after those rounds receive a signed file before the last round
  // continues their approval.
  for (const { id, fields } of documentsOf(purchaseContract).filter(({ state }) => state === 'review')) {
    const signedKeys = sampleFile(String(fields.contractName), String(fields.contractNo))
    documentsOf(purchaseContract).change(id, { fields: { ...fields, signedKeys } })
  }
  passAll('purchaseContract', [26, '14:00'])

  const pumps: Goods[] = [
    ['石灰浆输送泵', 4],
    ['气动蝶阀', 12],
    ['法兰垫片', 40],
  ]
  addRequisition([16, '14:05'], requisition(303, ['421', '泵阀', 13], 96_500, pumps), { moves: allPass })
  // No answerAll follows, so a question raised by this step stays open and the tender waits for a
  // reply.
  passAll('execution', [12, '09:40'])
  const bags: Goods[] = [['PTFE覆膜滤袋', 640]]
  addRequisition([1, '16:20'], requisition(304, ['423', '滤袋', 13], 268_000, bags, '三号除尘器年度更换'))
  addRequisition([0, '08:50'], requisition(302, ['422', '仪表', 13], 42_000, [['pH在线分析仪', 2]]), {
    isDraft: true,
  })

  // The unit is not '吨', so createDeliveries makes this a counted 'purchase' delivery.
  const meters = { productName: '压力变送器', amount: 6, unit: '台' }
  createDeliveries({
    lines: [meters],
    applicantId: personNamed(by).id,
    programName: projectOf(302)?.programName,
  })

  // Both contracts are saved inside atTime, which dates them two days back instead of now.
  atTime(timeAgo(2, '10:00'), () => {
    const change = {
      contractNo: 'CG20260418-1',
      contractName: '唐山工厂扩建项目-仪表采购合同',
      signId: 102,
      programName: projectOf(302)?.programName,
      supplierName: '苏州精测仪表有限公司',
      contractMoney: 128_000,
      changeType: 3,
      applyDate: day(1),
      changeArriveDate: day(25),
      remark: '现场土建延期，交货相应顺延。',
      salesType: 2,
    }
    saveDocument(contractChange, personNamed('采购部'), change, true)
    const indirect = {
      contractNo: 'JJ20260901',
      contractName: '叉车轮胎采购合同',
      purchaseContent: '叉车轮胎16条',
      signId: 102,
      supplierName: '唐山顺达汽配有限公司',
      contractMoney: 11_680,
      remark: '三家比价，取最低价。',
    }
    saveDocument(indirectContract, personNamed('吴刚'), indirect, true)
  })
  // These rounds concern the indirect contract alone. Nothing here passes the contract change, so
  // it keeps waiting.
  for (const time of ['09:15', '11:40']) passAll('indirectPurchaseContract', [1, time])
}

/** Passes all waiting documents of a type. */
function passAll(flowType: string, time: Sample['filed']): void {
  for (const flow of flows.filter(flow => flow.flowType === flowType)) {
    const task = openTaskOf(flow)
    // Only these two approvers act. A flow whose open task belongs to someone else, or that has no
    // open task, is left as it is, and a task opened by this pass waits for the next call.
    const user = ['赵磊', '孙悦'].map(personNamed).find(({ nickName }) => task && isAssigned(task, nickName))
    if (task && user) atTime(timeAgo(...time), () => pass(task.id, user, '同意'))
  }
}
