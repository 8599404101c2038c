/*
 * Lays out the approval view for hiring somebody: personal data, selection, terms, the trial
 * department's plan and the later opinions. The trial department's card files supervisor, plan and
 * opinion as one sentence through `plan`, and `isUntold` reads that sentence back to decide
 * whether the record's own rows are still needed. Before the trial department's pass goes through,
 * `beforePass` looks the supervisor up among the users and names that person as the next to
 * decide. Node names tie these steps together.
 */
import { get, path } from '@/api/requests'
import { getUserByKeyword } from '@/api/workflow'
import { blankIfZero } from '@/common/json'
import { isSame } from '@/common/options'
import { nodeOf, savedOpinions } from '@/documents/sections/opinions'
import { eitherOf, inSentence } from '@/documents/approval/remarks'
import type { ApprovalView, Id, Opinion } from '@/documents/shapes'
import { showToast, withLoading } from '@/host'
import Salaries from './Salaries.vue'

export interface Onboarding {
  signName: string
  deptName: string
  postName: string
  applyReason: string
  employeeName: string
  gender: string
  age: Id
  hasProbation: string
  totalWorkYears: Id
  relatedWorkYears: Id
  selectionMethod: Id
  firstInterviewers: string
  secondInterviewers: string
  probationPeriod: string
  /** Amounts, or the cipher text of some. */
  probationSalary: Id
  /**
   * Not sure to be a number, so nothing here calculates with it; the `Salaries` component has the
   * place of the salary rows.
   */
  formalSalary: Id
  unit: string
  laborContract: string
  socialInsurance: string
  hrOtherInformation: string
  supervisor: string
  workPlan: string
  fileKeys: string
  /** Where it waits for a decision. */
  taskNode?: string
  // What approvers write
  opinion?: string
  /**
   * Typed on the trial department's card, unlike `supervisor`, which comes with the record.
   * `workPlanContent` and `workPlan` are split in the same way.
   */
  supervisorName?: string
  workPlanContent?: string
}

/**
 * Another code finds nothing, which leaves the row to its section's '-'.
 */
const genders: Record<string, string> = { 0: '男', 1: '女' }
/**
 * The code is the position, counted from zero: 1 gives 推荐或选取.
 */
const selections = ['公开招考', '推荐或选取', '内部调整']
const trialNode = '试用部门负责人'
/**
 * Both nodes share one card, but the supervisor is demanded and looked up at `trialNode` alone.
 */
const trialNodes = [trialNode, '部门领导']

/** The supervisor and the plan of the trial months, with the word of the department. */
export const plan = inSentence<Onboarding>(
  '[督导员]{supervisorName}|||[工作计划]{workPlanContent}|||[意见]',
  { ends: { key: 'opinion' } },
)
/** The record repeats what stands on the department's card: it is shown where the card doesn't tell. */
function isUntold(doc: Onboarding, part: 'supervisorName' | 'workPlanContent'): boolean {
  // Takes the first saved opinion of either trial node; a later one isn't looked at.
  const saved = savedOpinions(doc).find(opinion => trialNodes.includes(nodeOf(opinion)))
  // While the task waits at a trial node the answer is false, since the inputs stand there.
  // Otherwise each part is judged by itself: a saved remark with a supervisor but no plan hides
  // the supervisor's row and keeps the plan's. With no opinion, or a remark that `plan` can't
  // read, both rows stay.
  return !trialNodes.includes(doc.taskNode ?? '') && !plan.read(saved?.auditRemark ?? '')?.[part]
}
/**
 * Takes several names because a node may be called differently, as with 综合部分管领导 and 综合管理部分管领导. The
 * title is left to the caller.
 */
const agrees = (...nodes: string[]): Opinion<Onboarding> => ({
  nodes,
  fields: eitherOf('同意', '不同意'),
  defaultText: '同意',
})

/**
 * On the trial card `write` has a third case beside pass and refusal: any other decision without a
 * choice keeps supervisor and plan and leaves the opinion blank. `opinion` is set after the spread
 * so that it replaces the document's.
 */
