/*
 * Runs `useDecision` against stubbed requests and dialogs, and checks which requests go out, what
 * the user is told and whether the task counts as decided. `decide` builds the composable anew and
 * runs one decision through it. Questions and toasts both land in `told` in the order they appear,
 * while the mocks record the calls. The tests share both, so they are emptied before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { storeSignature } from '@/api/signature'
import * as workflow from '@/api/workflow'
import { Failure } from '@/common/request'
import { useDecision, type Decision, type DecisionDialogs, type DecisionHooks } from './useDecision'

/**
 * Vitest lifts the mock factories above this line. That works because they touch `told` only
 * inside functions that run later.
 */
const told: string[] = []
vi.mock('@/api/workflow')
vi.mock('@/api/signature')
vi.mock('@/store/session', () => ({ useSession: () => ({ userProcessToken: '' }) }))
vi.mock('./useUploads', () => ({ useFilesOnTheirWay: () => ({ arrived: async () => true }) }))
vi.mock('@/host', () => ({
  refreshFront: vi.fn(),
  useScreen: () => ({
    inFront: () => true,
    confirm: async (question: string) => {
      told.push(question)
      return true
    },
  }),
  showToast: (text: string) => void told.push(text),
  withLoading: (_text: string, work: () => Promise<unknown>) => work(),
}))

/**
 * The two ids differ, so a request that takes the wrong one is noticed.
 */
const task = { id: 7, name: '归档', businessId: 5, flowType: 'apply', variables: {} } as workflow.FlowRecord
const decided = vi.fn()
const changed = vi.fn()
const ready = vi.fn()

/**
 * A decided task keeps its `isBusy`, so a second decision through the same composable would return
 * at once.
 */
async function decide(
  decision: Decision,
  hooks: DecisionHooks,
  opinion = '',
  given: Partial<DecisionDialogs> = {},
) {
  const dialogs = { choosePeople: async () => '陈静', draw: vi.fn(), write: vi.fn(), ...given }
  const options = {
    task: () => task,
    name: () => '请购单',
    opinion: () => opinion,
    hooks: () => [hooks],
    ready,
  }
  await useDecision({ ...options, dialogs, decided, changed }).decide(decision)
}

beforeEach(() => {
  told.length = 0
  // This drops implementations and leftover one-time failures too, so the replies have to be set
  // after it.
  vi.resetAllMocks()
  ready.mockResolvedValue('whole')
  // With `data: false` nobody has to choose the next approver, and a pass goes straight to its
  // question.
  const done = { code: 200, data: false }
  vi.mocked(workflow.checkNextNodeNeedAssign).mockResolvedValue(done)
  for (const request of [workflow.toExamine, workflow.documentCopy])
    vi.mocked(request).mockResolvedValue(done)
})

test('what belongs to a decision is saved first; when that fails, nothing is decided', async () => {
  const save = vi.fn().mockRejectedValueOnce(new Failure('', ''))
  await decide('pass', { save, caution: '该请购单预算金额为0,' })
  // The name 请购单 lacks 申请, so the question adds it. The save runs after the question, inside
  // `send`.
  expect(told).toEqual(['该请购单预算金额为0,确认同意该请购单申请?', '网络异常，请重试'])
  expect(workflow.toExamine).not.toHaveBeenCalled()
  expect(decided).not.toHaveBeenCalled()

  await decide('pass', { save })
  expect(save).toHaveBeenLastCalledWith('pass')
  // `toHaveBeenCalledWith` ignores keys that are undefined, here `nextAssignUsers`.
  expect(workflow.toExamine).toHaveBeenCalledWith({ token: '', taskId: 7, reason: '同意' })
  expect(decided).toHaveBeenCalledOnce()
})

test('a document may stop a pass, or name who comes next', async () => {
  await decide('pass', { beforePass: async () => ({ stop: '请输入督导员' }) })
  expect(told).toEqual(['请输入督导员'])
  await decide('pass', { beforePass: async () => ({ next: '孙悦' }) })
  expect(workflow.checkNextNodeNeedAssign).not.toHaveBeenCalled()
  expect(workflow.toExamine).toHaveBeenCalledWith(expect.objectContaining({ nextAssignUsers: '孙悦' }))
})

