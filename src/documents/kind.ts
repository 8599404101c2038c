import { getRecord, getRows, newestFirst, send } from '@/api/requests'
import { documentWithdraw, getFlowExecutionId } from '@/api/workflow'
import { isNone, type AnyDoc } from '@/components/fields/fields'
import { forgetRecord } from '@/composables/useKept'
import { showToast } from '@/host'
import type { AnyPage } from './rows'
import type { Action, DocumentKind, Id, State, Tag, Tone, UsualState } from './shapes'

// The states, requests and pages of a kind of document, worked out of its definition.

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- any definition fits
export type AnyKind = DocumentKind<any>

interface Meaning {
  label: string
  tone: Tone
}
const meanings: Record<UsualState, Meaning> = {
  draft: { label: '暂存', tone: 'plain' },
  review: { label: '待审核', tone: 'wait' },
  approved: { label: '已通过', tone: 'good' },
  rejected: { label: '已驳回', tone: 'bad' },
  withdrawn: { label: '已撤回', tone: 'plain' },
}
const usual: UsualState[] = ['draft', 'review', 'approved', 'rejected', 'withdrawn']

type KnownState = State & { is: UsualState | undefined }

/** The meaning of a status code; nothing for a code that this kind doesn't have. */
function stateOf(kind: AnyKind, code: number): KnownState | undefined {
  let special = kind.states?.[code]
  if (special === undefined && code > 3) special = kind.laterStates
  const is = special?.is ?? usual[code]
  if (special === null || !(special ?? is)) return
  return { ...(is && meanings[is]), ...special, is }
}

/** All status codes of a kind with their meanings. */
export function statesOf(kind: AnyKind): Record<string, KnownState> {
  const codes = new Set([...usual.keys(), ...Object.keys(kind.states ?? {}).map(Number)])
  return Object.fromEntries(
    [...codes].flatMap(code => {
      const state = stateOf(kind, code)
      return state ? [[code, state] as const] : []
    }),
  )
}

const stateIn = (kind: AnyKind, doc: AnyDoc) => {
  const code = doc[kind.statusKey ?? 'status'] as unknown
  return isNone(code) ? undefined : stateOf(kind, Number(code))
}
/** The usual state whose rules hold for a document; nothing for a state of its kind's own. */
export const usualStateOf = (kind: AnyKind, doc: AnyDoc) => stateIn(kind, doc)?.is

/** The mark with a document's state. In review it names the approver who decides now. */
export function tagOf(kind: AnyKind, doc: AnyDoc): Tag {
  const state = stateIn(kind, doc)
  const label = doc.statusDesc || (state?.is === 'review' && doc.auditUser && `待${doc.auditUser}审核`)
  return { label: label || state?.label || '未知', tone: state?.tone ?? 'plain' }
}

export const isOwn = (kind: AnyKind, doc: AnyDoc) => !kind.isOwn || kind.isOwn(doc)
/** The usual state, or nothing if the document can't be changed in its state. */
const changeableState = (kind: AnyKind, doc: AnyDoc) => {
  const state = stateIn(kind, doc)
  return state?.closed ? undefined : state?.is
}
const isEditable = (kind: AnyKind, doc: AnyDoc) =>
  ['draft', 'rejected', 'withdrawn'].includes(changeableState(kind, doc) ?? '')
export const canEdit = (kind: AnyKind, doc: AnyDoc) => isOwn(kind, doc) && isEditable(kind, doc)
/** For details whose withdrawn documents are changed from the list alone. */
export const isDraftOrRejected = ({ status }: { status?: unknown }) => ['0', '3'].includes(String(status))
const canWithdraw = (kind: AnyKind, doc: AnyDoc) =>
  isOwn(kind, doc) && changeableState(kind, doc) === 'review'

// --- Requests

const fill = <Request extends string>(request: Request, id: Id) =>
  request.replace('{id}', encodeURIComponent(String(id))) as Request
const pathOf = (request: string) => request.replace(/^GET /, '')

