import dayjs from 'dayjs'
import { optionsFrom } from '@/api/lookups'
import { getById, getList, getRows, path, send } from '@/api/requests'
import type { Picture } from '@/common/files'
import { timeAgo } from '@/common/format'
import { isSame } from '@/common/options'
import { pagedOnDevice, type PageQuery } from '@/composables/usePagedList'
import type { Id, List, Row, Tag } from '@/documents/shapes'
import { open } from '@/host'
import { useSession } from '@/store/session'
import ReportComments from './ReportComments.vue'

/** The subject of reports: a project, or a trial at a customer's plant. */
export interface Report {
  id: Id
  reportType: string
  programId: Id
  reportName: string
  /** The name of the person who approves the weekly reports. */
  auditUser: string
  description: string
  status: string
  constructionUnits: Unit[]
  /** The ids of the people who may read the reports, joined by ",". */
  userIds: string
  userNames?: string
  readFlag?: string
}
export interface Unit {
  unit: string
  director: string
}

/** The report on a week or a day. */
export interface ReportDetail {
  id?: Id
  reportId: Id
  reportType: string
  status?: string
  progressDescription: string
  mainWorkContent: string
  programDynamics: string
  problemsAndSolutions: string
  equipmentMaterialStatus: string
  constructionManager: string
  memberCount: Id
  auditUser: string
  constructionUnits: Unit[]
  attachments: Picture[]
  createTime?: string
  /** The reason of the last rejection; only approvers see it here. */
  rejection?: string
  /** A new time here makes the list of projects load again, after the user has added one. */
  renewed?: number
}

export type TextKey =
  | 'progressDescription'
  | 'mainWorkContent'
  | 'programDynamics'
  | 'equipmentMaterialStatus'
  | 'problemsAndSolutions'

/** The differences between weekly reports on projects and daily reports on trials. */
export interface ReportKind {
  type: '2' | '3'
  title: string
  /** The word for a report. */
  noun: string
  /** The label for the subject of a report. */
  subject: string
  screens: string
  texts: [key: TextKey, title: string, placeholder?: string][]
  pictures: string
}
export const weekly: ReportKind = {
  type: '3',
  title: '工程周报',
  noun: '周报',
  subject: '项目名称',
  screens: '/pages/engineering',
  texts: [
    ['progressDescription', '进度简述', '请输入项目简述'],
    ['mainWorkContent', '本周主要工作内容'],
    ['programDynamics', '项目动态'],
    ['equipmentMaterialStatus', '设备及材料到货', '请输入设备及材料到货情况'],
    ['problemsAndSolutions', '存在问题及解决方案'],
  ],
  pictures: '现场施工照片',
}
export const daily: ReportKind = {
  type: '2',
  title: '试验日报',
  noun: '日报',
  subject: '业主名称',
  screens: '/pages/testsunreport',
  texts: [
    ['progressDescription', '今日试验工作'],
    ['mainWorkContent', '今日试验结果'],
    ['programDynamics', '明日试验安排'],
    ['problemsAndSolutions', '问题与分析', '请输入问题与分析（选填）'],
  ],
  pictures: '相关试验图片',
}

export const requests = 'datamanager/report'
export const may = (action: 'add' | 'edit') => useSession().can(`datamanager:report:${action}`)

/** When a comment was written: 3天前, and after a week the day. */
export function commentTime(time: string): string {
  const days = dayjs().diff(time, 'day')
  if (days < 1) return timeAgo(time)
  if (days < 7) return `${days}天前`
  return dayjs(time).format(dayjs().isSame(time, 'year') ? 'MM-DD HH:mm' : 'YYYY-MM-DD')
}

// --- The list of projects or trials

export const reportsOf = (kind: ReportKind): List<Report> => ({
  title: kind.title,
  heading: 'reportName',
  tag: ({ readFlag }) => (readFlag === '1' ? undefined : { label: '未读', dot: true }),
  rows: [{ value: 'description', kind: 'folded', lines: 3, none: kind === weekly ? '暂无描述' : undefined }],
  filters: [
    {
      key: 'reportName',
      label: kind.subject,
      kind: 'choice',
      options: () =>
        optionsFrom(`${requests}/list/vo`, 'reportName', 'reportName', { reportType: kind.type }),
    },
  ],
  request: query => getRows(`${requests}/list`, { ...query, reportType: kind.type }),
  unpaged: true,
  endAfter: 7,
  open: ({ id }) => open(`${kind.screens}/dailylist`, { id }),
  add: `${kind.screens}/add`,
  swiped: [
    {
      label: '编辑',
      when: () => may('edit'),
      run: ({ id }) => open(`${kind.screens}/edit`, { mode: 'edit', id }),
    },
    {
      label: '删除',
      question: '确定要删除此记录吗？',
      run: ({ id }) => send(`DELETE ${path`datamanager/report/${id}`}`),
      done: '删除成功',
      danger: true,
    },
  ],
})

