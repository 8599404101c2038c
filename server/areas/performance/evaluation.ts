import { refuse, route } from '../../http'
import { byNickName, staff, users, type User } from '../../people'
import { flows, tasksOf } from '../../flows'
import { rowsIn } from '../../input'
import { table, type Row } from '../../store'
import { questions } from './questions'

// Colleagues give each other scores, and everybody answers questions about themselves.

/** A task for one person to score a few others. */
interface Evaluation extends Row {
  pbcYear: number
  /** The nickname of the person who gives the scores. */
  evaluator: string
  /** The user ids of the others. */
  people: number[]
}
export const evaluations = table<Evaluation>('pbcEvaluations')

/** A score for a colleague, or a person's answer about themselves. */
interface Score extends Row {
  /** The person who gave it. */
  userId: number
  /** The person whom it is about. */
  employeeId: number
  pbcYear: number
  /** The id of the question. */
  dimensionSetId: number
  /** Points, or the text of an answer. */
  score: number | string
}
const scores = table<Score>('pbcScores')

const thisYear = () => new Date().getFullYear()
/** 3: people can give scores and answers for this year. 5: they can't any more. */
const periodOf = (year: unknown) => (Number(year) === thisYear() ? 3 : 5)

/** The colleagues in the same department whom a person scores. */
const colleaguesOf = (user: User) =>
  staff()
    .filter(({ deptName, id }) => deptName === user.deptName && id !== user.id)
    .slice(0, 4)

/** The ids of all people whom a person may score. */
const mayScore = (user: User, year: number) => [
  ...colleaguesOf(user).map(({ id }) => id),
  ...evaluations
    .filter(({ evaluator, pbcYear }) => evaluator === user.nickName && pbcYear === year)
    .flatMap(({ people }) => people),
]

const itemsOf = (type: string) => (questions[type] ?? []).flatMap(category => category.vroPbcDimensionSets)
const scoresBy = (user: User, employeeId: unknown, year: unknown, type: string) => {
  const ids = itemsOf(type).map(({ id }) => id)
  return scores.filter(
    score =>
      score.userId === user.id &&
      String(score.employeeId) === String(employeeId) &&
      String(score.pbcYear) === String(year) &&
      ids.includes(score.dimensionSetId),
  )
}

route('GET', 'datamanager/pbcSet/currentTimePeriod', ({ query }) => ({ data: periodOf(query.pbcYear) }))

route('POST', 'datamanager/set/getPbcDimensionSet', ({ body }) => ({
  data: questions[String(body.dimensionType)] ?? [],
}))

route('GET', 'datamanager/DimensionTask/toEvaluateList', ({ user, query }) => ({
  data:
    periodOf(query.pbcYear) === 3 ? colleaguesOf(user).map(({ id, nickName: name }) => ({ id, name })) : [],
}))

route('POST', 'datamanager/DimensionTask/toEvaluateList', ({ user, body }) => {
  const task = evaluations.get(body.id) ?? refuse('评估任务不存在')
  const evaluator = byNickName(task.evaluator)!
  const mayRead =
    user === evaluator ||
    flows.find(flow => flow.businessId === task.id && tasksOf(flow).some(({ by }) => by === user.nickName))
  if (!mayRead) refuse('您不是该任务的评估人')
  const people = task.people.flatMap(id => users.get(id) ?? [])
  return {
    data: Object.fromEntries(
      people.map(({ id, nickName, companyName, deptName, postList }) => {
        const subjects = scoresBy(evaluator, id, task.pbcYear, '员工互评').map(
          ({ dimensionSetId, score }) => ({
            id: dimensionSetId,
            score,
          }),
        )
        const status = subjects.length ? '1' : '0'
        const postName = postList[0]?.postName
        return [nickName, [{ employeeId: id, nickName, status, companyName, deptName, postName, subjects }]]
      }),
    ),
  }
})

/** Everybody can read only the scores that they gave themselves. */
route('POST', 'datamanager/score/scoreList', ({ user, body }) => {
  const type = String(body.dimensionType)
  const ownScores = scoresBy(user, body.employeeId, body.pbcYear, type)
  if (type !== '员工互评')
    return { data: ownScores.map(({ dimensionSetId: id, score: name }) => ({ id, name })) }
  const list = ownScores.map(({ dimensionSetId: id, score }) => ({ id, score }))
  return { data: list.length ? { [user.nickName]: list } : {} }
})

route('POST', 'datamanager/score/addList', ({ user, body, query }) => {
  const sent = rowsIn(body)
  const type = query.dimensionType === '1' ? '员工互评' : '员工精神文明自评'
  if (!sent.length) refuse('没有可提交的评估项')
  const entries = sent.map(entry => {
    const [employeeId, pbcYear] = [Number(entry.employeeId), Number(entry.pbcYear)]
    const item = itemsOf(type).find(({ id }) => id === Number(entry.dimensionSetId)) ?? refuse('评估项不存在')
    if (periodOf(pbcYear) !== 3) refuse('当前不在评估期内')
    const isAllowed =
      type === '员工互评' ? mayScore(user, pbcYear).includes(employeeId) : employeeId === user.id
    if (!isAllowed) refuse('您不能评估该员工')
    if (item.maxScore !== undefined && !(Number(entry.score) >= 0 && Number(entry.score) <= item.maxScore)) {
      refuse('得分超出范围')
    }
    return { employeeId, pbcYear, dimensionSetId: item.id, score: entry.score as number | string }
  })
  for (const { employeeId, pbcYear } of entries) {
    scoresBy(user, employeeId, pbcYear, type).forEach(({ id }) => scores.remove(id))
  }
  for (const entry of entries) scores.add({ ...entry, userId: user.id })
})
