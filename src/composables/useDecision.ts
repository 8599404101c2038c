import { ref } from 'vue'
import {
  appendComment,
  camundaTaskRejectWithOptions,
  checkNextNodeNeedAssign,
  confirmFeePayment,
  documentCopy,
  documentEntrust,
  documentWithdrawReview,
  getRejectableNodes,
  toExamine,
  type FlowRecord,
} from '@/api/workflow'
import { isLost, isRefusal, report } from '@/common/request'
import { refreshFront, showToast, useScreen, withLoading } from '@/host'
import { useSession } from '@/store/session'
import { signOnce } from './signOnce'
import { askAgain, memoryOf, asAttempt } from './useSubmit'
import { useFilesOnTheirWay } from './useUploads'

/** The decisions that have a button. */
export type Decision =
  | 'pass'
  | 'sign'
  | 'reject'
  | 'copy'
  | 'entrust'
  | 'withdraw'
  | 'append'
  /** The union fee has been paid. */
  | 'pay'

/** What the approver can see of the document. */
export type Seen =
  | 'whole'
  /** The server has no such document, but what the task itself tells is enough to decide on. */
  | 'taskOnly'
  /** The server has no such document. */
  | 'nothing'
  /** The document hasn't loaded. */
  | 'failed'

/** The decisions with a button, and `finish`: a pass that the document itself starts when everything is filled in. */
type Step = Decision | 'finish'

/** What a document, or a component in it, adds to the decisions on its task. */
export interface DecisionHooks {
  /** A sentence before the question whether to pass. */
  caution?: string
  /** Called before a pass. Answers a reason to stop, or the next approvers. */
  beforePass?: () => Promise<{ stop: string } | { next: string } | void>
  /** Saves the approver's entries before the decision is sent. They stay on the card until the task is decided. */
  save?: (decision: 'pass' | 'reject' | 'entrust') => Promise<unknown>
  /** The approver has entries that only a button in the document saves. */
  isUnsaved?: boolean
  /** The task can't be decided on, though it still waits. */
  isDone?: boolean
}

export interface PeopleQuestion {
  /** The role of the chosen people, such as 审批人. */
  role: string
  /** With a question one tap chooses one person, after this question. Without it several people can be ticked. */
  question?: (name: string) => string
}

/** The dialogs that ask the approver. Without an answer the decision ends, and nothing changes. */
export interface DecisionDialogs {
  /** Nicknames joined by ",". */
  choosePeople: (question: PeopleQuestion) => Promise<string | undefined>
  /** Both dialogs stay open until `send` has succeeded. */
  draw: (send: (image: File) => Promise<unknown>) => Promise<boolean | undefined>
  write: (send: (text: string) => Promise<boolean>) => Promise<boolean | undefined>
}

interface Options {
  task: () => FlowRecord
  /** The type of the document, as the questions name it. */
  name: () => string
  opinion: () => string
  hooks: () => DecisionHooks[]
  /** Waits for the document, or loads it `anew`. Nobody decides on a document that they haven't seen. */
  ready: (anew: boolean) => Promise<Seen>
  dialogs: DecisionDialogs
  /** The task has left the approver. */
  decided: () => void
  /** The task is still there, but has changed. */
  changed: () => void
}

type Outcome = 'decided' | 'changed' | void

const loss = {
  message: '您对单据的修改尚未保存，继续审批将丢失这些修改。',
  confirmText: '继续审批',
  cancelText: '返回保存',
}
const tooShort = '请填写审核意见，且审核意见不能少于3个字！'

/**
 * An approver's decisions on one task. Each has the same steps: check, choose people or a node, confirm, save the
 * approver's entries, send. Only one decision runs at a time, and a decided task takes no other. After a failure
 * nothing has changed.
 */
