/*
 * Shows what a person's year came to, as an approval view and as a read-only page. Both go through
 * loadResult, which joins the targets sheet, needed for identity, with the evaluation; they differ
 * in where the rest comes from, the task's variables or the screen's address. identity then
 * decides the wording of the targets row and, on the page, whose opinion is shown.
 */
import { dictionary, nameFrom } from '@/api/lookups'
import { together } from '@/api/requests'
import { mustExist } from '@/common/request'
import { open } from '@/host'
import type { ApprovalView, Id, Page, Row, Section } from '@/documents/shapes'
import { getPerSonEvaluate, getPerSonPbcTarget, type PersonPbcEvaluate } from './api'
import { levelTag } from './levels'
import ResultTexts from './ResultTexts.vue'

/** What became of a person's year. */
interface YearResult extends PersonPbcEvaluate {
  pbcYear: Id
  userId: Id
  nickName?: string
  companyName?: string
  identity: number
  /** What an approver reads of it, in sections that open. */
  texts?: { name: string; lines: string[] }[]
}

const levelNames = () => dictionary('pbc_level')
/**
 * A name from the dictionary takes precedence; without one levelTag falls back on its own label.
 */
const namedLevel = (level: Id | undefined) => levelTag(level, nameFrom(levelNames, level))

async function loadResult(pbcYear: Id, userIdParam: Id, given = 2) {
  const [sheet, evaluation] = await together(
    getPerSonPbcTarget({ pbcYear, userIdParam }),
    getPerSonEvaluate({ pbcYear, userIdParam }),
  )
  // A missing, zero or non-numeric identity gives way to given, which is 2 unless the caller
  // passes another.
  return { ...evaluation, identity: Number(sheet?.identity) || given }
}

/** One point on each line; comments may come as a list already. */
const linesIn = (text: string | string[] | undefined) =>
  (Array.isArray(text) ? text : (text ?? '').split('\n')).filter(line => line.trim())
/**
 * "a", a blank line and "b" come out as "a" and "b"; nothing but blanks gives an empty text, which
 * hides a section that tests for it.
 */
const lines = (text: string | string[] | undefined) => linesIn(text).join('\n')

const targets: Row<YearResult> = {
  label: ({ identity }) => `${identity === 1 ? '团队' : '个人'}PBC绩效目标`,
  value: () => '›',
  open: ({ pbcYear, userId, nickName, identity }) =>
    open('/pages/pbc/pbcResultDetail', { pbcYear, userId, nickName, personIdentity: identity }),
}

export const resultReview: ApprovalView<YearResult> = {
  heading: ({ nickName, pbcYear }) => `${nickName ?? ''}${pbcYear ?? ''}年度绩效结果`,
  async load({ variables }) {
    const { pbcYear, employeeId, userId } = variables as Record<string, Id>
    const { identity, ...evaluation } = await loadResult(pbcYear!, employeeId!)
    // identity was set aside above because loadResult adds it to whatever came, so mustExist
    // judges the evaluation by itself.
    const result = { ...mustExist(evaluation), identity }
    const [own, others] = [linesIn(evaluation.selfAssessment), linesIn(evaluation.deptComment)]
    const texts = [
      ...(own.length ? [{ name: '员工自评综述', lines: own }] : []),
      { name: '部门评价意见', lines: others.length ? others : ['-'] },
    ]
    // Order matters: the task's variables override loaded values of the same name, and the year,
    // userId and texts worked out here override both.
    return { ...result, ...variables, pbcYear: pbcYear!, userId: userId || employeeId!, texts }
  },
  sections: [
    {
      none: '-',
      rows: [
        { label: '姓名', value: 'nickName' },
        { label: '所在主体', value: 'companyName' },
        { label: '所在部门', value: 'deptName' },
        { label: '所属岗位', value: 'postName' },
        {
          label: ({ pbcYear }) => `${pbcYear ?? ''}年PBC绩效结果`,
          value: ({ deptScore }) => namedLevel(deptScore)?.label,
        },
        targets,
      ],
    },
    { rows: [{ component: ResultTexts }] },
  ],
}

const evaluator = ({ identity }: YearResult) => (identity === 2 ? '团队负责人' : '部门')
/**
 * The team leader's score wins unless it is missing, 0 or not a number: 0 from the leader and 4
 * from the department give level 4.
 */
const level = ({ teamLeaderScore, deptScore }: YearResult) =>
  namedLevel(Number(teamLeaderScore) ? teamLeaderScore : deptScore)

/** A person's year, as the address of the screen names it. */
export const resultPage = ({
  pbcYear = '',
  personIdentity,
  ...known
}: Record<string, string>): Page<YearResult> => ({
  title: `${known.nickName ?? ''}${pbcYear}年度绩效结果`,
  readonly: true,
  async load(userId) {
    // Department and post are taken out so that the address can stand in where the server leaves
    // them empty.
    const { deptName, postName, ...result } = await loadResult(pbcYear, userId, Number(personIdentity) || 2)
    const { nickName } = known
    return {
      ...result,
      pbcYear,
      userId,
      nickName,
      deptName: deptName || known.deptName,
      postName: postName || known.postName,
    }
  },
  sections: [
    {
      none: '-',
      rows: [
        { label: '姓名', value: 'nickName' },
        { label: '所在部门', value: 'deptName' },
        { label: '所属岗位', value: 'postName' },
        targets,
      ],
    },
    {
      title: '员工自评综述',
      when: doc => lines(doc.selfAssessment),
      rows: [
        { value: doc => lines(doc.selfAssessment), kind: 'block' },
        {
          label: '绩效自我评级',
          kind: 'tag',
          value: doc => namedLevel(doc.selfPbcLevel),
        },
      ],
    },
    ...['团队负责人', '部门'].map((name): Section<YearResult> => ({
      title: `${name}评价意见`,
      // evaluator returns one of the two names in this array, so exactly one of these sections
      // passes; the wording must stay identical in both places.
      when: doc => evaluator(doc) === name,
      rows: [
        { value: doc => lines(doc.deptComment), kind: 'block', none: '-' },
        {
          label: `${name}评价等级`,
          kind: 'tag',
          value: level,
        },
      ],
    })),
  ],
})
