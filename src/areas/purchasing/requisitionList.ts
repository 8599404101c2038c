import { canEdit, listDocuments, removal, tagOf, withdrawal } from '@/documents/kind'
import type { Action, List } from '@/documents/shapes'
import { open } from '@/host'
import { isOpen, isOwn, requisition, type Requisition } from './requisition'

const { form, detail } = requisition.screens
const edit = ({ id }: Requisition) => open(form, { id })
const view = ({ id }: Requisition) => open(detail, { id })

const canReopen = (doc: Requisition) => isOwn(doc) && isOpen(doc)
const canChange = (doc: Requisition) => canEdit(requisition, doc) || canReopen(doc)

/** What the applicant can do with a requisition until a bidder has won. */
const actions: Action<Requisition>[] = [
  removal(requisition),
  withdrawal(requisition),
  { label: '提交', when: doc => canEdit(requisition, doc), run: edit },
  {
    label: '修改',
    quiet: true,
    when: canReopen,
    question: ({ status }) =>
      `修改后需要重新审批${Number(status) > 1 ? '，已经开始的招标可能会终止' : ''}。确定要修改吗？`,
    run: edit,
  },
  { label: '查看', quiet: true, when: canChange, run: view },
]
/** The user's requisitions, or those of a project, which can only be read. */
export const requisitionList = (programId?: string): List<Requisition> => ({
  ...requisition.list,
  tag: doc => tagOf(requisition, doc),
  request: query => listDocuments(requisition, query) as Promise<{ rows: Requisition[]; total?: number }>,
  add: programId ? undefined : form,
  actions: programId ? undefined : actions,
  // A card with buttons opens by its buttons alone.
  open: doc => (programId || !canChange(doc)) && view(doc),
})