/** Loads one document. */
export async function loadDocument(kind: AnyKind, id: Id): Promise<AnyDoc> {
  if (!id) throw new Error('A document is asked for by its id')
  const reply = await getRecord<AnyDoc>(fill(pathOf(kind.requests.detail), id))
  const doc = (await kind.read?.(reply)) ?? reply
  // Not every reply repeats the id that was asked for.
  return isNone(doc.id) ? { ...doc, id } : doc
}

export async function listDocuments(kind: AnyKind, query: object) {
  const order = kind.list.unsorted ? {} : newestFirst
  const { rows, total } = await getRows<AnyDoc>(pathOf(kind.requests.list), { ...order, ...query })
  return { rows: await Promise.all(rows.map(async row => (await kind.read?.(row)) ?? row)), total }
}

/** Some replies are the id itself, some a record with it, and some tell none. */
const idOfReply = (reply: unknown): { id?: Id } => {
  const id = reply && typeof reply === 'object' ? (reply as { id?: Id }).id : (reply as Id | undefined)
  return Number(id) > 0 ? { id } : {}
}

async function store(kind: AnyKind, doc: AnyDoc, draft: boolean): Promise<{ id?: Id }> {
  const { submit, update = submit, draft: keep } = kind.requests
  const request = (draft && keep) || (doc.id ? update : submit)
  const { auditUser, createTime, ...written } = doc
  const body = (await kind.write?.(written, { draft })) ?? written
  return idOfReply(await send(fill(request, (doc.id as Id) ?? ''), body))
}

// --- Actions and pages

/** The id of the flow that decides on a document. */
export async function executionOf(flowType: string, id: Id): Promise<string> {
  const { data } = await getFlowExecutionId(flowType, id)
  if (data) return String(data)
  showToast('获取流程信息失败')
  throw new Error(`No flow runs for ${flowType} ${id}`)
}

/** The button with which applicants take a document back from its approvers. */
export const withdrawal = (kind: AnyKind): Action<AnyDoc> => ({
  label: '撤回',
  when: doc => canWithdraw(kind, doc),
  question: '确定要撤回申请吗？',
  async run({ id, processExecutionId, flowId }) {
    const { withdraw } = kind.requests
    if (withdraw) return void (await send(fill(withdraw, id as Id)))
    const known = (processExecutionId || flowId) as Id | undefined
    await documentWithdraw(known ? String(known) : await executionOf(kind.flowType, id as Id))
  },
  done: '撤回成功',
  waiting: '撤回中...',
  quiet: true,
  ...kind.actions?.withdraw,
})

export const removal = (kind: AnyKind): Action<AnyDoc> => ({
  label: '删除',
  when: doc => canEdit(kind, doc),
  question: '确定要删除吗？',
  async run({ id }) {
    await send(fill(kind.requests.remove, id as Id))
    forgetRecord(kind.screens.form, id as Id)
  },
  done: '删除成功',
  waiting: '删除中...',
  danger: true,
  ...kind.actions?.remove,
})

/** The form of a kind, with its buttons for drafts and submissions. */
export function formPage(kind: AnyKind): AnyPage {
  const { draft, submit } = kind.actions ?? {}
  return {
    title: ({ id }) => `${id ? '编辑' : '新增'}${kind.name}`,
    load: id => loadDocument(kind, id),
    leave: kind.screens.list,
    hidesRecords: kind.list.unsorted, // the newest may be on another page
    async newestRecords() {
      const { always, initial } = kind.list
      const { rows } = await listDocuments(kind, { pageNum: 1, pageSize: 10, ...always, ...initial?.() })
      return rows.filter(row => isOwn(kind, row))
    },
    closed: doc => !!doc.id && !!usualStateOf(kind, doc) && !isEditable(kind, doc),
    ...kind.form,
    actions: [
      {
        label: '暂存',
        run: doc => store(kind, doc, true),
        done: '暂存成功',
        waiting: '暂存中...',
        ...draft,
      },
      {
        label: '提交申请',
        run: doc => store(kind, doc, false),
        done: '提交成功',
        waiting: '提交中...',
        ...submit,
      },
    ],
    autosave: kind.autosaves ? { needs: draft?.needs ?? [], run: doc => store(kind, doc, true) } : undefined,
  }
}
