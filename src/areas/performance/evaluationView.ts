import dayjs from 'dayjs'
import type { ApprovalView, Id } from '@/documents/shapes'
import {
  currentTimePeriod,
  getScoredItems,
  getToEvaluateList,
  type EvaluatedPerson,
  type PbcDimensionCategory,
} from './api'
import EvaluationOfTask from './EvaluationOfTask.vue'

/** A task that asks to score a few colleagues, one after the other. */
export interface Evaluation {
  year: Id
  /** Under which its people are asked for; without one it names a single person. */
  taskId: Id
  people: EvaluatedPerson[]
  categories: PbcDimensionCategory[]
  /** The year's period allows it. */
  isOpen: boolean
  /** The task itself names the one person: saving the scores doesn't end it. */
  isAlone: boolean
}

export const evaluation: ApprovalView<Evaluation> = {
  heading: ({ year }) => year && `${year}年度发展潜力评估`,
  async load({ variables }) {
    const { pbcYear, id, employeeId, userId, nickName, employeeName } = variables as Record<string, string>
    const year = pbcYear || dayjs().year()
    const named = { employeeId: employeeId || userId || '', nickName: nickName || employeeName, subjects: [] }
    const [period, people, categories] = await Promise.all([
      currentTimePeriod(year),
      id ? getToEvaluateList(id) : [named],
      getScoredItems(year),
    ])
    return { year, taskId: id ?? '', people, categories, isOpen: [3, 31, 4].includes(period), isAlone: !id }
  },
  sections: [{ rows: [{ component: EvaluationOfTask, when: doc => doc.categories }] }],
}