// --- The reports on a project or trial, the latest first

/** Marks all reports on a project or trial as read. Its id is sent as `reportDetailId`, as the server wants it. */
export const markRead = (kind: ReportKind, id: Id) =>
  send(`POST ${requests}/read`, { reportDetailId: id, reportType: Number(kind.type) })

const states: Record<string, Tag> = {
  0: { label: '草稿' },
  1: { label: '审核中', tone: 'wait' },
  2: { label: '已通过', tone: 'good' },
  3: { label: '已驳回', tone: 'bad' },
}
const dayOf = ({ createTime }: ReportDetail) => createTime?.split(' ')[0] ?? ''

export const loadDetail = (id: Id) => getById<ReportDetail>(`${requests}/detail`, id)
export const detailsOf = async (id: Id) =>
  id ? getList<ReportDetail>(path`datamanager/report/detail/list/${id}`) : []

const textsOf = (texts: ReportKind['texts']): Row<ReportDetail>[] =>
  texts.map(([value, label]) => ({ value, label, kind: 'block' }))
/** Readers of both kinds know the texts by the same titles, but for those about the day itself. */
const readTexts = (kind: ReportKind) => [...kind.texts.slice(0, 2), ...weekly.texts.slice(2)]
const site: Row<ReportDetail>[] = [
  { value: () => '基本信息', strong: true },
  { value: 'constructionManager', label: '施工经理' },
  { value: ({ memberCount }) => Number(memberCount) || undefined, label: '施工人数' },
  {
    label: '施工单位',
    value: ({ constructionUnits }) =>
      constructionUnits
        ?.map(({ unit, director }) => (unit && director ? `${unit}(${director})` : unit || director))
        .join('\n'),
  },
]

export function detailsByDay(kind: ReportKind, id: Id): List<ReportDetail> {
  const paged = pagedOnDevice(async () => ({
    rows: (await detailsOf(id))
      .map(detail => ({ ...detail, reportType: kind.type })) // its comments need the type, which a row may lack
      .sort((first, second) => (second.createTime ?? '').localeCompare(first.createTime ?? '')),
  }))
  const mayChange = (detail: ReportDetail) => kind === daily || !isSame(detail.status, 2)
  return {
    title: `${kind.noun}列表`,
    heading: dayOf,
    tag: ({ status }) => states[status ?? ''],
    rows: [
      ...(kind === weekly ? site : []),
      ...textsOf(readTexts(kind)),
      { value: 'attachments', label: weekly.pictures, kind: 'pictures' },
      { component: ReportComments },
    ],
    request: query => paged(query as PageQuery, {}),
    endAfter: 7,
    actions: [
      {
        label: '编辑',
        when: mayChange,
        run: detail => open(`${kind.screens}/add`, { id: detail.id! }),
        quiet: true,
      },
      {
        label: '删除',
        when: mayChange,
        question: '确定要删除此记录吗？',
        run: detail => send(`DELETE ${path`datamanager/report/detail/${detail.id!}`}`),
        done: '删除成功',
        danger: true,
      },
    ],
  }
}

const readStates: Record<string, Tag> = {
  0: { label: '草稿' },
  1: { label: '待审核', tone: 'wait' },
  2: { label: '已审核', tone: 'good' },
}
/** The numbered daily reports of a trial, in the server's order. They can only be read. */
export const numberedDetails = (id: Id | undefined): List<ReportDetail & { number: number }> => ({
  heading: detail => `日报 #${detail.number} ${dayOf(detail) || '暂无日期'}`,
  tag: ({ status }) => readStates[status ?? ''] ?? (status ? { label: status } : undefined),
  rows: [
    ...(textsOf(daily.texts) as Row<ReportDetail & { number: number }>[]),
    { value: 'attachments', label: '相关附件', kind: 'pictures' },
  ],
  request: async () => ({
    rows: id ? (await detailsOf(id)).map((detail, index) => ({ ...detail, number: index + 1 })) : [],
  }),
  unpaged: true,
  endAfter: Infinity,
  empty: '暂无日报数据',
})