// The last opinion has six characters, but two after trimming, and three are needed.
test.each(['', '同意', '不行', '  不行  '])(
  'a rejection with the opinion "%s" is not sent',
  async opinion => {
    await decide('reject', {}, opinion)
    expect(told).toEqual(['请填写审核意见，且审核意见不能少于3个字！'])
    expect(workflow.getRejectableNodes).not.toHaveBeenCalled()
  },
)

test('who entrusts a task with "同意" has said nothing', async () => {
  await decide('entrust', {}, '同意')
  await decide('entrust', {}, '请代为处理')
  const reasons = vi.mocked(workflow.documentEntrust).mock.calls.map(([{ reason }]) => reason)
  expect(reasons).toEqual(['', '请代为处理'])
})

test('a signature stays on its pad until it is stored, and is stored once; a refused pass closes the pad', async () => {
  const drawing = { text: async () => 'drawn' } as File
  // Plays an approver who sends the same drawing `times` times, where every try but the last must
  // fail.
  const signs = (times: number) => ({
    async draw(send: (image: File) => Promise<unknown>) {
      for (let time = 1; time < times; time++) await expect(send(drawing)).rejects.toThrow()
      await send(drawing)
      return true
    },
  })
  // Of three tries the first fails at storing and the second at the pass. The third only passes,
  // hence two calls to store.
  vi.mocked(storeSignature).mockRejectedValueOnce(new Failure(500, ''))
  vi.mocked(workflow.toExamine).mockRejectedValueOnce(new Failure('', ''))
  await decide('sign', {}, '目标合理', signs(3))
  expect(storeSignature).toHaveBeenCalledTimes(2)
  expect(workflow.toExamine).toHaveBeenLastCalledWith(expect.objectContaining({ reason: '目标合理' }))
  expect(decided).toHaveBeenCalledOnce()

  // The signature is stored by now, so `send` swallows the refusal and the pad closes. `sign`
  // throws it afterwards, and `decided` stays at one call.
  vi.mocked(workflow.toExamine).mockRejectedValueOnce(new Failure(500, ''))
  await decide('sign', {}, '', signs(1))
  expect(workflow.toExamine).toHaveBeenLastCalledWith(expect.objectContaining({ reason: '同意' }))
  expect(decided).toHaveBeenCalledOnce()
})

test('a pad that is closed after a lost reply loads the task again, since it may be decided', async () => {
  const draw = async (send: (image: File) => Promise<unknown>) => {
    await expect(send({ text: async () => 'drawn' } as File)).rejects.toThrow()
    return undefined
  }
  vi.mocked(workflow.toExamine).mockRejectedValueOnce(new Failure('', ''))
  await decide('sign', {}, '', { draw })
  expect(changed).toHaveBeenCalledOnce()
})

test('a paid fee stays on the screen and is loaded again, so that it shows as paid', async () => {
  await decide('pay', {})
  // The fee goes by `businessId`, 5, and not by the task's id, 7.
  expect(workflow.confirmFeePayment).toHaveBeenCalledWith(5)
  expect(ready).toHaveBeenLastCalledWith(true)
  expect(decided).not.toHaveBeenCalled()
})

test('a copy without a reply is asked about until one succeeds, also after the app was opened anew', async () => {
  vi.mocked(workflow.documentCopy).mockRejectedValueOnce(new Failure('', ''))
  await decide('copy', {})
  // This refusal doesn't settle the first, lost copy. So the second and third tries ask, and the
  // fourth, after a success, doesn't.
  vi.mocked(workflow.documentCopy).mockRejectedValueOnce(new Failure(401, ''))
  await decide('copy', {})
  await decide('copy', {})
  await decide('copy', {})
  const again = '上次提交没有收到答复，可能已经成功。确定再提交一次吗？'
  expect(told.filter(text => text === again)).toHaveLength(2)
})
