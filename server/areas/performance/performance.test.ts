// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import '../../routes/approvals'
import { opinionsOf } from '../../opinions'
import { byNickName } from '../../people'
import { ask, openCompany } from '../../testCompany'
import './routes'
import { sheets } from './sheets'

beforeEach(openCompany)

/**
 * Must be the current year, because addList refuses scores for any other.
 */
const pbcYear = new Date().getFullYear()
const idOf = (name: string) => byNickName(name)!.id

test('colleagues score each other, and see their own scores only', async () => {
  const give = (person: string, whom: string, score: number) =>
    ask(person, 'POST datamanager/score/addList?dimensionType=1', [
      { dimensionSetId: 501, employeeId: idOf(whom), pbcYear, score },
    ] as never)
  // userId stays the same whoever asks. The route ignores it and goes by the caller, which the
  // last check of this test relies on.
  const read = (person: string) =>
    ask(person, 'POST datamanager/score/scoreList', {
      employeeId: idOf('周明'),
      userId: idOf('林晓'),
      pbcYear,
      dimensionType: '员工互评',
    })
  // Question 501 allows 20 points at most, so 21 is just out of range. The range is checked after
  // the permission, so this colleague must be one whom the person may score.
  expect(await give('林晓', '周明', 21)).toMatchObject({ msg: '得分超出范围' })
  expect(await give('林晓', '陈静', 20)).toMatchObject({ msg: '您不能评估该员工' })
  await give('林晓', '周明', 15)
  // A second score for the same question replaces the first, so the list read below has one entry
  // and not two.
  await give('林晓', '周明', 18.5)
  expect((await read('林晓')).data).toEqual({ 林晓: [{ id: 501, score: 18.5 }] })
  expect((await read('陈静')).data).toEqual({})
})

test('rejected targets must be signed again before they are submitted again', async () => {
  const { id } = sheets.add({ userId: idOf('林晓'), pbcYear, targets: [], capacities: [] })
  // The token stands for a field that a client sends along but that must not be stored with the
  // opinion.
  const detail = { businessId: id, flowType: 'pbctargetReview', auditPointName: '个人承诺', token: 'secret' }
  const sign = () => ask('林晓', 'POST datamanager/signdetail', detail)
  const begin = () => ask('林晓', 'POST datamanager/pbcTarget/pbcTargetStartProcess', { id })
  const sheet = async () =>
    (await ask('林晓', 'GET datamanager/pbcTarget/getPerSonPbcTarget', { pbcYear })).data

  expect(await begin()).toMatchObject({ msg: '请您先签名' })
  await sign()
  expect(opinionsOf('pbctargetReview', id).flowDetails[0]).not.toHaveProperty('token')
  expect(await begin()).toMatchObject({ code: 200 })
  // The task's id is known only after the flow has started, so it is read from the list of the
  // person who has to sign.
  const [task] = (await ask('周明', 'GET datamanager/homePage/needToDealtWith')).rows
  const reject = { taskId: task!.id, type: 2, reason: '请补充', rejectType: 'TO_NODE', targetNodeId: 'start' }
  await ask('周明', 'PUT camunda/task/rejectWithOptions', reject)
  // The rejection takes back the signature, so the sheet loses its signing time and the next start
  // is refused until the owner signs again.
  expect(await sheet()).not.toHaveProperty('targetPersonSignTime')
  expect(await begin()).toMatchObject({ msg: '请您先签名' })
  await sign()
  expect(await begin()).toMatchObject({ code: 200 })
  expect(await sheet()).toHaveProperty('targetPersonSignTime')
})
