import { beforeEach, expect, test, vi } from 'vitest'
import * as workflow from '@/api/workflow'
import { Failure } from '@/common/request'
import { useDecision, type Decision, type DecisionHooks } from './useDecision'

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

const task = { id: 7, name: '归档', businessId: 5, flowType: 'apply', variables: {} } as workflow.FlowRecord
const decided = vi.fn()

async function decide(decision: Decision, hooks: DecisionHooks, opinion = '') {
  const dialogs = { choosePeople: async () => '陈静', draw: vi.fn(), write: vi.fn() }
  const options = {
    task: () => task,
    name: () => '请购单',
    opinion: () => opinion,
    hooks: () => [hooks],
    ready: async () => 'whole' as const,
  }
  await useDecision({ ...options, dialogs, decided, changed: vi.fn() }).decide(decision)
}

beforeEach(() => {
  told.length = 0
  vi.resetAllMocks()
  vi.mocked(workflow.checkNextNodeNeedAssign).mockResolvedValue({ code: 200, data: false })
})

test('what belongs to a decision is saved first; when that fails, nothing is decided', async () => {
  const save = vi.fn().mockRejectedValueOnce(new Failure('', ''))
  await decide('pass', { save, caution: '该请购单预算金额为0,' })
  expect(told).toEqual(['该请购单预算金额为0,确认同意该请购单申请?', '网络异常，请重试'])
  expect(workflow.toExamine).not.toHaveBeenCalled()
  expect(decided).not.toHaveBeenCalled()

  await decide('pass', { save })
  expect(save).toHaveBeenLastCalledWith('pass')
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