export function useDecision(options: Options) {
  const { task, name, opinion, hooks, ready, dialogs, decided, changed } = options
  const screen = useScreen()
  const session = useSession()
  const { arrived } = useFilesOnTheirWay()
  const isBusy = ref(false)

  async function decide(decision: Step): Promise<void> {
    if (isBusy.value) return
    isBusy.value = true
    const outcome = (await arrived()) ? await run(decision).catch(afterFailure) : undefined
    if (outcome !== 'decided') isBusy.value = false
    if (outcome === 'decided') decided()
    if (outcome === 'changed') changed()
    if (!screen.inFront()) refreshFront() // the user has gone on, and sees what has become of it
  }

  async function run(decision: Step): Promise<Outcome> {
    const needsDocument = ['pass', 'finish', 'sign', 'pay', 'reject', 'entrust'].includes(decision)
    const seen = needsDocument ? await withLoading('单据加载中...', () => ready(isUnanswered)) : 'whole'
    // A task without a document can still be refused or entrusted.
    hasNoDocument = seen === 'nothing'
    const mayGoOn = seen === 'taskOnly' || (hasNoDocument && ['reject', 'entrust'].includes(decision))
    if (seen !== 'whole' && !mayGoOn) {
      const wayOut = decision === 'pay' ? '暂时无法确认' : '只能驳回或委托'
      const text = hasNoDocument ? `没有找到单据内容，${wayOut}` : '单据未能完整加载，请重新加载后再审批'
      return showToast(text, undefined, 2500)
    }
    if (seen !== 'whole' && !(await screen.confirm('单据内容无法完整显示。确定继续处理吗？'))) return
    if (needsDocument && hooks().some(({ isUnsaved }) => isUnsaved) && !(await screen.confirm(loss))) return
    return decisions[decision]()
  }

  /**
   * A save before the decision had no reply. The document is loaded again, so that nothing is saved into it twice.
   */
  let isUnanswered = false

  /** Somebody else may have decided, or a decision without a reply may have arrived: the task is loaded again. */
  function afterFailure(failure: unknown): Outcome {
    report(failure)
    isUnanswered ||= isLost(failure)
    if (isRefusal(failure) || isUnanswered) return 'changed'
  }

  /**
   * Sends a request that the server would carry out twice. After a lost reply the user is asked before it is sent
   * again.
   */
  async function sendOnce(step: Step, request: () => Promise<unknown>): Promise<boolean> {
    const attempts = memoryOf(`审批:${task().id}`)
    if (attempts.read(step) && !(await screen.confirm(askAgain))) return false
    await asAttempt(attempts, step, () => send(request))
    return true
  }

  /** The server has no such document, so nothing can be saved into it. */
  let hasNoDocument = false
  /** Calls the `save` of all hooks, one after the other. */
  async function save(decision: 'pass' | 'reject' | 'entrust'): Promise<void> {
    if (hasNoDocument) return
    for (const hook of hooks()) await hook.save?.(decision)
  }
  async function beforePass(): Promise<{ stop: string } | { next: string } | undefined> {
    let next: string | undefined
    for (const hook of hooks()) {
      const found = await hook.beforePass?.()
      if (found && 'stop' in found) return found
      next = found?.next ?? next
    }
    return next === undefined ? undefined : { next }
  }

  /** A broken line gives no reason, so the notice is shown here. */
  const wait = <T>(text: string, request: () => Promise<T>): Promise<T> =>
    withLoading(text, request).catch(failure => {
      if (!failure.code) showToast('网络异常，请重试')
      isUnanswered ||= isLost(failure)
      throw failure
    })
  const send = (request: () => Promise<unknown>) => wait('提交中...', request)
  /** The user has closed a dialog. If its last request had no reply, the task is loaded again. */
  const afterClosing = (): Outcome => (isUnanswered ? 'changed' : undefined)

  function succeeded(text: string, outcome: Outcome): Outcome {
    showToast(text, 'success')
    return outcome
  }

  const documentName = () => (name().includes('申请') ? name() : `${name()}申请`)
  const ofTask = () => ({ token: session.userProcessToken, taskId: task().id })
  const pass = (reason: string, nextAssignUsers?: string) =>
    toExamine({ ...ofTask(), reason, nextAssignUsers: nextAssignUsers || undefined })

  /** Lets the approver choose who decides next, if the next node asks for it. */
  async function nextApprovers(text = '检查中...'): Promise<string | undefined> {
    const { data: mustChoose } = await wait(text, () => checkNextNodeNeedAssign(task().id))
    return mustChoose ? dialogs.choosePeople({ role: '审批人' }) : ''
  }

  async function chooseNode() {
    const { data: nodes } = await wait('获取节点中...', () => getRejectableNodes(task().id))
    if (!nodes?.length) return showToast(nodes ? '未查询到接收人' : '获取驳回节点失败')
    if (nodes.length < 2) return nodes[0]
    const choices = nodes.map(node => ({ text: node.assignee ?? '', value: node }))
    return screen.choose(choices, '选择接收人')
  }

  /** How the flow engine finds a document that has no task for this user any more. */
  function ofDocument() {
    const { flowType, businessId, variables } = task()
    const document = {
      flowType: flowType || String(variables.flowType ?? ''),
      relationCode: businessId || String(variables.relationCode ?? ''),
    }
    return document.flowType && document.relationCode ? document : undefined
  }

  const decisions: Record<Step, () => Promise<Outcome>> = {
    async pass() {
      const found = await beforePass()
      if (found && 'stop' in found) return showToast(found.stop, undefined, 2500)
      const next = found?.next ?? (await nextApprovers())
      if (next === undefined) return
      const caution = hooks()
        .map(hook => hook.caution ?? '')
        .join('')
      if (!(await screen.confirm(`${caution}确认同意该${documentName()}?`))) return
      await send(async () => {
        await save('pass')
        await pass(opinion() || '同意', next)
      })
      return succeeded('审核成功!', 'decided')
    },

    async finish() {
      const next = await nextApprovers('处理中...')
      if (next === undefined) return
      if (next && !(await screen.confirm(`确认同意该${documentName()}?`))) return
      await send(() => pass(opinion() || '同意', next))
      return succeeded('审核成功!', 'decided')
    },

    async sign() {
      const { businessId, flowType, name: node } = task()
      const store = signOnce()
      let isStored = false
      let refusal: unknown
      const isSigned = await dialogs.draw(image =>
        send(async () => {
          refusal = undefined
          await store(image, { businessId, flowType, auditPointName: node, plateFlag: 1 })
          isStored = true
          await pass(opinion() || '同意')
        }).catch(failure => {
          if (isRefusal(failure)) refusal = failure
          // A refused pass closes the pad: signing once more would not help.
          if (!refusal || !isStored) throw failure
        }),
      )
      if (refusal) throw refusal
      return isSigned ? succeeded('审核成功!', 'decided') : afterClosing()
    },

    async reject() {
      const reason = opinion()
      if (reason === '同意' || reason.trim().length < 3) return showToast(tooShort)
      const node = await chooseNode()
      if (!node || !(await screen.confirm(`确认驳回该${documentName()}?`))) return
      await send(async () => {
        await save('reject')
        const { nodeId: targetNodeId, assignee: targetAssignee = '' } = node
        await camundaTaskRejectWithOptions({ taskId: task().id, reason, targetNodeId, targetAssignee })
      })
      return succeeded('驳回成功!', 'decided')
    },

    async copy() {
      const copyUsers = await dialogs.choosePeople({ role: '抄送人' })
      if (!copyUsers || !(await screen.confirm(`确认抄送给${copyUsers}吗?`))) return
      if (await sendOnce('copy', () => documentCopy({ ...ofTask(), copyUsers })))
        return succeeded('抄送成功', undefined)
    },

    async entrust() {
      const question = (person: string) => `确认委托给${person}吗?`
      const entrustUser = await dialogs.choosePeople({ role: '委托人', question })
      if (!entrustUser) return
      await send(async () => {
        await save('entrust')
        await documentEntrust({ ...ofTask(), entrustUser, reason: opinion() === '同意' ? '' : opinion() })
      })
      return succeeded('委托成功!', 'decided')
    },

    async withdraw() {
      const document = ofDocument()
      if (!document) return showToast('缺少流程信息，无法撤回')
      if (!(await screen.confirm('确认撤回该流程吗？'))) return
      await wait('撤回中...', () => documentWithdrawReview(document))
      return succeeded('撤回成功', 'decided')
    },

    async append() {
      const document = ofDocument()
      if (!document) return showToast('缺少流程信息，无法追加意见')
      const isSent = await dialogs.write(text => sendOnce('append', () => appendComment(document, text)))
      return isSent ? succeeded('追加意见成功', 'changed') : afterClosing()
    },

    async pay() {
      if (!(await screen.confirm({ title: '确认', message: '确认已完成缴费？' }))) return
      // The fee is confirmed by the id of its document, not by the id of the task.
      const fee = task().businessId || String(task().variables.relationCode ?? '')
      if (!fee) return showToast('缺少会费信息，无法确认')
      await send(async () => {
        await confirmFeePayment(fee)
        await ready(true) // it shows that the fee is paid
      })
      return succeeded('操作成功', 'changed')
    },
  }

  return { decide, isBusy }
}
