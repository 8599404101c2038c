import { h } from 'vue'
import { sendForm } from '@/api/requests'
import { isSame } from '@/common/options'
import { report } from '@/common/request'
import { valuesIn } from '@/components/fields/fields'
import type { DocumentKind, Id, Row, Section } from '@/documents/shapes'
import { late } from '@/host'
import { useSession } from '@/store/session'
import { read, readSections, requisition, rowOf, type Reply, type Requisition } from './requisition'

// The detail of a requisition, with the steps of its tender.

const TenderTab = late(() => import('./TenderTab.vue'))
const Clarifications = late(() => import('./Clarifications.vue'))
type Tab = 'technology' | 'evaluation' | 'award'
const tender = (tab: Tab): Row<Requisition> => ({
  component: ({ doc }: { doc: Requisition }) => h(TenderTab, { doc, tab }),
})

/** Whether the user answers the questions of bidders: the project's manager and its staff do. */
export const answersBidders = ({ managerName, staffNames }: Requisition, userId: Id | undefined) =>
  [managerName, ...valuesIn(staffNames)].some(id => isSame(id, userId))

const clarifications: Section<Requisition> = {
  tab: '澄清回复',
  when: doc => doc.qa || answersBidders(doc, useSession().userInfo.userId),
  rows: [{ component: Clarifications }],
}
const isInTender = ({ status }: Requisition) => Number(status) > 0

type Steps = Pick<Requisition, 'qa' | 'technology' | 'technologyResult'>
/** The steps of each tender as the server told them last. If it can't be asked again, their tabs stay. */
const knownSteps = new Map<unknown, Steps>()
async function loadSteps(applyNo: unknown): Promise<Steps | undefined> {
  const path = 'POST datamanager/apply/getTabListByApplyNo'
  const steps = await sendForm<Steps | undefined>(path, { applyNo }).catch(report)
  if (steps) knownSteps.set(applyNo, steps)
  return knownSteps.get(applyNo)
}
async function readWithTender(reply: Reply): Promise<Requisition> {
  const { id, applyNo } = reply.apply
  const steps = Number(rowOf(id)?.status) ? loadSteps(applyNo) : undefined
  const [doc, existingSteps] = await Promise.all([read(reply), steps])
  const { qa, technology, technologyResult } = existingSteps ?? {}
  return { ...doc, qa, technology, technologyResult }
}

const [basics, ...otherSections] = readSections
/** The name of the first tab replaces the title of what stands there first. */
const firstTab: Section<Requisition>[] = [
  { tab: '基本信息' },
  { ...basics, when: doc => !isInTender(doc) },
  { ...basics, title: undefined, when: isInTender },
  ...otherSections,
]
/** The state stands among the rows, not at the head. */
const reader: DocumentKind<Requisition> = {
  ...requisition,
  list: { ...requisition.list, heading: undefined },
  form: { ...requisition.form, tag: () => undefined },
}

export const requisitionDetail: DocumentKind<Requisition> = {
  ...reader,
  read: readWithTender,
  detail: [
    ...firstTab,
    { tab: '技术澄清', when: doc => isInTender(doc) && doc.technology, rows: [tender('technology')] },
    { tab: '技术评价表', when: doc => isInTender(doc) && doc.technologyResult, rows: [tender('evaluation')] },
    { ...clarifications, when: doc => isInTender(doc) && clarifications.when!(doc) },
    { tab: '中标结果', when: ({ status }) => isSame(status, 16), rows: [tender('award')] },
  ],
  progressTab: '审核进度',
}

/** The detail after a tap on a message about a question: it opens at the questions of the bidders. */
export const replyMode = (invite: { inviteId?: string; inviteNo?: string }): DocumentKind<Requisition> => ({
  ...reader,
  read: async (reply: Reply) => ({ ...(await read(reply)), ...invite, status: undefined }),
  detail: [
    { tab: '基本信息' },
    { ...basics, title: undefined },
    ...otherSections,
    { ...clarifications, when: undefined, isOpened: true },
  ],
})