export const onboarding: ApprovalView<Onboarding> = {
  heading: 'employeeName',
  load: (_, id) => get(path`datamanager/onboardingApplication/${id}`),
  sections: [
    {
      none: '-',
      rows: [
        { label: '所属主体', value: 'signName' },
        { label: '应聘部门', value: 'deptName' },
        { label: '应聘职位', value: 'postName' },
        { label: '申请事由', value: 'applyReason' },
        { label: '姓名', value: 'employeeName' },
        { label: '性别', value: ({ gender }) => genders[gender] },
        { label: '年龄', value: ({ age }) => (blankIfZero(age) ? `${age}岁` : undefined) },
        { label: '有无试用期', value: ({ hasProbation }) => (isSame(hasProbation, 1) ? '有' : '无') },
        {
          label: '工作经历',
          // `??` blanks just a missing number, so a zero is printed: 5 and 0 give 共5年，相关0年.
          value: ({ totalWorkYears, relatedWorkYears }) =>
            `共${totalWorkYears ?? ''}年，相关${relatedWorkYears ?? ''}年`,
        },
      ],
    },
    {
      title: '甄选信息',
      none: '-',
      rows: [
        { label: '甄选方式', value: ({ selectionMethod }) => selections[Number(selectionMethod)] },
        { label: '初试考核人员', value: 'firstInterviewers' },
        { label: '复试考核人员', value: 'secondInterviewers' },
      ],
    },
    {
      title: '综合管理部',
      none: '-',
      rows: [
        { label: '试用期', value: 'probationPeriod' },
        { component: Salaries },
        { label: '劳动合同', value: 'laborContract' },
        { label: '五险一金', value: 'socialInsurance' },
        { label: '其他', value: 'hrOtherInformation' },
      ],
      opinions: [{ ...agrees('综合管理部领导', '综合管理部'), title: '综合管理部意见：' }],
    },
    {
      title: '试用部门',
      none: '-',
      rows: [
        { label: '部门', value: 'deptName' },
        { label: '试用职位', value: 'postName' },
        {
          label: '督导员',
          value: 'supervisor',
          when: doc => isUntold(doc, 'supervisorName'),
        },
        {
          label: '试用期考核目标',
          value: 'workPlan',
          kind: 'block',
          when: doc => isUntold(doc, 'workPlanContent'),
        },
      ],
      opinions: [
        {
          nodes: trialNodes,
          continues: true,
          title: '',
          fields: [
            {
              key: 'supervisorName',
              label: '督导员',
              kind: 'text',
              placeholder: '请输入',
              // Yields the message to show, or false at the other node, where the supervisor may
              // stay blank.
              required: ({ taskNode }) => taskNode === trialNode && '请输入督导员',
            },
            {
              key: 'workPlanContent',
              label: '试用期考核目标',
              kind: 'area',
              placeholder: '请输入试用期内拟派工作及考核目标',
            },
            { key: 'opinion', label: '部门领导意见：', kind: 'radio', options: ['同意', '不同意'] },
          ],
          // A refusal files a choice that was made, and only a pass agrees by itself.
          write: (doc, decision) =>
            decision === 'reject' && !doc.opinion
              ? ''
              : plan.write({ ...doc, opinion: doc.opinion || (decision === 'pass' ? '同意' : '') }),
          read: plan.read,
        },
      ],
    },
    {
      opinions: [
        { ...agrees('督导员'), title: '督导员意见' },
        { ...agrees('业务部门分管领导'), title: '业务部门分管领导意见' },
        { ...agrees('综合部分管领导', '综合管理部分管领导'), title: '综合部分管领导意见' },
        { ...agrees('公司领导'), title: '公司领导意见' },
      ],
    },
    { title: '附件', rows: [{ value: 'fileKeys', kind: 'files' }] },
  ],
  decision: (doc, { name }) => ({
    // The supervisor is the next to decide.
    async beforePass() {
      // At any other node there is no supervisor to appoint, so neither `next` nor `stop` is
      // given.
      if (name !== trialNode) return
      // Trimmed because the comparison below is exact, and a stray space would make a known name
      // fail.
      const supervisor = doc.supervisorName?.trim()
      if (!supervisor) return
      // A failure is thrown on after the toast, so `beforePass` rejects and gives no answer; the
      // toast speaks up where the failure has no message of its own. A reply without `data` counts
      // as an empty list, and then the name is unknown.
      const { data: people = [] } = await withLoading('验证中...', getUserByKeyword()).catch(failure => {
        if (!failure.message) showToast('验证失败')
        throw failure
      })
      // The whole `nickName` has to match, not a part of it. The name itself, not an id, then goes
      // on as `next`.
      const isKnown = people.some(({ nickName }) => nickName === supervisor)
      return isKnown ? { next: supervisor } : { stop: '填入督导员有误，请检查' }
    },
  }),
}
